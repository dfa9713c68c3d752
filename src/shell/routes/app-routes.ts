/*
 * Lays out the route table of the app and derives a second one from it for test mode, in which
 * top-level entries without a guard of their own get one. An entry ties a path to a screen and,
 * where given, to the rule for the back key, so one table feeds both the router and the back
 * rules. Order matters for both: a path with parameters must not stand before a more exact one it
 * would swallow, and the catch-all has to stay last. The routing setup picks one of the two tables
 * once, or the separate H5 table, which gets no test guard.
 */
import type { Routes } from '@angular/router';
import { LoginGuard } from '../../account/guards/login.guard';
import { TestLoginGuard } from '../../account/guards/test-login.guard';
import { ASKS_TO_LEAVE, backTo, DETAIL, FORM, LASTING_FORM } from '../../navigation/back-rules';
import { RouteLeaveGuard } from '../../navigation/route-leave.guard';
import { group, outlet, page, tradeDetails } from './route-parts';

/**
 * Handed over as route data by the two cockpit detail pages. PageReuseStrategy.shouldDetach
 * refuses to keep a screen only when this value is exactly false, so these are destroyed when left
 * and built anew on the next visit, while a route without the entry is kept. Snapshots are filed
 * by URL, and these URLs carry a page type, an id and a title: without this, every customer or
 * project looked at would leave one more live screen in memory.
 */
const NEVER_KEPT = { keep: false };
/**
 * The address in a rule is only the second choice. PageNavigateService first returns to the last
 * screen that registered itself with addGobackUrl, and falls back to this address when none is
 * waiting. So /statement/total, entered with an empty back stack, leads to /home/stock, but after
 * a screen has registered /oa/home it leads there instead.
 */
const TO_DESK = backTo('/home/stock');
/**
 * One object is shared by all entries that name it, so a new address here moves the fallback of
 * each of them.
 */
const TO_MY = backTo('/home/my');

/**
 * The screens of the phone app. Notifications, share links and the sign-in pages open the client on these paths.
 * The first entry that fits wins: "sales-bill" alone is the list, with more behind it one of the group.
 */
export const AppRoutes: Routes = [
  page('', 'app-login-autologin', { back: ASKS_TO_LEAVE, pathMatch: 'full' }),
  { path: 'loginsuc', pathMatch: 'full', redirectTo: '/home/tradeshopv2/(resource:resource)' },
  page('dev', 'app-page-developing'),
  page('loadingimg', 'app-loading-img'),
  page('changepwdbyold', 'app-user-changepwdbyold', { back: FORM }),
  page('changepwdbymobile/:mobile', 'app-user-changepwdbymobiles', { back: FORM }),
  page('login', 'app-login'),
  page('loginmobile', 'app-login-mobile', { back: ASKS_TO_LEAVE }),
  page('autologin', 'app-login-autologin', { back: ASKS_TO_LEAVE }),
  page('register', 'app-register', { back: FORM }),
  page('home', 'app-home', {
    canActivate: [LoginGuard],
    children: [
      page('msg-category', 'app-msg-category', { back: ASKS_TO_LEAVE }),
      page('tradeshopv2', 'app-trade-shopv2', {
        back: ASKS_TO_LEAVE,
        children: [outlet('shop', 'app-trade-shopv2-shop'), outlet('resource', 'app-trade-shopv2-resource')],
      }),
      page('approve', 'app-approve', { back: ASKS_TO_LEAVE }),
      page('stock', 'app-stock', { back: ASKS_TO_LEAVE }),
      page('dispatch', 'app-dispatch-bill', { back: ASKS_TO_LEAVE, canActivate: [LoginGuard] }),
      page('logistics', 'app-logistics', {
        back: ASKS_TO_LEAVE,
        canActivate: [LoginGuard],
        children: [outlet('order', 'app-logistics-order'), outlet('carriage', 'app-logistics-carriage')],
      }),
      page('my', 'app-my', { back: ASKS_TO_LEAVE, canActivate: [LoginGuard] }),
    ],
  }),
  page('sales-order', 'app-sales-order', { back: TO_DESK }),
  page('sales-bill', 'app-sales-bill', { back: TO_DESK }),
  page('purchase-bill', 'app-purchase-bill', { back: TO_DESK }),
  page('about', 'app-about', { back: TO_MY }),
  page('personal-info', 'app-personal-info', { back: TO_MY }),
  page('edit-personalinfo', 'app-edit-personalinfo', { back: FORM }),
  group('oa', [
    page('home', 'app-oa', {
      back: TO_DESK,
      children: [
        outlet('pending', 'app-oa-pending'),
        outlet('completed', 'app-oa-completed'),
        outlet('all', 'app-oa-all'),
      ],
    }),
    page('seek/:type', 'app-oa-seek'),
    page('detail/:id', 'app-oa-detail', { back: DETAIL }),
    page('detailv2/:id', 'app-oa-detail-v2', { back: DETAIL }),
    page('detail-soper/:type/:pid/:nid/:issendsms', 'app-oa-detail-simpleoper', { back: FORM }),
    page(
      'detail-soperv2/:type/:wfinsid/:actioncode/:actionname/:addedvalue/:issendsms/:companycode/:docordercode',
      'app-oa-detail-simpleoper',
      { back: FORM },
    ),
  ]),
  group('sales-order', [
    page('detail/:id', 'app-sales-order-detail', { back: DETAIL }),
    page('addorder/:type', 'app-sales-order-addorder', { back: FORM }),
  ]),
  group('sales-bill', [
    page('detail/:id', 'app-sales-bill-detail', { back: DETAIL }),
    page('tcar/:id', 'app-sales-bill-detail-tempcar', { back: FORM }),
    // Lorries are reported on the bill itself.
    { path: 'car/:id', redirectTo: 'detail/:id' },
    page('inventory/:type', 'app-sales-bill-inventory', { back: FORM }),
    page('addstock/:type', 'app-sales-bill-addstock', { back: FORM }),
    page('sign/:id/:signdate', 'app-sales-bill-detail-sign', { back: LASTING_FORM }),
  ]),
  group('trade', [
    page('gather_purchase/:billstate', 'app-trade-gather-purchase'),
    page('gather_sales/:billstate', 'app-trade-gather-sales'),
    page('sell_purchase/:billstate', 'app-trade-sell-purchase'),
    page('sell_sales/:billstate', 'app-trade-sell-sales'),
    page('city/:type/:cityname', 'app-trade-city'),
  ]),
  group('purchase-bill', [
    page('detail/:id', 'app-purchase-bill-detail', { back: DETAIL }),
    page('tempcar/:id', 'app-purchase-bill-detail-tempcar', { back: FORM }),
    page('logisticsorder/:id/:billnumber/:billeddate', 'app-purchase-bill-detail-logisticsorder'),
    page('addlogistics/:id/:billnumber/:billeddate', 'app-purchase-bill-detail-addlogistics', { back: FORM }),
  ]),
  group('logistics-carriage', [
    page('detail/:id', 'app-logistics-carriage-detail', { back: DETAIL }),
    page('car/:id/:contacts/:phone', 'app-logistics-carriage-detail-car', { back: FORM }),
    page('sign/:id', 'app-logistics-carriage-detail-sign', { back: LASTING_FORM }),
  ]),
  group('logistics-order', [
    page('detail/:id', 'app-logistics-order-detail', { back: DETAIL }),
    page('car/:id/:attachmentCount', 'app-logistics-order-detail-car', { back: FORM }),
    page('sign/:id/:signdate', 'app-logistics-order-detail-sign', { back: LASTING_FORM }),
  ]),
  ...tradeDetails(LoginGuard),
  group('trade-shop', [
    page('detail/:sid/:cid/:sname/:showp2s', 'app-trade-shop-detail'),
    page('chat', 'app-trade-shop-chat'),
  ]),
  page('trade-infos', 'app-trade-infos', {
    children: [outlet('message', 'app-trade-infos-message'), outlet('friend', 'app-trade-infos-friend')],
  }),
  group('statement', [
    page('total', 'app-statement-total', { back: TO_DESK }),
    page('amount', 'app-statement-amount', { back: TO_DESK }),
    page('expend', 'app-statement-expend', { back: TO_DESK }),
    page('income', 'app-statement-income', { back: TO_DESK }),
    page('profit', 'app-statement-profit', { back: TO_DESK }),
    page('bankbalance', 'app-statement-bankbalance', { back: TO_DESK }),
  ]),
  page('cockpit-manage', 'app-cockpit-manage', { back: TO_DESK }),
  page('cockpit-business', 'app-cockpit-business', { back: TO_DESK }),
  page('cockpit-project', 'app-cockpit-project', { back: TO_DESK }),
  group('cockpit-business', [
    page('detailtest/:id', 'app-cockpit-business-detail', { back: DETAIL }),
    page('detail/:pagetype/:customerid/:title', 'app-cockpit-manage', { back: DETAIL, data: NEVER_KEPT }),
  ]),
  group('cockpit-project', [
    page('detailtest/:id', 'app-cockpit-project-detail', { back: DETAIL }),
    page('detail/:pagetype/:projectid/:title', 'app-cockpit-manage', { back: DETAIL, data: NEVER_KEPT }),
  ]),
  page('attach/:type/:id', 'app-public-attach', { back: DETAIL }),
  page('tracelist/:type/:billid/:exchangbillid', 'app-public-tracelist', { back: DETAIL }),
  page('tracedetail/:type/:vehicleno/:starttime/:endtime', 'app-public-showcartrace', { back: DETAIL }),
  page('reportcarno/:type/:id', 'app-public-reportcarno', { back: FORM }),
  page('msglist/:type', 'app-msg-list', { canDeactivate: [RouteLeaveGuard] }),
  page('reportcarnov2/:type/:id', 'app-public-reportcarnov2', { back: FORM }),
  page('addcarno/:type/:edittype', 'app-public-addcarnoinfo', { back: FORM, canDeactivate: [RouteLeaveGuard] }),
  page('invitation', 'app-invitation', { back: TO_MY }),
  page('resource-publish', 'app-resource-publish', { back: FORM }),
  page('p2bizcard/:userid/:tenantid/:sharepage', 'app-p2-bizcard'),
  page('p2iaddfriend', 'app-p2-iaddfriend', { back: TO_MY }),
  page('p2friendaddme', 'app-p2-friendaddme', { back: TO_MY }),
  page('p2addnewfriend', 'app-p2-addnewfriend', { back: TO_MY }),
  page('p2taginfo', 'app-p2-taginfo'),
  page('p2shopapprove', 'app-p2-shopapprove'),
  page('tranck-list/:type/:linkid', 'tranck-list'),
  page('h5-loans', 'app-h5-loans'),
  page('realidentitycertify', 'app-realidentitycertify', { back: FORM }),
  page('unregister', 'app-unregister', { back: FORM }),
  page('wechatauth/:version', 'app-wechatauth'),
  page('plugininit/:version', 'app-thirdpartplugininit'),
  page('**', 'app-login-autologin', { pathMatch: 'full' }),
];

/**
 * Compared with the whole path, so "register" stays open while "unregister" gets the guard. The
 * empty path and the catch-all both show the automatic login, which has to be reachable before
 * anyone is logged in. "loginsuc" is a mere redirect, and the router follows redirects before it
 * runs guards.
 */
const OPEN_IN_TEST_MODE = ['', '**', 'loginsuc', 'loadingimg', 'dev', 'register', 'about'];

/** In test mode every screen asks for a login, so that a tester can begin on any of them. */
export function withTestLogin(routes: Routes): Routes {
  // Only the top level is walked. That is enough for the screens inside a group, since the router
  // runs a parent's guard before it activates a child, and it leaves redirects inside a group
  // untouched. Entries keep their number and order, so the same address finds the same screen in
  // test mode.
  return routes.map((route) => {
    // A route may lack a path altogether; it then counts as the empty path and stays open.
    const path = route.path ?? '';
    // Unlike the list, the check for "login" looks anywhere in the path and minds upper and lower
    // case: it lets through "login", "loginmobile" and "autologin", and would do so for any new
    // top-level path with these letters. An entry with guards of its own keeps them, as "home"
    // keeps LoginGuard; an empty guard list counts as none.
    const isOpen = OPEN_IN_TEST_MODE.includes(path) || path.includes('login') || !!route.canActivate?.length;
    // A guarded entry is a copy, because AppRoutes is shared and must stay as it is for a start
    // without test mode. The guard list stands after the spread so that it replaces an empty one.
    return isOpen ? route : { ...route, canActivate: [TestLoginGuard] };
  });
}
