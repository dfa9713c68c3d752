/*
 * Lets the user type a search text for one of the process lists, named by the route. A search
 * announces the text to that list, stores it for the next visit and goes back.
 */
import { Component } from '@angular/core';
import { PageBase } from '../../framework/page-base';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import type { OaListType } from '../../navigation/app.service';
import { PageReuseStrategy } from '../../navigation/page-reuse-strategy';

/**
 * Keyed by the route's type. Another type announces nothing, though its text is still stored.
 */
const MISSIONS = { pending: 'seekPending', completed: 'seekCompleted', all: 'seekAll' } as const;

/** Asks for a text to search one of the lists for, and keeps it for the next time. */
@Component({
  selector: 'app-oa-seek',
  imports: [PageHeaderComponent, TouchClickDirective],
  template: `
    <div class="page">
      <app-page-header heading="搜索" (back)="onGoBack()" />
      <main class="content">
        <form class="button-row" (submit)="$event.preventDefault(); search(field.value)">
          <label class="searchbar">
            <i class="icon icon-search"></i>
            <input #field type="text" enterkeyhint="search" placeholder="标题/发起人" [value]="text" />
          </label>
          <button type="button" class="icon-only" touchclick (click)="search(field.value)">搜索</button>
        </form>
      </main>
    </div>
  `,
})
export class OASeekComponent extends PageBase {
  private readonly type = this.getRouteParam('type') as OaListType;
  /**
   * Read once, when the page is built; a list without a stored text starts empty.
   */
  protected readonly text = this.appService.getOaListQueryKey(this.type) ?? '';

  constructor() {
    super('oa-seek');
  }

  protected search(typed: string): void {
    // Blanks alone become an empty text, which is announced and stored like any other.
    const data = typed.trim();
    const commond = MISSIONS[this.type];
    if (commond) this.appService.announceMission({ commond, data });
    this.appService.setOaListQueryKey(this.type, data);
    // Comes before going back, for a page restored from a snapshot would not read the stored text
    // again.
    PageReuseStrategy.deleteCurRouteSnapshot(this.route);
    this.onGoBack();
  }
}
