import type { Route, Routes } from '@angular/router';
import { BACK, type BackRule, DETAIL } from '../../navigation/back-rules';
import { SCREEN_ID } from '../../navigation/page-reuse-strategy';
import { EmptyOutletComponent } from './empty-outlet.component';
import { findScreen, type ScreenId } from './screens';

type RouteOptions = Pick<Route, 'canActivate' | 'canDeactivate' | 'children' | 'outlet' | 'pathMatch' | 'data'> & {
  /** Without one the screen stays as it was left, and back leads to where it was opened. */
  back?: BackRule;
};

export function page(path: string, screen: ScreenId, { back, ...options }: RouteOptions = {}): Route {
  const data = { ...options.data, [BACK]: back, [SCREEN_ID]: screen };
  return { path, loadComponent: findScreen(screen), ...options, data };
}

/** A screen in a named outlet of its parent; its path is named like the outlet. */
export function outlet(name: string, screen: ScreenId): Route {
  return page(name, screen, { outlet: name });
}

/** Screens whose paths begin alike. Each of them is kept by itself, never the holder around it. */
export function group(path: string, children: Routes): Route {
  return { path, component: EmptyOutletComponent, data: { [SCREEN_ID]: 'app-emputy', keep: false }, children };
}

/** The bill details and bill lists of the trade exchange stand in both tables. */
export const TRADE_DETAILS: Routes = [
  group('trade-gather', [
    page('purchase/:id', 'app-trade-gather-detail-purchase', { back: DETAIL }),
    page('sales/:id', 'app-trade-gather-detail-sales', { back: DETAIL }),
  ]),
  group('trade-sell', [
    page('purchase/:id', 'app-trade-sell-detail-purchase', { back: DETAIL }),
    page('sales/:id', 'app-trade-sell-detail-sales', { back: DETAIL }),
  ]),
];
