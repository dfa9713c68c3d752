import { DestroyRef, effect, inject, type Signal, signal } from '@angular/core';
import type { RecordLoader } from './record-loader';

type Part = RecordLoader<unknown>;

const PATIENCE_MS = 3000;

const isSettled = (part: Part): boolean => part.record() !== null || part.failure() !== '';

/**
 * Which parts of a screen may show, for parts that are read one by one and stand below each other. Each waits until
 * those above it have come or are lost, so that nothing that has been painted moves; who keeps the others waiting for too
 * long comes last. Called while the screen is made.
 */
export function inOrder(parts: readonly Part[]): Signal<readonly Part[]> {
  const shown = signal<readonly Part[]>([]);
  const isPatient = signal(true);
  const timer = setTimeout(() => isPatient.set(false), PATIENCE_MS);
  inject(DestroyRef).onDestroy(() => clearTimeout(timer));
  effect(() => {
    const waiting = parts.filter((part) => !shown().includes(part));
    const late = waiting.find((part) => !isSettled(part));
    const free = late && isPatient() ? waiting.slice(0, waiting.indexOf(late)) : waiting.filter(isSettled);
    if (free.length > 0) shown.update((before) => [...before, ...free]);
  });
  return shown.asReadonly();
}
