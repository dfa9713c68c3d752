import { Component, inject } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { NavigationTaskQueue } from '../navigation/navigation-task-queue';

/** Stands on the route of a screen that isn't built yet. */
@Component({
  selector: 'app-unbuilt-screen',
  imports: [PageHeaderComponent],
  template: `
    <div class="page">
      @if (title && isHomeTab) {
        <header class="navbar">
          <h1 class="title">{{ title }}</h1>
        </header>
      } @else if (title) {
        <app-page-header [heading]="title" (back)="goBack()" />
      }
      <main class="content"><p class="empty-state">此页面正在建设中</p></main>
    </div>
  `,
})
export class UnbuiltScreenComponent {
  protected readonly title = inject(ActivatedRoute).snapshot.data['title'] as string | undefined;
  /** There is nothing to go back to from a tab. */
  protected readonly isHomeTab = inject(Router).url.startsWith('/home/');

  protected goBack(): void {
    NavigationTaskQueue.Instance.goBack();
  }
}
