/** Nobody who waits for a screen waits much longer to hear that it can't be had. */
const LONGEST_WAIT = 5000;

/**
 * Whether the server still has the release that runs in this tab. The scripts of an earlier one are gone, so that only a
 * new start opens further screens.
 */
export async function compareRelease(): Promise<'same' | 'newer' | 'unreachable'> {
  const main = document.querySelector('script[type="module"][src]')?.getAttribute('src');
  try {
    const reply = await fetch(document.baseURI, { cache: 'no-store', signal: AbortSignal.timeout(LONGEST_WAIT) });
    const page = await reply.text();
    if (!reply.ok || !main || !page.includes('<app-root')) return 'unreachable';
    return page.includes(main) ? 'same' : 'newer';
  } catch {
    return 'unreachable';
  }
}
