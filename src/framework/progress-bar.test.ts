/*
 * Checks with fake timers that overlapping operations share one progress bar, and that callers
 * without a handle can move and hide it. The results are read from the DOM after each step of the
 * clock.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { ProgressBar } from './progress-bar';

const closeButton = () => document.querySelector<HTMLButtonElement>('.progress-close')!;
const shown = () => [...document.querySelectorAll('.progress-number, .progress-text')].map((part) => part.textContent);

afterEach(() => {
  document.body.replaceChildren();
  // The tests put their own `animate` on the shared prototype, where it would outlast them.
  Reflect.deleteProperty(Element.prototype, 'animate');
});

it('belongs to the operation that began last: its time-out offers ×, and it is told of the tap', () => {
  vi.useFakeTimers();
  Element.prototype.animate = () => ({}) as Animation;
  vi.stubGlobal('matchMedia', () => ({ matches: false }));
  const cancelled: string[] = [];

  const first = ProgressBar.show({ timeout: 1000, onCancel: () => cancelled.push('first') });
  vi.advanceTimersByTime(900);
  const second = ProgressBar.show({ title: '正在上传', timeout: 5000, onCancel: () => cancelled.push('second') });
  second.process(60);
  second.autoProcess(70);
  // The end of one operation takes nothing away from another.
  first.process(100, '完成');
  first.hide();
  // The clock now stands at 2500 ms: past the 1000 of the first operation, but only 1600 into the
  // 5000 of the second.
  vi.advanceTimersByTime(1600);
  expect(shown()).toEqual(['70%', '正在上传']);
  expect(closeButton().hidden).toBe(true);

  // Now 5100 ms have gone by since the second began.
  vi.advanceTimersByTime(3500);
  closeButton().click();
  expect(cancelled).toEqual(['second']);
});

it('can be moved and hidden by whoever has not begun it', () => {
  vi.useFakeTimers();
  Element.prototype.animate = () => ({}) as Animation;
  vi.stubGlobal('matchMedia', () => ({ matches: false }));
  ProgressBar.process(50);
  ProgressBar.show({ title: '开始' });
  const width = () => document.querySelector<HTMLElement>('.progress-grown')!.style.width;
  // Percent given, then width and number shown: 2 is drawn 4% wide, 130 stops at 100, and 60 moves
  // the bar back.
  for (const [percent, ...expected] of [
    [2, '4%', '2%'],
    [130, '100%', '100%'],
    [60, '60%', '60%'],
  ] as const) {
    ProgressBar.process(percent, '下一步');
    expect([width(), ...shown()]).toEqual([...expected, '下一步']);
  }
  ProgressBar.autoProcess(50);
  ProgressBar.autoProcess(70);
  // Half way from 60 to 70 at once; the call with 50 has not pulled it back.
  expect(width()).toBe('65%');
  vi.advanceTimersByTime(1500);
  expect(width()).toBe('70%');
  ProgressBar.hide();
  ProgressBar.process(80);
  expect(width()).toBe('70%');
});
