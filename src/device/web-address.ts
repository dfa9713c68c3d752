/** An address of the web, safe to hand to a page or a browser. */
export const isWebAddress = (address: string): boolean => /^https?:\/\//i.test(address);

/** Such an address would run as script in this page. */
export function isScriptAddress(address: string): boolean {
  try {
    return new URL(address, location.href).protocol === 'javascript:';
  } catch {
    return false;
  }
}
