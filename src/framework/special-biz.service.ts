import { Injectable } from '@angular/core';
import { SystemConfig } from '../core/system-config';
import type { AppService } from '../navigation/app.service';

/** A hook answers 1 when it has handled the matter itself; then the screen does nothing more. */
type HookResult = 1 | null;

/**
 * What a customised build of the client changes in some screens without touching them: display switches, titles and
 * hooks. In this build every screen keeps its own title and way.
 */
@Injectable({ providedIn: 'root' })
export class SpecialBizService {
  readonly tradeGatherDetailConfig = {
    isShowReceiveGoods: true,
    isShowReportCar: true,
    isShowSign: true,
    isShowCarTrace: true,
    isEnableAttach: true,
  };

  readonly tradeSellDetailConfig = {
    isShowSetInvoiceNo: true,
    isShowCarTrace: true,
    isCanGotoSellDetail: true,
    isEnableAttach: true,
  };

  getTradeGatherDetailSalesName(): string | null {
    return null;
  }

  onTradeGatherDetailSalesPageBack(_appService: AppService): HookResult {
    return null;
  }

  getTradeSellDetailSalesName(): string | null {
    return null;
  }

  onTradeSellDetailPageBack(_appService: AppService): HookResult {
    return null;
  }

  getAttachManagerAllConfig() {
    return { isShowDownLoad: true, isShowShowBtn: true, isCanUploadFile: true };
  }

  getMyPageName(): string | null {
    return null;
  }

  /** Read anew at each call, so that a changed configuration shows when the page is built next. */
  getMyPageConfig() {
    return {
      isShowTest: SystemConfig.isEnableTest,
      isShowPageHeader: false,
      isShowPageGoback: false,
      isShowPurchaseBigWig: false,
      isShowPurchaseDelivery: false,
      isShowUserAgreement: true,
      isShowMyMsg: false,
      isShowChangePWD: SystemConfig.isShowChangePWD,
      isShowAboutUS: false,
      isShowUnregister: SystemConfig.isShowUnregister,
      isShowLoginOut: true,
      isShowRealIdentityCertify: SystemConfig.getIsEnableFaceLogin(),
      appRecordNo: SystemConfig.appRecordNo,
      versionTip: SystemConfig.versionTip,
      isShowVersion: true,
      isCheckVersion: false,
      isShowSocial: true,
      isShowResourcePublish: true,
      isShowWeChatPriceList: false,
      isShowServicePhone: true,
      isCanEditUserPhoto: SystemConfig.isCanEditUserPhoto,
      isShowMyIdCard: SystemConfig.isShowMyIdCard,
      isShowInvite: SystemConfig.isShowInvite,
      isShowYellowPage: SystemConfig.isShowYellowPage,
      isShowChangeTheme: true,
      isShowWeChatDispatch: false,
    };
  }

  onMyPageBack(_appService: AppService): HookResult {
    return null;
  }

  /** Any true answer means that the logout has been done. */
  onLoginOut(_account: unknown): unknown {
    return null;
  }
}
