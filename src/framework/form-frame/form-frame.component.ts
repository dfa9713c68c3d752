import { Component, computed, input } from '@angular/core';
import { PullDirective } from '../detail-frame/pull.directive';
import type { FormPage } from '../form-page';
import { LoadStateComponent } from '../load-state/load-state.component';
import { PageHeaderComponent } from '../page-header/page-header.component';
import { TouchClickDirective } from '../touch-click.directive';

/**
 * What stands around the fields of a `FormPage`: header, the button that saves, and that it is being saved. `formFoot`
 * stays in view below the fields, `formHeader` is another button in the header.
 */
@Component({
  selector: 'app-form-frame',
  imports: [LoadStateComponent, PageHeaderComponent, PullDirective, TouchClickDirective],
  template: `
    <div class="page">
      <app-page-header [heading]="heading()" (back)="page().onGoBack()">
        <ng-content select="[formHeader]" />
        @if (page().record()) {
          <button type="submit" class="save" [disabled]="isLocked()" touchclick (click)="page().onSave()">
            @if (page().isSaving() && page().isSaved()) {
              <i class="icon icon-check" role="img" aria-label="已提交"></i>
            } @else if (page().isSaving()) {
              <span class="spinner" role="img" aria-label="正在提交"></span>
            } @else {
              {{ saveText() }}
            }
          </button>
        }
      </app-page-header>
      <main class="content scrollcontent" [pull]="pull()" [inert]="isLocked()">
        @if (page().record()) {
          @if (page().subject(); as subject) {
            <p class="subject">{{ subject }}</p>
          }
          <ng-content />
        } @else {
          <app-load-state [loader]="page().loader" />
        }
      </main>
      <ng-content select="[formFoot]" />
    </div>
  `,
  styles: `
    :host {
      display: contents;
    }
    .save {
      font-weight: 600;
      color: var(--accent);
    }
    main[inert] {
      opacity: 0.6;
    }
  `,
})
export class FormFrameComponent {
  readonly heading = input.required<string>();
  readonly page = input.required<FormPage>();
  readonly saveText = input('保存');
  /** Loads anew what others may have changed meanwhile. */
  readonly pull = input<(() => Promise<unknown>) | null>(null);
  /** What is typed while it is sent, or read anew, would be lost. */
  protected readonly isLocked = computed(() => {
    const { isSaving, record, loader } = this.page();
    return isSaving() || (record() !== null && loader.isLoading());
  });
}
