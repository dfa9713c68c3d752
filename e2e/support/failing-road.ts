import { expect, type Locator, type Page } from '@playwright/test';
import { type Fault, faults } from '../../platform/faults';
import type { Platform } from '../../platform/server';
import { goTo } from './app';
import { test } from './test';
import { type Request, type Sight, Visitor } from './visitor';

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

interface Asked extends Request {
  step: number;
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
/** Also as it stands in the names of files. */
const CLOCK_TIME = /\d\d:\d\d|\d{14}/;

export class Walker extends Visitor {
  /** What the page shows after each step when nothing fails, and how long the step takes. */
  private readonly sights: Sight[] = [];
  private readonly durations: number[] = [];

  constructor(
    page: Page,
    platform: Platform,
    private readonly road: Road,
  ) {
    super(page, platform, road.user);
  }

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
}
