/*
 * Walks a `Road` through taps, back presses and tab changes, and checks where back leads, which
 * screens stay kept and when a form waits for its user. `Walker` makes the calls that the router
 * and the back key would make, in an order the road depends on. Forms are real `FormLife` objects
 * whose answers the tests give by hand. Each walker has a road of its own, while `Road.findRule`
 * is shared and set anew for each test.
 */
import type { DetachedRouteHandle } from '@angular/router';
import { ASKS_TO_LEAVE, type BackRule, DETAIL, FORM } from './back-rules';
import { FormLife, type Sent } from './form-life';
import { Road, toUrlKey } from './road';

/**
 * The first match wins. LIST matches none and falls back to plain "goback".
 */
const RULES: [RegExp, BackRule][] = [
  [/^\/(home\/|loginmobile)/, ASKS_TO_LEAVE],
  [/\/detail\//, DETAIL],
  [/\/add/, FORM],
];
const [TAB, OTHER_TAB, LIST, BILL, FORM_X] = ['/home/a', '/home/b', '/bills', '/bills/detail/1', '/bills/add;id=1'];
const screen = { componentRef: { destroy: () => {} }, contexts: { getContext: () => null } } as DetachedRouteHandle;
const findRule = (url: string): BackRule => RULES.find(([address]) => address.test(url))?.[1] ?? { key: 'goback' };

/** Goes as the router and the back key lead him. */
class Walker {
  readonly road = new Road();
  here = TAB;

  tap(...urls: string[]): void {
    for (const url of urls) {
      this.road.remember(this.here);
      this.goTo(url);
    }
  }

  /**
   * The target is read before the step back is announced, and `end` comes before `goTo`, whose
   * `keep` would otherwise store the screen that is being left.
   */
  back(): string {
    const next = this.road.wayBack.at(-1)?.url ?? TAB;
    this.road.stepBack();
    if (findRule(this.here).key === 'goback-removesnaps') this.road.end(toUrlKey(this.here));
    this.goTo(next);
    return next;
  }

  /** Without a word about the way back, as a tab or a notification does. */
  goTo(url: string): void {
    // `here` changes last, because `keep` and `arrive` need the address that is left.
    this.road.setOut(url);
    this.road.keep(this.here, this.here, screen);
    this.road.release(url);
    this.road.arrive(url, this.here, findRule(url));
    this.here = url;
  }
}

describe('Road', () => {
  let user: Walker;

  beforeEach(() => {
    Road.findRule = findRule;
    user = new Walker();
  });
  afterEach(() => (Road.findRule = () => undefined));

  it('leads back the way that was gone, keeps lists and ends details', () => {
    user.tap(LIST, BILL);
    expect(user.back()).toBe(LIST);
    expect([user.road.isBackStep, user.road.isKept(BILL)]).toEqual([true, false]);
    user.tap(BILL);
    expect(user.road.isKept(LIST)).toBe(true);
    expect([user.back(), user.back()]).toEqual([LIST, TAB]);
    expect(user.road.wayBack).toEqual([]);
  });

  it('has no way back from a tab to the details before it', () => {
    user.tap(LIST, BILL);
    user.goTo(OTHER_TAB);
    expect([user.road.wayBack, user.road.isKept(BILL), user.road.isKept(LIST)]).toEqual([[], false, true]);
  });

  describe('with a form on it', () => {
    let text: string;
    let form: FormLife;
    let answer: (end: Sent) => Promise<Sent>;

    // `work` runs at once inside `form.send`, so `answer` is set when `send` returns. Calling it
    // gives back `sent`, so whoever awaits it finds the form's phase already settled.
    const send = () => {
      const sent = form.send(() => new Promise((resolve) => (answer = (end) => (resolve(end), sent))));
    };

    // `touch` notes the empty text as what the user found; any other text then counts as begun.
    const begin = () => {
      user = new Walker();
      text = '';
      form = new FormLife(() => text);
      user.tap(LIST, FORM_X);
      user.road.write(FORM_X, form);
      form.touch();
    };
    beforeEach(begin);

    // `back` and `tab` say whether the form still waits after a step back or a change of tab.
    // `tab` is also what `isAnythingBegun` gives before leaving. Each case begins twice, since one
    // walk can't leave the form both ways.
    it.each<[string, () => unknown, { back: boolean; tab: boolean }]>([
      ['only looked at', () => {}, { back: false, tab: false }],
      ['begun', () => (text = '1'), { back: false, tab: true }],
      ['being sent', send, { back: true, tab: true }],
      ['perhaps sent', () => (send(), answer('lost')), { back: true, tab: true }],
      ['refused', () => ((text = '1'), send(), answer('refused')), { back: false, tab: true }],
      ['done', () => (send(), answer('done')), { back: false, tab: false }],
    ])('that is %s', async (_state, bring, isThere) => {
      await bring();
      expect(user.road.isAnythingBegun).toBe(isThere.tab);
      user.goTo(OTHER_TAB);
      expect(user.road.isFormWaiting(FORM_X)).toBe(isThere.tab);

      begin();
      await bring();
      user.back();
      expect(user.road.isFormWaiting(FORM_X)).toBe(isThere.back);
    });

    // The second walk leaves FORM_X twice with BILL in between, yet the way back holds it once.
    it('leads back to what was begun, wherever a notification has led, and stands there once', () => {
      text = '1';
      user.tap(BILL);
      user.goTo(TAB);
      expect(user.back()).toBe(FORM_X);
      user.tap(BILL, FORM_X, BILL);
      expect(user.road.wayBack.filter(({ url }) => url === FORM_X)).toHaveLength(1);
    });

    // The lost answer lets the form outlive the first step back. Seen again it is open, with "1"
    // against the empty text found, so the second step back gives it up.
    it('gives up what was perhaps sent once its user has seen it again', async () => {
      text = '1';
      send();
      await answer('lost');
      expect(user.back()).toBe(LIST);
      user.tap(FORM_X);
      expect(form.isBegun).toBe(true);
      user.back();
      expect(user.road.isKept(FORM_X)).toBe(false);
    });
  });

  // The login address has the same rule as the tabs, which otherwise empty the way back;
  // `interrupt` spares it. The copy is there to compare with, even if the road changes its own
  // array.
  it('waits while a login has ended, with all that is on it', () => {
    user.tap(LIST, BILL);
    const wayBack = [...user.road.wayBack];
    user.road.interrupt(BILL);
    user.goTo('/loginmobile');
    expect(user.road.interruptedAt).toBe(BILL);
    user.goTo(BILL);
    expect(user.road.wayBack).toEqual(wayBack);
    expect(user.back()).toBe(LIST);
  });
});
