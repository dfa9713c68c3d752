import { afterEach, expect, it, vi } from 'vitest';
import { ProgressBar } from './progress-bar';

const closeButton = () => document.querySelector<HTMLButtonElement>('.progress-close')!;
const shown = () => [...document.querySelectorAll('.progress-number, .progress-text')].map((part) => part.textContent);

afterEach(() => vi.useRealTimers());

it('offers × only after the time-out of the running operation, and tells that one of the tap', () => {
  vi.useFakeTimers();
  Element.prototype.animate = () => ({}) as Animation;
  vi.stubGlobal('matchMedia', () => ({ matches: false }));
  const cancelled: string[] = [];

  ProgressBar.show({ timeout: 1000, onCancel: () => cancelled.push('first') });
  vi.advanceTimersByTime(900);
  ProgressBar.show({ title: '正在上传', timeout: 5000, onCancel: () => cancelled.push('second') });
  ProgressBar.process(60);
  ProgressBar.autoProcess(70);
  vi.advanceTimersByTime(1600);
  expect(shown()).toEqual(['70%', '正在上传']);
  expect(closeButton().hidden).toBe(true);

  vi.advanceTimersByTime(3500);
  closeButton().click();
  expect(cancelled).toEqual(['second']);
});
