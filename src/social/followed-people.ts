import { SocialService } from '../partners/social.service';

/** Whom the user follows, as the service says, and as he has changed it since it was asked: its answer may be older. */
export class FollowedPeople {
  private ids: ReadonlySet<number> = new Set();
  private changes = new Map<number, boolean>();

  /** False when nobody could say. */
  async read(): Promise<boolean> {
    this.changes = new Map();
    const service = SocialService.Instance;
    const ids = await service.getIFollowUserOnlyIdList(service.LoginUserID);
    if (ids) this.ids = new Set(ids.map(Number));
    return ids !== null;
  }

  has(personId: number | string): boolean {
    return this.changes.get(Number(personId)) ?? this.ids.has(Number(personId));
  }

  set(personId: number | string, isFollowed: boolean): void {
    this.changes.set(Number(personId), isFollowed);
  }
}
