/*
 * Draws the root of the page: one router outlet for each visit in screens(), a spinner while there
 * is none, or a notice with a reload button once failedUrl is set. The base class fills both
 * signals and handles navigation.
 */
import { Component, ViewEncapsulation } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { AppRootBase } from './app-root-base';

/**
 * Without encapsulation the app-root rule reaches the host element itself, which a scoped selector
 * would not match.
 */
@Component({
  selector: 'app-root',
  imports: [RouterOutlet],
  template: `
    <div id="app-b6tr54n" class="page-group">
      @if (failedUrl(); as url) {
        <div class="page-failure" role="alert">
          <p>页面未能打开，请检查网络后重试</p>
          <button type="button" class="button button-tonal" (click)="openAnew(url)">重新加载</button>
        </div>
      }
      @for (visit of screens(); track visit) {
        <router-outlet />
      } @empty {
        @if (!failedUrl()) {
          <div class="page-failure" role="status" aria-label="加载中"><span class="spinner"></span></div>
        }
      }
    </div>
  `,
  styles: `
    app-root,
    .page-group {
      display: block;
      height: 100%;
    }

    .page-failure {
      padding: 30vh 1rem 0;
      text-align: center;
    }

    .page-failure .spinner {
      margin: auto;
    }

    .page-failure .button {
      width: auto;
      margin: auto;
      padding-inline: 1.2rem;
    }
  `,
  encapsulation: ViewEncapsulation.None,
})
export class AppComponent extends AppRootBase {}
