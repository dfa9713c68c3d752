import { toPlainText } from './read-number';

/**
 * The bare mobile number that the services know, for one that a browser has filled in or that comes from the contacts:
 * "+86 154-0000-0001". Any other text, such as a login name, stays what it is.
 */
export function toPhoneNumber(text: string): string {
  const number = toPlainText(text)
    .replace(/[\s()\p{Pd}\p{Cf}]/gu, '')
    .replace(/^(\+|00)?86/, '');
  return /^1\d{10}$/.test(number) ? number : text.trim();
}
