import type { EnvironmentProviders, Provider } from '@angular/core';
import { RouteReuseStrategy, provideRouter } from '@angular/router';
import { SystemConfig } from '../../core/system-config';
import { PageReuseStrategy } from '../navigation/page-reuse-strategy';
import { AppRoutes, withTestLogin } from './app-routes';
import { EXTRA_ROUTES } from './extra-routes';
import { H5Routes } from './h5-routes';

function chooseRoutes() {
  if (SystemConfig.publishEnv === 'h5') return H5Routes;
  return SystemConfig.isEnableTest ? withTestLogin(AppRoutes) : AppRoutes;
}

/** The router's defaults hold: the URL already shown is ignored, and scroll positions are left to the root component. */
export function provideAppRouting(): (Provider | EnvironmentProviders)[] {
  return [
    provideRouter([...EXTRA_ROUTES, ...chooseRoutes()]),
    { provide: RouteReuseStrategy, useClass: PageReuseStrategy },
  ];
}
