/** What the benchmarks measure. */
export interface Builds {
  /** The browser's program. */
  chromium: string;
  /** Folders: the client, the client with its demonstration screens, and one field on the same framework and kit. */
  client: string;
  demo: string;
  bare: string;
}

/** One printed line: what was measured, and its median in words. */
export type Line = [what: string, result: string];

export type Benchmark = (builds: Builds) => Promise<Line[]> | Line[];

const RUNS = 7;

export function median(values: number[]): number {
  const sorted = [...values].sort((a, b) => a - b);
  return sorted[Math.floor(sorted.length / 2)];
}

/** The median time of a few runs in ms. What `prepare` makes for each run doesn't count; one run warms up. */
export async function time<T>(work: (prepared: T) => unknown, prepare?: () => T): Promise<number> {
  const times: number[] = [];
  for (let run = 0; run <= RUNS; run++) {
    const prepared = prepare?.() as T;
    const start = performance.now();
    await work(prepared);
    times.push(performance.now() - start);
  }
  return median(times.slice(1));
}

export const ms = (value: number): string => `${value < 10 ? value.toFixed(1) : Math.round(value)} ms`;
export const kB = (bytes: number): string => `${(bytes / 1000).toFixed(1)} kB`;
export const ratio = (value: number, base: number): string => `ratio ${(value / base).toFixed(2)}`;
