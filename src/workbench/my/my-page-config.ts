/*
 * Declares the display switches of the my page together with a fallback value for each. The page
 * spreads these defaults first, so a value from the build or from the route replaces the one given
 * here.
 */
import type { SpecialBizService } from '../../framework/special-biz.service';

/** Which rows and blocks the my page has, before the user's rights are looked at. */
export type MyPageConfig = ReturnType<SpecialBizService['getMyPageConfig']> & {
  isShowPurchasePlan_QBLM: boolean;
  isShowRefreshAccess: boolean;
};

/**
 * Holds a value for every key, so a switch added to the type does not compile until it has a
 * default.
 */
export const DEFAULT_CONFIG: MyPageConfig = {
  isShowPageHeader: false,
  isShowPageGoback: false,
  isCanEditUserPhoto: true,
  isShowSocial: false,
  isShowYellowPage: false,
  isShowPurchaseBigWig: false,
  isShowPurchaseDelivery: false,
  isShowWeChatPriceList: false,
  isShowPurchasePlan_QBLM: false,
  isShowWeChatDispatch: false,
  isShowMyIdCard: false,
  isShowRealIdentityCertify: false,
  isShowMyMsg: false,
  isShowServicePhone: false,
  isShowResourcePublish: false,
  isShowInvite: false,
  isShowChangePWD: false,
  isShowChangeTheme: true,
  isShowTest: false,
  isShowVersion: false,
  isCheckVersion: false,
  isShowRefreshAccess: true,
  isShowUserAgreement: false,
  isShowAboutUS: false,
  isShowUnregister: false,
  isShowLoginOut: true,
  appRecordNo: '',
  versionTip: '',
};
