/** The invitation poster without its two lines, for which the band in the middle is free. */
export const POSTER_WIDTH = 640;
/**
 * The viewBox below has 640 by 1040 written out, so a change here alone scales the drawing and
 * gives it no more room. The text lines, drawn at y 650 and 720, count on the band from 590 to
 * 760.
 */
export const POSTER_HEIGHT = 1040;

const bars = [0, 1, 2, 3, 4, 5]
  .map((row) => {
    // Rows are stacked from the bottom up, each odd one 14 to the right: row 0 lies at 150, 505
    // and row 5 at 164, 385. Their right end, at most 490, stays clear of the post at 504.
    const [x, y] = [150 + (row % 2) * 14, 505 - row * 24];
    return `<rect x="${x}" y="${y}" width="326" height="16" rx="8" fill="#fff" opacity="${0.35 + row * 0.1}"/>`;
  })
  .join('');

/** `code` is the picture that leads to the download. */
export const getPosterTemplate = (appName: string, code: string): string => `
<svg xmlns="http://www.w3.org/2000/svg" width="${POSTER_WIDTH}" height="${POSTER_HEIGHT}" viewBox="0 0 640 1040"
    font-family="sans-serif" text-anchor="middle" fill="#fff">
  <defs><linearGradient id="ground" x2="0.6" y2="1">
    <stop stop-color="#1a4fc0"/><stop offset="1" stop-color="#0a6f8c"/>
  </linearGradient></defs>
  <rect width="640" height="1040" fill="url(#ground)"/>
  <circle cx="590" cy="60" r="170" opacity="0.08"/>
  <circle cx="40" cy="560" r="210" opacity="0.06"/>
  <text x="320" y="165" font-size="72" font-weight="700">${appName}</text>
  <text x="320" y="225" font-size="30">钢贸人的生意，都在这里</text>
  <path d="M320 300l210 72v26H110v-26z" opacity="0.9"/>
  ${bars}
  <rect x="122" y="398" width="14" height="140" opacity="0.9"/><rect x="504" y="398" width="14" height="140" opacity="0.9"/>
  <rect x="60" y="590" width="520" height="170" rx="20" fill="#06214f" opacity="0.55"/>
  <rect x="225" y="790" width="190" height="190" rx="12"/>
  <image href="${code}" x="235" y="800" width="170" height="170"/>
  <text x="320" y="1015" font-size="22">扫码下载，注册时填写邀请码</text>
</svg>`;
