/*
 * Draws a row of round photos that can be tapped, under a heading with a button for the whole
 * list. The parent supplies the visitors and acts on both outputs; the component itself neither
 * loads nor navigates.
 */
import { Component, inject, input, output } from '@angular/core';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { AppService } from '../../navigation/app.service';
import type { FootPrintItem } from '../social.service';

/** Who has looked at a shop or a card last. Their place is kept until they are known; nothing shows without any. */
@Component({
  selector: 'app-visitor-faces',
  imports: [TouchClickDirective],
  template: `
    @if (visitors()?.length !== 0) {
      <section class="block">
        <header>
          <h3>浏览足迹</h3>
          <button type="button" touchclick (click)="allWanted.emit()">查看全部</button>
        </header>
        <div>
          @for (row of visitors(); track $index) {
            <button type="button" [attr.aria-label]="row.UserName" touchclick (click)="opened.emit(row)">
              <img
                alt=""
                width="36"
                height="36"
                [src]="row.UserPhoto"
                (error)="appService.onUserPhotoLoadError($event)"
              />
            </button>
          }
        </div>
      </section>
    }
  `,
  styles: `
    h3 {
      margin: 0;
      font-size: 0.8rem;
      font-weight: 600;
    }
    header {
      display: flex;
      align-items: baseline;
      justify-content: space-between;
    }
    header > button {
      position: relative;
      color: var(--accent);
    }
    header > button::before {
      content: '';
      position: absolute;
      inset: -0.6rem -0.2rem;
    }
    div {
      display: flex;
      min-height: 44px;
      margin-inline: -4px;
      overflow-x: auto;
      scrollbar-width: none;
    }
    div > button {
      flex: none;
      width: 44px;
      height: 44px;
      padding: 4px;
    }
    img {
      display: block;
      width: 36px;
      height: 36px;
      border-radius: 50%;
      object-fit: cover;
    }
  `,
})
export class VisitorFacesComponent {
  /**
   * Null means not known yet: `visitors()?.length` is then undefined, which differs from 0, so the
   * section is drawn and the minimum height of its row holds the place. An empty array gives 0 and
   * removes the section.
   */
  readonly visitors = input.required<readonly FootPrintItem[] | null>();
  /**
   * Carries the tapped entry of `visitors` itself.
   */
  readonly opened = output<FootPrintItem>();
  readonly allWanted = output();
  /**
   * Protected and not private, because the template calls it when a photo fails to load.
   */
  protected readonly appService = inject(AppService);
}
