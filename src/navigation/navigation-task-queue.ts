import type { ActivatedRoute, NavigationBehaviorOptions, NavigationExtras, Router } from '@angular/router';
import { ports } from '../core/ports';
import type { ModalHandle } from '../core/ui-kit';
import { Visit } from '../core/visit';
import { StringUtil } from '../utility/string-util';

/** What a back press leads to: the popup opened last, or at the bottom the screen itself. */
export interface HistoryState {
  /** A back rule's key, or "comp" for a popup. */
  cmd: string;
  /** The registration that hears of the press. */
  id: string;
  goBackUrl?: string | null;
  snapshotKey?: string;
}

export interface HistoryContext {
  route: ActivatedRoute;
  router: Router;
}

type HistoryCallback<Rest extends unknown[]> = (
  id: string,
  cmd: string,
  state: HistoryState,
  context: HistoryContext,
  ...rest: Rest
) => void | Promise<void>;

export interface HistoryStateChangedHandler {
  id: string;
  handler: HistoryCallback<[]>;
  error?: HistoryCallback<[exception: unknown]>;
  /** What the callbacks are called on. */
  scope?: unknown;
}

type NavigationTask =
  | { type: 'goback'; modals: ModalHandle[]; id?: string }
  | { type: 'navigate'; commands: readonly unknown[]; extras?: NavigationExtras }
  | { type: 'navigatebyurl'; url: string; extras?: NavigationBehaviorOptions }
  | { type: 'pushhistory'; state: HistoryState; source: string; navigation?: number };

interface Popup {
  state: HistoryState;
  /** The navigation that was running when it opened. */
  navigation?: number;
}

export const LOGIN_URLS = ['/loginsuc', '/loginmobile', '/login'];

/**
 * The one channel through which screens change and back presses are answered, one task after the other. What a press
 * leads to is kept here and not in the browser's history, whose entries a browser may skip.
 */
export class NavigationTaskQueue {
  static readonly Instance = new NavigationTaskQueue();

  private route: ActivatedRoute | null = null;
  private router: Router | null = null;
  private readonly handlers: HistoryStateChangedHandler[] = [];
  private readonly tasks: NavigationTask[] = [];
  private isBusy = false;
  private screen: HistoryState | null = null;
  private popups: Popup[] = [];

  init(route: ActivatedRoute, router: Router): void {
    this.route = route;
    this.router = router;
  }

  addHistoryStateChangedHandler(registration: HistoryStateChangedHandler): void {
    this.handlers.push(registration);
  }

  removeHistoryStateChangedHandler(id: string): void {
    const index = this.handlers.findIndex((one) => one.id === id);
    if (index >= 0) this.handlers.splice(index, 1);
    this.popups = this.popups.filter(({ state }) => state.id !== id);
  }

  /** What the back key does, once no dialog is open. */
  onBackPress(): void {
    this.add({ type: 'goback', modals: [] });
  }

  /** A step back of the client's own, which also closes what the screen has open now; with an id, it closes that popup. */
  goBack(id?: string): void {
    this.add({ type: 'goback', modals: id ? [] : (ports.ui?.screenModals() ?? []), id });
  }

  navigate(commands: readonly unknown[], extras?: NavigationExtras): void {
    this.add({ type: 'navigate', commands, extras });
  }

  navigateByUrl(url: string, extras?: NavigationBehaviorOptions): void {
    if (LOGIN_URLS.includes(url)) {
      console.log('do navigateByUrl directly to ' + url);
      this.jump(url, extras);
      return;
    }
    console.log('do navigateByUrl,commands=' + StringUtil.withoutQuery(url));
    this.add({ type: 'navigatebyurl', url, extras });
  }

  /** Lets the next back press reach the handler registered under `id` instead of leaving the screen. */
  pushHistory(cmd: string, id: string, source: 'pagejump' | 'comp', state: Partial<HistoryState> = {}): void {
    cmd = cmd.trim();
    id = id.trim();
    if (!cmd || !id) {
      alert('必须添加cmd和id');
      return;
    }
    const navigation = this.router?.getCurrentNavigation()?.id;
    this.add({ type: 'pushhistory', state: { ...state, cmd, id }, source, navigation });
  }

  isAwaitingBack(id: string): boolean {
    return this.popups.some(({ state }) => state.id === id);
  }

  private add(task: NavigationTask): void {
    this.tasks.push(task);
    void this.runNext();
  }

  private async runNext(): Promise<void> {
    if (this.isBusy) return;
    const task = this.tasks.shift();
    if (!task) return;
    this.isBusy = true;
    try {
      await this.run(task);
    } catch (error) {
      console.error(error);
    } finally {
      this.isBusy = false;
      void this.runNext();
    }
  }

  private run(task: NavigationTask): void | Promise<void> {
    switch (task.type) {
      case 'goback':
        return this.stepBack(task.modals, task.id);
      case 'navigate':
        queueMicrotask(() => this.router?.navigate(task.commands, { ...task.extras, relativeTo: this.route }));
        return;
      case 'navigatebyurl':
        this.jump(task.url, task.extras);
        return;
      case 'pushhistory':
        this.remember(task);
        return;
    }
  }

  private stepBack(modals: ModalHandle[], id?: string): void | Promise<void> {
    for (const modal of modals) ports.ui?.closeModal(modal);
    const popup = id ? this.popups.find(({ state }) => state.id === id) : this.popups.at(-1);
    if (popup) this.popups.splice(this.popups.indexOf(popup), 1);
    const state = popup?.state ?? (id ? null : this.screen);
    return state ? this.deliver(state) : undefined;
  }

  private jump(url: string, extras?: NavigationBehaviorOptions): void {
    queueMicrotask(() => {
      console.log('do jump navigate by url,url=' + StringUtil.withoutQuery(url));
      void this.router?.navigateByUrl(url, extras);
    });
  }

  private remember({ state, source, navigation }: NavigationTask & { type: 'pushhistory' }): void {
    if (source !== 'pagejump') {
      this.popups.push({ state, navigation });
      return;
    }
    this.screen = state;
    // What a new screen has opened at once stays; the popups of the last one are gone.
    this.popups = this.popups.filter((popup) => popup.navigation !== undefined && popup.navigation === navigation);
  }

  private async deliver(state: HistoryState): Promise<void> {
    if (!this.route || !this.router) return;
    const context = { route: this.route, router: this.router };
    for (const { id, handler, scope } of [...this.handlers]) {
      if (id !== state.id) continue;
      try {
        // One that waits for an answer of the last visit must not keep the next one from going back.
        await Visit.current.outlive(Promise.resolve(handler.call(scope, id, state.cmd, state, context)));
      } catch (exception) {
        console.error(exception);
        await this.reportFailure(exception, state, context);
      }
    }
  }

  private async reportFailure(exception: unknown, state: HistoryState, context: HistoryContext): Promise<void> {
    for (const { error, scope } of [...this.handlers]) {
      try {
        await error?.call(scope, state.id, state.cmd, state, context, exception);
      } catch (failure) {
        console.error(failure);
      }
    }
  }
}
