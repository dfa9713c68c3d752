import {
  type ActivatedRoute,
  type ActivatedRouteSnapshot,
  type DetachedRouteHandle,
  type RouteReuseStrategy,
  type RouterStateSnapshot,
} from '@angular/router';
import { StringUtil } from '../utility/string-util';
import { Road, toUrlKey } from './road';

/** What a kept screen is found by: the text id of its screen, given as route data. Class names change with a build. */
export const SCREEN_ID = 'screen';

/**
 * Keeps every screen that is left and shows it again when its URL comes back, with its rows, filters and state: the router's
 * door to the `Road`. `dropKept` drops what is kept; the operations named "delete" also don't keep the screen that is left
 * next.
 */
export class PageReuseStrategy implements RouteReuseStrategy {
  shouldDetach(route: ActivatedRouteSnapshot): boolean {
    return route.data['keep'] !== false;
  }

  /** The router calls this with a handle when a screen is left, and with none when a kept screen is shown again. */
  store(route: ActivatedRouteSnapshot, handle: DetachedRouteHandle | null): void {
    const key = PageReuseStrategy.getSnapshotKey(route);
    if (handle) Road.current.keep(PageReuseStrategy.getUrl(route), key, handle);
    else Road.current.release(key);
  }

  shouldAttach(route: ActivatedRouteSnapshot): boolean {
    return this.retrieve(route) !== null;
  }

  retrieve(route: ActivatedRouteSnapshot): DetachedRouteHandle | null {
    if (!route.routeConfig) return null;
    return Road.current.find(PageReuseStrategy.getSnapshotKey(route));
  }

  shouldReuseRoute(future: ActivatedRouteSnapshot, current: ActivatedRouteSnapshot): boolean {
    return (
      future.routeConfig === current.routeConfig && JSON.stringify(future.params) === JSON.stringify(current.params)
    );
  }

  /** A home frame and the tab inside it share their URL; the screen id tells them apart. */
  static getSnapshotKey(route: ActivatedRouteSnapshot, withScreenId = true): string {
    const urlKey = toUrlKey(PageReuseStrategy.getUrl(route));
    const screenId = route.routeConfig?.data?.[SCREEN_ID];
    return withScreenId && screenId ? `_${urlKey}_${screenId}` : urlKey;
  }

  /** The URL key of the screen shown, as `deleteCurRouteSnapshotByKey` takes it. */
  static getSnapshotKeyByRoute(route: ActivatedRoute): string {
    return this.getSnapshotKey(route.snapshot, false);
  }

  /** The router names the URL of a whole state only; a single route leads back to it through this member. */
  static getUrl(route: ActivatedRouteSnapshot): string {
    return (route as unknown as { _routerState: RouterStateSnapshot })._routerState.url;
  }

  /** Drops the screens kept under a path and below it, or those that a condition names, and does nothing else. */
  static dropKept(which: string | ((url: string) => boolean)): void {
    Road.current.drop(typeof which === 'string' ? (url) => isBelow(url, which) : which);
  }

  /** The screen shown opens fresh next time. */
  static deleteCurRouteSnapshot(route: ActivatedRoute | null | undefined): void {
    if (route) this.deleteCurRouteSnapshotByKey(this.getSnapshotKeyByRoute(route));
  }

  /** Drops what is kept under a URL key, and does not keep the screen that is left next under it. */
  static deleteCurRouteSnapshotByKey(key: string): void {
    if (Road.current.end(key)) console.log('删除路由 key=' + StringUtil.withoutQuery(key));
  }

  static deleteRouteSnapshot(key: string): void {
    this.deleteSameKeyRouteSnapshot(key);
    Road.current.keepNot(key);
  }

  static deleteSameKeyRouteSnapshot(key: string): void {
    Road.current.drop((_url, kept) => kept === key);
  }

  /** The leading "_" of a snapshot key does not count. */
  static deleteRouteSnapshotByPrefix(prefix: string): void {
    const isMeant = (key: string) => key.startsWith(prefix) || key.startsWith(prefix, 1);
    Road.current.drop((_url, key) => {
      if (isMeant(key)) Road.current.keepNot(key);
      return isMeant(key);
    });
  }

  static deleteRouteSnapshotALL(): void {
    Road.current.drop(() => true);
  }
}

/** "/detail/1" is no beginning of "/detail/12". */
function isBelow(url: string, path: string): boolean {
  return url.startsWith(path) && (path.endsWith('/') || /^([/?;#]|$)/.test(url.slice(path.length)));
}
