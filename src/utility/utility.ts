export interface NumberMagnitude {
  level: number;
  text: string;
}

const MAGNITUDES: readonly NumberMagnitude[] = [
  { level: 1e16, text: '京' },
  { level: 1e15, text: '千兆' },
  { level: 1e14, text: '百兆' },
  { level: 1e12, text: '兆' },
  { level: 1e11, text: '千亿' },
  { level: 1e10, text: '百亿' },
  { level: 1e8, text: '亿' },
  { level: 1e7, text: '千万' },
  { level: 1e6, text: '百万' },
  { level: 1e4, text: '万' },
  { level: 1000, text: '千' },
  { level: 100, text: '百' },
];

const IMAGE_SUFFIXES = ['jpg', 'jpeg', 'png', 'gif', 'webp', 'bmp', 'svg'];

const MOBILE_USER_AGENT =
  /(android|bb\d+|meego).+mobile|avantgo|bada\/|blackberry|blazer|compal|elaine|fennec|hiptop|iemobile|ip(hone|od)|iris|kindle|lge |maemo|midp|mmp|mobile.+firefox|netfront|opera m(ob|in)i|palm( os)?|phone|p(ixi|re)\/|plucker|pocket|psp|series(4|6)0|symbian|treo|up\.(browser|link)|vodafone|wap|windows ce|xda|xiino/i;

/** Set by the configuration script of the page. */
const isPageUsingHttps = () => (globalThis as { isUseHttps?: boolean }).isUseHttps === true;

/**
 * The platform's certificates cover one label in front of the domain, so a.b.c.d is reached as a-b.c.d.
 * Addresses of numbers stay: they have no labels.
 */
function joinFirstLabels(host: string): string {
  return /^[\d.]+(:\d+)?$/.test(host) ? host : host.replace('.', '-');
}

function isPlainRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype;
}

function extend(isDeep: boolean, target: object, source: unknown): object {
  const members = target as Record<string, unknown>;
  for (const [name, value] of Object.entries(source ?? {})) {
    if (value === undefined || name === '__proto__') continue;
    const isList = Array.isArray(value);
    if (isDeep && (isList || isPlainRecord(value))) {
      const present = members[name];
      const canMerge = isList ? Array.isArray(present) : isPlainRecord(present);
      members[name] = extend(true, canMerge ? (present as object) : isList ? [] : {}, value);
    } else {
      members[name] = value;
    }
  }
  return target;
}

function decodePercent(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}

function parseJson<T>(text: string | null | undefined, failureText: string): T | null {
  if (!text) return null;
  try {
    return JSON.parse(text) as T;
  } catch (error) {
    console.error(failureText, error);
    return null;
  }
}

/** Null for a value that JSON can't hold, such as a record that holds itself. */
function writeJson(value: unknown): string | null {
  try {
    return JSON.stringify(value);
  } catch (error) {
    console.error('转换为JSON发生异常', error);
    return null;
  }
}

let isMobile: boolean | undefined;

export class Utility {
  /** Asks the user. The core hands in the dialog of the UI kit. */
  static ask: (message: string) => Promise<boolean> = async () => false;

  /** The core hands in the switch of the configuration. */
  static isTraceOn: () => boolean = () => true;

  /** For an operation that asks for a callback nobody needs. */
  static readonly emptyFn = (): void => {};

  static IsValid<T>(value: T): value is NonNullable<T> {
    return value != null;
  }

  static isNull(value: unknown): value is null | undefined {
    return value == null;
  }

  static isEmpty(value: unknown): boolean {
    return value == null || (typeof value === 'string' && value.trim() === '');
  }

  static IsArray(value: unknown): value is unknown[] {
    return Array.isArray(value);
  }

  static IsFunction(value: unknown): value is (...args: unknown[]) => unknown {
    return typeof value === 'function';
  }

  /** The value that a function, or the function it gives, yields in the end. */
  static Check(value: unknown): unknown {
    let result = value;
    while (Utility.IsFunction(result)) result = result();
    return result;
  }

  static ToJson(value: unknown): string | undefined {
    return value == null ? undefined : (writeJson(value) ?? undefined);
  }

  static jsonToString(value: unknown): string | null {
    return value ? writeJson(value) : null;
  }

  /** Null for an empty text and for one that does not parse. */
  static FromJson<T = unknown>(text: string | null | undefined): T | null {
    return parseJson<T>(text, 'FromJson发生异常');
  }

  static jsonStringParse<T = unknown>(text: string | null | undefined): T | null {
    return parseJson<T>(text, 'JsonStringParse发生异常');
  }

  /** A copy through JSON: functions are left out, dates become texts. */
  static deepCopy<T>(value: T): T | null {
    try {
      return JSON.parse(JSON.stringify(value)) as T;
    } catch (error) {
      console.error('深拷贝发生异常', value, error);
      return null;
    }
  }

  /** Copies the members of the sources onto the target; a leading true merges records and lists deeply. */
  static Extend(target: object | true, ...sources: unknown[]): object {
    if (target !== true) return sources.reduce<object>((merged, source) => extend(false, merged, source), target);
    const [deepTarget, ...others] = sources;
    return others.reduce<object>((merged, source) => extend(true, merged, source), deepTarget ?? {});
  }

  static parseFloat(value: unknown, fallback = 0): number {
    const number = parseFloat(String(value));
    return Number.isNaN(number) ? fallback : number;
  }

  static arrayToString(value: unknown, separator = ',', skipEmpty = true): string {
    if (typeof value === 'string') return value;
    if (!Array.isArray(value)) return '';
    return (skipEmpty ? value.filter((item) => item != null && item !== '') : value).join(separator);
  }

  static strToArray(text: unknown, separator = ','): string[] {
    return String(text ?? '').split(separator);
  }

  /** The old percent form (%XX and %uXXXX) that the ERP's pages write and read. */
  static UrlEncode(text: string): string {
    return escape(text);
  }

  static UrlDecode(text: string): string {
    return unescape(text);
  }

  static sleep(ms: number): Promise<void> {
    return new Promise((resolve) => setTimeout(resolve, ms));
  }

  /** Once the user sees what has just been put on the screen: work that he needn't wait for. */
  static afterPaint(act: () => unknown): void {
    requestAnimationFrame(() => setTimeout(act));
  }

  /** Runs or awaits the task after a timer. The promise fails when the task does. */
  static async delayDo<T>(task: (() => T | Promise<T>) | Promise<T> | null | undefined, ms = 10): Promise<T | null> {
    if (!task) return null;
    await Utility.sleep(ms);
    return typeof task === 'function' ? task() : task;
  }

  /** From `min` up to, but not including, `max`. */
  static randomInt(min: number, max: number): number {
    return min + Math.floor(Math.random() * (max - min));
  }

  static stopPropagation(event: Event | null | undefined, preventDefault = true): false {
    if (preventDefault && event?.cancelable) event.preventDefault();
    event?.stopPropagation();
    return false;
  }

  static confirm(message: string): Promise<boolean> {
    return Utility.ask(message || '询问');
  }

  static trace(...message: unknown[]): void {
    if (Utility.isTraceOn()) console.log(...message);
  }

  /** The parameters of a location's search text; those without a value are left out. */
  static getSearchParams(search: string | null | undefined): Record<string, string> {
    const pairs = (search ?? '')
      .slice(1)
      .split('&')
      .map((piece) => piece.split('='))
      .filter(([name, value]) => name && value);
    return Object.fromEntries(pairs.map(([name, value]) => [name, decodePercent(value)]));
  }

  static concatUrlSearch(url: string, query: string | null | undefined): string {
    if (!url || !query) return url;
    return url + (url.includes('?') ? '&' : '?') + query;
  }

  /** Puts the page's scheme in front of an address that has none. */
  static compleURL(url: string, fixHost = false): string {
    if (!url || url.length < 8) return url;
    const scheme = isPageUsingHttps() ? 'https:' : 'http:';
    let result = url.trim();
    if (result.startsWith('//')) result = scheme + result;
    else if (!/^https?:\/\//i.test(result)) result = `${scheme}//${result}`;
    return fixHost && isPageUsingHttps() ? Utility.changeHostWhenUserHTTPs(result) : result;
  }

  static changeHostWhenUserHTTPs(url: string): string {
    return url.replace(/^(https:\/\/)([^/]+)(?=\/)/i, (address, scheme: string, host: string) =>
      host.split('.').length === 4 ? scheme + joinFirstLabels(host) : address,
    );
  }

  static fixURL(url: string, useHttps: boolean): string {
    if (!url) return url;
    const withScheme = url.startsWith('//') ? (useHttps ? 'https:' : 'http:') + url : url;
    if (!useHttps) return withScheme;
    return withScheme
      .replace(/^http:\/\//i, 'https://')
      .replace(/\/\/([^/?#]+)/, (address, host: string) =>
        host.split('.').length > 3 ? `//${joinFirstLabels(host)}` : address,
      );
  }

  /** The step by which chart axes are scaled. A step begins above its level, not at it. */
  static getNumberMagnitude(value: number | null | undefined): NumberMagnitude {
    return MAGNITUDES.find(({ level }) => (value ?? 0) > level) ?? { level: 0, text: '' };
  }

  static getIsMobile(): boolean {
    isMobile ??= MOBILE_USER_AGENT.test(navigator.userAgent);
    return isMobile;
  }

  static getIsPC(): boolean {
    return !Utility.getIsMobile();
  }

  static getIsEnableTouch(): boolean {
    return 'ontouchend' in window;
  }

  static getIsImageFile(suffix: string | null | undefined): boolean {
    return IMAGE_SUFFIXES.includes((suffix ?? '').toLowerCase());
  }

  static getFileNameAndSuffixByUrl(url: unknown): { fileName: string; suffix: string } {
    if (typeof url !== 'string') return { fileName: '', suffix: '' };
    const queryAt = url.lastIndexOf('?');
    const path = queryAt < 0 ? url : url.slice(0, queryAt);
    const fileName = path.slice(path.lastIndexOf('/') + 1);
    const pointAt = fileName.lastIndexOf('.');
    return { fileName, suffix: pointAt < 0 ? '' : fileName.slice(pointAt + 1).toLowerCase() };
  }
}
