import type { PageBase } from '../framework/page-base';
import { type FootPrintType, SocialService } from './social.service';

/**
 * Records that the viewer has seen a shop or a card, and answers whether it was; a guest whom nobody knows leaves no
 * trace. A guest who is known to WeChat alone goes by his account's open id: the encrypted one opens logins.
 */
export async function addVisit(page: PageBase, type: FootPrintType, linkId: number | string): Promise<boolean> {
  if (page.getIsLocalLogin()) return SocialService.Instance.addLoginUserVisit(type, linkId);
  const auth = page.AuthMangerInstance;
  const outside = auth?.getThirdPartAuthInfo();
  if (!outside || !auth?.getIsGetThirdPartAccountInfo()) return false;
  const { NickName = '', ThirdPartId, ThirdPartName = '', UserPhoto } = outside;
  return SocialService.Instance.addNotSysUserVisit(type, linkId, {
    userName: NickName,
    tenantName: `${auth.getThirdPartName()}用户`,
    thirdPartId: ThirdPartId || ThirdPartName,
    userPhoto: UserPhoto,
    info: { ThirdPartName },
  });
}
