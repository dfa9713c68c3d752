import type { Routes } from '@angular/router';
import { thumb } from '../thumb';

/** Tests ask it how long a person would still read. */
Object.assign(window, { thumb });

/** Pages that show the kit to whoever builds screens. They are no part of a variant's own routes. */
export const DEMO_ROUTES: Routes = [
  { path: 'demo/kit', loadComponent: () => import('./kit-demo.component').then((file) => file.KitDemoComponent) },
  {
    path: 'demo/widgets',
    loadComponent: () => import('./widgets-demo.component').then((file) => file.WidgetsDemoComponent),
  },
  {
    path: 'demo/editors',
    loadComponent: () => import('./editors-demo.component').then((file) => file.EditorsDemoComponent),
  },
];
