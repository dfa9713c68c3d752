import type { Routes } from '@angular/router';
import { H5LoginGuard } from '../../account/guards/h5-login.guard';
import { PluginAccountGuard } from '../../account/guards/plugin-account.guard';
import { ThirdPartAccountGuard } from '../../account/guards/third-part-account.guard';
import { RouteLeaveGuard } from '../../navigation/route-leave.guard';
import { TRADE_DETAILS, group, outlet, page } from './route-parts';

/** The screens of the web variant, which runs in browsers and inside WeChat and WeCom. */
export const H5Routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'loginmobile' },
  { path: 'loginsuc', pathMatch: 'full', redirectTo: '/home/shop' },
  page('login', 'app-login', { canActivate: [ThirdPartAccountGuard] }),
  page('loginmobile', 'app-login-mobile', { canActivate: [ThirdPartAccountGuard] }),
  page('autologin', 'app-login-autologin', { canActivate: [H5LoginGuard] }),
  page('register', 'app-register'),
  page('changepwdbyold', 'app-user-changepwdbyold'),
  page('changepwdbymobile/:mobile', 'app-user-changepwdbymobiles'),
  page('msg-category/:isgoback', 'app-msg-category', { canActivate: [H5LoginGuard] }),
  page('home', 'app-h5-home', {
    children: [
      page('resource', 'app-h5-resource'),
      page('shop', 'app-h5-shop'),
      page('p2addnewfriend', 'app-p2-addnewfriend', { canActivate: [ThirdPartAccountGuard] }),
      page('transaction', 'app-h5-transaction', {
        canActivate: [H5LoginGuard],
        children: [
          outlet('gather_purchase', 'app-trade-gather-purchase'),
          outlet('gather_sales', 'app-trade-gather-sales'),
          outlet('sell_purchase', 'app-trade-sell-purchase'),
          outlet('sell_sales', 'app-trade-sell-sales'),
        ],
      }),
      page('my', 'app-my', { canActivate: [H5LoginGuard] }),
    ],
  }),
  group('trade', [page('city/:type/:cityname', 'app-trade-city')]),
  page('p2bizcard/:userid/:tenantid/:sharepage', 'app-p2-bizcard', { canActivate: [PluginAccountGuard] }),
  page('p2bizcardshare/:userid/:tenantid/:sharepage/:companyid', 'app-p2-bizcard', {
    canActivate: [PluginAccountGuard],
  }),
  page('p2bizcardprint/:userid/:tenantid/:sharepage', 'app-p2-bizcard'),
  page('p2iaddfriend', 'app-p2-iaddfriend'),
  page('p2friendaddme', 'app-p2-friendaddme'),
  page('p2taginfo', 'app-p2-taginfo'),
  page('p2shopapprove', 'app-p2-shopapprove'),
  page('invitation', 'app-invitation'),
  page('msglist/:type', 'app-msg-list', { canDeactivate: [RouteLeaveGuard] }),
  page('tranck-list/:type/:linkid', 'tranck-list'),
  group('trade-shop', [
    page('detail/:sid/:cid/:sname/:showp2s', 'app-trade-shop-detail', { canActivate: [PluginAccountGuard] }),
  ]),
  ...TRADE_DETAILS,
  page('yellowpages', 'app-p2-addnewfriend'),
  page('h5-loans', 'app-h5-loans', { canActivate: [H5LoginGuard] }),
  page('h5-hintpage', 'app-h5-hintpage'),
  page('wechatauth/:version', 'app-wechatauth'),
  page('plugininit/:version', 'app-thirdpartplugininit'),
  page('showfile', 'app-showfile'),
];
