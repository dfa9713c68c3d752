import { Directive, ElementRef, inject } from '@angular/core';

/**
 * A field for quick entry: a tap selects what it holds, and the enter key goes to the next one of the same page or panel.
 * After the last one the keyboard closes.
 */
@Directive({
  selector: 'input[entry]',
  host: { enterkeyhint: 'next', '(focus)': 'begin()', '(keydown.enter)': 'goOn($event)' },
})
export class EntryDirective {
  private readonly input = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;

  protected begin(): void {
    this.input.enterKeyHint = nextEntry(this.input) ? 'next' : 'done';
    // The tap that brings the focus sets the caret afterwards.
    setTimeout(() => document.activeElement === this.input && this.input.select());
  }

  protected goOn(event: Event): void {
    event.preventDefault();
    const next = nextEntry(this.input);
    if (next) next.focus();
    else this.input.blur();
  }
}

/** The field for quick entry that follows. */
export function nextEntry(input: HTMLInputElement): HTMLInputElement | undefined {
  const fields = [
    ...(input.closest('.content')?.querySelectorAll<HTMLInputElement>('input[entry]:not([readonly])') ?? []),
  ];
  return fields[fields.indexOf(input) + 1];
}
