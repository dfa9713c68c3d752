/*
 * Lends its markup to a `ShareHelper`, which decides whether the box is needed, fills in the
 * address and opens it as a popup. The helper is made at the first `open` and kept for later
 * shares, so that copying and closing act on the link shared last.
 */
import { Component, DestroyRef, type ElementRef, inject, viewChild } from '@angular/core';
import { ShareHelper, type ShareInfo } from '../share-helper';

/** Shares pages for a screen. On a phone without WeChat it shows the address for copying. */
@Component({
  selector: 'app-share-box',
  template: `
    <div #box class="share-box" aria-label="分享地址">
      <div class="dialog">
        <div class="head">
          请将下框中地址复制给您的微信好友
          <button type="button" class="icon-only" aria-label="关闭" (click)="close()">
            <i class="icon icon-close"></i>
          </button>
        </div>
        <textarea class="copytext" readonly rows="3" aria-label="地址"></textarea>
        <button type="button" class="button button-fill" (click)="copy()">复制</button>
      </div>
    </div>
  `,
  styles: `
    .share-box {
      position: fixed;
      inset: 0;
      z-index: var(--layer-panel);
      display: none;
      align-items: center;
      justify-content: center;
      background: var(--shade);
    }
    .share-box.active {
      display: flex;
    }
    .head {
      display: flex;
      align-items: center;
      justify-content: space-between;
      font-size: 0.8rem;
      text-wrap: balance;
    }
    .icon-only {
      flex: none;
      margin-inline-end: -0.4rem;
      color: var(--quiet);
    }
    .copytext {
      height: auto;
      padding: 0.4rem 0.5rem;
      border: 1px solid var(--hairline);
      border-radius: 8px;
      background: var(--SplitBackgroundColor);
      word-break: break-all;
    }
  `,
})
export class ShareBoxComponent {
  private readonly box = viewChild.required<ElementRef<HTMLElement>>('box');
  private helper: ShareHelper | null = null;

  constructor() {
    // The helper may have moved the box to the body, so it removes the element itself. Without an
    // `open` there is no helper, and nothing was moved.
    inject(DestroyRef).onDestroy(() => this.helper?.destroy());
  }

  open(info: ShareInfo): Promise<void> {
    // The helper looks for the text field in its constructor, so the view must have been rendered
    // before this is called.
    this.helper ??= new ShareHelper(this.box().nativeElement);
    return this.helper.open(info);
  }

  protected copy(): void {
    // A failed copy leaves the box open, so that the user can still select the address by hand.
    if (this.helper?.copyShareUrl()) this.close();
  }

  protected close(): void {
    this.helper?.close();
  }
}
