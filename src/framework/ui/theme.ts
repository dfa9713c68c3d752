import { signal } from '@angular/core';

/** What is shown now. A chart reads it in its `computed` or `effect`, and is drawn anew when the theme changes. */
export const shownTheme = signal<'light' | 'dark'>('light');

/** Each look at a style costs a layout of the whole page. */
const colours = new Map<string, string>();

/** The present value of a style variable, for what can't read style sheets: `getColour('--chart-1')`. */
export function getColour(variable: `--${string}`): string {
  const key = `${shownTheme()} ${variable}`;
  const known = colours.get(key);
  if (known) return known;
  const probe = document.createElement('i');
  probe.style.color = `var(${variable})`;
  document.body.append(probe);
  const { color } = getComputedStyle(probe);
  probe.remove();
  colours.set(key, color);
  return color;
}
