import { UserAccess } from '../account/user-access';
import { ui } from '../framework/ui/ui';
import { SocialService } from './social.service';

const FAILED = '操作失败，请稍候再试';

/**
 * Lets the user follow somebody, or end it after he has said yes to the question. Answers whether the star has to
 * change; of a failure he hears here.
 */
export async function changeFollow(personId: number | string, isWanted: boolean, question: string): Promise<boolean> {
  if (!isWanted && !(await isConfirmed(question))) return false;
  ui.showIndicator();
  try {
    if (await (isWanted ? SocialService.Instance.addPersonFollow(personId) : endFollow(personId))) return true;
  } finally {
    ui.hideIndicator();
  }
  ui.alert(FAILED);
  return false;
}

/** The service refuses to end what has ended already, as after an answer that was lost. */
async function endFollow(personId: number | string): Promise<boolean> {
  if ((await SocialService.Instance.removePersonFollow(personId)) > 0) return true;
  return (await SocialService.Instance.getPersonFollowId(UserAccess.Instance.getLoginUserUNID()!, personId)) === 0;
}

const isConfirmed = (question: string): Promise<boolean> =>
  new Promise((resolve) =>
    ui.confirm(
      question,
      () => resolve(true),
      () => resolve(false),
    ),
  );
