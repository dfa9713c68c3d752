const SLIDE_TIME = 180;
const SCREENS = '.page-group > router-outlet + *';

/** The addresses that lead to the present one, to know a way back from a way on. */
const trail: string[] = [];
let shown: Element | null = null;

/** Slides a new screen in. Way back, tabs of the same frame and the first screen are there at once. */
export function moveScreenIn(url: string): void {
  const isBack = trail.at(-2) === url;
  if (isBack) trail.pop();
  else if (trail.at(-1) !== url) trail.push(url);

  const previous = shown;
  shown = document.querySelector(SCREENS);
  if (isBack || !previous || !shown || previous === shown) return;
  if (!('animate' in shown) || matchMedia('(prefers-reduced-motion: reduce)').matches) return;
  shown.animate([{ opacity: 0.4, transform: 'translateX(1.5rem)' }, {}], { duration: SLIDE_TIME, easing: 'ease-out' });
}
