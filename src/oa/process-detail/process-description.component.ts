import { Component, input, output, ViewEncapsulation } from '@angular/core';

/** The description of a process, without anything in it that could run. Its links are opened by the screen. */
@Component({
  selector: 'app-process-description',
  host: { '(click)': 'onTap($event)', '(keydown.enter)': 'onTap($event)' },
  template: `<div [innerHTML]="html()"></div>`,
  styles: `
    app-process-description {
      display: block;
      min-width: 0;
      overflow-wrap: anywhere;
      white-space: pre-line;
    }
    app-process-description p {
      margin: 0 0 0.3rem;
    }
    app-process-description img {
      max-width: 100%;
    }
    app-process-description [href] {
      padding-block: 0.4rem;
      color: var(--accent);
      text-decoration: underline;
      cursor: pointer;
    }
    app-process-description .table-wrap {
      margin-block: 0.3rem;
      border: 1px solid var(--hairline);
      border-radius: 4px;
      white-space: normal;
    }
  `,
  encapsulation: ViewEncapsulation.None,
})
export class ProcessDescriptionComponent {
  readonly html = input.required<string>();
  /** The address behind a link; the empty text when it has none. */
  readonly opened = output<string>();

  protected onTap({ target }: Event): void {
    if (!(target instanceof Element)) return;
    const link = target.closest('[href]');
    if (link) this.opened.emit(link.getAttribute('href') ?? '');
    else if (target.localName === 'span') this.opened.emit('');
  }
}
