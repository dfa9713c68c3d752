import type { Page, Request as PageRequest } from '@playwright/test';
import type { Platform } from '../../platform/server';
import { signIn } from '../../platform/service';
import { dayOf } from '../../platform/world/day';
import type { LoginInfo } from '../../src/core/account.types';
import { UserCacheKeys } from '../../src/core/enumerations';
import { logIn } from './account';
import { APP, firstScreen } from './app';
import { leaveOtherScreens, nextFrame } from './test';

/** The address of the service without its values, and the act where there is one. */
export interface Request {
  path: string;
  act?: string;
  /** How many of the same kind were sent before. */
  after: number;
}

/** What a page shows line by line, and every text that has come up on it since the step began. */
export interface Sight {
  lines: string[];
  appeared: string[];
}

/** The browser notes every address that didn't answer, and the request layer every refusal: neither is a fault. */
const EXCEPTION = /[a-z]Error\b|\n\s+at /;
/** An ordinary request gives up after half a minute, an upload after two. */
const JUMP_MS = 31_000;
const MOST_JUMPS = 6;

/** Somebody who opens the same page again and again, and knows what it asks, shows and waits for. */
export class Visitor {
  protected readonly running = new Map<PageRequest, Request>();
  private readonly scripts = new Set<PageRequest>();
  protected asked: Request[] = [];
  protected errors: string[] = [];
  /** The request that gets no answer. All others are worth waiting for. */
  protected silenced: Request | null = null;
  private storage: Record<string, string> = {};
  private userCode = '';
  private userId = 0;

  constructor(
    protected readonly page: Page,
    protected readonly platform: Platform,
    private readonly user?: string,
  ) {}

  protected async prepare(): Promise<void> {
    const { page } = this;
    page.on('request', (request) => {
      if (request.resourceType() === 'script') this.scripts.add(request);
      const { protocol, pathname, searchParams } = new URL(request.url());
      // A call or a text message is begun like a request.
      const isService =
        /^http/.test(protocol) && !/^\/(app|h5|platform|outside|favicon\.ico|phone-bridge\.js)\b/.test(pathname);
      if (!isService || request.resourceType() === 'image') return;
      const [path, act] = [pathname, searchParams.get('act') ?? undefined];
      const after = this.asked.filter((one) => one.path === path && one.act === act).length;
      this.running.set(request, { path, act, after });
      this.asked.push({ path, act, after });
    });
    const forget = (request: PageRequest) => [this.running, this.scripts].forEach((kind) => kind.delete(request));
    page.on('requestfinished', forget);
    page.on('requestfailed', forget);
    page.on('pageerror', (error) => this.errors.push(String(error)));
    page.on('console', (message) => {
      if (message.type() === 'error' && EXCEPTION.test(message.text())) this.errors.push(message.text());
    });
    await page.clock.install({ time: this.platform.now() });
    // What fades away does so in real time, and would still be read on a busy machine.
    await page.emulateMedia({ reducedMotion: 'reduce' });
    await page.addInitScript(watchPage);
    // The page's own clock has brought its idle time along.
    await page.addInitScript(leaveOtherScreens);
    await logIn(page, this.user);
    this.storage = await page.evaluate(() => ({ ...localStorage }));
    const { UserCode, UserContext } = JSON.parse(this.storage[UserCacheKeys.UserInfo]) as LoginInfo;
    this.userCode = UserCode;
    this.userId = Number(UserContext?.UserUnid);
  }

  /** From a light screen, unless another one is named, as the login has left the browser. */
  protected async start(isFresh = true, path = 'demo/kit'): Promise<void> {
    const { page, platform } = this;
    if (isFresh) platform.reset(dayOf(platform));
    signIn(platform, this.userCode, this.userId);
    // A page of the same origin on which nothing runs.
    await page.goto('/favicon.ico');
    await page.evaluate((storage) => {
      localStorage.clear();
      sessionStorage.clear();
      for (const [name, value] of Object.entries(storage)) localStorage.setItem(name, value);
    }, this.storage);
    await page.goto(new URL(path, this.platform.origin + APP).href);
    await firstScreen(page);
    await this.settle();
  }

  protected look(): Promise<Sight> {
    const toLines = () => {
      // A toast that has gone in the meantime is missed by nobody.
      const toast = document.querySelector<HTMLElement>('.toast-box')?.innerText.trim();
      const lines = document.body.innerText.split('\n').flatMap((line) => line.trim() || []);
      return { lines: lines.filter((line) => line !== toast), appeared: [...window.__appeared] };
    };
    return this.page.evaluate(toLines);
  }

  /** Without a step of the page's clock. */
  protected async untilLoaded(): Promise<void> {
    while (this.running.size + this.scripts.size > 0) await new Promise((resolve) => setTimeout(resolve, 20));
  }

  /**
   * Until nothing runs, changes or shows that it is busy. The page's clock jumps on to the next time-out only when
   * nothing else can be awaited. False when the page never comes to rest.
   */
  protected async settle(): Promise<boolean> {
    const { page } = this;
    let changes = -1;
    let jumps = 0;
    for (let quiet = 0; ;) {
      await page.clock.runFor(200);
      // Only once it is drawn does a list hear that its end is in sight, which takes a busy machine a while.
      await page.evaluate(nextFrame);
      const now = await page.evaluate(() => ({
        changes: window.__changes,
        // The browser tells of an answer before the page has it.
        running: window.requests?.running ?? 0,
        // Once the login has ended, the screen below the question waits for the next one.
        isBusy:
          !document.querySelector('[role=alertdialog]')?.textContent?.includes('请重新登录') &&
          [...document.querySelectorAll('[aria-label="加载中"], [aria-busy="true"]')].some((sign) =>
            sign.checkVisibility(),
          ),
      }));
      const [waiting, ...others] = this.running.values();
      const isSilenced = waiting?.path === this.silenced?.path && waiting?.act === this.silenced?.act;
      const isAnswered = others.length === 0 && (!waiting || isSilenced) && now.running <= this.running.size;
      quiet = now.changes === changes && isAnswered && this.scripts.size === 0 ? quiet + 1 : 0;
      changes = now.changes;
      if (quiet < 3) continue;
      if (this.running.size === 0 && !now.isBusy) return true;
      if (++jumps > MOST_JUMPS) return false;
      await page.clock.fastForward(JUMP_MS);
      quiet = 0;
    }
  }
}

declare global {
  interface Window {
    /** Every text that has come up since it was last emptied, also that of a toast which has gone. */
    __appeared: string[];
    __changes: number;
  }
}

/** Runs in every page before the client. */
function watchPage(): void {
  window.__appeared = [];
  window.__changes = 0;
  new MutationObserver((changes) => {
    window.__changes += 1;
    for (const { addedNodes, target, type } of changes) {
      const nodes = type === 'characterData' ? [target] : [...addedNodes];
      // A page that is loaded anew brings its scripts.
      const isCode = (node: Node) => node.nodeName === 'SCRIPT' || (node as Element).querySelector?.('script');
      const seen = target.nodeName === 'SCRIPT' ? [] : nodes.filter((node) => !isCode(node));
      window.__appeared.push(...seen.map((node) => node.textContent?.trim() ?? '').filter(Boolean));
    }
  }).observe(document, { subtree: true, childList: true, characterData: true });
  // The browser's own time-outs know nothing of the page's clock.
  AbortSignal.timeout = (milliseconds) => {
    const controller = new AbortController();
    setTimeout(() => controller.abort(new DOMException('The request took too long', 'TimeoutError')), milliseconds);
    return controller.signal;
  };
}
