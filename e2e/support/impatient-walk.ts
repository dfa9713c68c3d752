import type { Page } from '@playwright/test';
import type { Platform } from '../../platform/server';
import { UserCacheKeys } from '../../src/core/enumerations';
import { nextFrame } from './test';
import { Visitor } from './visitor';

/** Controls of a kind look and stand alike, as the rows of a list do: the first one speaks for all. */
interface Control {
  kind: string;
  name: string;
  isField: boolean;
}

interface Outcome {
  lines: string[];
  failures: string[];
  writes: string[];
  complaints: string[];
  /** The control still stands under the finger, so that a second tap means it as well. */
  isStill: boolean;
  /** There is an answer before which it can be pressed again. */
  isAsking: boolean;
}

type Press = () => Promise<void>;

/** Between two taps, and between a tap and the step back. */
const PAUSE_MS = 400;

const MANNERS = {
  once: { isHeld: false, press: async () => {} },
  'twice before the answer': { isHeld: true, press: (_walk, press) => press() },
  'twice after the answer': {
    isHeld: false,
    press: async (walk, press) => {
      await walk.untilAnswered();
      await press();
    },
  },
  'once and back': { isHeld: true, press: (walk) => walk.goBack() },
} satisfies Record<string, { isHeld: boolean; press: (walk: ImpatientWalk, press: Press) => Promise<void> }>;
type Manner = keyof typeof MANNERS;

const FAILURE = /失败|异常|错误|未能|不能|无法|超时|失效|无响应|未收到|还有内容正在/;
/** What only reads. */
const READS =
  /Query|List|Select|Search|Get|Token|Enum|Config|Check|Default$|result$|Picture|uncomplete|Image|Img|files|Download|MsgReport|Invite|MQSell/i;
/** What only somebody who stays asks for: the code for the next step, a page of its own, a look that counts. */
const FOR_WHO_STAYS = /VCode|Visit|\.html$/;
/** A layer of a layer shows nothing new. */
const DEEPEST = 3;

/** Presses the controls of a screen as an impatient thumb does, and says what comes of it that a single tap doesn't do. */
export class ImpatientWalk extends Visitor {
  /** The names of what was pressed. */
  readonly pressed: string[] = [];
  /** Where the last press has left the page, by the controls that lead there. */
  private place = '';

  constructor(
    page: Page,
    platform: Platform,
    private readonly path: string,
  ) {
    super(page, platform);
  }

  async findFaults(): Promise<string[]> {
    await this.page.addInitScript(knowControls);
    await this.prepare();
    await this.open([]);
    const complaints: string[] = [];
    const kinds = new Set<string>();
    const ways: Control[][] = [];
    const add = async (way: Control[]) => {
      for (const control of await this.page.evaluate((isLayer) => window.controls.list(isLayer), way.length > 0)) {
        if (kinds.has(control.kind)) continue;
        kinds.add(control.kind);
        ways.push([...way, control]);
      }
    };
    await add([]);
    for (const way of ways) {
      const label = way.map(({ name }) => name).join(' › ');
      const single = await this.press(way, 'once', () => (way.length < DEEPEST ? add(way) : Promise.resolve()));
      if (!single) continue;
      this.pressed.push(way.at(-1)!.name);
      complaints.push(...single.complaints.map((text) => `${label}, once: ${text}`));
      for (const manner of Object.keys(MANNERS).slice(1) as Manner[]) {
        // Elsewhere a step back only leads back.
        if (manner === 'once and back' && single.writes.length === 0) continue;
        if (manner === 'twice before the answer' && !single.isAsking) continue;
        const outcome = await this.press(way, manner);
        const found = outcome ? [...outcome.complaints, ...compare(single, outcome, manner)] : ['is gone'];
        complaints.push(...found.map((text) => `${label}, ${manner}: ${text}`));
      }
    }
    return complaints;
  }

  /** The phone's key, or the browser's button. */
  async goBack(): Promise<void> {
    const isPhone = await this.page.evaluate(() => '__phone' in window && (window.__phone.back(), true));
    if (!isPhone) await this.page.goBack({ waitUntil: 'commit' });
  }

  /** With few steps of the page's clock: what has come up can't have been read by then. */
  async untilAnswered(): Promise<void> {
    let changes = -1;
    for (let quiet = 0, step = 0; quiet < 3 && step < 15; step++) {
      await this.page.clock.runFor(10);
      await this.untilLoaded();
      const before = changes;
      await this.page.evaluate(nextFrame);
      changes = await this.page.evaluate(() => window.__changes);
      quiet = changes === before ? quiet + 1 : 0;
    }
  }

  /** Opens the screen anew, unless the last step back has led to the same sight and nothing was sent. */
  private async open(way: Control[]): Promise<void> {
    const place = JSON.stringify(way);
    if (this.place === place) return;
    this.place = place;
    await this.start(true, this.path);
    for (const control of way) {
      await (
        await this.reach(control)
      )?.();
      await this.settle();
    }
  }

  /** Null where the control isn't there. What it has done has been read when it is pressed. */
  private async reach({ kind, isField }: Control): Promise<Press | null> {
    const { page } = this;
    await page.evaluate((name) => window.controls.reach(name), kind);
    await page.clock.runFor(1100);
    const place = await page.evaluate((name) => window.controls.reach(name), kind);
    if (!place) return null;
    const tap = () => page.touchscreen.tap(place.x, place.y);
    if (!isField) return tap;
    await tap();
    return () => page.keyboard.press('Enter');
  }

  private async press(way: Control[], manner: Manner, onRest = async () => {}): Promise<Outcome | null> {
    const { page } = this;
    await this.open(way.slice(0, -1));
    const press = await this.reach(way.at(-1)!);
    if (!press) return null;
    this.asked = [];
    this.errors = [];
    const before = await this.see();
    await page.evaluate(() => window.__appeared.splice(0));
    const { isHeld, press: pressOn } = MANNERS[manner];
    const release = isHeld ? await this.holdAnswers() : async () => {};
    // From here on the page's time is that of the thumb, however busy the machine is.
    await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 10_000);
    await press();
    await page.clock.runFor(PAUSE_MS);
    await pressOn(this, press);
    await page.clock.resume();
    await release();
    const isAtRest = await this.settle();
    const { lines, appeared } = await this.look();
    const isStill = await page.evaluate(() => window.controls.isStill());
    const writes = this.asked.map(({ path, act }) => act ?? path).filter((name) => !READS.test(name));
    const isAsking = this.asked.length > 0;
    await onRest();

    const complaints = [...this.errors];
    if (!isAtRest) complaints.push('busy for ever');
    const opened = await this.see();
    await this.goBack();
    await this.settle();
    const left = await this.see();
    if (left === opened) complaints.push('back does nothing');
    if (left !== before || writes.length > 0) this.place = '';
    const isLoggedIn = await page.evaluate((key) => localStorage.getItem(key) !== null, UserCacheKeys.UserInfo);
    if (!isLoggedIn) complaints.push('logged out');
    const failures = appeared.filter((text) => FAILURE.test(text)).map(withoutCounts);
    return { lines: lines.map(withoutCounts), failures, writes, complaints, isStill, isAsking };
  }

  private async see(): Promise<string> {
    return [this.page.url(), ...(await this.look()).lines.map(withoutCounts)].join('\n');
  }

  /** Whatever the page asks waits until they are released. */
  private async holdAnswers(): Promise<() => Promise<void>> {
    let release = () => {};
    const released = new Promise<void>((resolve) => (release = resolve));
    await this.page.route('**/*', async (route) => {
      if (!route.request().isNavigationRequest()) await released;
      // The page may have given it up.
      await route.continue().catch(() => {});
    });
    return async () => {
      release();
      await this.page.unrouteAll({ behavior: 'wait' });
    };
  }
}

/** What runs on by itself: the clock, a countdown, the looks at a card. */
const withoutCounts = (text: string) => text.replace(/\d\d:\d\d(:\d\d)?|\d+( ?次|s\b)/g, '');

function compare(single: Outcome, { lines, failures, writes }: Outcome, manner: Manner): string[] {
  // Whoever has the answer and presses the same control again wants the same once more.
  const isMeantTwice = single.isStill && manner === 'twice after the answer';
  const wanted = isMeantTwice ? [...single.writes, ...single.writes] : single.writes;
  const complaints = missing(writes, wanted).map((write) => `has also sent ${write}`);
  // Once the user has left, a failure also says what it is about.
  const news = failures.filter((text) => !single.failures.some((known) => text.includes(known)));
  complaints.push(...news.map((text) => `says "${text}"`));
  if (manner === 'once and back') {
    const unsent = missing(single.writes, writes).filter((write) => !FOR_WHO_STAYS.test(write));
    complaints.push(...unsent.map((write) => `has not sent ${write}`));
  } else if (!single.isStill) {
    const changes = [...missing(lines, single.lines), ...missing(single.lines, lines).map((line) => `no ${line}`)];
    if (changes.length > 0) complaints.push(`hits what has come up: ${changes.slice(0, 5).join(' | ')}`);
  }
  return complaints;
}

/** What the second list lacks. */
function missing(texts: string[], others: string[]): string[] {
  const left = [...others];
  return texts.filter((text) => {
    const index = left.indexOf(text);
    if (index >= 0) left.splice(index, 1);
    return index < 0;
  });
}

declare global {
  interface Window {
    controls: {
      /** Of the layer on top, or of the screen where there is none and none is wanted. */
      list: (isLayerWanted: boolean) => Control[];
      reach: (kind: string) => { x: number; y: number } | null;
      isStill: () => boolean;
    };
  }
}

/** Runs in every page before the client. */
function knowControls(): void {
  const CONTROLS = 'button, a[href], [role=button], [touchclick], input:not([type=file]), textarea';
  const TYPED = 'textarea, input:not([type=checkbox], [type=radio], [readonly])';
  let reached: Element | null = null;
  let place = { x: 0, y: 0 };
  // A whole browser asks what to call with, and never returns from the tap.
  addEventListener('click', (event) => (event.target as Element).closest('a[href^="tel:"]') && event.preventDefault());

  const placeOf = (element: Element) => {
    const { left, top, width, height } = element.getBoundingClientRect();
    return { x: left + width / 2, y: top + Math.min(height / 2, 40) };
  };
  const isAt = (element: Element, { x, y }: typeof place) => element.contains(document.elementFromPoint(x, y));
  const nameOf = (element: HTMLElement) => {
    const { placeholder, labels } = element as HTMLInputElement;
    const name = element.ariaLabel || element.innerText || labels?.[0]?.innerText || placeholder || element.className;
    return String(name).trim().replace(/\s+/g, ' ').slice(0, 40);
  };
  /** Rows differ in what they say, buttons in their few words. */
  const kindOf = (element: HTMLElement) => {
    const name = nameOf(element);
    const isRow = name.length > (element.closest('article, app-paged-list, .calendar-days, .mpc-items') ? 4 : 12);
    const [parent, grandparent] = [element.parentElement, element.parentElement?.parentElement];
    return [
      grandparent?.localName,
      parent?.localName,
      element.localName,
      isRow ? '' : name.replace(/\d+/g, '0'),
    ].join();
  };
  const findLayer = () => {
    const layers = [...document.querySelectorAll<HTMLElement>('[role=dialog], [role=alertdialog]')];
    return layers.filter((one) => isAt(one, placeOf(one))).at(-1);
  };
  const all = () => {
    const isUsable = (element: HTMLElement) =>
      element.checkVisibility() && element.offsetWidth > 4 && !element.closest('[inert], :disabled, [hidden]');
    return [...(findLayer() ?? document).querySelectorAll<HTMLElement>(CONTROLS)].filter(isUsable);
  };
  window.controls = {
    list: (isLayerWanted) => {
      if (isLayerWanted && !findLayer()) return [];
      return all().map((one) => ({ kind: kindOf(one), name: nameOf(one), isField: one.matches(TYPED) }));
    },
    reach: (kind) => {
      const found = all().find((element) => kindOf(element) === kind);
      if (!found) return null;
      if (!isAt(found, placeOf(found))) found.scrollIntoView({ block: 'center' });
      [reached, place] = [found, placeOf(found)];
      return isAt(found, place) ? place : null;
    },
    isStill: () => reached !== null && isAt(reached, place),
  };
}
