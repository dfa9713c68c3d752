import { toFixed } from './decimal-math';

const FIRST_PHRASE_CODE = 256;

let uniqidCounter = Math.floor(123_456_789 * Math.random());

/** The last digits of the hexadecimal text, or zeros in front of a shorter one. */
const hex = (value: number, digits: number) => value.toString(16).padStart(digits, '0').slice(-digits);

export const StringUtil = {
  trim: (text: string | null | undefined): string => (text ?? '').trim(),

  /** Base64 of the text's UTF-8 bytes. */
  base64_encode(text: string): string {
    return btoa(Array.from(new TextEncoder().encode(text), (byte) => String.fromCharCode(byte)).join(''));
  },

  urlsafe_base64_encode: (text: string): string =>
    StringUtil.base64_encode(text).replaceAll('+', '-').replaceAll('/', '_'),

  /** The upload path of a file in the object storage. */
  generate_rs_put_path(bucket: string, key: string, mimeType?: string): string {
    const entry = StringUtil.urlsafe_base64_encode(`${bucket}:${key}`);
    return `/rs-put/${entry}/mimeType/${StringUtil.urlsafe_base64_encode(mimeType || 'application/octet-stream')}`;
  },

  uniqid(prefix = '', moreEntropy = false): string {
    uniqidCounter += 1;
    const seconds = Math.floor(Date.now() / 1000);
    return prefix + hex(seconds, 8) + hex(uniqidCounter, 5) + (moreEntropy ? toFixed(10 * Math.random(), 8) : '');
  },

  /** Twelve random digits of base 36. Part of sign-in states, so they must not be guessable. */
  random(): string {
    return Array.from(crypto.getRandomValues(new Uint32Array(12)), (value) => (value % 36).toString(36)).join('');
  },

  /** The reasons that a service gives may hold simple tags. */
  withoutTags: (text: string): string => text.replace(/<[^ <>]+>/g, ''),

  /** Queries may hold sign-in codes, which a log must not keep. */
  withoutQuery: (url: string): string => url.replace(/\?.*/s, ''),

  /** Names in lower case, values as they stand; only pieces with exactly one "=" count. */
  getQueryStringParameters(url: string): Record<string, string> {
    const pairs = url
      .slice(url.indexOf('?') + 1)
      .split('&')
      .map((piece) => piece.split('='))
      .filter((pair) => pair.length === 2);
    return Object.fromEntries(pairs.map(([name, value]) => [name.toLowerCase(), value]));
  },

  /** Shortens a text to serve as a key (LZW over its 16-bit units). Nothing turns it back. */
  compress(text: string): string {
    if (!text) return '';
    const codes = new Map<string, number>();
    const codeOf = (phrase: string) => codes.get(phrase) ?? phrase.charCodeAt(0);

    let result = '';
    let phrase = text[0];
    for (let index = 1; index < text.length; index++) {
      const longer = phrase + text[index];
      if (codes.has(longer)) {
        phrase = longer;
        continue;
      }
      result += String.fromCharCode(codeOf(phrase));
      codes.set(longer, FIRST_PHRASE_CODE + codes.size);
      phrase = text[index];
    }
    return result + String.fromCharCode(codeOf(phrase));
  },

  /** For text content only: quotes stay, so the result is not safe inside an attribute. */
  htmlEncode(text: string): string {
    return text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;').replaceAll('\u00a0', '&nbsp;');
  },

  /** The text that the markup shows. It is parsed as a document without a window: nothing loads or runs. */
  htmlDecode(text: string): string {
    if (!/[<&]/.test(text)) return text;
    const { body } = new DOMParser().parseFromString(`<body>${text}`, 'text/html');
    body.querySelectorAll('script, style').forEach((element) => element.remove());
    return body.textContent ?? '';
  },

  replaceAll(text: string, search: string, replacement: string): string {
    // A function, because "$&" and the like mean something in a replacement text.
    return text && search ? text.replaceAll(search, () => replacement) : text;
  },
};
