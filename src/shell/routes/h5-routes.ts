/*
 * Builds the route table of the web variant by pairing paths with screen ids through page, outlet,
 * group and tradeDetails. The helpers put the loader, the back rule and the screen id into each
 * route, so an entry names only what differs. Children of home get its path in front: my is
 * reached as /home/my. The four children of transaction each fill an outlet named like their path.
 * One screen id may stand under several paths, as app-p2-bizcard does. The empty path needs the
 * full match, because an empty prefix would fit every address and redirect it to loginmobile.
 */
import type { Routes } from '@angular/router';
import { H5LoginGuard } from '../../account/guards/h5-login.guard';
import { PluginAccountGuard } from '../../account/guards/plugin-account.guard';
import { ThirdPartAccountGuard } from '../../account/guards/third-part-account.guard';
import { ASKS_TO_LEAVE, backTo, FORM } from '../../navigation/back-rules';
import { RouteLeaveGuard } from '../../navigation/route-leave.guard';
import { group, outlet, page, tradeDetails } from './route-parts';

/**
 * One rule shared by msg-category, p2iaddfriend, p2friendaddme and invitation; page stores it in
 * the data of each under the BACK key. The address is plain text that no type checks against the
 * table. It names the child my of home, so renaming either path means changing it here too. That
 * child has H5LoginGuard, which therefore also has its say when one of these screens leads back
 * there.
 */
const TO_MY = backTo('/home/my');
/**
 * Shared by the three p2bizcard paths. The address means the child of home, not the yellowpages
 * route, which shows the same screen at the top level.
 */
const TO_DIRECTORY = backTo('/home/p2addnewfriend');

/** The screens of the web variant, which runs in browsers and inside WeChat and WeCom. */
export const H5Routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'loginmobile' },
  { path: 'loginsuc', pathMatch: 'full', redirectTo: '/home/shop' },
  page('login', 'app-login', { canActivate: [ThirdPartAccountGuard] }),
  page('loginmobile', 'app-login-mobile', { back: ASKS_TO_LEAVE, canActivate: [ThirdPartAccountGuard] }),
  page('autologin', 'app-login-autologin', { back: ASKS_TO_LEAVE, canActivate: [H5LoginGuard] }),
  page('register', 'app-register', { back: FORM }),
  page('changepwdbyold', 'app-user-changepwdbyold', { back: FORM }),
  page('changepwdbymobile/:mobile', 'app-user-changepwdbymobiles', { back: FORM }),
  page('msg-category/:isgoback', 'app-msg-category', { back: TO_MY, canActivate: [H5LoginGuard] }),
  page('home', 'app-h5-home', {
    children: [
      page('resource', 'app-h5-resource', { back: ASKS_TO_LEAVE }),
      page('shop', 'app-h5-shop', { back: ASKS_TO_LEAVE }),
      page('p2addnewfriend', 'app-p2-addnewfriend', { back: ASKS_TO_LEAVE, canActivate: [ThirdPartAccountGuard] }),
      page('transaction', 'app-h5-transaction', {
        back: ASKS_TO_LEAVE,
        canActivate: [H5LoginGuard],
        children: [
          outlet('gather_purchase', 'app-trade-gather-purchase'),
          outlet('gather_sales', 'app-trade-gather-sales'),
          outlet('sell_purchase', 'app-trade-sell-purchase'),
          outlet('sell_sales', 'app-trade-sell-sales'),
        ],
      }),
      page('my', 'app-my', { back: ASKS_TO_LEAVE, canActivate: [H5LoginGuard] }),
    ],
  }),
  group('trade', [page('city/:type/:cityname', 'app-trade-city')]),
  page('p2bizcard/:userid/:tenantid/:sharepage', 'app-p2-bizcard', {
    back: TO_DIRECTORY,
    canActivate: [PluginAccountGuard],
  }),
  page('p2bizcardshare/:userid/:tenantid/:sharepage/:companyid', 'app-p2-bizcard', {
    back: TO_DIRECTORY,
    canActivate: [PluginAccountGuard],
  }),
  page('p2bizcardprint/:userid/:tenantid/:sharepage', 'app-p2-bizcard', { back: TO_DIRECTORY }),
  page('p2iaddfriend', 'app-p2-iaddfriend', { back: TO_MY }),
  page('p2friendaddme', 'app-p2-friendaddme', { back: TO_MY }),
  page('p2taginfo', 'app-p2-taginfo'),
  page('p2shopapprove', 'app-p2-shopapprove'),
  page('invitation', 'app-invitation', { back: TO_MY }),
  page('msglist/:type', 'app-msg-list', { canActivate: [H5LoginGuard], canDeactivate: [RouteLeaveGuard] }),
  page('tranck-list/:type/:linkid', 'tranck-list'),
  group('trade-shop', [
    page('detail/:sid/:cid/:sname/:showp2s', 'app-trade-shop-detail', { canActivate: [PluginAccountGuard] }),
  ]),
  ...tradeDetails(H5LoginGuard),
  page('yellowpages', 'app-p2-addnewfriend'),
  page('h5-loans', 'app-h5-loans', { canActivate: [H5LoginGuard] }),
  page('h5-hintpage', 'app-h5-hintpage'),
  page('wechatauth/:version', 'app-wechatauth'),
  page('plugininit/:version', 'app-thirdpartplugininit'),
  page('showfile', 'app-showfile'),
];
