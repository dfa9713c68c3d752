import { LocationStrategy } from '@angular/common';
import type { EnvironmentProviders, Provider } from '@angular/core';
import { RouteReuseStrategy, provideRouter, withPreloading, withRouterConfig } from '@angular/router';
import { SystemConfig } from '../../core/system-config';
import { OneEntryLocationStrategy } from '../../navigation/back-press';
import { PageReuseStrategy } from '../../navigation/page-reuse-strategy';
import { AppRoutes, withTestLogin } from './app-routes';
import { EXTRA_ROUTES } from './extra-routes';
import { H5Routes } from './h5-routes';
import { IdlePreloading } from './idle-preloading';

function chooseRoutes() {
  if (SystemConfig.publishEnv === 'h5') return H5Routes;
  return SystemConfig.isEnableTest ? withTestLogin(AppRoutes) : AppRoutes;
}

/**
 * The URL already shown is ignored and scroll positions are left alone, as is the router's default. The root component
 * answers for navigations that fail.
 */
export function provideAppRouting(): (Provider | EnvironmentProviders)[] {
  return [
    provideRouter(
      [...EXTRA_ROUTES, ...chooseRoutes()],
      withRouterConfig({ resolveNavigationPromiseOnError: true }),
      withPreloading(IdlePreloading),
    ),
    { provide: LocationStrategy, useClass: OneEntryLocationStrategy },
    { provide: RouteReuseStrategy, useClass: PageReuseStrategy },
  ];
}
