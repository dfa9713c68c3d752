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

/** The bill details of the trade exchange stand in both tables. Links lead to them, also for who isn't logged in yet. */
export function tradeDetails(guard: NonNullable<Route['canActivate']>[number]): Routes {
  const detail = (path: string, screen: ScreenId) => page(path, screen, { back: DETAIL, canActivate: [guard] });
  return [
    group('trade-gather', [
      detail('purchase/:id', 'app-trade-gather-detail-purchase'),
      detail('sales/:id', 'app-trade-gather-detail-sales'),
    ]),
    group('trade-sell', [
      detail('purchase/:id', 'app-trade-sell-detail-purchase'),
      detail('sales/:id', 'app-trade-sell-detail-sales'),
    ]),
  ];
}
