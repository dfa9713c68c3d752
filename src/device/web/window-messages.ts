import type { PageMessage } from '../device-base';

declare global {
  interface Window {
    /** The one listener for the messages of the window opened last. */
    getMessageHandlerBH6YTG?: (event: MessageEvent) => void;
  }
}

/** Passes on the messages of the opened window alone; its page may change host on the way, so no origin is checked. */
export function listenToWindow(opened: Window | null, onMessage: (event: { data: PageMessage }) => void): void {
  if (window.getMessageHandlerBH6YTG) window.removeEventListener('message', window.getMessageHandlerBH6YTG);
  const listener = (event: MessageEvent) => {
    const source = event.source as Window | null;
    if (!opened || !source || (source !== opened && source.top !== opened)) return;
    let data: PageMessage;
    try {
      data = JSON.parse(event.data);
    } catch {
      // Scripts of the opened page post other things as well.
      return;
    }
    onMessage({ data });
  };
  window.getMessageHandlerBH6YTG = listener;
  window.addEventListener('message', listener);
}
