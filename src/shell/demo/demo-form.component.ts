import { Component, signal } from '@angular/core';
import { DetailPageBase } from '../../framework/detail-page-base';

/** A form that wants to be asked before the back key leaves it. */
@Component({
  selector: 'app-demo-form',
  template: `
    <div class="page">
      <header class="navbar"><h1 class="title">表单</h1></header>
      <main class="content">{{ isAsked() ? '再按一次返回将放弃填写' : '' }}</main>
    </div>
  `,
})
export class DemoFormComponent extends DetailPageBase {
  protected readonly isAsked = signal(false);

  constructor() {
    super('demo-form');
  }

  override onPageLeave(): boolean {
    const isLeft = this.isAsked();
    this.isAsked.set(true);
    return isLeft;
  }
}
