import type { Benchmark, Builds } from './bench';

// Prints the lines of the one benchmark that is named.
const { default: benchmark } = (await import(`./${process.argv[2]}.bench.ts`)) as { default: Benchmark };
const lines = await benchmark(JSON.parse(process.env['BUILDS']!) as Builds);
for (const [what, result] of lines) console.log(`${what.padEnd(64)} ${result}`);
process.exit(0);
