import type { Hono } from 'hono';
import { html, raw } from 'hono/html';
import type { HtmlEscapedString } from 'hono/utils/html';
import { avatar } from './account/avatar';
import { smsBox } from './account/sms';
import { SAMPLE_ACCOUNTS, SAMPLE_PASSWORD, UNREGISTERED_PHONE } from './world/accounts';
import { BillType } from '../src/core/enumerations';
import { COMPANIES } from './world/companies';
import { timeText } from './world/day';
import { findPlainBill, type FullBill, fullBills } from './world/full-bills';
import { booksOf } from './world/table';
import { refusedCalls, unknownActs } from './erp/erp';
import { type Fault, FAULT_KINDS, faults } from './faults';
import { Refusal, type ServiceContext, type ServiceEnv } from './service';
import { errorReports } from './services/error-reports';

type Markup = HtmlEscapedString | Promise<HtmlEscapedString>;

/** The platform's own page, and what tests ask of the platform by address. */
export function servePlatformPage(app: Hono<ServiceEnv>): void {
  app.get('/', (c) => c.html(page(c)));
  app.get('/favicon.ico', (c) => c.body(avatar('材'), 200, { 'Content-Type': 'image/svg+xml' }));
  app.get('/platform/news', (c) => c.html(news(c)));
  app.get('/platform/sms', (c) => c.json(smsBox(c).messages));
  app.post('/platform/reset', (c) => {
    c.get('platform').reset();
    return c.text('ok');
  });
  app.post('/platform/faults', async (c) => {
    const fault = await c.req.json<Fault>().catch(() => null);
    if (!fault || !FAULT_KINDS.includes(fault.kind)) {
      throw new Refusal(400, `kind 应为以下之一：${FAULT_KINDS.join(', ')}`);
    }
    c.get('platform').fail(fault);
    return c.text('ok');
  });
  app.delete('/platform/faults', (c) => {
    faults(c).length = 0;
    return c.text('ok');
  });
}

function page(c: ServiceContext): Markup {
  return html`<!doctype html>
    <html lang="zh-CN">
      <head>
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width, initial-scale=1" />
        <meta name="color-scheme" content="light dark" />
        <title>材驿通 · 本地平台</title>
        <style>
          ${raw(STYLES)}
        </style>
      </head>
      <body>
        <header>
          <h1>材驿通 <small>本地平台</small></h1>
          <p>客户端所需的全部服务都在本机运行，数据均为虚构样例。重新启动后恢复初始状态。</p>
        </header>
        <nav>
          <a href="/app/"><b>手机版</b><span>Android</span></a>
          <a href="/app/?shell=ios"><b>手机版</b><span>iPhone</span></a>
          <a href="/h5/"><b>网页版</b><span>浏览器</span></a>
        </nav>
        <main>
          <section>
            <h2>测试账号</h2>
            <p>
              密码都是 <code>${SAMPLE_PASSWORD}</code>；未注册的手机号 <code>${UNREGISTERED_PHONE}</code> 可用来注册。
            </p>
            ${table(
              ['登录名', '姓名', '手机号', '公司'],
              SAMPLE_ACCOUNTS.map((one) => [
                one.LoginName,
                one.TrueName,
                one.HandPhone,
                one.companies
                  .map(({ id }) => COMPANIES.find((company) => company.CompanyInfoID === id)?.ShortName)
                  .join('、'),
              ]),
            )}
          </section>
          <section>
            <h2>资料齐全的单据</h2>
            <p>
              每种单据各一张，附件、合同和车辆都有。请先在手机版登录。另有一张
              <a href="/app/mobileh5ui/${findPlainBill(booksOf(c.get('platform'), COMPANIES[0].CompanyInfoID))}"
                >什么都没有的单据</a
              >。
            </p>
            <ul class="bills">
              ${fullBills(booksOf(c.get('platform'), COMPANIES[0].CompanyInfoID)).map(billLinks)}
            </ul>
          </section>
          <div id="news">${news(c)}</div>
        </main>
        <script>
          ${raw(REFRESH)};
        </script>
      </body>
    </html>`;
}

function billLinks({ Type, Id, name, path }: FullBill): Markup {
  const link = (text: string, ...path: (string | number)[]) =>
    html`<a href="/app/mobileh5ui/${path.join('/')}">${text}</a>`;
  const isReceived = Type === BillType.ReceiveSalesBill || Type === BillType.LogisticsOrderBill;
  const hasLorries = Type <= BillType.FVNTFleetOrder;
  return html`<li>
    ${path ? link(name, path) : name} ${link('附件', 'attach', Type, Id)}
    ${hasLorries ? link('车辆', 'tracelist', Type, isReceived ? 'null' : Id, isReceived ? Id : 'null') : ''}
  </li>`;
}

/** What changes while somebody works with the client. */
function news(c: ServiceContext): Markup {
  const texts = smsBox(c).texts.slice(0, 8);
  const acts = [...unknownActs(c).values()];
  const refusals = refusedCalls(c);
  const reports = errorReports(c).slice(0, 8);
  return html`<section>
      <h2>最近的短信</h2>
      ${
        texts.length === 0
          ? html`<p>还没有发送过短信。</p>`
          : table(
              ['手机号', '时间', '内容'],
              texts.map((one) => [one.phone, timeText(one.sentAt).slice(11), one.text]),
            )
      }
    </section>
    ${
      acts.length === 0
        ? ''
        : html`<section>
            <h2>尚未实现的功能</h2>
            ${table(
              ['服务', '功能', '参数'],
              acts.map((one) => [one.host, one.act, one.json]),
            )}
          </section>`
    }
    ${
      refusals.length === 0
        ? ''
        : html`<section>
            <h2>最近被拒绝的调用</h2>
            ${table(
              ['服务', '功能', '原因', '参数'],
              refusals.map((one) => [one.host, one.act, one.message, one.json]),
            )}
          </section>`
    }
    ${
      reports.length === 0
        ? ''
        : html`<section>
            <h2>客户端错误报告</h2>
            ${table(
              ['类型', '提示', '内容'],
              reports.map((one) => [one.type, one.tip, one.msg]),
            )}
          </section>`
    }`;
}

function table(columns: string[], rows: string[][]): Markup {
  return html`<div class="table">
    <table>
      <thead>
        <tr>
          ${columns.map((column) => html`<th>${column}</th>`)}
        </tr>
      </thead>
      <tbody>
        ${rows.map(
          (row) =>
            html`<tr>
              ${row.map((cell) => html`<td>${cell}</td>`)}
            </tr>`,
        )}
      </tbody>
    </table>
  </div>`;
}

const REFRESH = `setInterval(async () => {
  if (document.hidden || !getSelection().isCollapsed) return;
  const reply = await fetch('/platform/news').catch(() => null);
  if (reply?.ok) document.getElementById('news').innerHTML = await reply.text();
}, 2000)`;

const STYLES = `
:root { --text: #23282d; --soft: #68727c; --line: #e3e6ea; --card: #fff; --page: #f4f5f7; --accent: #1668c7 }
@media (prefers-color-scheme: dark) {
  :root { --text: #e4e6e9; --soft: #98a1ab; --line: #33383e; --card: #1e2124; --page: #131517; --accent: #6cb0ff }
}
* { box-sizing: border-box }
body { max-width: 860px; margin: 0 auto; padding: 32px 16px; font: 15px/1.6 system-ui, sans-serif; color: var(--text); background: var(--page) }
h1 { margin: 0; font-size: 26px; font-weight: 600 }
h1 small { font-size: 16px; font-weight: 400; color: var(--soft) }
h2 { margin: 0 0 4px; font-size: 16px; font-weight: 600 }
p { margin: 4px 0 12px; color: var(--soft) }
code { color: var(--text); font-size: 1em }
nav { display: grid; grid-template-columns: repeat(auto-fit, minmax(104px, 1fr)); gap: 10px; margin: 20px 0 }
main a { color: var(--accent) }
nav a { padding: 14px 16px; border-radius: 12px; color: #fff; text-decoration: none; background: #1668c7 }
nav a:hover, nav a:focus-visible { background: #0f56a8 }
nav b { display: block; font-size: 18px }
nav span { opacity: .85 }
section { margin: 0 0 16px; padding: 16px; border-radius: 12px; background: var(--card) }
.bills { display: grid; grid-template-columns: repeat(auto-fill, minmax(210px, 1fr)); gap: 4px 20px; margin: 0; padding: 0; list-style: none }
.bills li { display: flex; align-items: center; border-top: 1px solid var(--line) }
.bills a { padding: 9px 0 9px 14px; color: var(--accent) }
.bills a[href*="/attach/"] { margin-left: auto }
.bills a:first-child { padding-left: 0 }
.table { overflow-x: auto }
table { width: 100%; border-collapse: collapse; font-variant-numeric: tabular-nums }
th { font-weight: 400; color: var(--soft) }
th, td { padding: 8px 10px 8px 0; text-align: left; vertical-align: top; border-top: 1px solid var(--line) }
th, td:not(:last-child) { white-space: nowrap }
td:last-child { min-width: 62px; padding-right: 0; overflow-wrap: anywhere }
`;
