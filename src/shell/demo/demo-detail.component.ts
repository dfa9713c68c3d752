/*
 * A detail page for trying out navigation: it shows its id and the number of its instance, and
 * opens the next id on top.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { DetailPageBase } from '../../framework/detail-page-base';

/** Details that hear missions, shown or kept. */
export const aliveDetails = signal(0);
/**
 * Only ever goes up, so a new number on the screen means the component was created again and not
 * kept.
 */
let instanceCount = 0;

@Component({
  selector: 'app-demo-detail',
  template: `
    <div class="page">
      <header class="navbar">
        <button type="button" aria-label="返回" (click)="onGoBack()"><i class="icon icon-back"></i></button>
        <h1 class="title">详情{{ id }}</h1>
        <output class="quiet">实例{{ instance }}</output>
      </header>
      <button type="button" class="button" (click)="openPage('/demo/addcarno', +id + 1)">下一张</button>
    </div>
  `,
})
export class DemoDetailComponent extends DetailPageBase {
  /**
   * The parameter is a text, hence the plus sign in the template: '4' opens 5, not '41'.
   */
  protected readonly id = this.route.snapshot.params['id'];
  protected readonly instance = ++instanceCount;

  constructor() {
    super('demo-detail');
    aliveDetails.update((count) => count + 1);
    inject(DestroyRef).onDestroy(() => aliveDetails.update((count) => count - 1));
  }
}
