import { SystemConfig } from '../core/system-config';

export type BackRuleKey = 'root' | 'goback-removesnaps' | 'goback' | 'goback-fix';

interface BackRule {
  path: string;
  /** The URL has to be the path; otherwise it only has to contain it. */
  exact?: boolean;
  /** Where back leads when no screen has asked to be returned to. */
  goBackUrl?: string;
  /** Something is written here, which only a save or the user's own way back may end. */
  isForm?: boolean;
}

interface BackRuleSet {
  key: BackRuleKey;
  rules: BackRule[];
}

const anywhere = (paths: string[]): BackRule[] => paths.map((path) => ({ path }));
const exactly = (paths: string[], goBackUrl?: string): BackRule[] =>
  paths.map((path) => ({ path, exact: true, goBackUrl }));
const forms = (paths: string[]): BackRule[] => paths.map((path) => ({ path, isForm: true }));

const isWebVariant = SystemConfig.publishEnv === 'h5';

/** Tried from above; the first fitting rule of the first fitting set decides. */
const RULE_SETS: BackRuleSet[] = [
  {
    // Opened from a home tab, and back there again.
    key: 'goback-fix',
    rules: [
      ...exactly(
        [
          '/oa/home/(pending:pending)',
          '/oa/home/(completed:completed)',
          '/oa/home/(all:all)',
          '/purchase-bill',
          '/sales-bill',
          '/sales-order',
          '/statement/total',
          '/statement/profit',
          '/statement/expend',
          '/statement/income',
          '/statement/amount',
          '/statement/bankbalance',
          '/cockpit-manage',
          '/cockpit-business',
          '/cockpit-project',
        ],
        '/home/stock',
      ),
      ...exactly(
        [
          '/about',
          '/personal-info',
          '/invitation',
          '/p2iaddfriend',
          '/p2friendaddme',
          '/msg-category/y',
          '/resetpasswords',
          ...(isWebVariant ? [] : ['/p2addnewfriend']),
        ],
        '/home/my',
      ),
    ],
  },
  {
    // Here the back key asks whether to leave the app.
    key: 'root',
    rules: [
      ...anywhere(['/entry', '/autologin', '/loginmobile', '/home/tradeshopv2']),
      ...exactly(['/', '/home/purchase', '/home/sales']),
      ...anywhere(['/home/logistics/']),
      ...exactly([
        '/home/my',
        '/home/msg-category',
        '/home/stock',
        '/home/approve',
        '/home/dispatch',
        '/home/shop',
        '/home/resource',
      ]),
      ...anywhere(['/home/transaction']),
      ...exactly(isWebVariant ? ['/home/p2addnewfriend'] : []),
    ],
  },
  {
    // Details and forms, which open fresh next time.
    key: 'goback-removesnaps',
    rules: [
      ...anywhere([
        '/trade-sell/sales/',
        '/trade-gather/sales/',
        '/trade-sell/purchase/',
        '/trade-gather/purchase/',
        '/logistics-order/detail/',
        '/purchase-bill/detail/',
        '/logistics-carriage/detail/',
        '/sales-bill/detail/',
        '/sales-order/detail/',
        '/oa/detailv2/',
        '/oa/detail/',
        '/attach/',
        '/tracelist/',
        '/tracedetail',
        '/cockpit-business/detail',
        '/cockpit-project/detail',
      ]),
      ...forms([
        '/sales-order/addorder/',
        '/sales-bill/inventory/',
        '/sales-bill/addstock/',
        '/oa/detail-soper',
        '/reportcarno',
        '/addcarno',
        '/sales-bill/tcar',
        '/purchase-bill/tempcar/',
        '/purchase-bill/addlogistics/',
        '/logistics-order/car/',
        '/logistics-carriage/car/',
        '/realidentitycertify',
        '/register',
        '/changepwdbyold',
        '/changepwdbymobile/',
        '/edit-personalinfo',
        '/unregister',
      ]),
      { path: '/resource-publish', exact: true, isForm: true },
    ],
  },
  {
    // Lists and other screens that stay as they were left.
    key: 'goback',
    rules: [
      ...anywhere([
        '/trade/gather_sales',
        '/trade/gather_purchase',
        '/trade/sell_sales',
        '/trade/sell_purchase',
        '/trade/city/',
        '/purchase-bill/logisticsorder',
        '/oa/seek/',
        '/trade-shop/',
        '/trade-infos',
        '/msglist',
        '/tranck-list',
        '/p2taginfo',
        '/p2shopapprove',
        '/yellowpages',
        '/h5-loans',
        '/h5-hintpage',
        '/showfile',
        '/wechatauth/',
        '/plugininit/',
      ]),
      ...exactly(['/login', '/dev', '/loadingimg']),
      { path: '/p2bizcard', goBackUrl: isWebVariant ? '/home/p2addnewfriend' : undefined },
      // These stay also after a step back, with what has been counted so far.
      ...forms(['/sales-bill/sign/', '/logistics-order/sign/', '/logistics-carriage/sign/']),
    ],
  },
];

export function findBackRule(url: string): { key: BackRuleKey; goBackUrl?: string; isForm?: boolean } | null {
  for (const { key, rules } of RULE_SETS) {
    const rule = rules.find(({ path, exact }) => (exact ? url === path : url.includes(path)));
    if (rule) return { key, goBackUrl: rule.goBackUrl, isForm: rule.isForm };
  }
  return null;
}

export function isBackRuleKey(cmd: string): cmd is BackRuleKey {
  return RULE_SETS.some(({ key }) => key === cmd);
}
