/*
 * Maps screen ids to functions that fetch the component class, so that a route table can name a
 * screen by its id alone. Building a route only looks the function up through findScreen; the
 * import starts when the router or the preloading calls it. Ids whose components share a module,
 * such as the four trade lists, fetch it once, and later calls get the loaded module. SCREENS
 * takes in all of UNOPENED, so those screens open like the others, while isUnopened lets
 * IdlePreloading pass them over. The import paths stay literal text so that the bundler can split
 * the modules off.
 */
import type { Type } from '@angular/core';
import { LoginMobileComponent } from '../../account/login-mobile/login-mobile.component';

/** Loads a screen on its first visit. */
type ScreenLoader = () => Promise<Type<unknown>>;

/**
 * No screen of the product opens these. They serve customised builds and links from outside, and are loaded for nobody
 * in advance.
 */
const UNOPENED = {
  'app-loading-img': () => import('../loading-img/loading-img.component').then((m) => m.LoadingImgComponent),
  'app-page-developing': () =>
    import('../../framework/page-developing/page-developing.component').then((m) => m.PageDevelopingComponent),
  'app-dispatch-bill': () =>
    import('../../logistics/dispatch-bill/dispatch-bill.component').then((m) => m.DispatchBillComponent),
  'app-trade-infos': () => import('../../market/trade-infos/trade-infos.component').then((m) => m.TradeInfosComponent),
  'app-trade-infos-message': () =>
    import('../../market/trade-infos/trade-infos-lists.components').then((m) => m.TradeInfosMessageComponent),
  'app-trade-infos-friend': () =>
    import('../../market/trade-infos/trade-infos-lists.components').then((m) => m.TradeInfosFriendComponent),
  'app-trade-shop-chat': () =>
    import('../../market/shop-chat/trade-shop-chat.component').then((m) => m.TradeShopChatComponent),
  'app-oa-seek': () => import('../../oa/oa-seek/oa-seek.component').then((m) => m.OASeekComponent),
  'app-public-reportcarno': () =>
    import('../../logistics/public-reportcarno/public-reportcarno.component').then((m) => m.PublicReportCarNoComponent),
  'app-logistics-order-detail-car': () =>
    import('../../logistics/logistics-order-detail-car/logistics-order-detail-car.component').then(
      (m) => m.LogisticsOrderDetailCarComponent,
    ),
  'app-logistics-carriage-detail-car': () =>
    import('../../logistics/logistics-carriage-detail-car/logistics-carriage-detail-car.component').then(
      (m) => m.LogisticsCarriageDetailCarComponent,
    ),
  'app-cockpit-business-detail': () =>
    import('../../reports/cockpit-sample/cockpit-business-detail.component').then(
      (m) => m.CockpitBusinessDetailComponent,
    ),
  'app-cockpit-project-detail': () =>
    import('../../reports/cockpit-sample/cockpit-project-detail.component').then(
      (m) => m.CockpitProjectDetailComponent,
    ),
  'app-statement-total': () =>
    import('../../reports/statement-total/statement-total.component').then((m) => m.StatementTotalComponent),
} satisfies Record<string, ScreenLoader>;

/** Every screen by its id, which is its selector. */
const SCREENS = {
  ...UNOPENED,
  // shell
  'app-home': () => import('../home/home.component').then((m) => m.HomeComponent),
  'app-h5-home': () => import('../h5-home/h5-home.component').then((m) => m.H5HomeComponent),
  'app-h5-resource': () => import('../h5-market/h5-resource.component').then((m) => m.H5ResourceComponent),
  'app-h5-shop': () => import('../h5-market/h5-shop.component').then((m) => m.H5ShopComponent),
  'app-h5-transaction': () =>
    import('../h5-transaction/h5-transaction.component').then((m) => m.H5TransactionComponent),
  'app-h5-hintpage': () => import('../h5-hintpage/h5-hintpage.component').then((m) => m.H5HintPageComponent),
  'app-showfile': () => import('../showfile/showfile.component').then((m) => m.ShowFileComponent),
  // account
  'app-user-changepwdbyold': () =>
    import('../../account/user-change-pwd-by-old/user-change-pwd-by-old.component').then(
      (m) => m.UserChangePwdByOldComponent,
    ),
  'app-user-changepwdbymobiles': () =>
    import('../../account/user-change-pwd-by-mobile/user-change-pwd-by-mobile.component').then(
      (m) => m.UserChangePwdByMobileComponent,
    ),
  'app-login': () => import('../../account/login/login.component').then((m) => m.LoginComponent),
  // The first screen that a guest sees comes with the application: loading it afterwards would let him wait twice.
  'app-login-mobile': async () => LoginMobileComponent,
  'app-login-autologin': () =>
    import('../../account/auto-login/auto-login.component').then((m) => m.AutoLoginComponent),
  'app-register': () => import('../../account/register/register.component').then((m) => m.RegisterComponent),
  'app-personal-info': () =>
    import('../../account/personal-info/personal-info.component').then((m) => m.PersonalInfoComponent),
  'app-edit-personalinfo': () =>
    import('../../account/edit-personal-info/edit-personal-info.component').then((m) => m.EditPersonalInfoComponent),
  'app-realidentitycertify': () =>
    import('../../account/real-identity-certify/real-identity-certify.component').then(
      (m) => m.RealIdentityCertifyComponent,
    ),
  'app-unregister': () => import('../../account/unregister/unregister.component').then((m) => m.UnregisterComponent),
  'app-wechatauth': () => import('../../account/wechat-auth/wechat-auth.component').then((m) => m.WechatAuthComponent),
  'app-thirdpartplugininit': () =>
    import('../../account/third-part-plugin-init/third-part-plugin-init.component').then(
      (m) => m.ThirdPartPluginInitComponent,
    ),
  // attach
  'app-public-attach': () =>
    import('../../attach/public-attach/public-attach.component').then((m) => m.PublicAttachComponent),
  'app-public-tracelist': () =>
    import('../../attach/public-tracelist/public-tracelist.component').then((m) => m.PublicTraceListComponent),
  'app-public-showcartrace': () =>
    import('../../attach/public-showcartrace/public-showcartrace.component').then((m) => m.PublicShowCarTraceComponent),
  // trade
  'app-trade-gather-purchase': () =>
    import('../../trade/trade-list/trade-list.components').then((m) => m.TradeGatherPurchaseComponent),
  'app-trade-gather-sales': () =>
    import('../../trade/trade-list/trade-list.components').then((m) => m.TradeGatherSalesComponent),
  'app-trade-sell-purchase': () =>
    import('../../trade/trade-list/trade-list.components').then((m) => m.TradeSellPurchaseComponent),
  'app-trade-sell-sales': () =>
    import('../../trade/trade-list/trade-list.components').then((m) => m.TradeSellSalesComponent),
  'app-trade-gather-detail-purchase': () =>
    import('../../trade/trade-detail/trade-gather-detail-purchase.component').then(
      (m) => m.TradeGatherDetailPurchaseComponent,
    ),
  'app-trade-gather-detail-sales': () =>
    import('../../trade/trade-detail/trade-gather-detail-sales.component').then(
      (m) => m.TradeGatherDetailSalesComponent,
    ),
  'app-trade-sell-detail-purchase': () =>
    import('../../trade/trade-detail/trade-sell-detail-purchase.component').then(
      (m) => m.TradeSellDetailPurchaseComponent,
    ),
  'app-trade-sell-detail-sales': () =>
    import('../../trade/trade-detail/trade-sell-detail-sales.component').then((m) => m.TradeSellDetailSalesComponent),
  // market
  'app-trade-shopv2': () =>
    import('../../market/market-tab/trade-shopv2.component').then((m) => m.TradeShopV2Component),
  'app-trade-shopv2-shop': () =>
    import('../../market/market-tab/trade-shopv2-shop.component').then((m) => m.TradeShopV2ShopComponent),
  'app-trade-shopv2-resource': () =>
    import('../../market/market-tab/trade-shopv2-resource.component').then((m) => m.TradeShopV2ResourceComponent),
  'app-trade-city': () => import('../../market/city/trade-city.component').then((m) => m.TradeCityComponent),
  'app-trade-shop-detail': () =>
    import('../../market/shop-detail/trade-shop-detail.component').then((m) => m.TradeShopDetailComponent),
  'app-resource-publish': () =>
    import('../../market/resource-publish/resource-publish.component').then((m) => m.ResourcePublishComponent),
  // social
  'app-invitation': () => import('../../social/invitation/invitation.component').then((m) => m.InvitationComponent),
  'app-p2-bizcard': () => import('../../social/p2-bizcard/p2-bizcard.component').then((m) => m.P2BizCardComponent),
  'app-p2-iaddfriend': () =>
    import('../../social/follow-list/follow-list.components').then((m) => m.P2IAddFriendComponent),
  'app-p2-friendaddme': () =>
    import('../../social/follow-list/follow-list.components').then((m) => m.P2FriendAddMeComponent),
  'app-p2-addnewfriend': () =>
    import('../../social/p2-addnewfriend/p2-addnewfriend.component').then((m) => m.P2AddNewFriendComponent),
  'app-p2-taginfo': () => import('../../social/p2-taginfo/p2-taginfo.component').then((m) => m.P2TagInfoComponent),
  'app-p2-shopapprove': () =>
    import('../../social/p2-shopapprove/p2-shopapprove.component').then((m) => m.P2ShopApproveComponent),
  'tranck-list': () => import('../../social/tranck-list/tranck-list.component').then((m) => m.TranckListComponent),
  // sales
  'app-sales-order': () => import('../../sales/sales-order/sales-order.component').then((m) => m.SalesOrderComponent),
  'app-sales-order-detail': () =>
    import('../../sales/sales-order-detail/sales-order-detail.component').then((m) => m.SalesOrderDetailComponent),
  'app-sales-order-addorder': () =>
    import('../../sales/sales-order-addorder/sales-order-addorder.component').then(
      (m) => m.SalesOrderAddOrderComponent,
    ),
  'app-sales-bill': () => import('../../sales/sales-bill/sales-bill.component').then((m) => m.SalesBillComponent),
  'app-sales-bill-detail': () =>
    import('../../sales/sales-bill-detail/sales-bill-detail.component').then((m) => m.SalesBillDetailComponent),
  'app-sales-bill-detail-tempcar': () =>
    import('../../sales/sales-bill-detail-tempcar/sales-bill-detail-tempcar.component').then(
      (m) => m.SalesBillDetailTempCarComponent,
    ),
  'app-sales-bill-inventory': () =>
    import('../../sales/sales-bill-inventory/sales-bill-inventory.component').then(
      (m) => m.SalesBillInventoryComponent,
    ),
  'app-sales-bill-addstock': () =>
    import('../../sales/sales-bill-addstock/sales-bill-addstock.component').then((m) => m.SalesBillAddStockComponent),
  'app-sales-bill-detail-sign': () =>
    import('../../sales/sales-bill-detail-sign/sales-bill-detail-sign.component').then(
      (m) => m.SalesBillDetailSignComponent,
    ),
  // purchase
  'app-purchase-bill': () =>
    import('../../purchase/purchase-bill/purchase-bill.component').then((m) => m.PurchaseBillComponent),
  'app-purchase-bill-detail': () =>
    import('../../purchase/purchase-bill-detail/purchase-bill-detail.component').then(
      (m) => m.PurchaseBillDetailComponent,
    ),
  'app-purchase-bill-detail-tempcar': () =>
    import('../../purchase/purchase-bill-detail-tempcar/purchase-bill-detail-tempcar.component').then(
      (m) => m.PurchaseBillDetailTempCarComponent,
    ),
  'app-purchase-bill-detail-logisticsorder': () =>
    import('../../purchase/purchase-bill-detail-logisticsorder/purchase-bill-detail-logisticsorder.component').then(
      (m) => m.PurchaseBillDetailLogisticsOrderComponent,
    ),
  'app-purchase-bill-detail-addlogistics': () =>
    import('../../purchase/purchase-bill-detail-addlogistics/purchase-bill-detail-addlogistics.component').then(
      (m) => m.PurchaseBillDetailAddLogisticsComponent,
    ),
  // logistics
  'app-logistics': () => import('../../logistics/logistics/logistics.component').then((m) => m.LogisticsComponent),
  'app-logistics-order': () =>
    import('../../logistics/logistics-order/logistics-order.component').then((m) => m.LogisticsOrderComponent),
  'app-logistics-carriage': () =>
    import('../../logistics/logistics-carriage/logistics-carriage.component').then((m) => m.LogisticsCarriageComponent),
  'app-logistics-carriage-detail': () =>
    import('../../logistics/logistics-carriage-detail/logistics-carriage-detail.component').then(
      (m) => m.LogisticsCarriageDetailComponent,
    ),
  'app-logistics-carriage-detail-sign': () =>
    import('../../logistics/logistics-carriage-detail-sign/logistics-carriage-detail-sign.component').then(
      (m) => m.LogisticsCarriageDetailSignComponent,
    ),
  'app-logistics-order-detail': () =>
    import('../../logistics/logistics-order-detail/logistics-order-detail.component').then(
      (m) => m.LogisticsOrderDetailComponent,
    ),
  'app-logistics-order-detail-sign': () =>
    import('../../logistics/logistics-order-detail-sign/logistics-order-detail-sign.component').then(
      (m) => m.LogisticsOrderDetailSignComponent,
    ),
  'app-public-reportcarnov2': () =>
    import('../../logistics/public-reportcarnov2/public-reportcarnov2.component').then(
      (m) => m.PublicReportCarNoV2Component,
    ),
  'app-public-addcarnoinfo': () =>
    import('../../logistics/public-addcarnoinfo/public-addcarnoinfo.component').then(
      (m) => m.PublicAddCarNoInfoComponent,
    ),
  // oa
  'app-oa': () => import('../../oa/oa-home/oa-home.component').then((m) => m.OAHomeComponent),
  'app-oa-pending': () => import('../../oa/oa-list/oa-pending.component').then((m) => m.OAPendingComponent),
  'app-oa-completed': () => import('../../oa/oa-list/oa-completed.component').then((m) => m.OACompletedComponent),
  'app-oa-all': () => import('../../oa/oa-list/oa-all.component').then((m) => m.OAAllComponent),
  'app-oa-detail': () => import('../../oa/oa-detail/oa-detail.component').then((m) => m.OADetailComponent),
  'app-oa-detail-v2': () => import('../../oa/oa-detail-v2/oa-detail-v2.component').then((m) => m.OADetailV2Component),
  'app-oa-detail-simpleoper': () =>
    import('../../oa/oa-operation/oa-detail-simple-oper.component').then((m) => m.OADetailSimpleOperComponent),
  // workbench
  'app-msg-category': () =>
    import('../../workbench/msg-category/msg-category.component').then((m) => m.MsgCategoryComponent),
  'app-msg-list': () => import('../../workbench/msg-list/msg-list.component').then((m) => m.MsgListComponent),
  'app-approve': () =>
    import('../../framework/approve-notice/approve-notice.component').then((m) => m.ApproveNoticeComponent),
  'app-stock': () =>
    import('../../workbench/stock-workbench/stock-workbench.component').then((m) => m.StockWorkbenchComponent),
  'app-my': () => import('../../workbench/my/my.component').then((m) => m.MyComponent),
  'app-about': () => import('../../workbench/about/about.component').then((m) => m.AboutComponent),
  'app-h5-loans': () => import('../../workbench/h5-loans/h5-loans.component').then((m) => m.H5LoansComponent),
  // reports
  'app-statement-amount': () =>
    import('../../reports/statement-amount/statement-amount.component').then((m) => m.StatementAmountComponent),
  'app-statement-expend': () =>
    import('../../reports/statement-expend/statement-expend.component').then((m) => m.StatementExpendComponent),
  'app-statement-income': () =>
    import('../../reports/statement-income/statement-income.component').then((m) => m.StatementIncomeComponent),
  'app-statement-profit': () =>
    import('../../reports/statement-profit/statement-profit.component').then((m) => m.StatementProfitComponent),
  'app-statement-bankbalance': () =>
    import('../../reports/statement-bankbalance/statement-bankbalance.component').then(
      (m) => m.StatementBankBalanceComponent,
    ),
  'app-cockpit-manage': () =>
    import('../../reports/cockpit-manage/cockpit-manage.component').then((m) => m.CockpitManageComponent),
  'app-cockpit-business': () =>
    import('../../reports/cockpit-lists/cockpit-business.component').then((m) => m.CockpitBusinessComponent),
  'app-cockpit-project': () =>
    import('../../reports/cockpit-lists/cockpit-project.component').then((m) => m.CockpitProjectComponent),
} satisfies Record<string, ScreenLoader>;

/**
 * The union of all keys in SCREENS, those spread in from UNOPENED included. It stays a union of
 * exact ids because satisfies checks the loaders without widening the object; annotated as
 * Record<string, ScreenLoader>, the keys would become plain string and a misspelled id would
 * compile. So page('home', 'app-h5-home') is accepted, and an id without an entry is a compile
 * error. A new screen needs its entry in one of the two objects before a route can name it. The
 * holder's id app-emputy isn't among them: group writes it into the route data itself and passes
 * its component directly.
 */
export type ScreenId = keyof typeof SCREENS;

/** How a route gets its screen. */
export const findScreen = (id: ScreenId): ScreenLoader => SCREENS[id];

/**
 * IdlePreloading asks this before it calls a route's loader, and a true answer means that nothing
 * is fetched in advance. Only the key counts: app-oa-seek gives true, app-oa gives false. The id
 * comes out of untyped route data there, so at run time it can be something other than a ScreenId;
 * app-emputy or a missing id simply gives false, and the route goes on to the next check. Moving
 * an entry from UNOPENED into the body of SCREENS makes its routes candidates for preloading,
 * while findScreen returns the same loader as before.
 */
export const isUnopened = (id: ScreenId): boolean => id in UNOPENED;
