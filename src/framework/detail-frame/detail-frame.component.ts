/*
 * Sets the frame around one record's page: the heading goes to the page header, the projected
 * content to the scrolling main area, and going back and reloading to the `RecordPage` passed in.
 * No state is kept here; the computed values follow the page, so while it has no record the load
 * state stands above the content and the fold buttons are left out.
 */
import { Component, computed, input } from '@angular/core';
import { FoldButtonsComponent } from '../fold-buttons/fold-buttons.component';
import { LoadStateComponent } from '../load-state/load-state.component';
import { PageHeaderComponent } from '../page-header/page-header.component';
import type { RecordPage } from '../record-page';
import { PullDirective } from './pull.directive';

/**
 * What stands around the record of a `RecordPage`: header, pull, the sign of loading or failure, and the foldable
 * buttons. `frameHeader` puts a button into the header.
 */
@Component({
  selector: 'app-detail-frame',
  imports: [FoldButtonsComponent, LoadStateComponent, PageHeaderComponent, PullDirective],
  template: `
    <div class="page">
      <app-page-header [heading]="heading()" (back)="page().onGoBack()">
        <ng-content select="[frameHeader]" />
      </app-page-header>
      <main class="content scrollcontent" [class.with-buttons]="hasButtons()" [pull]="reload">
        @if (!page().record()) {
          <app-load-state [loader]="page().loader" />
        }
        <ng-content />
        @if (hasButtons()) {
          <app-fold-buttons [buttons]="buttons()" />
        }
      </main>
    </div>
  `,
  styles: `
    :host {
      display: contents;
    }
    main {
      display: flex;
      flex-direction: column;
    }
    main > :not(app-fold-buttons) {
      flex: none;
    }
    /* The buttons end the page, whatever the shell keeps free below it. */
    .content.with-buttons {
      padding-bottom: 0;
    }
  `,
})
export class DetailFrameComponent {
  readonly heading = input.required<string>();
  readonly page = input.required<RecordPage<object>>();
  /**
   * The page gives its buttons as a list or as a function. Calling the function inside `computed`
   * lets the result follow the signals it reads.
   */
  protected readonly buttons = computed(() => {
    const { buttons } = this.page();
    return typeof buttons === 'function' ? buttons() : buttons;
  });
  protected readonly hasButtons = computed(() => this.page().record() !== null && this.buttons().length > 0);
  /**
   * An arrow function because the template hands it on as a value: `this` stays bound, and the
   * page is looked up at each pull.
   */
  protected readonly reload = () => this.page().reload();
}
