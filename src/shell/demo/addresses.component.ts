/*
 * Shows a table of the router's configuration, read once when the screen is created. The route
 * tree is walked from the top, and each route without children becomes one line with its full
 * path.
 */
import { Component, inject } from '@angular/core';
import { type Route, Router, type Routes } from '@angular/router';
import { SCREEN_ID } from '../../navigation/page-reuse-strategy';

/** Every address of this variant, as its route table has it, with the id of its screen. */
@Component({
  selector: 'app-addresses',
  template: `
    <div class="page">
      <header class="navbar"><h1 class="title">地址</h1></header>
      <main class="content">
        <dl>
          @for (address of addresses; track $index) {
            <dt>{{ address.path }}</dt>
            <dd>{{ address.screen }}</dd>
          }
        </dl>
      </main>
    </div>
  `,
})
export class AddressesComponent {
  protected readonly addresses = listAddresses(inject(Router).config);
}

interface Address {
  path: string;
  screen: string;
}

/**
 * Redirects, the catch-all and paths beginning with demo/ are left out together with whatever is
 * below them. A route with children only lends them its path.
 */
function listAddresses(routes: Routes, parent = ''): Address[] {
  return routes.flatMap((route) => {
    if (route.redirectTo !== undefined || route.path === '**' || route.path?.startsWith('demo/')) return [];
    const path = join(parent, route);
    return route.children ? listAddresses(route.children, path) : [{ path, screen: String(route.data?.[SCREEN_ID]) }];
  });
}

/**
 * A named outlet is written as in a URL: parent 'a' with path 'b' in outlet 'x' gives 'a/(x:b)'.
 * An empty side adds no slash.
 */
function join(parent: string, { path = '', outlet }: Route): string {
  const own = outlet ? `(${outlet}:${path})` : path;
  return parent && own ? `${parent}/${own}` : parent + own;
}
