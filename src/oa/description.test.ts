/*
 * Tests how a process description is split into markup and its link to files, and which addresses
 * count as the service's own.
 */
import { readDescription } from './description';
import { isOnServiceDomain } from './service-domain';
import { SystemConfig } from '../core/system-config';

const TEXTS = ['查看单据附件', '查看附件'];

describe('the description of a process', () => {
  it('gives up its first link to files, and keeps the others with their addresses', () => {
    const markup =
      '<p>付款 <abbr>A</abbr></p><p><a href="http://a/?id=1" device="mobile">查看附件</a></p><a href="http://b/">查看附件</a>';
    // Both links carry a wanted text, so the order in the document decides: the one with id=1 is
    // taken out, and the second stays as a span.
    const { html, htmlWithoutLink, filesLink } = readDescription(markup, TEXTS);
    expect(filesLink).toEqual({ text: '查看附件', address: 'http://a/?id=1', device: 'mobile' });
    expect(html).toContain('http://a/?id=1');
    // The second paragraph held only the link and goes with it, while the first keeps its text.
    expect(htmlWithoutLink).toBe(
      '<p>付款 <abbr>A</abbr></p><span href="http://b/" role="link" tabindex="0">查看附件</span>',
    );
  });

  it('runs nothing of what it reads', () => {
    const run = vi.fn();
    Object.assign(window, { run });
    // Had the markup come alive in this page, the handler would have found `run` on the window.
    readDescription('<img src="x:" onerror="run()"><script>run()</script>', TEXTS);
    expect(run).not.toHaveBeenCalled();
  });
});

describe('the hosts that a link may name', () => {
  const { bizBaseHost } = SystemConfig;
  // A dot must stand before the base host.
  it.each([
    [`http://qhgm.vlx.${bizBaseHost}/a`, true],
    [`https://${bizBaseHost}:8080/a`, true],
    [`http://${bizBaseHost}.example.org/a`, false],
    [`http://evil${bizBaseHost}/a`, false],
    [`http://example.org/?${bizBaseHost}`, false],
    [`ftp://${bizBaseHost}/a`, false],
    ['/pages/a', false],
  ])('%s: %s', (address, isAllowed) => expect(isOnServiceDomain(address)).toBe(isAllowed));
});
