const INFINITE_MS = -1;
const NO_SLIDING_EXPIRED = -1;

/** The number of a date, a number or its text; none when it reads as none. */
function toNumber(value: Date | number | string | null | undefined): number | null {
  if (value == null || value === '') return null;
  const number = Number(value);
  return Number.isNaN(number) ? null : number;
}

/** How long a stored value lives: up to a date, as long as it is read often enough, or for ever. */
export class CachePolicy {
  static readonly InfiniteValue = INFINITE_MS;
  static readonly InfiniteValueText = String(INFINITE_MS);
  static readonly NoSlidingExpired = NO_SLIDING_EXPIRED;
  static readonly Infinite = new Date(INFINITE_MS);

  readonly AbsoluteExpired: Date;
  /** Seconds after the last visit. */
  readonly SlidingExpired: number;
  LastVisitDate = new Date();

  constructor(absolute?: Date | number | string | null, sliding?: number | string | null) {
    this.AbsoluteExpired = new Date(toNumber(absolute) ?? INFINITE_MS);
    this.SlidingExpired = toNumber(sliding) ?? NO_SLIDING_EXPIRED;
  }

  /** Never expires. A new policy each time, because a policy carries the last visit of its entry. */
  static get Empty(): CachePolicy {
    return new CachePolicy();
  }

  static AbsoluteExpiredFromNow(seconds: number): CachePolicy {
    return new CachePolicy(Date.now() + seconds * 1000);
  }

  static SlidingExpired(seconds: number): CachePolicy {
    return new CachePolicy(null, seconds);
  }

  get isInfinite(): boolean {
    return this.AbsoluteExpired.getTime() === INFINITE_MS && this.SlidingExpired === NO_SLIDING_EXPIRED;
  }

  Visit(): void {
    this.LastVisitDate = new Date();
  }

  Active(time: number | string): void {
    const visited = toNumber(time);
    if (visited !== null) this.LastVisitDate = new Date(visited);
  }

  Expired(): boolean {
    if (this.AbsoluteExpired.getTime() !== INFINITE_MS) return this.AbsoluteExpired.getTime() <= Date.now();
    if (this.SlidingExpired === NO_SLIDING_EXPIRED) return false;
    return this.LastVisitDate.getTime() + this.SlidingExpired * 1000 < Date.now();
  }
}
