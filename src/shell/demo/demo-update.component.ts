/*
 * Hosts the update box and starts a check from a button, then shows which of the box's two outputs
 * came back.
 */
import { Component, signal, viewChild } from '@angular/core';
import { UpdatePopComponent } from '../../framework/update-pop/update-pop.component';

/** Checks for updates as the about page does. */
@Component({
  selector: 'app-demo-update',
  imports: [UpdatePopComponent],
  template: `
    <div class="page">
      <main class="content">
        <button type="button" class="button button-fill" (click)="box().checkVersion(true, false)">检查版本</button>
        <output>{{ answer() }}</output>
      </main>
      <app-update-pop (noNewVersion)="answer.set('当前已是最新版本')" (cancel)="answer.set('已取消')" />
    </div>
  `,
})
export class DemoUpdateComponent {
  /**
   * A required view child throws when it is read before the view exists, so it is read in the
   * click handler only.
   */
  protected readonly box = viewChild.required(UpdatePopComponent);
  protected readonly answer = signal('');
}
