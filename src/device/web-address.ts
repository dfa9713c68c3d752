/** An address of the web, safe to hand to a page or a browser. */
export const isWebAddress = (address: string): boolean => /^https?:\/\//i.test(address);

/** The whole address of a page, which may be given without its host; null for what is no page of the web. */
export function toWebAddress(address: string | null): string | null {
  try {
    const { href } = new URL(address || 'none:', document.baseURI);
    return isWebAddress(href) ? href : null;
  } catch {
    return null;
  }
}

/** Such an address would run as script in this page. */
export function isScriptAddress(address: string): boolean {
  try {
    return new URL(address, location.href).protocol === 'javascript:';
  } catch {
    return false;
  }
}
