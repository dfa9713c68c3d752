/*
 * Provides tag lists with icons, QR codes and pictures as base64 text. The list route gives each
 * tag an icon address that leads to the Static/tag route here, which draws the icon on request.
 * Both picture tools answer in plain text with a data URL of an SVG, built by asDataUrl.
 */
import { renderSVG } from 'uqr';
import { EVERYBODY } from '../access';
import { originOf } from '../account/login';
import { avatar } from '../account/avatar';
import { mobileData, Refusal, service } from '../service';
import { COMPANY_TAGS, PERSON_TAGS, type Tag } from '../world/tags';

/**
 * Buffer.from encodes a string as UTF-8 and takes bytes as they are, so SVG text and downloaded
 * pictures share one path.
 */
const asDataUrl = (type: string, bytes: Uint8Array | string): string =>
  `data:${type};base64,${Buffer.from(bytes).toString('base64')}`;

export default service('marketing', (app) => {
  app.get('/api/Search/GetTagList', EVERYBODY, (c) => {
    const tags: Record<string, readonly Tag[]> = { 1: PERSON_TAGS, 2: COMPANY_TAGS };
    const IconPath = (tag: Tag) => `${originOf(c)}/marketing/Static/tag/${tag.Code}.svg`;
    // Id keeps the code as it is while Code becomes text. Both must come after the spread, or the
    // tag's own Code would win. An unknown type gives an empty list.
    const rows = (tags[c.req.query('type') ?? ''] ?? []).map((tag) => ({
      ...tag,
      Id: tag.Code,
      Code: String(tag.Code),
      IconPath: IconPath(tag),
    }));
    return mobileData(c, rows);
  });
  app.get('/Static/tag/:file', EVERYBODY, (c) => {
    const tag = [...COMPANY_TAGS, ...PERSON_TAGS].find((one) => `${one.Code}.svg` === c.req.param('file'));
    if (!tag) throw new Refusal(404, '没有这个标签');
    return c.body(avatar(tag.Text[0]), 200, { 'Content-Type': 'image/svg+xml' });
  });

  app.get('/api/Tools/CreateQRImgToBase64', EVERYBODY, (c) => {
    const link = c.req.query('url');
    if (!link) throw new Refusal(400, '没有链接');
    const pixelSize = Number(c.req.query('pixel')) || 5;
    // Version 6 is a grid of 41 by 41 modules (17 + 4 * 6), so even a short link gets a code of at
    // least that many.
    return c.text(asDataUrl('image/svg+xml', renderSVG(link, { pixelSize, minVersion: 6 })));
  });
  /** Pictures of this platform alone: nobody sends it elsewhere. */
  app.get('/api/Tools/SmallImgToBase64', EVERYBODY, async (c) => {
    const address = c.req.query('imgUrl') ?? '';
    // The closing slash matters: without it, a longer host name that merely begins like this
    // origin would pass too.
    if (!address.startsWith(`${originOf(c)}/`)) throw new Refusal(400, '图片地址无效');
    const picture = await fetch(address);
    const type = picture.headers.get('content-type') ?? '';
    if (!picture.ok || !type.startsWith('image/')) throw new Refusal(404, '没有这张图片');
    const [width, height] = [Number(c.req.query('width')) || 90, Number(c.req.query('height')) || 90];
    const source = asDataUrl(type, new Uint8Array(await picture.arrayBuffer()));
    // The picture isn't scaled down but embedded whole in an SVG of the wanted size. Its bytes are
    // encoded in base64 twice, so 900 bytes grow to about 1600 characters.
    const small = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><image href="${source}" width="${width}" height="${height}"/></svg>`;
    return c.text(asDataUrl('image/svg+xml', small));
  });
});
