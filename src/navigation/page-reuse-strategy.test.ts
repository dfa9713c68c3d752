/*
 * Checks what a deletion takes from the kept screens and what it leaves. The tests play the
 * router's part by storing made-up routes, then ask `Road.current` which addresses are kept. That
 * road is shared, so each test first empties it and keeps the same three screens anew.
 */
import type { ActivatedRouteSnapshot, DetachedRouteHandle } from '@angular/router';
import { PageReuseStrategy, SCREEN_ID } from './page-reuse-strategy';
import { Road } from './road';

const strategy = new PageReuseStrategy();
const handle = { componentRef: { destroy: () => {} }, contexts: { getContext: () => null } } as DetachedRouteHandle;

function route(url: string): ActivatedRouteSnapshot {
  const routeConfig = { data: { [SCREEN_ID]: 'app-screen' } };
  return { routeConfig, _routerState: { url } } as unknown as ActivatedRouteSnapshot;
}

const keep = (...urls: string[]) => urls.forEach((url) => strategy.store(route(url), handle));
const kept = (...urls: string[]) => urls.filter((url) => Road.current.isKept(url));

describe('PageReuseStrategy', () => {
  const [ONE, TWELVE, EDITOR] = ['/bill/detail/1', '/bill/detail/12', '/bill/add/new'];

  beforeEach(() => {
    PageReuseStrategy.deleteRouteSnapshotALL();
    keep(ONE, TWELVE, EDITOR);
  });

  // The rest of TWELVE after ONE is "2", neither a separator nor the end, so it stays; a path that
  // ends in "/" takes both details.
  it('drops what is kept under an address, and not what only begins like it', () => {
    PageReuseStrategy.dropKept(ONE);
    expect(kept(ONE, TWELVE, EDITOR)).toEqual([TWELVE, EDITOR]);
    PageReuseStrategy.dropKept('/bill/detail/');
    expect(kept(ONE, TWELVE, EDITOR)).toEqual([EDITOR]);
    keep(ONE);
    expect(kept(ONE)).toEqual([ONE]);
  });

  // The deletion spares ONE's next leaving only: storing TWELVE in between doesn't use it up, and
  // ONE's second leaving is kept again.
  it('does not keep a screen that is left after it was deleted, and the others it keeps', () => {
    PageReuseStrategy.deleteCurRouteSnapshotByKey('_bill_detail_1');
    keep(TWELVE, ONE);
    expect(kept(ONE, TWELVE, EDITOR)).toEqual([TWELVE, EDITOR]);
    keep(ONE);
    expect(kept(ONE)).toEqual([ONE]);
  });
});
