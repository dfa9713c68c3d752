import { Response } from '../../core/response';
import { SystemConfig } from '../../core/system-config';

const PREFIX = 'p2card_';
const NAME = '生成名片海报';
const LONGEST_WAIT = 60_000;
const BLANK = 'about:blank';
/** What the card's styles use. Copying the other three hundred of each element would take seconds on a phone. */
const COPIED_STYLES = `
  display position top right bottom left box-sizing width height min-width min-height max-width max-height
  margin-top margin-right margin-bottom margin-left padding-top padding-right padding-bottom padding-left
  border-top-width border-right-width border-bottom-width border-left-width
  border-top-style border-right-style border-bottom-style border-left-style
  border-top-color border-right-color border-bottom-color border-left-color
  border-top-left-radius border-top-right-radius border-bottom-left-radius border-bottom-right-radius
  flex-direction flex-wrap flex-grow flex-shrink flex-basis row-gap column-gap
  grid-template-columns grid-template-rows grid-column-start grid-column-end
  align-items align-self justify-content justify-items overflow-x overflow-y object-fit vertical-align
  color background-color font-family font-size font-weight font-variant-numeric line-height letter-spacing
  text-align text-decoration-line white-space overflow-wrap content
`
  .trim()
  .split(/\s+/);

/**
 * Makes the poster of a business card. The card loads its own print page, which is a page of the web variant, into a
 * hidden frame; there the card is drawn, and comes back as a message that holds an SVG picture.
 */
export class P2CardImageMaker {
  private readonly frame = document.createElement('iframe');
  /** The last poster, until the card is loaded anew. */
  private answer: Response<string> | null = null;
  private stopWaiting: (() => void) | null = null;

  constructor(holder: HTMLElement) {
    this.frame.title = NAME;
    this.frame.tabIndex = -1;
    this.frame.style.cssText = 'width: 100%; height: 100px; border: 0';
    holder.append(this.frame);
  }

  resetP2CardImg(): void {
    this.answer = null;
  }

  /** Null when it was stopped. */
  async createFromRemote(printPage: string): Promise<Response<string> | null> {
    const answer = this.answer ?? (await this.ask(printPage));
    // What has failed may work the next time.
    this.answer = answer?.success ? answer : null;
    return answer;
  }

  /** Nobody waits any more. */
  stop(): void {
    this.stopWaiting?.();
  }

  /** Draws an element as an SVG picture. */
  async createP2CardImg(element: HTMLElement, height: number): Promise<Response<string>> {
    const response = new Response<string>(NAME);
    if (!document.createElement('canvas').getContext('2d')) return response.error('设备不支持此功能');
    try {
      const { toSvg } = await import('html-to-image');
      const ground = element.closest('.page') ?? element;
      const picture = await toSvg(element, {
        backgroundColor: getComputedStyle(ground).backgroundColor,
        width: element.offsetWidth,
        height,
        skipFonts: true,
        includeStyleProperties: COPIED_STYLES,
      });
      return response.set(picture);
    } catch (error) {
      console.error('生成名片海报发生异常', error);
      return response.error('生成名片海报发生异常');
    }
  }

  postMessageToParent(text: string): void {
    // The picture holds nothing that the page around this one hasn't handed over itself.
    if (text && window.parent !== window) window.parent.postMessage(PREFIX + text, '*');
  }

  private ask(printPage: string): Promise<Response<string> | null> {
    this.stopWaiting?.();
    return new Promise((resolve) => {
      const waiting = new AbortController();
      const end = (answer: Response<string> | null) => {
        clearTimeout(timer);
        waiting.abort();
        this.stopWaiting = null;
        this.show(BLANK);
        resolve(answer);
      };
      this.stopWaiting = () => end(null);
      const late = () => end(new Response<string>(NAME).error('生成名片图片超时，请稍候再试'));
      const timer = setTimeout(late, LONGEST_WAIT);
      const { origin: expected } = new URL(SystemConfig.webRoot, location.href);
      const onMessage = ({ data, origin }: MessageEvent<unknown>) => {
        if (typeof data === 'string' && data.startsWith(PREFIX) && origin === expected) end(readAnswer(data));
      };
      addEventListener('message', onMessage, { signal: waiting.signal });
      this.show(printPage);
    });
  }

  /** A new `src` would add a history entry, and cost the user a press on his back key. */
  private show(address: string): void {
    this.frame.contentWindow?.location.replace(address);
  }
}

function readAnswer(message: string): Response<string> {
  try {
    const answer = JSON.parse(message.slice(PREFIX.length)) as Response<string> | null;
    if (answer) return answer;
  } catch {
    // Said below.
  }
  return new Response<string>(NAME).error('生成名片海报发生异常');
}
