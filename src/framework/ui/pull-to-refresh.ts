import { make } from './dom';

export interface PullToRefresh {
  /** From now on a pull at the upper end reports "refresh" on the element. */
  start(): void;
  /** Ends the refreshing that a pull or `trigger` began. */
  end(): void;
  trigger(): void;
  destroy(): void;
}

const DEFAULT_DISTANCE = 45;
/** The mark lags behind the finger, as if held by a spring. */
const RESISTANCE = 0.5;
/** A finger that moves less is a tap. */
const SLACK = 6;

const pulls = new WeakMap<HTMLElement, PullToRefresh>();

/** The one record of the element; asking for it changes nothing. */
export function pullToRefresh(element: HTMLElement): PullToRefresh {
  const known = pulls.get(element) ?? new Pull(element);
  pulls.set(element, known);
  return known;
}

class Pull implements PullToRefresh {
  private readonly mark = make('div', 'pull-mark', make('span', 'spinner'));
  private isRefreshing = false;
  private startX = 0;
  private startY = 0;
  private pulled = 0;

  constructor(private readonly element: HTMLElement) {
    this.mark.ariaHidden = 'true';
  }

  start(): void {
    this.element.addEventListener('touchstart', this.onTouchStart, { passive: true });
  }

  destroy(): void {
    this.element.removeEventListener('touchstart', this.onTouchStart);
    this.release();
    this.mark.remove();
    this.isRefreshing = false;
  }

  trigger(): void {
    if (this.isRefreshing) return;
    this.isRefreshing = true;
    this.mark.classList.add('refreshing');
    this.moveMark(this.distance);
    this.element.dispatchEvent(new CustomEvent('refresh'));
  }

  end(): void {
    if (!this.isRefreshing) return;
    this.isRefreshing = false;
    this.mark.classList.remove('refreshing');
    this.moveMark(0);
  }

  private get distance(): number {
    return Number(this.element.getAttribute('data-ptr-distance')) || DEFAULT_DISTANCE;
  }

  private readonly onTouchStart = (event: TouchEvent): void => {
    if (this.isRefreshing || this.element.scrollTop > 0 || event.touches.length > 1) return;
    this.startX = event.touches[0].clientX;
    this.startY = event.touches[0].clientY;
    // Only a touch that begins at the upper end may hold up scrolling, so long lists keep scrolling freely.
    this.element.addEventListener('touchmove', this.onTouchMove, { passive: false });
    this.element.addEventListener('touchend', this.onTouchEnd);
    this.element.addEventListener('touchcancel', this.release);
  };

  private readonly onTouchMove = (event: TouchEvent): void => {
    const down = event.touches[0].clientY - this.startY;
    const aside = Math.abs(event.touches[0].clientX - this.startX);
    if (this.pulled === 0) {
      if (Math.abs(down) < SLACK && aside < SLACK) return;
      if (down <= aside || this.element.scrollTop > 0) return this.release();
    }
    if (event.cancelable) event.preventDefault();
    this.mark.classList.add('pulling');
    this.moveMark(Math.max(down * RESISTANCE, 1));
  };

  private readonly onTouchEnd = (): void => {
    const isFarEnough = this.pulled >= this.distance;
    this.release();
    if (isFarEnough) this.trigger();
  };

  private readonly release = (): void => {
    this.element.removeEventListener('touchmove', this.onTouchMove);
    this.element.removeEventListener('touchend', this.onTouchEnd);
    this.element.removeEventListener('touchcancel', this.release);
    this.mark.classList.remove('pulling');
    this.moveMark(0);
  };

  private moveMark(pulled: number): void {
    this.pulled = pulled;
    if (pulled > 0 && !this.mark.isConnected) this.element.prepend(this.mark);
    this.mark.style.setProperty('--pulled', `${Math.min(pulled, this.distance * 1.5)}px`);
    this.mark.style.setProperty('--progress', String(Math.min(pulled / this.distance, 1)));
  }
}
