/*
 * Puts two separately loading lists behind tabs, with a search box above them. Both lists are
 * created with the screen, and a button only moves the active class, so switching tabs neither
 * destroys a list nor resets its run counter. Searches don't reach the lists; their texts are just
 * collected in the output.
 */
import { Component, HostAttributeToken, inject, signal } from '@angular/core';
import { ListPageBase } from '../list-page-base';
import type { ListLoadResult } from '../page-scroll-controller';
import { PagedListComponent, PagedRowDirective } from '../paged-list/paged-list.component';
import { SearchBoxComponent } from '../search-box/search-box.component';

const ROWS = 40;

/** One of the lists, called like the tab that holds it. */
@Component({
  selector: 'app-tab-list-demo',
  imports: [PagedListComponent, PagedRowDirective],
  template: `
    <app-paged-list [list]="pageScroll">
      <p *pagedRow="let row of pageScroll" class="card">{{ row }}</p>
    </app-paged-list>
  `,
})
export class TabListDemoComponent extends ListPageBase<string> {
  /**
   * Counts the loads of this list alone. It ends up in the row texts, which shows whether a list
   * was loaded again.
   */
  private runs = 0;

  constructor() {
    // Reads the plain name attribute on the host element. It has to be static text, since a [name]
    // binding is not seen here, and inject throws when the attribute is absent.
    super(inject(new HostAttributeToken('name')));
  }

  override async onLoadData(): Promise<ListLoadResult<string>> {
    this.runs += 1;
    // The first row of 店铺 reads 店铺1.1 after the first load and 店铺1.2 after the second.
    return { count: 0, data: Array.from({ length: ROWS }, (_, index) => `${this.pageName}${index + 1}.${this.runs}`) };
  }
}

/** Two lists behind tabs that share one scrolling area. */
@Component({
  selector: 'app-tab-lists-demo',
  imports: [SearchBoxComponent, TabListDemoComponent],
  template: `
    <div class="page">
      <app-search-box placeholder="名称" (searched)="searched.set(searched() + '[' + $event + ']')" />
      <output>{{ searched() }}</output>
      <div class="button-row">
        @for (name of names; track name) {
          <button type="button" class="button button-tonal" (click)="shown.set(name)">{{ name }}</button>
        }
      </div>
      <main class="content pull-to-refresh-content">
        <div class="tab" name="店铺" [class.active]="shown() === '店铺'"><app-tab-list-demo name="店铺" /></div>
        <div class="tab" name="资源" [class.active]="shown() === '资源'"><app-tab-list-demo name="资源" /></div>
      </main>
    </div>
  `,
})
export class TabListsDemoComponent {
  /**
   * These must match the names written out in the template, or a button would select a tab that
   * doesn't exist.
   */
  protected readonly names = ['店铺', '资源'];
  protected readonly shown = signal('店铺');
  protected readonly searched = signal('');
}
