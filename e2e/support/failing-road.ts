import { expect, type Locator, type Page, type Request } from '@playwright/test';
import { type Fault, faults } from '../../platform/faults';
import type { Platform } from '../../platform/server';
import { signIn } from '../../platform/service';
import { dayOf } from '../../platform/world/day';
import type { LoginInfo } from '../../src/core/account.types';
import { UserCacheKeys } from '../../src/core/enumerations';
import { logIn } from './account';
import { APP, goTo } from './app';
import { leaveOtherScreens, test } from './test';

/** What the user does, and how he sees that it has worked. */
export interface Step {
  /** Left out for the screen on which the road begins. */
  act?: (page: Page) => Promise<unknown>;
  see: (page: Page) => Locator;
  /**
   * Whether the platform has what the user is told. Give it wherever something is saved, sent or deleted: nobody may see
   * that it has worked while this is false, and what was done isn't done again when its answer alone was lost.
   */
  isDone?: (platform: Platform) => boolean;
}

export interface Road {
  /** Where the road begins, as for `openScreen`. */
  path: string | ((platform: Platform) => string);
  user?: string;
  steps: Step[];
}

const SENTENCE = '单据正在维护，请稍候再试';

export const FAILURES = {
  'no answer': { kind: 'silence' },
  'a refusal': { kind: 'refusal', message: SENTENCE },
  'a cut-off answer': { kind: 'broken' },
  'an ended login': { kind: 'logout' },
  'a lost answer': { kind: 'lost' },
} satisfies Record<string, Fault>;

/**
 * Walks a road again and again, each time with another of its requests failing. It makes five tests, one for each way in
 * which requests fail:
 *
 *     failingRoad('a purchase bill is opened', {
 *       path: 'purchase-bill',
 *       steps: [
 *         { see: (page) => page.locator('app-bill-card').first() },
 *         { act: (page) => page.locator('app-bill-card').first().tap(), see: (page) => page.getByText('合计') },
 *       ],
 *     });
 *
 * After each failure it wants a page without errors, no success that wasn't, nothing busy for ever, a word to the user
 * where something is missing, and the step to work when it is tried again. Time-outs run on the page's own clock.
 */
export function failingRoad(name: string, road: Road): void {
  for (const [failure, fault] of Object.entries<Fault>(FAILURES)) {
    test(`${name}, also after ${failure}`, { tag: '@long' }, async ({ page, platform }) => {
      const walker = new Walker(page, platform, road);
      const requests = await walker.walkFreely();
      test.setTimeout(60_000 + requests.length * 20_000);
      const complaints: string[] = [];
      for (const request of requests) complaints.push(...(await walker.walkWith(fault, request)));
      expect(complaints).toEqual([]);
    });
  }
}

/** One of a road's requests: the address of the service without its values, and the act where there is one. */
interface Asked {
  step: number;
  path: string;
  act?: string;
  /** How many requests of the same kind the step has sent before. */
  after: number;
}

/** What a page shows line by line, and every text that has come up on it since the step began. */
interface Sight {
  lines: string[];
  appeared: string[];
}

/** What tells a user that something is missing or has failed. */
const WORD = new RegExp(`${SENTENCE}|失败|异常|错误|未能|不能|无法|超时|失效|无响应|未收到|稍候|稍后|重试|重新|登录`);
/** Stands in the place of a figure that nobody knows. */
const UNKNOWN = /^(-|--|\.\.)$/;
const SUCCESS = /成功|已保存|已提交|已发送|已删除/;
/** Acts and handlers that change something. */
const CHANGE =
  /\.(Add|Insert|Update|Edit\w*|Submit|Del\w*|Save\w*|Receipt|Sign\w*|Forward|Send)\b|\/(Add|Save|Remove)\w+/;
const RETRY = /^(重新加载|点击加载更多|重试)$/;
/** The browser notes every address that didn't answer, and the request layer every refusal: neither is a fault. */
const EXCEPTION = /[a-z]Error\b|\n\s+at /;
/** Also as it stands in the names of files. */
const CLOCK_TIME = /\d\d:\d\d|\d{14}/;

/** An ordinary request gives up after half a minute, an upload after two. */
const JUMP_MS = 31_000;
const MOST_JUMPS = 6;

export class Walker {
  private readonly running = new Map<Request, Omit<Asked, 'step'>>();
  private asked: Omit<Asked, 'step'>[] = [];
  private errors: string[] = [];
  /** What the page shows after each step when nothing fails, and how long the step takes. */
  private readonly sights: Sight[] = [];
  private readonly durations: number[] = [];
  /** The request that gets no answer. All others are worth waiting for. */
  private silenced: Asked | null = null;
  private storage: Record<string, string> = {};
  private userCode = '';
  private userId = 0;

  constructor(
    private readonly page: Page,
    private readonly platform: Platform,
    private readonly road: Road,
  ) {}

  /** The road as it should be. Gives its requests. */
  async walkFreely(): Promise<Asked[]> {
    await this.prepare();
    await this.start();
    const requests: Asked[] = [];
    for (const [index, step] of this.road.steps.entries()) {
      this.asked = [];
      const begun = Date.now();
      await this.take(step);
      await expect(step.see(this.page).first()).toBeVisible();
      this.durations.push(Date.now() - begun);
      expect(await this.settle(), 'the page comes to rest').toBe(true);
      expect(step.isDone?.(this.platform) ?? true, 'the platform has what the user is told').toBe(true);
      this.sights.push(await this.look());
      requests.push(...this.asked.map((one) => ({ ...one, step: index })));
    }
    expect(this.errors, 'errors although nothing fails').toEqual([]);
    expect(requests, 'requests of the road').not.toHaveLength(0);
    return requests;
  }

  /** Goes undisturbed up to the step of a request, which fails there, and tries the step again. Gives what is wrong. */
  async walkWith(failure: Fault, request: Asked): Promise<string[]> {
    const { platform } = this;
    const { path, act, after, step: index } = request;
    const step = this.road.steps[index];
    const label = `${failure.kind} at ${act ?? path}${after ? ` (${after + 1})` : ''}`;
    await this.start();
    await this.walkTo(index);
    this.errors = [];
    platform.fail({ ...failure, path, act, after });
    if (failure.kind === 'silence') this.silenced = request;
    await this.takeInVain(step, index);
    const complaints = await this.judge(request, failure, await this.settle());
    faults(platform).length = 0;
    this.silenced = null;

    const isDone = step.isDone?.(platform) ?? false;
    if (isDone || failure.kind === 'logout' || !(await this.tryAgain(step, index))) {
      // Nobody should do again what is done: then the road must be open from its beginning.
      await this.start(false);
      await this.walkTo(isDone ? 1 : index + 1).catch(() => complaints.push('does not work when it is tried again'));
    }
    return complaints.map((text) => `${label}: ${text}`);
  }

  private getPath(): string {
    const { path } = this.road;
    return typeof path === 'string' ? path : path(this.platform);
  }

  private async prepare(): Promise<void> {
    const { page } = this;
    page.on('request', (request) => {
      const { pathname, searchParams } = new URL(request.url());
      const isService = !/^\/(app|h5|platform|outside|favicon\.ico|phone-bridge\.js)\b/.test(pathname);
      if (!isService || request.resourceType() === 'image') return;
      const [path, act] = [pathname, searchParams.get('act') ?? undefined];
      const after = this.asked.filter((one) => one.path === path && one.act === act).length;
      this.running.set(request, { path, act, after });
      this.asked.push({ path, act, after });
    });
    page.on('requestfinished', (request) => this.running.delete(request));
    page.on('requestfailed', (request) => this.running.delete(request));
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
    await logIn(page, this.road.user);
    this.storage = await page.evaluate(() => ({ ...localStorage }));
    const { UserCode, UserContext } = JSON.parse(this.storage[UserCacheKeys.UserInfo]) as LoginInfo;
    this.userCode = UserCode;
    this.userId = Number(UserContext?.UserUnid);
  }

  /** From a light screen, as the login has left the browser. */
  private async start(isFresh = true): Promise<void> {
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
    await page.goto(`${APP}demo/kit`);
    await page.getByRole('heading').first().waitFor();
    await this.settle();
  }

  private async walkTo(end: number): Promise<void> {
    for (const step of this.road.steps.slice(0, end)) {
      await this.take(step);
      await expect(step.see(this.page).first()).toBeVisible();
      await this.settle();
    }
  }

  private async take(step: Step): Promise<void> {
    await this.page.evaluate(() => window.__appeared.splice(0));
    await (step.act ? step.act(this.page) : goTo(this.page, this.getPath()));
  }

  /** A step of several taps ends where the failure leaves nothing to tap. */
  private async takeInVain(step: Step, index: number): Promise<boolean> {
    this.page.setDefaultTimeout(1000 + this.durations[index] * 2);
    const isTaken = await this.take(step).then(
      () => true,
      () => false,
    );
    this.page.setDefaultTimeout(0);
    return isTaken;
  }

  /** What a user tries: he answers the dialog, and taps the button that is offered, or does the same once more. */
  private async tryAgain(step: Step, index: number): Promise<boolean> {
    const { page } = this;
    const answer = page.getByRole('alertdialog').getByRole('button').last();
    for (let dialogs = 0; dialogs < 3 && (await answer.isVisible()); dialogs++) {
      await answer.tap();
      await this.settle();
    }
    const retry = page.getByRole('button', { name: RETRY }).first();
    const isThere = () => step.see(page).first().isVisible();
    if (await retry.isVisible()) await retry.tap();
    else if (await isThere()) return true;
    else if (!step.act || !(await this.takeInVain(step, index))) return false;
    await this.settle();
    return isThere();
  }

  private async judge(request: Asked, { kind }: Fault, isAtRest: boolean): Promise<string[]> {
    const step = this.road.steps[request.step];
    const clean = this.sights[request.step];
    const { lines, appeared } = await this.look();
    const isSeen = await step.see(this.page).first().isVisible();
    const known = new Set([...clean.lines, ...clean.appeared]);
    const news = [...new Set([...lines, ...appeared])].filter((text) => !known.has(text));
    // A toast has gone by itself while a late answer was awaited.
    const isRead = (line: string) => lines.includes(line) || (SUCCESS.test(line) && appeared.includes(line));
    const missing = clean.lines.filter((line) => !isRead(line) && !CLOCK_TIME.test(line));

    const complaints = this.errors.map((error) => `error in the console: ${error}`);
    if (lines.length === 0) complaints.push('a white page');
    if (!isAtRest) complaints.push('busy for ever');
    const isChange = CHANGE.test(`${request.path} ${request.act ?? ''}`);
    const isTrue = step.isDone?.(this.platform) ?? !(isChange && kind !== 'lost');
    const isClaimed = (step.isDone !== undefined && isSeen) || [...lines, ...appeared].some((one) => SUCCESS.test(one));
    if (!isTrue && isClaimed) complaints.push('a success that was none');
    // Such a sign may also stand elsewhere on the page as it should be.
    const countSigns = (texts: string[]) => texts.filter((text) => UNKNOWN.test(text)).length;
    const isTold =
      news.some((text) => WORD.test(text) || UNKNOWN.test(text)) || countSigns(lines) > countSigns(clean.lines);
    if ((!isSeen || missing.length > 0) && !isTold) {
      complaints.push(`no word to the user, who misses "${missing.join(' | ')}" and reads "${news.join(' | ')}"`);
    }
    return complaints;
  }

  private look(): Promise<Sight> {
    const toLines = () => {
      // A toast that has gone in the meantime is missed by nobody.
      const toast = document.querySelector<HTMLElement>('.toast-box')?.innerText.trim();
      const lines = document.body.innerText.split('\n').flatMap((line) => line.trim() || []);
      return { lines: lines.filter((line) => line !== toast), appeared: [...window.__appeared] };
    };
    return this.page.evaluate(toLines);
  }

  /**
   * Until nothing runs, changes or shows that it is busy. The page's clock jumps on to the next time-out only when
   * nothing else can be awaited. False when the page never comes to rest.
   */
  private async settle(): Promise<boolean> {
    const { page } = this;
    let changes = -1;
    let jumps = 0;
    for (let quiet = 0; quiet < 3;) {
      await page.clock.runFor(200);
      const now = await page.evaluate(() => ({
        changes: window.__changes,
        // Once the login has ended, the screen below the question waits for the next one.
        isBusy:
          !document.querySelector('[role=alertdialog]')?.textContent?.includes('请重新登录') &&
          [...document.querySelectorAll('[aria-label="加载中"], [aria-busy="true"]')].some((sign) =>
            sign.checkVisibility(),
          ),
      }));
      const [waiting, ...others] = this.running.values();
      const isSilenced = waiting?.path === this.silenced?.path && waiting?.act === this.silenced?.act;
      const isAnswered = others.length === 0 && (!waiting || isSilenced);
      if (now.changes !== changes || !isAnswered) quiet = 0;
      else if (this.running.size === 0 && !now.isBusy) quiet += 1;
      else if (++jumps > MOST_JUMPS) return false;
      else await page.clock.fastForward(JUMP_MS);
      changes = now.changes;
    }
    return true;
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
      window.__appeared.push(...nodes.map((node) => node.textContent?.trim() ?? '').filter(Boolean));
    }
  }).observe(document, { subtree: true, childList: true, characterData: true });
  // The browser's own time-outs know nothing of the page's clock.
  AbortSignal.timeout = (milliseconds) => {
    const controller = new AbortController();
    setTimeout(() => controller.abort(new DOMException('The request took too long', 'TimeoutError')), milliseconds);
    return controller.signal;
  };
}
