/*
 * Turns down each request to leave the page and counts it in a signal, so that the screen shows
 * how often a back press was held.
 */
import { Component, signal } from '@angular/core';
import { DetailPageBase } from '../../framework/detail-page-base';

/** A form that never wants to be left. */
@Component({
  selector: 'app-demo-form',
  template: `
    <div class="page">
      <header class="navbar"><h1 class="title">表单</h1></header>
      <main class="content">已拦截返回{{ askedTimes() }}次</main>
    </div>
  `,
})
export class DemoFormComponent extends DetailPageBase {
  protected readonly askedTimes = signal(0);

  constructor() {
    super('demo-form');
  }

  override onPageLeave(): boolean {
    this.askedTimes.update((times) => times + 1);
    // No branch returns true, so the page never agrees to go.
    return false;
  }
}
