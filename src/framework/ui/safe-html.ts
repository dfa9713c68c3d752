/*
 * Puts markup into an element through the Angular sanitizer handed over beforehand; until there is
 * one, the string appears as plain text, tags included.
 */
import { SecurityContext } from '@angular/core';
import type { DomSanitizer } from '@angular/platform-browser';

let sanitizer: DomSanitizer | null = null;

export function useSanitizer(chosen: DomSanitizer): void {
  sanitizer = chosen;
}

/** Shows markup without anything that could run. */
export function setSafeHtml(element: HTMLElement, html: string): void {
  if (sanitizer) element.innerHTML = sanitizer.sanitize(SecurityContext.HTML, html) ?? '';
  else element.textContent = html;
}
