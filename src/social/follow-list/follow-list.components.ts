/*
 * Two list screens fill in the same abstract page and share its template. The base asks
 * `loadPeople` for a page of people, then makes a row of each with `getPersonId` and `isFollowed`.
 * The screens differ in which id of an item is the other person, and in how a star gets its first
 * state: one takes it as lit, the other looks it up among the followed ids read beside page one.
 */
import { Component } from '@angular/core';
import { PagedRows } from '../../core/paged-rows';
import { SystemConfig } from '../../core/system-config';
import { type FollowUserItem, SocialService } from '../../partners/social.service';
import { FOLLOW_LIST_PARTS, FollowListPage, type FollowRow } from './follow-list-page';

/** Those whom the user follows. One whom he no longer follows stays until the list is loaded anew. */
@Component({
  selector: 'app-p2-iaddfriend',
  imports: FOLLOW_LIST_PARTS,
  templateUrl: './follow-list.html',
})
export class P2IAddFriendComponent extends FollowListPage {
  override readonly heading = '我的关注';
  override readonly placeholder = '输入关注的人';
  override readonly isCanAddNewFriend = true;
  protected readonly people = new PagedRows<FollowUserItem>(['FollowPersonId']);

  constructor() {
    super('p2-iaddfriend');
  }

  protected override loadPeople(searchKey: string, pageIndex: number, pageSize: number) {
    return SocialService.Instance.getIFollowUserWithBaseInfoList(searchKey, pageIndex, pageSize);
  }

  /**
   * Assigned only after `super()` has returned, so the base constructor can't use it.
   */
  protected override getPersonId = (item: FollowUserItem) => item.FollowPersonId!;
  protected override isFollowed = () => true;

  /**
   * Shown A, B, C with B no longer followed, and fresh rows A, C, D: B goes back to place 1,
   * giving A, B, C, D.
   */
  protected override keepShown(rows: FollowRow[]): FollowRow[] {
    // Somebody followed again is among the fresh rows already and must not be listed twice.
    const followed = new Set(rows.map(({ personId }) => personId));
    const kept = [...rows];
    this.listDataSource().forEach((row, place) => {
      // Places rise, so earlier insertions have already moved the later ones. A place beyond the
      // end appends.
      if (!row.TIsAcquaintance() && !followed.has(row.personId)) kept.splice(place, 0, row);
    });
    return kept;
  }

  protected override onAddNewFriend(): void {
    if (SystemConfig.publishEnv === 'h5') this.navigateByUrl('/home/p2addnewfriend');
    else this.openPage('/p2addnewfriend');
  }
}

/** Those who follow the user, and whether he follows them back. */
@Component({
  selector: 'app-p2-friendaddme',
  imports: FOLLOW_LIST_PARTS,
  templateUrl: './follow-list.html',
})
export class P2FriendAddMeComponent extends FollowListPage {
  override readonly heading = '我的粉丝';
  override readonly placeholder = '输入我的粉丝名';
  protected readonly people = new PagedRows<FollowUserItem>(['PersonId']);

  constructor() {
    super('p2-friendaddme');
  }

  protected override loadPeople(searchKey: string, pageIndex: number, pageSize: number) {
    return SocialService.Instance.getUserFollowMeWithBaseInfoList(searchKey, pageIndex, pageSize);
  }

  protected override readStars() {
    return this.followed.read();
  }

  /**
   * In an item the follower is `PersonId` and the one followed is `FollowPersonId`, so the two
   * screens read opposite ends.
   */
  protected override getPersonId = (item: FollowUserItem) => item.PersonId!;
  protected override isFollowed = (personId: number) => this.followed.has(personId);
}
