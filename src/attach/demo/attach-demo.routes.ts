import type { Routes } from '@angular/router';

export const ATTACH_DEMO_ROUTES: Routes = [
  {
    path: 'demo/companions/detail/:type/:id',
    loadComponent: () => import('./bill-demo.component').then((file) => file.BillCompanionsDemoComponent),
  },
  {
    path: 'demo/files/:select/:type/:id',
    loadComponent: () => import('./attach-demo.component').then((file) => file.AttachDemoComponent),
  },
];
