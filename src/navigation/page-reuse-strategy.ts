import {
  type ActivatedRoute,
  type ActivatedRouteSnapshot,
  type DetachedRouteHandle,
  type RouteReuseStrategy,
  type RouterStateSnapshot,
  destroyDetachedRouteHandle,
} from '@angular/router';
import { Visit } from '../core/visit';
import { StringUtil } from '../utility/string-util';

/** What a kept screen is found by: the text id of its screen, given as route data. Class names change with a build. */
export const SCREEN_ID = 'screen';

interface KeptScreen {
  url: string;
  handle: DetachedRouteHandle;
}

/**
 * Keeps every screen that is left and shows it again when its URL comes back, with its rows, filters and state.
 * `dropKept` drops what is kept; the operations named "delete" also don't keep the screen that is left next.
 */
export class PageReuseStrategy implements RouteReuseStrategy {
  private static readonly snapshots = new Map<string, KeptScreen>();
  /** The snapshot key or URL key under which the next screen that is left isn't kept. */
  private static waitDelete: string | null = null;
  /** The URLs of forms in which something has been entered. */
  private static readonly begun = new Set<string>();
  /** The URL keys of forms that are being sent. They may come back refused. */
  private static readonly sending = new Set<string>();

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
    const { waitDelete } = PageReuseStrategy;
    if (waitDelete !== null && [key, PageReuseStrategy.getSnapshotKey(route, false)].includes(waitDelete)) {
      PageReuseStrategy.waitDelete = null;
      PageReuseStrategy.begun.delete(PageReuseStrategy.getUrl(route));
      destroyDetachedRouteHandle(handle);
    } else {
      PageReuseStrategy.snapshots.set(key, { url: PageReuseStrategy.getUrl(route), handle });
    }
  }

  shouldAttach(route: ActivatedRouteSnapshot): boolean {
    return this.retrieve(route) !== null;
  }

  retrieve(route: ActivatedRouteSnapshot): DetachedRouteHandle | null {
    if (!route.routeConfig) return null;
    return PageReuseStrategy.snapshots.get(PageReuseStrategy.getSnapshotKey(route))?.handle ?? null;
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

  static isKept(url: string): boolean {
    return [...this.snapshots.values()].some((kept) => kept.url === url);
  }

  /** The form shown under this URL isn't empty any more. */
  static markBegun(url: string): void {
    this.begun.add(url);
  }

  /** Is a form kept under this URL that only a save or the user's own way back may end? */
  static isBegun(url: string): boolean {
    return this.begun.has(url) && this.isKept(url);
  }

  static get isAnythingBegun(): boolean {
    return this.begun.size > 0;
  }

  /** Until the answer has come, also a step back keeps the screen. */
  static async keepWhile<T>(route: ActivatedRoute, work: Promise<T>): Promise<T> {
    const key = this.getSnapshotKeyByRoute(route);
    this.sending.add(key);
    try {
      return await Visit.current.during(work);
    } finally {
      this.sending.delete(key);
    }
  }

  /** Drops the screens kept under a path and below it, or those that a condition names, and does nothing else. */
  static dropKept(which: string | ((url: string) => boolean)): void {
    const isMeant = typeof which === 'string' ? (url: string) => isBelow(url, which) : which;
    for (const [key, { url }] of [...this.snapshots]) if (isMeant(url)) this.drop(key);
  }

  /** The screen shown opens fresh next time. */
  static deleteCurRouteSnapshot(route: ActivatedRoute | null | undefined): void {
    if (route) this.deleteCurRouteSnapshotByKey(this.getSnapshotKeyByRoute(route));
  }

  /** Drops what is kept under a URL key, and does not keep the screen that is left next under it. */
  static deleteCurRouteSnapshotByKey(key: string): void {
    if (this.sending.has(key)) return;
    this.dropKept((url) => toUrlKey(url) === key);
    this.waitDelete = key;
    console.log('删除路由 key=' + StringUtil.withoutQuery(key));
  }

  /** The screen that was to be dropped has not been left. */
  static keepCurRouteSnapshot(): void {
    this.waitDelete = null;
  }

  static deleteRouteSnapshot(key: string): void {
    this.drop(key);
    this.waitDelete = key;
  }

  static deleteSameKeyRouteSnapshot(key: string): void {
    this.drop(key);
  }

  /** The leading "_" of a snapshot key does not count. */
  static deleteRouteSnapshotByPrefix(prefix: string): void {
    for (const key of [...this.snapshots.keys()]) {
      if (key.startsWith(prefix) || key.startsWith(prefix, 1)) this.deleteRouteSnapshot(key);
    }
  }

  static deleteRouteSnapshotALL(): void {
    this.sending.clear();
    this.dropKept(() => true);
  }

  /** A screen nobody can return to must not go on hearing missions and running timers. */
  private static drop(key: string): void {
    const kept = this.snapshots.get(key);
    if (!kept) return;
    this.snapshots.delete(key);
    this.begun.delete(kept.url);
    destroyDetachedRouteHandle(kept.handle);
  }
}

export function toUrlKey(url: string): string {
  return url.replace(/[/():]/g, '_');
}

/** "/detail/1" is no beginning of "/detail/12". */
function isBelow(url: string, path: string): boolean {
  return url.startsWith(path) && (path.endsWith('/') || /^([/?;#]|$)/.test(url.slice(path.length)));
}
