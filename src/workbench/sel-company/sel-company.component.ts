/*
 * Lets the user pick another of his companies in a popup and starts the switch to it. open() moves
 * the popup element into the body, takes a fresh copy of the company list and the current id, and
 * only then shows it. The list follows the search text through a computed filter. Closing by the
 * user goes through the go-back listener, whose callback closes the popup element, while the
 * element's closed event ends in onClosed(), which resets the state. A picked company is confirmed
 * first, then announced to the parent, then handed to LoginManager.
 */
import { Component, computed, DestroyRef, type ElementRef, inject, output, signal, viewChild } from '@angular/core';
import { LoginManager } from '../../account/login-manager';
import { UserAccess } from '../../account/user-access';
import type { CompanyInfo } from '../../core/account.types';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { SearchBoxComponent } from '../../framework/search-box/search-box.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { AppService } from '../../navigation/app.service';
import { ComponentGoBackListener } from '../../navigation/component-go-back-listener';

/**
 * Milliseconds that the toast can be read before the popup closes, after a tap on the company that
 * is already current.
 */
const READ_MS = 1000;

/** The user's companies, one of which is the one that he works in. */
@Component({
  selector: 'app-sel-company',
  imports: [PageHeaderComponent, SearchBoxComponent, TouchClickDirective],
  template: `
    <div #popup class="popup" role="dialog" aria-label="切换公司" (closed)="onClosed()">
      @if (isOpen()) {
        <div class="page">
          <app-page-header heading="切换公司" (back)="close()" />
          <app-search-box placeholder="输入查询关键字" (searched)="queryValue.set($event)" />
          <div class="content">
            <div class="list">
              <ul>
                @for (company of companyData(); track company.CompanyInfoID) {
                  <li>
                    <button
                      type="button"
                      class="item-content"
                      touchclick
                      [attr.aria-current]="company.CompanyInfoID === curSelCompanyId()"
                      (click)="selectCompany(company)"
                    >
                      <span class="item-inner">
                        <span class="item-title">{{ company.CompanyName }}</span>
                        @if (company.CompanyInfoID === curSelCompanyId()) {
                          <span class="item-after"><i class="icon icon-check"></i></span>
                        }
                      </span>
                    </button>
                  </li>
                }
              </ul>
            </div>
          </div>
        </div>
      }
    </div>
  `,
  styles: `
    .item-content {
      width: 100%;
      min-height: 48px;
      color: inherit;
      text-align: start;
    }
    .item-title {
      white-space: normal;
      overflow-wrap: anywhere;
    }
    .icon {
      color: var(--accent);
    }
  `,
})
export class SelCompanyComponent {
  /** The switch has begun; the mission "companychanged" tells when it is done. */
  readonly selected = output<{ id: number; name: string }>();

  /**
   * The page inside the popup exists only while this is true, so the next opening builds a new
   * search box, in step with the query that open() empties.
   */
  protected readonly isOpen = signal(false);
  protected readonly curSelCompanyId = signal(0);
  protected readonly queryValue = signal('');
  private readonly companyFullData = signal<CompanyInfo[]>([]);
  /**
   * Plain, case-sensitive substring search. An empty query matches every company; one without a
   * name counts as '' and drops out as soon as something is typed.
   */
  protected readonly companyData = computed(() =>
    this.companyFullData().filter(({ CompanyName }) => (CompanyName ?? '').includes(this.queryValue())),
  );

  private readonly appService = inject(AppService);
  private readonly popup = viewChild.required<ElementRef<HTMLElement>>('popup');
  /**
   * The callback reads popup() only when it runs: a required view child throws if it is read while
   * the fields are still being set.
   */
  private readonly goBackEvent = new ComponentGoBackListener('mycompany', () =>
    ui.closePopup(this.popup().nativeElement),
  );

  constructor() {
    // open() has moved the element to the body, out of the component's own view, so Angular
    // wouldn't take it away with the component; it has to be removed by hand.
    inject(DestroyRef).onDestroy(() => {
      this.goBackEvent.destroy();
      ui.closePopup(this.popup().nativeElement);
      this.popup().nativeElement.remove();
    });
  }

  /**
   * Appending an element that is already in the body only moves it, so opening again makes no
   * second copy. The list is read once here and doesn't follow later changes while the popup is
   * open.
   */
  open(): void {
    const { nativeElement } = this.popup();
    document.body.append(nativeElement);
    this.curSelCompanyId.set(UserAccess.Instance.CurrentCompanyId ?? 0);
    this.companyFullData.set(UserAccess.Instance.getUserAllCompany());
    this.queryValue.set('');
    this.isOpen.set(true);
    ui.openPopup(nativeElement, () => this.close());
    this.goBackEvent.addGoBackListener();
  }

  close(): void {
    this.goBackEvent.goBack();
  }

  /** Another screen closes the popup without a step back. */
  protected onClosed(): void {
    this.goBackEvent.destroy();
    this.isOpen.set(false);
  }

  protected async selectCompany(company: CompanyInfo): Promise<void> {
    const { CompanyInfoID: id, CompanyName: name } = company;
    // 0 stands for "no current company". Without the check of id, a company with id 0 would equal
    // that 0 and be reported as the current one.
    if (id && id === this.curSelCompanyId()) {
      ui.toast(`已在${name || '未知公司名'}`);
      setTimeout(() => this.close(), READ_MS);
      return;
    }
    if (!(await this.appService.PageNavigate.mayEndScreens(`确定切换到【${name}】吗？`, false))) return;
    // Sent before the switch is awaited, so a parent can react while it runs. If the user declines
    // the question above, nothing is sent and the popup stays as it is.
    this.selected.emit({ id, name });
    await LoginManager.Instance.changeCompany(company, true);
  }
}
