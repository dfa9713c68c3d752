import type { ActivatedRoute, NavigationBehaviorOptions, NavigationExtras, Router } from '@angular/router';
import { ports } from '../../core/ports';
import type { ModalHandle } from '../../core/ui-kit';
import { StringUtil } from '../../utility/string-util';

/** What the queue writes into a history entry, so that the back key leads to a handler of ours. */
export interface HistoryState {
  /** A back rule's key, or "comp" for a popup. */
  cmd: string;
  /** The registration that hears of the pop. */
  id: string;
  group: string;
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
  | { type: 'goback'; modals: ModalHandle[] }
  | { type: 'navigate'; commands: readonly unknown[]; extras?: NavigationExtras }
  | { type: 'navigatebyurl'; url: string; extras?: NavigationBehaviorOptions }
  | { type: 'pushhistory'; cmd: string; id: string; source: string; state: Partial<HistoryState> }
  | { type: 'statechange'; state: HistoryState; router: Router; route: ActivatedRoute };

/** The state of an entry whose back event has been handled; the leave guard reads it. */
export const HANDLED_ENTRY = 'operedbyevent';
/** Begins the state of the entry that lies on top of one with a `HistoryState`. */
const MARKER = 'sp76b7n_';
const LOGIN_URLS = ['/loginsuc', '/loginmobile', '/login'];
/** Not less: the router answers a history pop in a timer of its own, which would cancel a navigation begun before. */
const ROUTER_DELAY = 10;
const LONGEST_POP = 500;

/** The one channel through which screens change and history entries are written, one task after the other. */
export class NavigationTaskQueue {
  static readonly Instance = new NavigationTaskQueue();

  private route: ActivatedRoute | null = null;
  private router: Router | null = null;
  private readonly handlers: HistoryStateChangedHandler[] = [];
  private readonly tasks: NavigationTask[] = [];
  private isBusy = false;
  private runningGoBack: { modals: ModalHandle[]; end: () => void } | null = null;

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
  }

  goBack(): void {
    this.add({ type: 'goback', modals: ports.ui?.openModals() ?? [] });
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
  pushHistory(cmd: string, id: string, source: string, state: Partial<HistoryState> = {}): void {
    cmd = cmd.trim();
    id = id.trim();
    if (!cmd || !id) {
      alert('必须添加cmd和id');
      return;
    }
    this.add({ type: 'pushhistory', cmd, id, source, state });
  }

  /**
   * Called first on every history pop. For a pop that our own `goBack` has caused it answers the dialogs that were open
   * then and close now; what opened since belongs to the next step. For a back press it answers none.
   */
  onHistoryPop(): ModalHandle[] | null {
    const goBack = this.runningGoBack;
    goBack?.end();
    return goBack?.modals ?? null;
  }

  /** Undoes a pop that a dialog has answered, so that the next back press finds the entry again. */
  restoreEntry(state: unknown, address: string): void {
    history.pushState(isHistoryState(state) ? MARKER + state.group : null, '', address);
  }

  /** Called on a history pop that carries a state. Only states that this queue wrote are delivered. */
  onHistoryStateChange(state: unknown, router: Router, route: ActivatedRoute): void {
    if (!isHistoryState(state)) return;
    history.replaceState(HANDLED_ENTRY, '');
    const task: NavigationTask = { type: 'statechange', state: { ...state }, router, route };
    // What our own step back closes is closed before the next task opens something.
    if (this.runningGoBack) this.tasks.unshift(task);
    else this.add(task);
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
        return this.stepBack(task.modals);
      case 'navigate':
        setTimeout(
          () => this.router?.navigate(task.commands, { ...task.extras, relativeTo: this.route }),
          ROUTER_DELAY,
        );
        return;
      case 'navigatebyurl':
        this.jump(task.url, task.extras);
        return;
      case 'pushhistory':
        this.writeHistory(task);
        return;
      case 'statechange':
        return this.deliver(task);
    }
  }

  /** Ends when the pop has arrived, so that it cannot hit what the next task opens. */
  private async stepBack(modals: ModalHandle[]): Promise<void> {
    await new Promise<void>((end) => {
      this.runningGoBack = { modals, end };
      setTimeout(end, LONGEST_POP);
      history.back();
    });
    this.runningGoBack = null;
  }

  private jump(url: string, extras?: NavigationBehaviorOptions): void {
    setTimeout(() => {
      console.log('do jump navigate by url,url=' + StringUtil.withoutQuery(url));
      void this.router?.navigateByUrl(url, extras);
    }, ROUTER_DELAY);
  }

  private writeHistory({ cmd, id, state }: NavigationTask & { type: 'pushhistory' }): void {
    const group = `${id}_${StringUtil.random()}`;
    history.replaceState({ ...state, cmd, id, group }, '');
    history.pushState(MARKER + group, '');
  }

  private async deliver({ state, router, route }: NavigationTask & { type: 'statechange' }): Promise<void> {
    const context = { route, router };
    for (const { id, handler, scope } of [...this.handlers]) {
      if (id !== String(state.id)) continue;
      try {
        await handler.call(scope, id, state.cmd, state, context);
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

function isHistoryState(state: unknown): state is HistoryState {
  return typeof state === 'object' && state !== null && 'cmd' in state && !!state.cmd;
}
