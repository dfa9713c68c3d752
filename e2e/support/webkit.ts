import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { writeFile } from 'node:fs/promises';
import { createServer, type AddressInfo } from 'node:net';
import type { Readable } from 'node:stream';
import { nextFrame, test as base } from './test';

/** The small browser that comes with WebKit. Empty where the machine has none. */
export const WEBKIT = process.env['WEBKIT'] ?? '';
/** Pixels for each point of the page, as on a phone. */
export const PIXEL_RATIO = 3;
const WIDTH = 390;
const HEIGHT = 780;
const PATIENCE = 30_000;
const CONTROLS = 'button, a, input, textarea, [role]';
/** The key under which the protocol names an element. */
const ELEMENT = 'element-6066-11e4-a52e-4f735466cecf';

/** A page in the engine of every iPhone, driven by the WebDriver protocol as a user drives it. */
export class WebKitPage {
  constructor(private readonly session: string) {}

  static async open(driver: string): Promise<WebKitPage> {
    const browser = { binary: WEBKIT, args: ['--automation'] };
    const capabilities = { alwaysMatch: { 'webkitgtk:browserOptions': browser } };
    const { sessionId } = await send<{ sessionId: string }>('POST', `${driver}/session`, { capabilities });
    const page = new WebKitPage(`${driver}/session/${sessionId}`);
    await page.post('window/rect', { x: 0, y: 0, width: WIDTH, height: HEIGHT });
    return page;
  }

  close(): Promise<unknown> {
    return send('DELETE', this.session);
  }

  goto(url: string): Promise<unknown> {
    return this.post('url', { url });
  }

  /** The browser's own button. */
  back(): Promise<unknown> {
    return this.post('back');
  }

  /** A picture in the text that data addresses use. */
  screenshot(): Promise<string> {
    return send('GET', `${this.session}/screenshot`);
  }

  run<A extends unknown[], R>(task: (...args: A) => R, ...args: A): Promise<Awaited<R>> {
    return this.post('execute/sync', { script: `return (${task})(...arguments)`, args });
  }

  /** Clicks what has the name (a regular expression), once it is there and nothing covers it. */
  async click(name: string, among = CONTROLS): Promise<void> {
    await this.act(name, among, (element) => this.post(`element/${element}/click`));
  }

  async fill(name: string, text: string): Promise<void> {
    await this.act(name, CONTROLS, async (element) => {
      await this.run(nextFrame);
      await this.post(`element/${element}/clear`);
      await this.post(`element/${element}/value`, { text });
    });
  }

  /** Waits for an element of the selector that shows the text. */
  async see(selector: string, text = ''): Promise<void> {
    await patiently(`${selector} "${text}"`, () => this.run(isShown, selector, text));
  }

  private async act(name: string, among: string, doIt: (element: string) => Promise<unknown>): Promise<void> {
    await patiently(`"${name}"`, async () => {
      const found = (await this.run(findNamed, name, among)) as Record<string, string> | null;
      if (!found) return false;
      await doIt(found[ELEMENT]);
      return true;
    });
  }

  private post<T>(path: string, body: object = {}): Promise<T> {
    return send('POST', `${this.session}/${path}`, body);
  }
}

async function send<T>(method: string, url: string, body?: object): Promise<T> {
  const response = await fetch(url, { method, body: body && JSON.stringify(body) });
  const { value } = (await response.json()) as { value: T & { error?: string; message?: string } };
  if (!response.ok) throw new Error(`${url.split('/').slice(5).join('/')}: ${value.error} ${value.message}`);
  return value;
}

/** Tries until it works: what is asked for may still be on its way, or covered by something that is about to go. */
async function patiently(what: string, attempt: () => Promise<boolean>): Promise<void> {
  const end = Date.now() + PATIENCE;
  for (;;) {
    const failure = await attempt().then(
      (isDone) => (isDone ? null : 'not there'),
      (error: Error) => error.message,
    );
    if (failure === null) return;
    if (Date.now() > end) throw new Error(`WebKit, ${what}: ${failure}`);
    await new Promise((resolve) => setTimeout(resolve, 50));
  }
}

/** Runs in the page: the control of this name that is on the screen, at rest and read, the newest layer first. */
function findNamed(name: string, among: string): Element | null {
  const pattern = new RegExp(name);
  const controls = document.querySelectorAll<HTMLElement>(among);
  const nameOf = (element: HTMLElement) => {
    const { labels, placeholder } = element as HTMLInputElement;
    return (element.ariaLabel ?? labels?.[0]?.innerText ?? placeholder ?? element.innerText).trim();
  };
  const isUsable = (element: HTMLElement) => element.checkVisibility() && !element.closest('[inert]');
  const found = [...controls].reverse().find((element) => isUsable(element) && pattern.test(nameOf(element)));
  if (!found) return null;
  const moving = document.getAnimations().map(({ effect }) => (effect as KeyframeEffect).target);
  const { left, top, width, height } = found.getBoundingClientRect();
  const isUnread = (window.thumb?.lookHowLong({ x: left + width / 2, y: top + height / 2 }) ?? 0) > 0;
  return isUnread || moving.some((element) => element?.contains(found)) ? null : found;
}

/** Runs in the page. */
function isShown(selector: string, text: string): boolean {
  return [...document.querySelectorAll<HTMLElement>(selector)].some(
    (element) => element.checkVisibility() && element.innerText.includes(text),
  );
}

async function findFreePort(): Promise<number> {
  const probe = createServer().listen(0);
  await once(probe, 'listening');
  const { port } = probe.address() as AddressInfo;
  probe.close();
  await once(probe, 'close');
  return port;
}

/** A screen in memory. Answers with its number. */
async function startScreen(): Promise<{ display: string; screen: ChildProcess }> {
  const size = `${WIDTH * PIXEL_RATIO}x${HEIGHT * PIXEL_RATIO}x24`;
  const screen = spawn('Xvfb', ['-displayfd', '3', '-screen', '0', size, '-nolisten', 'tcp'], {
    stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
  });
  const [number] = (await once(screen.stdio[3] as Readable, 'data')) as [Buffer];
  return { display: `:${number.toString().trim()}`, screen };
}

export const test = base.extend<{ webkit: WebKitPage }>({
  webkit: async ({}, use, testInfo) => {
    const { display, screen } = await startScreen();
    const port = await findFreePort();
    const env = { ...process.env, DISPLAY: display, GDK_BACKEND: 'x11', GDK_SCALE: String(PIXEL_RATIO) };
    const driver = spawn('WebKitWebDriver', [`--port=${port}`], { env, stdio: 'ignore' });
    try {
      let page!: WebKitPage;
      // A driver that has only just started may still close a connection.
      await patiently('driver', async () => {
        page = await WebKitPage.open(`http://127.0.0.1:${port}`);
        return true;
      });
      await use(page);
      if (testInfo.status !== testInfo.expectedStatus) {
        await writeFile(testInfo.outputPath('webkit.png'), await page.screenshot(), 'base64');
      }
      await page.close();
    } finally {
      driver.kill();
      screen.kill();
    }
  },
});

export { expect } from './test';
