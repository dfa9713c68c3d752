/*
 * Wraps a title and a piece of content in a complete HTML document with one inline stylesheet and
 * a single narrow column. Title and content pass through the html tag, which escapes plain strings
 * and leaves markup built by the same tag as it is. The stylesheet alone goes in raw.
 */
import { html, raw } from 'hono/html';

/**
 * Taken from the html tag's own result. A plain string doesn't fit, so text has to go through the
 * tag, and its escaping, first.
 */
type Content = ReturnType<typeof html>;

/**
 * Has to stay constant text, as it is inserted unescaped: escaping would turn the quotes and the >
 * of "main > img" into entities, which a style element doesn't decode.
 */
const STYLES = `
:root { color-scheme: light dark; --text: #1f2329; --quiet: #6b7280; --line: #e3e5e8; --ground: #f5f6f7; --sheet: #fff; --accent: #0a7d4f; }
@media (prefers-color-scheme: dark) { :root { --text: #e8eaed; --quiet: #a0a6b0; --line: #33373d; --ground: #101214; --sheet: #1b1e22; --accent: #35b57f; } }
* { box-sizing: border-box; }
body { margin: 0; background: var(--ground); color: var(--text); font: 16px/1.7 system-ui, "PingFang SC", "Noto Sans CJK SC", sans-serif; }
main { max-width: 720px; min-height: 100vh; margin: 0 auto; padding: 24px 20px 48px; background: var(--sheet); }
h1 { margin: 0 0 8px; font-size: 22px; line-height: 1.35; }
h2 { margin: 24px 0 4px; font-size: 17px; }
p { margin: 0 0 10px; }
.quiet { color: var(--quiet); font-size: 14px; }
.error { color: light-dark(#c0392b, #ff8a7a); }
a { color: var(--accent); }
.choice { display: flex; align-items: center; gap: 12px; min-height: 64px; padding: 8px 0; border-bottom: 1px solid var(--line); color: inherit; text-decoration: none; }
.choice img { width: 44px; height: 44px; }
.choice .quiet { display: block; }
label { display: block; margin: 16px 0 0; }
input { display: block; width: 100%; min-height: 44px; margin-top: 4px; padding: 8px 12px; border: 1px solid var(--line); border-radius: 8px; background: transparent; color: inherit; font: inherit; }
button, .button { display: block; width: 100%; min-height: 48px; margin-top: 24px; border: 0; border-radius: 8px; background: #0a7d4f; color: #fff; font: inherit; }
iframe { width: 100%; height: calc(100vh - 130px); border: 1px solid var(--line); background: #fff; }
main > img { max-width: 100%; }
`;

/** A plain page of the world outside the client. */
export const page = (title: string, content: Content) =>
  html`<!doctype html>
    <html lang="zh-CN">
      <head>
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width, initial-scale=1, viewport-fit=cover" />
        <title>${title}</title>
        <style>
          ${raw(STYLES)}
        </style>
      </head>
      <body>
        <main>${content}</main>
      </body>
    </html>`;
