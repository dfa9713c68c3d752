import type { Routes } from '@angular/router';

const KEYS = ['root', 'goback-removesnaps', 'goback', 'goback-fix'] as const;
export type BackRuleKey = (typeof KEYS)[number];

/** What the back key does on a screen, and what then becomes of the screen. */
export interface BackRule {
  key: BackRuleKey;
  /** Where back leads when no screen has asked to be returned to. */
  goBackUrl?: string;
  /** Something is written here, which only a save or the user's own way back may end. */
  isForm?: boolean;
}

/** The route data in which the rule of a screen stands. */
export const BACK = 'back';

/** Back asks whether to leave the app. */
export const ASKS_TO_LEAVE: BackRule = { key: 'root' };
/** Opens fresh next time. */
export const DETAIL: BackRule = { key: 'goback-removesnaps' };
export const FORM: BackRule = { ...DETAIL, isForm: true };
/** Lists and other screens stay as they were left, as do all that name no rule. */
const STAYS: BackRule = { key: 'goback' };
/** Stays also after a step back, with what has been counted so far. */
export const LASTING_FORM: BackRule = { ...STAYS, isForm: true };
/** Opened from a home tab, and back there again. */
export const backTo = (goBackUrl: string): BackRule => ({ key: 'goback-fix', goBackUrl });

/** The rules of a route table by the addresses that they are for. The first that fits decides, as for the router. */
export function readBackRules(routes: Routes, parent = ''): [address: RegExp, rule: BackRule][] {
  return routes.flatMap(({ path = '', outlet, redirectTo, children = [], data }) => {
    if (outlet || redirectTo !== undefined || path === '**') return [];
    const address = path ? `${parent}/${path.replace(/:\w+/g, '[^/]+')}` : parent;
    // Behind it may stand the tabs that are open in it, and a query.
    const whole = new RegExp(`^${address || '/'}(/\\(.*)?([?;#].*)?$`);
    return [[whole, data?.[BACK] ?? STAYS], ...readBackRules(children, address)];
  });
}

export function isBackRuleKey(cmd: string): cmd is BackRuleKey {
  return KEYS.some((key) => key === cmd);
}
