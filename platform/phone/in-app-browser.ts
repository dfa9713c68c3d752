import type { InAppBrowser } from '../../src/device/bridge';

type Listener = (event: { data?: unknown; url?: string }) => void;

const STYLES = {
  window: 'position:fixed;inset:0;z-index:30000;display:flex;flex-direction:column;background:#fff',
  bar: 'display:flex;justify-content:flex-end;background:#f7f7f8',
  close: 'min-height:44px;padding:0 16px;border:0;background:none;color:#0a6cff;font:16px system-ui',
  page: 'flex:1;border:0',
};

function element<K extends keyof HTMLElementTagNameMap>(tag: K, style: string): HTMLElementTagNameMap[K] {
  const made = document.createElement(tag);
  made.style.cssText = style;
  return made;
}

/** A window over the app. Scripts reach its page only as long as the page comes from the platform itself. */
export function openInAppBrowser(url: string): InAppBrowser {
  const listeners: Record<string, Listener[]> = {};
  const tell = (type: string, event: Parameters<Listener>[0]) =>
    listeners[type]?.forEach((listener) => listener(event));

  const shown = element('div', STYLES.window);
  shown.dataset['phone'] = 'in-app-browser';
  const bar = element('div', STYLES.bar);
  const close = element('button', STYLES.close);
  const page = element('iframe', STYLES.page);
  close.textContent = '关闭';
  const exit = () => {
    shown.remove();
    tell('exit', {});
  };
  close.onclick = exit;
  bar.append(close);
  shown.append(bar, page);

  page.onload = () => {
    const inner = openedPage(page);
    if (inner) {
      const postMessage = (text: string) => tell('message', { data: JSON.parse(text) });
      Object.assign(inner, { webkit: { messageHandlers: { cordova_iab: { postMessage } } } });
    }
    tell('loadstop', { url: inner?.location.href ?? page.src });
  };
  page.src = url;
  document.body.append(shown);

  return {
    addEventListener: (type, listener) => void (listeners[type] ??= []).push(listener),
    executeScript({ code }, done) {
      const inner = openedPage(page);
      if (!inner) return;
      const script = inner.document.createElement('script');
      script.textContent = code;
      inner.document.head.append(script);
      done?.([]);
    },
    close: exit,
  };
}

function openedPage(page: HTMLIFrameElement): (Window & typeof globalThis) | null {
  try {
    return page.contentWindow?.document ? (page.contentWindow as Window & typeof globalThis) : null;
  } catch {
    return null;
  }
}
