/*
 * Maps the demo addresses to their screens, each loaded by a dynamic import when its route is
 * first opened. Screens look up parameters such as count and access by name, so renaming one in a
 * path means changing its screen too.
 */
import type { Routes } from '@angular/router';
import { BACK, DETAIL } from '../../navigation/back-rules';

/** Screens on the page bases. */
export const SCREEN_DEMO_ROUTES: Routes = [
  {
    path: 'demo/msglist/:count',
    loadComponent: () => import('./bill-list-demo.component').then((file) => file.BillListDemoComponent),
  },
  {
    path: 'demo/purchase-bill/detail/:id',
    data: { [BACK]: DETAIL },
    loadComponent: () => import('./bill-detail-demo.component').then((file) => file.BillDetailDemoComponent),
  },
  {
    path: 'demo/tabs',
    loadComponent: () => import('./tab-lists-demo.component').then((file) => file.TabListsDemoComponent),
  },
  { path: 'demo/share', loadComponent: () => import('./share-demo.component').then((file) => file.ShareDemoComponent) },
  {
    path: 'demo/start/:access',
    loadComponent: () => import('./start-demo.component').then((file) => file.StartDemoComponent),
  },
];
