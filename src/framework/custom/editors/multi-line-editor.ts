/*
 * Shows a text on a button and lets the user edit it on a page that covers the screen.
 * `MultiLineEditor` holds the value, and the page works on a copy in its textarea. Both of the
 * page's buttons go back through the history, which leads to `leave`; that hands the taken text,
 * or null, to the editor's callback. Only a taken text reaches `setValue`, which reports it if it
 * differs from the last one.
 */
import { ComponentGoBackListener } from '../../../navigation/component-go-back-listener';
import { fadeAway, make, makeButton } from '../../ui/dom';
import { enterLayer, leaveLayer } from '../../ui/layers';
import { type EditorControl, getControls, getLabelText } from './editor';
import type { TextOptions } from './text-editor';

/** A text of several lines. A tap on the field opens a page of its own for it. */
export class MultiLineEditor implements EditorControl {
  private readonly button = makeButton('multextcontent', '', () => {
    // With `isAutoOpenEditor` false a tap does nothing, and the page opens only through a call of
    // `showEditor`.
    if (this.options.isAutoOpenEditor !== false) this.showEditor();
  });
  private lastValue = '';
  private page: MultiLinePage | null = null;

  constructor(private readonly options: TextOptions) {
    getControls(options).append(this.button);
    this.showText();
    if (options.value != null) this.setValue(options.value);
  }

  setValue(value: string | number | null | undefined, trigger = true): void {
    const text = String(value ?? '');
    const previous = this.lastValue;
    if (text === previous) return;
    this.lastValue = text;
    this.showText();
    if (trigger) {
      this.options.onChange?.(this, { dataType: 'string', oirValue: text, value: text, text }, previous);
    }
  }

  getValue(): string {
    return this.lastValue;
  }

  showEditor(): void {
    // `page` is set while the page is open, so a second call can't lay another one over it.
    if (this.button.disabled || this.page) return;
    const { emptyText = '请填写内容', onOpen, onClose } = this.options;
    this.page = new MultiLinePage(this.lastValue, getLabelText(this.options), emptyText, (text) => {
      // Cleared first, so that a handler called below may open the editor again.
      this.page = null;
      // Compared with null because an empty text is a valid result: it clears the field. The value
      // is set before `onClose`, whose handler can therefore read it.
      if (text !== null) this.setValue(text);
      onClose?.(text === null ? 'cancel' : 'ok');
    });
    onOpen?.(this);
  }

  disable(): void {
    this.button.disabled = true;
  }

  enable(): void {
    this.button.disabled = false;
  }

  destroy(): void {
    // Unless a text has been taken, this counts as a cancel: the value stays and `onClose` hears
    // 'cancel'.
    this.page?.leave();
  }

  private showText(): void {
    const text = this.lastValue || (this.options.emptyText ?? '');
    this.button.textContent = text;
    this.button.classList.toggle('quiet', !this.lastValue);
    this.button.ariaLabel = `${getLabelText(this.options)} ${text}`.trim();
  }
}

/** Covers the screen until the text is taken or dropped. It closes through the history, so the back key drops it. */
class MultiLinePage {
  private readonly element: HTMLElement;
  private readonly listener = new ComponentGoBackListener('multext', () => this.leave());
  /**
   * Null until the user confirms, so any other way out drops the text.
   */
  private takenText: string | null = null;

  constructor(
    value: string,
    name: string,
    hint: string,
    private readonly onClosed: (text: string | null) => void,
  ) {
    const textarea = make('textarea');
    textarea.value = value;
    textarea.placeholder = '请填写内容';
    textarea.ariaLabel = name || hint;
    const close = () => this.listener.goBack();
    const take = () => {
      // Must be stored before closing, since `leave` passes on whatever stands here.
      this.takenText = textarea.value;
      close();
    };
    const footer = make(
      'footer',
      'toolbar',
      make('span', 'quiet', hint),
      makeButton('button button-outline', '取消', close),
      makeButton('button button-fill', '确定', take),
    );
    const box = make('div', 'multexteditor', textarea, footer);
    this.element = make('div', 'multexteditorwrap', box);
    this.element.setAttribute('role', 'dialog');
    this.element.ariaModal = 'true';
    this.element.ariaLabel = name || hint;
    this.element.addEventListener('click', ({ target }) => {
      // A tap beside the textarea and the buttons, even inside the box, drops the text.
      if (target instanceof Element && !target.closest('textarea, button')) close();
    });

    document.body.append(this.element);
    // When the screen itself is left, the page ends directly through `leave`, without a step back
    // in the history.
    enterLayer({ element: this.element, close, onScreenLeft: () => this.leave() }, textarea);
    this.listener.addGoBackListener();
  }

  leave(): void {
    this.listener.destroy();
    leaveLayer(this.element);
    fadeAway(this.element);
    this.onClosed(this.takenText);
  }
}
