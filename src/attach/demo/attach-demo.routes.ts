/*
 * Puts the attachment demo behind the plugin account guard and fetches its component's code only
 * when the route is opened.
 */
import type { Routes } from '@angular/router';
import { PluginAccountGuard } from '../../account/guards/plugin-account.guard';

export const ATTACH_DEMO_ROUTES: Routes = [
  {
    path: 'demo/files/:select/:type/:id',
    canActivate: [PluginAccountGuard],
    loadComponent: () => import('./attach-demo.component').then((file) => file.AttachDemoComponent),
  },
];
