/**
 * Reads the record that a script text assigns to a name, as data: nothing of the text is run. Member names may stand
 * without quotes, texts in either quotes; comments and commas too many are passed over. Throws when there is none.
 */
export function readAssignedRecord(script: string, name: string): Record<string, unknown> {
  // What is thrown when no candidate yields a record: this text if no assignment is found,
  // otherwise the error of the last one that could not be read. A value that reads well but is no
  // record, such as a list, leaves it as it was.
  let failure: unknown = new SyntaxError(`No record is assigned to ${name}.`);
  // Comments and texts are found as a whole, so that an assignment inside them is none.
  const pieces = new RegExp(`${COMMENT.source}|${TEXT.source}|(\\b${name}\\s*=(?!=))`, 'g');
  for (const { index, 0: piece, 1: assignment } of script.matchAll(pieces)) {
    if (!assignment) continue;
    try {
      const value = new LiteralReader(script, index + piece.length).read();
      if (isRecord(value)) return value;
    } catch (error) {
      failure = error;
    }
  }
  throw failure;
}

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

const COMMENT = /\/\*[^]*?\*\/|\/\/.*/;
const GAP = new RegExp(`(?:\\s|${COMMENT.source})*`, 'y');
const TEXT = /"(?:[^"\\\n]|\\[^])*"|'(?:[^'\\\n]|\\[^])*'/y;
/**
 * Also takes signs, points and exponents, so `-1.5e+3` comes as one piece; `read` then decides
 * whether it is a keyword or a number.
 */
const WORD = /[\w$.+-]+/y;
const ESCAPES: Record<string, string> = { n: '\n', r: '\r', t: '\t', b: '\b', f: '\f', v: '\v', 0: '\0', '\n': '' };
const WORDS: Record<string, unknown> = { true: true, false: false, null: null, undefined: null };

class LiteralReader {
  constructor(
    private readonly source: string,
    private position: number,
  ) {}

  read(): unknown {
    if (this.skip('{')) return Object.fromEntries(this.readUntil('}', () => this.readMember()));
    if (this.skip('[')) return this.readUntil(']', () => this.read());
    const text = this.take(TEXT);
    if (text) return unquote(text);
    const word = this.take(WORD);
    if (Object.hasOwn(WORDS, word)) return WORDS[word];
    // `Number('')` is 0, so without the first check a missing value would count as zero.
    if (word && !Number.isNaN(Number(word))) return Number(word);
    return this.fail();
  }

  private readMember(): [string, unknown] {
    const text = this.take(TEXT);
    const name = text ? unquote(text) : this.take(WORD);
    if (!name || !this.skip(':')) this.fail();
    return [name, this.read()];
  }

  private readUntil<T>(end: string, readItem: () => T): T[] {
    const items: T[] = [];
    while (!this.skip(end)) {
      items.push(readItem());
      // Looks at the end without consuming it, as the loop's `skip` does that. `[1, 2,]` gives two
      // items, while `[1 2]` fails here.
      if (!this.skip(',') && this.source[this.position] !== end) this.fail();
    }
    return items;
  }

  /**
   * The gap before is consumed even when the character doesn't match. `read` and `readMember` rely
   * on it, since their own `take` calls don't pass over blanks.
   */
  private skip(character: string): boolean {
    this.take(GAP);
    if (this.source[this.position] !== character) return false;
    this.position += 1;
    this.take(GAP);
    return true;
  }

  /**
   * The patterns are sticky and shared, so the place is set before each match. An empty result
   * means that nothing was found here.
   */
  private take(pattern: RegExp): string {
    pattern.lastIndex = this.position;
    const found = pattern.exec(this.source)?.[0] ?? '';
    this.position += found.length;
    return found;
  }

  private fail(): never {
    throw new SyntaxError(`Not a data literal at ${this.position}.`);
  }
}

function unquote(text: string): string {
  return text.slice(1, -1).replace(/\\(?:u([\da-f]{4})|x([\da-f]{2})|([^]))/gi, (_all, unicode, hex, character) => {
    const code = unicode ?? hex;
    return code ? String.fromCharCode(parseInt(code, 16)) : (ESCAPES[character] ?? character);
  });
}
