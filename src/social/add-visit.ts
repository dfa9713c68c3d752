import type { PageBase } from '../framework/page-base';
import { type FootPrintType, SocialService } from './social.service';

/** Records that the viewer has seen a shop or a card; a guest whom nobody knows isn't recorded. */
export async function addVisit(page: PageBase, type: FootPrintType, linkId: number | string): Promise<boolean> {
  const auth = page.AuthMangerInstance;
  if (page.getIsLocalLogin()) {
    await SocialService.Instance.addLoginUserVisit(type, linkId);
    return true;
  }
  const outside = auth?.getThirdPartAuthInfo();
  if (!outside || !auth?.getIsGetThirdPartAccountInfo()) return false;
  await SocialService.Instance.addNotSysUserVisit(type, linkId, {
    userName: outside.NickName ?? '',
    tenantName: `${auth.getThirdPartName()}用户`,
    thirdPartId: outside.ThirdPartId ?? '',
    userPhoto: outside.UserPhoto,
    info: { ThirdPartName: outside.ThirdPartName },
  });
  return true;
}
