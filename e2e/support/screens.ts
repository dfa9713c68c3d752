/*
 * Gives an address for each screen id, so that a test can open the screens one after another.
 * Where the address needs a record, the entry is a function that looks the record up in the
 * platform it is handed, through the small helpers above the table. The helpers all read the books
 * of 1001 and keep nothing between calls, so an id belongs to the platform's data at the moment of
 * the call. `UNSEEN` names the screens that have no entry in the table.
 */
import { BillType } from '../../src/core/enumerations';
import type { Platform } from '../../platform/server';
import { exchangedBills } from '../../platform/world/exchange-bills';
import { fleetOrders } from '../../platform/world/fleet-orders';
import { logisticsOrders } from '../../platform/world/logistics-orders';
import { purchaseBills } from '../../platform/world/purchase-bills';
import { salesBills } from '../../platform/world/sales-bills';
import { booksOf } from '../../platform/world/table';

/**
 * Takes the last exchanged bill for a side and a direction. The rest parameter is a tuple, so both
 * words must be given, in this order, and are passed on as they are: `exchanged(platform, 'sales',
 * 'To')` calls `exchangedBills(books, 'sales', 'To')`. In the table the `trade-gather` addresses
 * ask for 'To' and the `trade-sell` ones for 'From'. With no such bill, reading `Id` throws a
 * TypeError.
 */
const exchanged = (platform: Platform, ...role: ['sales' | 'purchase', 'From' | 'To']) =>
  exchangedBills(booksOf(platform, 1001), ...role).at(-1)!.Id;

/**
 * Whoever reads the table has to tell the two forms apart and call the function with a running
 * platform. An address with a record's id must be a function, because the table is built when the
 * module loads, before there is a platform to ask. One that needs only a `BillType` value, such as
 * `app-public-addcarnoinfo`, can stay a plain string.
 */
type Address = string | ((platform: Platform) => string);

/**
 * The first purchase bill, shared by the detail, tempcar, addlogistics, attach and tracelist
 * screens. The last two put `BillType.PurchaseBill` in front of it, and type and id must go on
 * naming the same kind of record. An empty table makes this throw.
 */
const purchase = (platform: Platform) => purchaseBills(booksOf(platform, 1001))[0].Id;
/**
 * Hands back the whole order and not just its id, because the screens need different fields: the
 * purchase bill's logisticsorder screen is opened with `BillId`, the `logistics-order` screens
 * with `Id`. If there is no order, the error comes only where the caller reads the field.
 */
const logisticsOrder = (platform: Platform) => logisticsOrders(booksOf(platform, 1001)).at(-1)!;
/**
 * The last fleet order, for the `logistics-carriage` screens and for `reportcarnov2`, where it
 * stands behind its own type, `BillType.FVNTFleetOrder`. It throws if the books hold none.
 */
const fleetOrder = (platform: Platform) => fleetOrders(booksOf(platform, 1001)).at(-1)!.Id;
/**
 * The first sales bill that isn't audited, not simply the first: with `IsAudit` true, true, false
 * it is the third. The detail, sign, tcar and reportcarno screens share it. At least one unaudited
 * bill must be in the books, since otherwise `find` gives undefined and reading `Id` throws. As
 * the search runs anew on each call, two calls name the same bill only while the bills stay as
 * they are.
 */
const sale = (platform: Platform) => salesBills(booksOf(platform, 1001)).find(({ IsAudit }) => !IsAudit)!.Id;

/**
 * Where each screen that is built can be looked at, by its id in the route table. A path alone is one of the phone app;
 * the web variant's begin with "/h5/". A record's id comes from the sample world. They open for a user who is logged in,
 * unless they stand below `guest`.
 */
export const SCREENS: { guest: Record<string, string>; user: Record<string, Address> } = {
  guest: {
    'app-login': '/h5/login',
    'app-login-mobile': '/h5/loginmobile',
    'app-register': '/h5/register',
  },
  user: {
    'app-home': 'home/my',
    'app-my': 'home/my',
    'app-stock': 'home/stock',
    'app-msg-category': 'home/msg-category',
    'app-msg-list': 'msglist/3',
    'app-about': 'about',
    'app-h5-loans': 'h5-loans',
    'app-personal-info': 'personal-info',
    'app-edit-personalinfo': 'edit-personalinfo',
    'app-realidentitycertify': 'realidentitycertify',
    'app-unregister': 'unregister',
    'app-user-changepwdbyold': 'changepwdbyold',
    'app-user-changepwdbymobiles': 'changepwdbymobile/13800000001',
    'app-page-developing': 'dev',
    'app-approve': 'home/approve',
    'app-purchase-bill': 'purchase-bill',
    'app-purchase-bill-detail': (platform) => `purchase-bill/detail/${purchase(platform)}`,
    'app-purchase-bill-detail-tempcar': (platform) => `purchase-bill/tempcar/${purchase(platform)}`,
    'app-sales-bill': 'sales-bill',
    'app-sales-bill-detail': (platform) => `sales-bill/detail/${sale(platform)}`,
    'app-sales-bill-detail-sign': (platform) => `sales-bill/sign/${sale(platform)}/null`,
    'app-sales-bill-addstock': 'sales-bill/addstock/add',
    'app-sales-bill-inventory': 'sales-bill/inventory/add',
    'app-sales-order': 'sales-order',
    'app-sales-order-detail': 'sales-order/detail/2',
    'app-sales-order-addorder': 'sales-order/addorder/add',
    'app-sales-bill-detail-tempcar': (platform) => `sales-bill/tcar/${sale(platform)}`,
    'app-trade-gather-sales': 'trade/gather_sales/5',
    'app-trade-gather-purchase': 'trade/gather_purchase/0',
    'app-trade-sell-purchase': 'trade/sell_purchase/3',
    'app-trade-sell-sales': 'trade/sell_sales/6',
    'app-trade-gather-detail-sales': (platform) => `trade-gather/sales/${exchanged(platform, 'sales', 'To')}`,
    'app-trade-gather-detail-purchase': (platform) => `trade-gather/purchase/${exchanged(platform, 'purchase', 'To')}`,
    'app-trade-sell-detail-purchase': (platform) => `trade-sell/purchase/${exchanged(platform, 'purchase', 'From')}`,
    'app-trade-sell-detail-sales': (platform) => `trade-sell/sales/${exchanged(platform, 'sales', 'From')}`,
    'app-oa': 'oa/home/(pending:pending)',
    'app-oa-pending': 'oa/home/(pending:pending)',
    'app-oa-completed': 'oa/home/(completed:completed)',
    'app-oa-all': 'oa/home/(all:all)',
    'app-oa-seek': 'oa/seek/pending',
    'app-oa-detail': 'oa/detail/1',
    'app-oa-detail-v2': 'oa/detailv2/1',
    'app-oa-detail-simpleoper': 'oa/detail-soperv2/7/1/assist/null/null/0/qhgm/qhgm',
    'app-trade-shopv2': 'home/tradeshopv2/(resource:resource)',
    'app-trade-shopv2-shop': '/app/mobileh5ui/home/tradeshopv2/(shop:shop)',
    'app-trade-shopv2-resource': '/app/mobileh5ui/home/tradeshopv2/(resource:resource)',
    'app-trade-shop-detail': 'trade-shop/detail/1/null/青禾钢贸/null',
    'app-resource-publish': 'resource-publish',
    'app-trade-infos': 'trade-infos',
    'app-trade-infos-message': 'trade-infos/(message:message)',
    'app-trade-infos-friend': 'trade-infos/(friend:friend)',
    'app-trade-shop-chat': 'trade-shop/chat',
    'app-trade-city': 'trade/city/tradeshopv2City/杭州',
    'app-purchase-bill-detail-logisticsorder': (platform) =>
      `purchase-bill/logisticsorder/${logisticsOrder(platform).BillId}/CG1/2026-03-18`,
    'app-purchase-bill-detail-addlogistics': (platform) =>
      `purchase-bill/addlogistics/${purchase(platform)}/CG1/2026-03-18`,
    'app-dispatch-bill': 'home/dispatch',
    'app-logistics': 'home/logistics/(order:order)',
    'app-logistics-carriage': 'home/logistics/(carriage:carriage)',
    'app-logistics-order': 'home/logistics/(order:order)',
    'app-logistics-order-detail': (platform) => `logistics-order/detail/${logisticsOrder(platform).Id}`,
    'app-logistics-order-detail-car': (platform) => `logistics-order/car/${logisticsOrder(platform).Id}/0`,
    'app-logistics-order-detail-sign': (platform) => `logistics-order/sign/${logisticsOrder(platform).Id}/null`,
    'app-logistics-carriage-detail': (platform) => `logistics-carriage/detail/${fleetOrder(platform)}`,
    'app-logistics-carriage-detail-car': (platform) => `logistics-carriage/car/${fleetOrder(platform)}/司机甲/154`,
    'app-logistics-carriage-detail-sign': (platform) => `logistics-carriage/sign/${fleetOrder(platform)}`,
    'app-public-reportcarno': (platform) => `reportcarno/sales/${sale(platform)}`,
    'app-public-reportcarnov2': (platform) => `reportcarnov2/${BillType.FVNTFleetOrder}/${fleetOrder(platform)}`,
    'app-public-addcarnoinfo': `addcarno/${BillType.FVNTFleetOrder}/add`,
    'app-public-attach': (platform) => `attach/${BillType.PurchaseBill}/${purchase(platform)}`,
    'app-public-tracelist': (platform) => `tracelist/${BillType.PurchaseBill}/${purchase(platform)}/null`,
    'app-public-showcartrace': `tracedetail/${BillType.PurchaseBill}/苏A·00001/2026-03-17 08:00/2026-03-17 16:00`,
    'app-p2-addnewfriend': 'p2addnewfriend?showptag=y',
    'app-p2-bizcard': 'p2bizcard/10002/1001/n',
    'app-p2-iaddfriend': 'p2iaddfriend',
    'app-p2-friendaddme': 'p2friendaddme',
    'app-p2-taginfo': 'p2taginfo',
    'app-p2-shopapprove': 'p2shopapprove',
    'app-invitation': 'invitation',
    'tranck-list': 'tranck-list/3/10001',
    'app-h5-home': '/h5/home/my',
    'app-h5-resource': '/h5/home/resource',
    'app-h5-shop': '/h5/home/shop',
    'app-h5-transaction': '/h5/home/transaction/(gather_sales:gather_sales)',
    'app-h5-hintpage': '/h5/h5-hintpage',
    'app-statement-total': 'statement/total',
    'app-statement-amount': 'statement/amount',
    'app-statement-expend': 'statement/expend',
    'app-statement-income': 'statement/income',
    'app-statement-profit': 'statement/profit',
    'app-statement-bankbalance': 'statement/bankbalance',
    'app-cockpit-manage': 'cockpit-manage',
    'app-cockpit-business': 'cockpit-business',
    'app-cockpit-project': 'cockpit-project',
    'app-cockpit-business-detail': 'cockpit-business/detailtest/1',
    'app-cockpit-project-detail': 'cockpit-project/detailtest/1',
  },
};

/** They lead on at once, or show a file that belongs to somebody else. */
export const UNSEEN = [
  'app-login-autologin',
  'app-wechatauth',
  'app-thirdpartplugininit',
  'app-loading-img',
  'app-showfile',
];
