import { UserAccess } from '../account/user-access';
import { ui } from '../framework/ui/ui';
import { SocialService } from '../partners/social.service';
import { Utility } from '../utility/utility';

const FAILED = '操作失败，请稍候再试';

/**
 * Lets the user follow somebody, or end it after he has said yes to the question. Answers whether the star has to
 * change; of a failure he hears here.
 */
export async function changeFollow(personId: number | string, isWanted: boolean, question: string): Promise<boolean> {
  if (!isWanted && !(await Utility.confirm(question))) return false;
  if (await ui.busy(change(personId, isWanted))) return true;
  ui.alert(FAILED);
  return false;
}

/** The service refuses what is done already, as after an answer that was lost: then it knows how things stand. */
async function change(personId: number | string, isWanted: boolean): Promise<boolean> {
  const service = SocialService.Instance;
  const done = await (isWanted ? service.addPersonFollow(personId) : service.removePersonFollow(personId));
  if (done > 0) return true;
  const id = await service.getPersonFollowId(UserAccess.Instance.getLoginUserUNID()!, personId);
  return id !== null && id > 0 === isWanted;
}
