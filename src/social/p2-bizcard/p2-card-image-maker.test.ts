/*
 * Checks how a poster is asked for and received without loading a page: the frame's window is a
 * stub that records the addresses it is sent to, and replies are dispatched as message events on
 * the test's own window. Timers are faked, so the minute of waiting passes at once.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { SystemConfig } from '../../core/system-config';
import { P2CardImageMaker } from './p2-card-image-maker';

const { origin } = new URL(SystemConfig.webRoot);
const PICTURE = 'data:image/svg+xml,<svg/>';
const answer = (data: unknown, from = origin) =>
  window.dispatchEvent(new MessageEvent('message', { data, origin: from }));

describe('the poster of a card', () => {
  const show = vi.fn();
  let maker: P2CardImageMaker;

  beforeEach(() => {
    vi.useFakeTimers();
    // No page is loaded here: the test answers in its place.
    vi.spyOn(HTMLIFrameElement.prototype, 'contentWindow', 'get').mockReturnValue({
      location: { replace: show },
    } as unknown as Window);
    maker = new P2CardImageMaker(document.createElement('div'));
  });

  afterEach(() => {
    // Each test ends with a request still pending; stopping it removes its message listener from
    // the window that the tests share.
    maker.stop();
    show.mockReset();
  });

  it('comes from the print page alone, and is kept until the card loads anew', async () => {
    const poster = maker.createFromRemote('/print');
    // Right prefix but foreign origin, then right origin but no text: neither may settle the
    // promise, or the poster would not be PICTURE.
    answer(`p2card_${JSON.stringify({ success: true, data: 'forged' })}`, 'https://elsewhere.example');
    answer({ some: 'other message' });
    answer(`p2card_${JSON.stringify({ success: true, data: PICTURE })}`);
    expect(await poster).toMatchObject({ data: PICTURE });
    expect(await maker.createFromRemote('/print')).toMatchObject({ data: PICTURE });
    // Two requests but one load: the second got the kept poster, and the blank page ended the
    // first.
    expect(show.mock.calls).toEqual([['/print'], ['about:blank']]);

    maker.resetP2CardImg();
    const next = maker.createFromRemote('/print');
    answer('p2card_{broken');
    expect(await next).toMatchObject({ success: false, message: '生成名片海报发生异常' });
    void maker.createFromRemote('/again');
    expect(show).toHaveBeenLastCalledWith('/again');
  });

  it('is given up after a minute, and can be asked for again', async () => {
    const poster = maker.createFromRemote('/print');
    await vi.advanceTimersByTimeAsync(60_000);
    expect(await poster).toMatchObject({ success: false, message: '生成名片图片超时，请稍候再试' });
    void maker.createFromRemote('/print');
    expect(show).toHaveBeenLastCalledWith('/print');
  });
});
