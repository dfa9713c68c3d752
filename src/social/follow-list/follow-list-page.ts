import { Directive, signal, type WritableSignal } from '@angular/core';
import { UserService } from '../../account/user.service';
import type { PagedRows } from '../../core/paged-rows';
import { ListPageBase } from '../../framework/list-page-base';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { PagedListComponent, PagedRowDirective } from '../../framework/paged-list/paged-list.component';
import { SearchBoxComponent } from '../../framework/search-box/search-box.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { type FollowUserItem, nameOf } from '../../partners/social.service';
import { changeFollow, onFollowChanged } from '../../partners/follow-change';
import { FollowedPeople } from '../followed-people';
import { FollowStarComponent } from '../person-row/follow-star.component';
import { PersonRowComponent } from '../person-row/person-row.component';

export const FOLLOW_LIST_PARTS = [
  FollowStarComponent,
  PagedListComponent,
  PagedRowDirective,
  PageHeaderComponent,
  PersonRowComponent,
  SearchBoxComponent,
  TouchClickDirective,
];

/** A person as the lists show him. */
export interface FollowRow {
  personId: number;
  tenantId: number;
  TFriendPhoto: string;
  TFriendName: string;
  TFriendCompany: string;
  /** The user follows him. */
  TIsAcquaintance: WritableSignal<boolean>;
}

/** Those whom the user follows, and those who follow him. */
@Directive()
export abstract class FollowListPage extends ListPageBase<FollowRow> {
  abstract readonly heading: string;
  abstract readonly placeholder: string;
  readonly isCanAddNewFriend: boolean = false;
  protected readonly followed = new FollowedPeople();
  protected abstract readonly people: PagedRows<FollowUserItem>;
  private queryValue = '';

  constructor(pageName: string) {
    super(pageName);
    onFollowChanged((changedId, isFollowed) => {
      this.followed.set(changedId, isFollowed);
      const row = this.listDataSource().find(({ personId }) => personId === changedId);
      row?.TIsAcquaintance.set(isFollowed);
    });
  }

  /** Null when the people could not be read. */
  protected abstract loadPeople(
    searchKey: string,
    pageIndex: number,
    pageSize: number,
  ): Promise<FollowUserItem[] | null>;
  /** What the stars need to know beside the people; false when nobody could say. */
  protected async readStars(): Promise<boolean> {
    return true;
  }
  /** The rows of a list that has moved, with those that it keeps although the service no longer has them. */
  protected keepShown(rows: FollowRow[]): FollowRow[] {
    return rows;
  }
  protected abstract getPersonId(item: FollowUserItem): number;
  protected abstract isFollowed(personId: number): boolean;

  override async onLoadData(_force: boolean, pageIndex: number, pageSize: number) {
    if (!this.getIsLocalLogin()) return { data: [] };
    const [page, isKnown] = await Promise.all([
      this.people.loadData((...page) => this.loadPeople(this.queryValue, ...page), pageIndex === 1, pageSize),
      pageIndex > 1 || this.readStars(),
    ]);
    // Otherwise every star would be dark, and a tap on it would follow somebody a second time.
    if (!isKnown) return { failed: true };
    const rows = await Promise.all(page.rows.map((item) => this.toRow(item)));
    return { ...page, data: pageIndex > 1 && page.isWhole ? this.keepShown(rows) : rows };
  }

  protected onSearchChange(text: string): void {
    this.queryValue = text;
    void this.loadRefresh();
  }

  protected onItemClick({ personId, tenantId }: FollowRow): void {
    this.openPage('/p2bizcard', personId, tenantId, 'n');
  }

  protected async onChangeAcquaintance({ personId, TFriendName, TIsAcquaintance }: FollowRow): Promise<void> {
    const isWanted = !TIsAcquaintance();
    if (await changeFollow(personId, isWanted, `您要取消关注【${TFriendName}】吗?`)) ui.toast('操作成功');
  }

  protected onAddNewFriend(): void {}

  private async toRow(item: FollowUserItem): Promise<FollowRow> {
    const personId = this.getPersonId(item);
    return {
      personId,
      tenantId: item.TenantId || 0,
      TFriendPhoto: await UserService.Instance.getUserPhotoPath(personId),
      TFriendName: nameOf(item),
      TFriendCompany: item.CompanyName ?? '',
      TIsAcquaintance: signal(this.isFollowed(personId)),
    };
  }
}
