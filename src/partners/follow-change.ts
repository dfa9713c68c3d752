import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subject } from 'rxjs';
import { UserAccess } from '../account/user-access';
import { ui } from '../framework/ui/ui';
import { SocialService } from './social.service';
import { Utility } from '../utility/utility';

const FAILED = '操作失败，请稍候再试';
const changes = new Subject<[personId: number, isFollowed: boolean]>();

/** Tells the screen that is being made, as long as it lives, on whichever screen a star was tapped. */
export function onFollowChanged(handler: (personId: number, isFollowed: boolean) => void): void {
  changes.pipe(takeUntilDestroyed()).subscribe((change) => handler(...change));
}

/**
 * Lets the user follow somebody, or end it after he has said yes to the question. Answers whether it is done, which every
 * screen with his star then knows; of a failure the user hears here.
 */
export async function changeFollow(personId: number | string, isWanted: boolean, question: string): Promise<boolean> {
  if (!isWanted && !(await Utility.confirm(question))) return false;
  const isDone = await ui.busy(change(personId, isWanted));
  if (isDone) changes.next([Number(personId), isWanted]);
  else ui.alert(FAILED);
  return isDone;
}

/** The service refuses what is done already, as after an answer that was lost: then it knows how things stand. */
async function change(personId: number | string, isWanted: boolean): Promise<boolean> {
  const service = SocialService.Instance;
  const done = await (isWanted ? service.addPersonFollow(personId) : service.removePersonFollow(personId));
  if (done > 0) return true;
  const id = await service.getPersonFollowId(UserAccess.Instance.getLoginUserUNID()!, personId);
  return id !== null && id > 0 === isWanted;
}
