import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { NavigationTaskQueue } from '../navigation/navigation-task-queue';

/** Stands on the route of a screen that isn't built yet. */
@Component({
  selector: 'app-unbuilt-screen',
  template: `
    <header>
      <button type="button" aria-label="返回" (click)="goBack()"></button>
      <h1>{{ title }}</h1>
    </header>
    <p>此页面正在建设中</p>
  `,
  styleUrl: './unbuilt-screen.component.css',
})
export class UnbuiltScreenComponent {
  protected readonly title = inject(ActivatedRoute).snapshot.data['title'] as string;

  protected goBack(): void {
    NavigationTaskQueue.Instance.goBack();
  }
}
