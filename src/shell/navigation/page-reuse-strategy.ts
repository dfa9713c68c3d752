import {
  type ActivatedRoute,
  type ActivatedRouteSnapshot,
  type DetachedRouteHandle,
  type RouteReuseStrategy,
  type RouterStateSnapshot,
  destroyDetachedRouteHandle,
} from '@angular/router';
import { StringUtil } from '../../utility/string-util';

/** What a kept screen is found by: the text id of its screen, given as route data. Class names change with a build. */
export const SCREEN_ID = 'screen';

/**
 * Keeps every screen that is left and shows it again when its URL comes back, with its rows, filters and state.
 * Whoever wants a fresh screen next time drops its snapshot first.
 */
export class PageReuseStrategy implements RouteReuseStrategy {
  private static readonly snapshots = new Map<string, DetachedRouteHandle>();
  /** The snapshot key whose next store is skipped. */
  private static waitDelete: string | null = null;
  /** The beginning of a snapshot key whose next store is skipped. */
  private static waitDeleteFixKey: string | null = null;

  shouldDetach(route: ActivatedRouteSnapshot): boolean {
    return route.data['keep'] !== false;
  }

  /** The router calls this with a handle when a screen is left, and with none when a kept screen is shown again. */
  store(route: ActivatedRouteSnapshot, handle: DetachedRouteHandle | null): void {
    const key = PageReuseStrategy.getSnapshotKey(route);
    if (!handle) {
      PageReuseStrategy.snapshots.delete(key);
      return;
    }
    PageReuseStrategy.drop(key);
    if (PageReuseStrategy.isToBeSkipped(key)) destroyDetachedRouteHandle(handle);
    else PageReuseStrategy.snapshots.set(key, handle);
  }

  shouldAttach(route: ActivatedRouteSnapshot): boolean {
    return this.retrieve(route) !== null;
  }

  retrieve(route: ActivatedRouteSnapshot): DetachedRouteHandle | null {
    if (!route.routeConfig) return null;
    return PageReuseStrategy.snapshots.get(PageReuseStrategy.getSnapshotKey(route)) ?? null;
  }

  shouldReuseRoute(future: ActivatedRouteSnapshot, current: ActivatedRouteSnapshot): boolean {
    return (
      future.routeConfig === current.routeConfig && JSON.stringify(future.params) === JSON.stringify(current.params)
    );
  }

  /** A home frame and the tab inside it share their URL; the screen id tells them apart. */
  static getSnapshotKey(route: ActivatedRouteSnapshot, withScreenId = true): string {
    const urlKey = toUrlKey(getUrl(route));
    const screenId = route.routeConfig?.data?.[SCREEN_ID];
    return withScreenId && screenId ? `_${urlKey}_${screenId}` : urlKey;
  }

  /** The URL key of the screen shown, as `deleteCurRouteSnapshotByKey` takes it. */
  static getSnapshotKeyByRoute(route: ActivatedRoute): string {
    return this.getSnapshotKey(route.snapshot, false);
  }

  /** The screen shown opens fresh next time. */
  static deleteCurRouteSnapshot(route: ActivatedRoute | null | undefined): void {
    if (route) this.deleteCurRouteSnapshotByKey(this.getSnapshotKeyByRoute(route));
  }

  /** Drops what is kept under a URL key, and does not keep the screen that is left next under it. */
  static deleteCurRouteSnapshotByKey(key: string): void {
    this.deleteRouteSnapshotByPrefix(key);
    this.waitDelete = key;
    this.waitDeleteFixKey = key;
    console.log('删除路由 key=' + StringUtil.withoutQuery(key));
  }

  /** The screen that was to be dropped has not been left. */
  static keepCurRouteSnapshot(): void {
    this.waitDelete = null;
    this.waitDeleteFixKey = null;
  }

  static deleteRouteSnapshot(key: string): void {
    this.drop(key);
    this.waitDelete = key;
  }

  static deleteSameKeyRouteSnapshot(key: string): void {
    this.drop(key);
  }

  static deleteRouteSnapshotByPrefix(prefix: string): void {
    for (const key of [...this.snapshots.keys()]) {
      if (beginsWith(key, prefix)) this.deleteRouteSnapshot(key);
    }
  }

  static deleteRouteSnapshotALL(): void {
    for (const key of [...this.snapshots.keys()]) this.drop(key);
  }

  private static isToBeSkipped(key: string): boolean {
    if (this.waitDelete === key) {
      this.waitDelete = null;
      this.waitDeleteFixKey = null;
      return true;
    }
    if (this.waitDeleteFixKey && beginsWith(key, this.waitDeleteFixKey)) {
      this.waitDeleteFixKey = null;
      return true;
    }
    return false;
  }

  /** A screen nobody can return to must not go on hearing missions and running timers. */
  private static drop(key: string): void {
    const handle = this.snapshots.get(key);
    if (!handle) return;
    this.snapshots.delete(key);
    destroyDetachedRouteHandle(handle);
  }
}

export function toUrlKey(url: string): string {
  return url.replace(/[/():]/g, '_');
}

/** The leading "_" of a snapshot key does not count. */
function beginsWith(key: string, prefix: string): boolean {
  const position = key.indexOf(prefix);
  return position === 0 || position === 1;
}

/** The router names the URL of a whole state only; a single route leads back to it through this member. */
function getUrl(route: ActivatedRouteSnapshot): string {
  return (route as unknown as { _routerState: RouterStateSnapshot })._routerState.url;
}
