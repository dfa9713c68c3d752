import { signal } from '@angular/core';

/** What is shown now. A chart reads it in its `computed` or `effect`, and is drawn anew when the theme changes. */
export const shownTheme = signal<'light' | 'dark'>('light');

/** The present value of a style variable, for what can't read style sheets: `getColour('--chart-1')`. */
export function getColour(variable: `--${string}`): string {
  shownTheme();
  return getComputedStyle(document.body).getPropertyValue(variable).trim();
}
