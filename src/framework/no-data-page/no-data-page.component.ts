import { Component } from '@angular/core';

/** Stands in the place of a list without rows. */
@Component({
  selector: 'app-nodatapage',
  template: `
    <div class="empty-state">
      <svg
        viewBox="0 0 120 90"
        width="120"
        height="90"
        fill="none"
        stroke="currentColor"
        stroke-width="2"
        aria-hidden="true"
      >
        <path d="M24 40 38 22h44l14 18v30a4 4 0 0 1-4 4H28a4 4 0 0 1-4-4z" stroke-linejoin="round" />
        <path d="M24 40h22c2 0 3 2 4 4s3 5 10 5 9-3 10-5 2-4 4-4h22" stroke-linejoin="round" />
        <path d="M60 5v8M40 8l4 7M80 8l-4 7M12 82h96" stroke-linecap="round" opacity="0.5" />
      </svg>
      哎呀，什么都没有
    </div>
  `,
})
export class NoDataPageComponent {}
