import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { NavigationTaskQueue } from '../navigation/navigation-task-queue';

/** Stands on the route of a screen that isn't built yet. */
@Component({
  selector: 'app-unbuilt-screen',
  template: `
    <div class="page">
      <header class="navbar">
        <div class="left">
          <button type="button" aria-label="返回" (click)="goBack()"><i class="icon icon-back"></i></button>
        </div>
        <h1 class="title">{{ title }}</h1>
        <div class="right"></div>
      </header>
      <main class="content"><p class="empty-state">此页面正在建设中</p></main>
    </div>
  `,
})
export class UnbuiltScreenComponent {
  protected readonly title = inject(ActivatedRoute).snapshot.data['title'] as string;

  protected goBack(): void {
    NavigationTaskQueue.Instance.goBack();
  }
}
