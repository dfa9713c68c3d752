import { html } from 'hono/html';
import { page } from './page';

const OFFICE_FILE = /\.(docx?|xlsx?|pptx?|wps|et)$/i;
const PICTURE = /\.(png|jpe?g|gif|bmp|webp|svg)$/i;

/** Shows what a browser can show; an office document is named and offered, since no converter runs here. */
export function viewerPage(address: string) {
  const { pathname } = new URL(address);
  const name = decodeURIComponent(pathname.split('/').pop() || '文档');
  const content = PICTURE.test(pathname)
    ? html`<img src="${address}" alt="${name}" />`
    : OFFICE_FILE.test(pathname)
      ? html`<p>本地平台不转换办公文档，请下载后查看。</p>
          <p><a href="${address}" download>下载文档</a></p>`
      : html`<iframe src="${address}" title="${name}"></iframe>`;
  return page(
    name,
    html`<h1>${name}</h1>
      ${content}`,
  );
}
