import type { Routes } from '@angular/router';
import { LoginGuard } from '../../account/guards/login.guard';
import { TestLoginGuard } from '../../account/guards/test-login.guard';
import { RouteLeaveGuard } from '../../navigation/route-leave.guard';
import { TRADE_DETAILS, group, outlet, page } from './route-parts';

const NEVER_KEPT = { keep: false };

/**
 * The screens of the phone app. Notifications, share links and the sign-in pages open the client on these paths.
 * The first entry that fits wins: "sales-bill" alone is the list, with more behind it one of the group.
 */
export const AppRoutes: Routes = [
  page('', 'app-login-autologin', { pathMatch: 'full' }),
  { path: 'loginsuc', pathMatch: 'full', redirectTo: '/home/tradeshopv2/(resource:resource)' },
  page('dev', 'app-page-developing'),
  page('loadingimg', 'app-loading-img'),
  page('changepwdbyold', 'app-user-changepwdbyold'),
  page('changepwdbymobile/:mobile', 'app-user-changepwdbymobiles'),
  page('login', 'app-login'),
  page('loginmobile', 'app-login-mobile'),
  page('autologin', 'app-login-autologin'),
  page('register', 'app-register'),
  page('home', 'app-home', {
    canActivate: [LoginGuard],
    children: [
      page('msg-category', 'app-msg-category'),
      page('tradeshopv2', 'app-trade-shopv2', {
        children: [outlet('shop', 'app-trade-shopv2-shop'), outlet('resource', 'app-trade-shopv2-resource')],
      }),
      page('approve', 'app-approve'),
      page('stock', 'app-stock'),
      page('dispatch', 'app-dispatch-bill', { canActivate: [LoginGuard] }),
      page('logistics', 'app-logistics', {
        canActivate: [LoginGuard],
        children: [outlet('order', 'app-logistics-order'), outlet('carriage', 'app-logistics-carriage')],
      }),
      page('my', 'app-my', { canActivate: [LoginGuard] }),
    ],
  }),
  page('sales-order', 'app-sales-order'),
  page('sales-bill', 'app-sales-bill'),
  page('purchase-bill', 'app-purchase-bill'),
  page('about', 'app-about'),
  page('personal-info', 'app-personal-info'),
  page('edit-personalinfo', 'app-edit-personalinfo'),
  group('oa', [
    page('home', 'app-oa', {
      children: [
        outlet('pending', 'app-oa-pending'),
        outlet('completed', 'app-oa-completed'),
        outlet('all', 'app-oa-all'),
      ],
    }),
    page('seek/:type', 'app-oa-seek'),
    page('detail/:id', 'app-oa-detail'),
    page('detailv2/:id', 'app-oa-detail-v2'),
    page('detail-soper/:type/:pid/:nid/:issendsms', 'app-oa-detail-simpleoper'),
    page(
      'detail-soperv2/:type/:wfinsid/:actioncode/:actionname/:addedvalue/:issendsms/:companycode/:docordercode',
      'app-oa-detail-simpleoper',
    ),
  ]),
  group('sales-order', [
    page('detail/:id', 'app-sales-order-detail'),
    page('addorder/:type', 'app-sales-order-addorder'),
  ]),
  group('sales-bill', [
    page('detail/:id', 'app-sales-bill-detail'),
    page('tcar/:id', 'app-sales-bill-detail-tempcar'),
    // Lorries are reported on the bill itself.
    { path: 'car/:id', redirectTo: 'detail/:id' },
    page('inventory/:type', 'app-sales-bill-inventory'),
    page('addstock/:type', 'app-sales-bill-addstock'),
    page('sign/:id/:signdate', 'app-sales-bill-detail-sign'),
  ]),
  group('trade', [
    page('gather_purchase/:billstate', 'app-trade-gather-purchase'),
    page('gather_sales/:billstate', 'app-trade-gather-sales'),
    page('sell_purchase/:billstate', 'app-trade-sell-purchase'),
    page('sell_sales/:billstate', 'app-trade-sell-sales'),
    page('city/:type/:cityname', 'app-trade-city'),
  ]),
  group('purchase-bill', [
    page('detail/:id', 'app-purchase-bill-detail'),
    page('tempcar/:id', 'app-purchase-bill-detail-tempcar'),
    page('logisticsorder/:id/:billnumber/:billeddate', 'app-purchase-bill-detail-logisticsorder'),
    page('addlogistics/:id/:billnumber/:billeddate', 'app-purchase-bill-detail-addlogistics'),
  ]),
  group('logistics-carriage', [
    page('detail/:id', 'app-logistics-carriage-detail'),
    page('car/:id/:contacts/:phone', 'app-logistics-carriage-detail-car'),
    page('sign/:id', 'app-logistics-carriage-detail-sign'),
  ]),
  group('logistics-order', [
    page('detail/:id', 'app-logistics-order-detail'),
    page('car/:id/:attachmentCount', 'app-logistics-order-detail-car'),
    page('sign/:id/:signdate', 'app-logistics-order-detail-sign'),
  ]),
  ...TRADE_DETAILS,
  group('trade-shop', [
    page('detail/:sid/:cid/:sname/:showp2s', 'app-trade-shop-detail'),
    page('chat', 'app-trade-shop-chat'),
  ]),
  page('trade-infos', 'app-trade-infos', {
    children: [outlet('message', 'app-trade-infos-message'), outlet('friend', 'app-trade-infos-friend')],
  }),
  group('statement', [
    page('total', 'app-statement-total'),
    page('amount', 'app-statement-amount'),
    page('expend', 'app-statement-expend'),
    page('income', 'app-statement-income'),
    page('profit', 'app-statement-profit'),
    page('bankbalance', 'app-statement-bankbalance'),
  ]),
  page('cockpit-manage', 'app-cockpit-manage'),
  page('cockpit-business', 'app-cockpit-business'),
  page('cockpit-project', 'app-cockpit-project'),
  group('cockpit-business', [
    page('detailtest/:id', 'app-cockpit-business-detail'),
    page('detail/:pagetype/:customerid/:title', 'app-cockpit-manage', { data: NEVER_KEPT }),
  ]),
  group('cockpit-project', [
    page('detailtest/:id', 'app-cockpit-project-detail'),
    page('detail/:pagetype/:projectid/:title', 'app-cockpit-manage', { data: NEVER_KEPT }),
  ]),
  page('attach/:type/:id', 'app-public-attach'),
  page('tracelist/:type/:billid/:exchangbillid', 'app-public-tracelist'),
  page('tracedetail/:type/:vehicleno/:starttime/:endtime', 'app-public-showcartrace'),
  page('reportcarno/:type/:id', 'app-public-reportcarno'),
  page('msglist/:type', 'app-msg-list', { canDeactivate: [RouteLeaveGuard] }),
  page('reportcarnov2/:type/:id', 'app-public-reportcarnov2'),
  page('addcarno/:type/:edittype', 'app-public-addcarnoinfo', { canDeactivate: [RouteLeaveGuard] }),
  page('invitation', 'app-invitation'),
  page('resource-publish', 'app-resource-publish'),
  page('p2bizcard/:userid/:tenantid/:sharepage', 'app-p2-bizcard'),
  page('p2iaddfriend', 'app-p2-iaddfriend'),
  page('p2friendaddme', 'app-p2-friendaddme'),
  page('p2addnewfriend', 'app-p2-addnewfriend'),
  page('p2taginfo', 'app-p2-taginfo'),
  page('p2shopapprove', 'app-p2-shopapprove'),
  page('tranck-list/:type/:linkid', 'tranck-list'),
  page('h5-loans', 'app-h5-loans'),
  page('realidentitycertify', 'app-realidentitycertify'),
  page('unregister', 'app-unregister'),
  page('wechatauth/:version', 'app-wechatauth'),
  page('plugininit/:version', 'app-thirdpartplugininit'),
  page('**', 'app-login-autologin', { pathMatch: 'full' }),
];

const OPEN_IN_TEST_MODE = ['', '**', 'loginsuc', 'loadingimg', 'dev', 'register', 'about'];

/** In test mode every screen asks for a login, so that a tester can begin on any of them. */
export function withTestLogin(routes: Routes): Routes {
  return routes.map((route) => {
    const path = route.path ?? '';
    const isOpen = OPEN_IN_TEST_MODE.includes(path) || path.includes('login') || !!route.canActivate?.length;
    return isOpen ? route : { ...route, canActivate: [TestLoginGuard] };
  });
}
