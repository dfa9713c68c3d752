import {
  type Event,
  GuardsCheckEnd,
  NavigationCancel,
  NavigationEnd,
  NavigationError,
  NavigationSkipped,
  NavigationStart,
} from '@angular/router';
import { modalLayers } from './layers';
import { showNextComing } from './notices';

/** A screen that is there within this time needs no words. */
const SHORT_WAIT = 500;
const BEGINNINGS = [NavigationStart, GuardsCheckEnd];
const ENDS = [NavigationEnd, NavigationCancel, NavigationError, NavigationSkipped];

let timer: ReturnType<typeof setTimeout> | undefined;

/** Shows that the next screen is coming, where its script takes longer. A question about it is answered first. */
export function followNextScreen(event: Event): void {
  const isAny = (types: readonly (abstract new (...parts: never[]) => Event)[]) =>
    types.some((type) => event instanceof type);
  const isOver = isAny(ENDS);
  if (!isOver && !isAny(BEGINNINGS)) return;
  clearTimeout(timer);
  if (isOver) showNextComing(false);
  else timer = setTimeout(() => modalLayers().length === 0 && showNextComing(true), SHORT_WAIT);
}
