/*
 * Shows a hundred rows and a few buttons that lead to other pages or open a popup, to try the way
 * back from each. Page changes go through AppService, while the popup closes through a listener
 * that adds its own step to the history. The numbers in the header tell whether a return found the
 * same component or built a new one.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { ui } from '../../framework/ui/ui';
import { AppService } from '../../navigation/app.service';
import { ComponentGoBackListener } from '../../navigation/component-go-back-listener';
import { aliveDetails } from './demo-detail.component';

/**
 * Lives in the module and not in the component, so it goes on counting when a list is destroyed
 * and built again.
 */
let instanceCount = 0;

/** Everything that a back press can meet: rows to return to, a popup, a dialog, queued navigations. */
@Component({
  selector: 'app-demo-list',
  template: `
    <div class="page">
      <header class="navbar">
        <h1 class="title">列表</h1>
        <output class="quiet">实例{{ instance }}，详情{{ aliveDetails() }}</output>
      </header>
      <main class="content scrollcontent">
        <div class="list">
          <ul>
            @for (row of rows; track row) {
              <li>
                <button type="button" class="item-link item-content" (click)="openDetail(row)">单据{{ row }}</button>
              </li>
            }
          </ul>
        </div>
      </main>
      <footer class="toolbar">
        <button type="button" class="button" (click)="openPopup()">弹层</button>
        <button type="button" class="button" (click)="openTwo()">两次跳转</button>
        <button type="button" class="button" (click)="openForm()">表单</button>
        <button type="button" class="button" (click)="appService.openPage('/demo/msglist')">列表</button>
      </footer>
      @if (isPopupOpen()) {
        <section class="card" role="dialog" aria-label="弹层">
          <button type="button" class="button" (click)="closeAndAsk()">选好了</button>
        </section>
      }
    </div>
  `,
  styles: `
    section {
      position: fixed;
      inset: 30% 10% auto;
      z-index: var(--layer-panel);
    }
  `,
})
export class DemoListComponent {
  protected readonly aliveDetails = aliveDetails;
  /**
   * Taken once per component: a list that was kept still shows 1 after a return, a rebuilt one
   * shows 2.
   */
  protected readonly instance = ++instanceCount;
  protected readonly rows = Array.from({ length: 100 }, (_, index) => index + 1);
  protected readonly isPopupOpen = signal(false);
  protected readonly appService = inject(AppService);
  private readonly popupBack = new ComponentGoBackListener('demo', () => this.isPopupOpen.set(false));

  constructor() {
    // A list can be destroyed while its popup is open; the listener must then give up its
    // registration without a step back.
    inject(DestroyRef).onDestroy(() => this.popupBack.destroy());
  }

  protected openDetail(row: number): void {
    this.appService.openPage('/demo/addcarno', row);
  }

  /**
   * Both requests are made in the same turn, before the first page can open. The way back is
   * recorded once, ahead of them, while the list is still the current page.
   */
  protected openTwo(): void {
    this.appService.addCurPagePathToBackUrl();
    this.appService.navigateByUrl('/demo/addcarno/1');
    this.appService.navigateByUrl('/demo/addcarno/2');
  }

  protected openForm(): void {
    this.appService.openPage('/demo/reportcarnov2');
  }

  protected openPopup(): void {
    // Only the listener's callback sets this back to false, so the back key and the popup's own
    // button close it in the same way.
    this.isPopupOpen.set(true);
    this.popupBack.addGoBackListener();
  }

  /** As a picker does it: it closes through the history, and at once its choice opens a dialog. */
  protected closeAndAsk(): void {
    // The popup is still open after this call; it closes when the history answers.
    this.popupBack.goBack();
    setTimeout(() => ui.alert('下一步'), 10);
  }
}
