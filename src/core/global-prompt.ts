/*
 * Shows a single message over the whole page and lets the user send it on as an error report.
 * `open` fills an overlay that is built at the first call and from then on only hidden and shown
 * again. The stored options mark it as taken: further calls are dropped until `close` clears them,
 * whether through the timer, a tap, Escape or a caller. A tap on the report button first reads
 * those options and then reaches the overlay, which closes, so the outcome of the report appears
 * as a toast.
 */
import { StringUtil } from '../utility/string-util';
import { MsgReportType } from './enumerations';
import { MsgReportService } from './msg-report.service';
import { ports } from './ports';
import type { RemoteErrorCode } from './remote-error-code';

export interface GlobalPromptOptions {
  /**
   * Goes only to the console, not to the screen.
   */
  code?: RemoteErrorCode;
  /** The message. */
  simple?: string;
  /** Any text here shows the invitation to report; the text itself is not shown. */
  detail?: string;
  /** Offers the report button. Such a prompt stays until it is tapped. */
  isReport?: boolean;
  reportData?: unknown;
  /** In ms. */
  timeout?: number;
}

// The picture is drawn in place: this prompt shows when the network fails, and then no picture would load.
const MARKUP = `
<style>
  :host {
    position: fixed; inset: 0; z-index: 19000; display: flex; align-items: flex-start; justify-content: center;
    padding: max(16px, env(safe-area-inset-top)) max(16px, env(safe-area-inset-right)) max(16px, env(safe-area-inset-bottom))
      max(16px, env(safe-area-inset-left));
    box-sizing: border-box; overflow-y: auto; background: rgba(0, 0, 0, 0.35);
    font: 16px/1.5 system-ui, -apple-system, 'PingFang SC', 'Noto Sans SC', sans-serif;
    color: var(--PrimaryFontColor, #3d4145); -webkit-tap-highlight-color: transparent;
  }
  :host([hidden]), [hidden] { display: none !important; }
  .card {
    position: relative; box-sizing: border-box; width: 100%; max-width: 420px; padding: 16px; border-radius: 16px;
    background: var(--PanelBackgroundColor, #fff); box-shadow: 0 12px 32px rgba(0, 0, 0, 0.2);
    animation: appear 0.2s ease-out;
  }
  :host(.detailed) .card { margin-top: 12vh; }
  .message {
    display: flex; gap: 12px; margin: 0; padding: 2px 36px 2px 0; overflow-wrap: anywhere; white-space: pre-line;
  }
  .message svg { flex: none; width: 24px; height: 24px; color: var(--ErrorColor, #fd1d3c); }
  .close {
    position: absolute; top: 6px; right: 6px; width: 44px; height: 44px; padding: 0; border: 0; border-radius: 22px;
    background: none; color: var(--FontGray, #8b959a); font: 24px/1 system-ui, sans-serif;
  }
  .detail { margin-top: 16px; text-align: center; }
  .detail svg { display: block; width: 160px; height: 96px; margin: 0 auto 8px; color: var(--FontGray, #8b959a); }
  .report {
    display: block; width: 100%; min-height: 44px; margin-top: 16px; border: 0; border-radius: 10px; font: inherit;
    font-weight: 600; background: var(--accent, #2a5fd8); color: var(--f7-button-fill-text-color, #fff);
  }
  button { cursor: pointer; }
  button:active { opacity: 0.7; }
  button:focus-visible { outline: 2px solid var(--EffectColor, #598bff); outline-offset: 2px; }
  @keyframes appear { from { opacity: 0; transform: translateY(-12px); } }
  @media (prefers-reduced-motion: reduce) { .card { animation: none; } }
</style>
<div class="card" role="alert">
  <button class="close" type="button" aria-label="关闭">×</button>
  <p class="message">
    <svg viewBox="0 0 24 24" aria-hidden="true">
      <circle cx="12" cy="12" r="10" fill="currentColor" opacity="0.15" />
      <path d="M12 6.5v7M12 17v.1" fill="none" stroke="currentColor" stroke-width="2.2" stroke-linecap="round" />
    </svg>
    <span></span>
  </p>
  <div class="detail">
    <svg viewBox="0 0 160 96" aria-hidden="true" fill="none" stroke="currentColor" stroke-width="3" stroke-linecap="round">
      <rect x="38" y="10" width="84" height="58" rx="8" />
      <path d="M38 26h84M48 18h.1M57 18h.1M64 86h32M80 68v18M66 42l8 8m0-8-8 8M86 42l8 8m0-8-8 8M74 59h12" />
    </svg>
    发现一个小问题，<br />请点击【报错】，帮我们纠错吧
  </div>
  <button class="report" type="button">提交错误</button>
</div>`;

/** The one overlay in which the HTTP layer shows a failed request. */
export class GlobalPrompt {
  /**
   * Creating it needs no DOM, since the overlay is built only in `open`.
   */
  static readonly Instance = new GlobalPrompt();

  /** The showing prompt. */
  private options: GlobalPromptOptions | null = null;
  private host: HTMLElement | null = null;
  private timer: ReturnType<typeof setTimeout> | undefined;

  /** Does nothing while a prompt is showing. */
  open(options: GlobalPromptOptions): void {
    // When several requests fail together, the first prompt stays and the others are lost, not
    // queued.
    if (this.options) return;
    const { code, simple = '', detail = '', isReport = false, timeout = 10000 } = options;
    console.log('[prompt]', code, simple);

    this.options = options;
    this.host ??= this.build();
    const hasDetail = detail.trim() !== '';
    this.element('.message span').textContent = simple;
    this.element('.detail').hidden = !hasDetail;
    this.element('.report').hidden = !isReport;
    this.host.classList.toggle('detailed', hasDetail);
    this.host.hidden = false;
    // Without a `timeout` the prompt goes after 10000 ms; 0 or less keeps it until it is closed.
    // For a prompt with a report button, a given time is ignored.
    if (timeout > 0 && !isReport) this.timer = setTimeout(() => this.close(), timeout);
  }

  /**
   * Compares the whole text with the message and the detail; false when nothing shows.
   */
  getIsShowing(message: string): boolean {
    return this.options?.simple === message || this.options?.detail === message;
  }

  /** Also by the back key, which closes it before anything that lies under it. False when none is showing. */
  close(): boolean {
    if (!this.options) return false;
    // A timer left running would close the next prompt too early.
    clearTimeout(this.timer);
    this.options = null;
    if (this.host) this.host.hidden = true;
    return true;
  }

  /**
   * Must run only once: the key listener on the document is never removed, and a second host would
   * lie beside the first.
   */
  private build(): HTMLElement {
    const host = document.createElement('div');
    // A shadow root keeps the kit's styles out, and the theme's variables still reach in.
    host.attachShadow({ mode: 'open' }).innerHTML = MARKUP;
    // No part of the card is exempt: a tap on the text or the dark ground closes as well as one on
    // the cross, and it doesn't bubble on to the page.
    host.addEventListener('click', (event) => {
      event.stopPropagation();
      this.close();
    });
    const onKey = (event: KeyboardEvent) => {
      if (event.key === 'Escape' && this.close()) event.stopImmediatePropagation();
    };
    // Listens in the capture phase, so Escape comes here before handlers deeper in the page. It is
    // swallowed only if a prompt was closed by it.
    document.addEventListener('keydown', onKey, true);
    host.shadowRoot?.querySelector('.report')?.addEventListener('click', () => this.report());
    document.body.append(host);
    return host;
  }

  /**
   * Call it only after `build`, with a selector that `MARKUP` contains; the cast keeps the
   * compiler from asking about null.
   */
  private element(selector: string): HTMLElement {
    return this.host?.shadowRoot?.querySelector(selector) as HTMLElement;
  }

  /** The tap goes on to the overlay, which closes. */
  private async report(): Promise<void> {
    // Must be read before the first `await`: the button's listener runs ahead of the host's, whose
    // `close` then sets `options` to null.
    const { simple = '', reportData } = this.options ?? {};
    // A string goes out as it is. `JSON.stringify` gives undefined for undefined, so missing data
    // is sent as the text `null`.
    const data = typeof reportData === 'string' ? reportData : JSON.stringify(reportData ?? null);
    const isAccepted = await MsgReportService.Instance.save(
      MsgReportType.Bug,
      StringUtil.htmlEncode(simple),
      StringUtil.htmlEncode(data),
    );
    ports.ui?.toast(isAccepted ? '提交错误报告成功，我们将尽快为您处理' : '操作失败，请重试');
  }
}
