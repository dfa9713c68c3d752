/*
 * Lists the contract templates, shows a bill's contract as a page and stores a printed page among
 * the bill's files. The list puts a ticket for the asking user into the page addresses, and the
 * route reads the user back from it. With getprint=y the page also posts its own markup to the
 * frame around it; uploadPrint takes such markup, escaped, from a later request. Both the route
 * and the upload ask for the SIGNING right.
 */
import { html, raw } from 'hono/html';
import { members, needCompany } from '../access';
import { accountOfTicket, userTicket } from '../account/login';
import { documentStore } from '../documents/document-store';
import { type ActCall, erp, query, refuse } from '../erp/erp';
import { readText } from '../erp/sent';
import { Refusal, service, type ServiceContext, userCodeOf } from '../service';
import { type ExchangeBill, exchangedBills, findOwnExchange, folderOf } from '../world/exchange-bills';
import { sumOf } from '../world/figures';
import { findFirm } from '../world/firms';
import { filesAt } from '../world/bill-files';
import { EVERYONE } from '../world/rights';

/** The order is that of a table that nobody has sorted. */
const TEMPLATES = [
  { PageName: '加工合同', Memo: '  ', page: 'processing', IsDefault: false },
  { PageName: '工程<项目>合同', Memo: '适用于工程类客户 & 项目部', page: 'project', IsDefault: false },
  { PageName: '购销合同', Memo: '标准条款，货到付款', page: 'standard', IsDefault: true },
];

/** A frame carries no login in the phone build, so the address of a template's page says who has asked for it. */
const PRINTING = 'print';

const templates = ({ c }: ActCall) => {
  const ticket = userTicket(userCodeOf(c), PRINTING);
  // Both types of bills offer the same templates, so the reply has six rows, all with one ticket.
  // The page name goes into the address and not into the row.
  return ['Steel.ExchangeSellBill', 'Steel.ExchangePurchaseBill'].flatMap((Type) =>
    TEMPLATES.map(({ page, ...template }) => ({
      ...template,
      Type,
      PageUrl: `/Print/Contract/${ticket}/${page}.html`,
    })),
  );
};

const SIGNING = 'ExchangePurchaseBill.ESignature.SendESignature';

const money = (amount: number): string =>
  amount.toLocaleString('en-US', { minimumFractionDigits: 2, maximumFractionDigits: 2 });

/** The contract as a page of its own, which is also what gets stored. */
function contractOf(bill: ExchangeBill, title: string): string {
  // The sender of a sales bill is the seller; the sender of a purchase bill is the buyer, so the
  // sides swap.
  const sides = bill.Kind === 'sales' ? [bill.From, bill.To] : [bill.To, bill.From];
  const [seller, buyer] = sides.map((id) => findFirm(id)?.fullName);
  // The html tag escapes what is put in, so the title 工程<项目>合同 shows as text. Rows made by the
  // same tag aren't escaped a second time.
  return String(
    html`<!doctype html>
      <html lang="zh-CN">
        <head>
          <meta charset="utf-8" />
          <meta name="viewport" content="width=device-width" />
          <title>${title}</title>
        </head>
        <body>
          <h1>${title}</h1>
          <p>单号：${bill.BillNumber}</p>
          <p>卖方：${seller}</p>
          <p>买方：${buyer}</p>
          <table>
            ${bill.items.map(
              (one) =>
                html`<tr>
                  <td>${one.DFProductName} ${one.DFSpecificationName} ${one.DFMaterialName}</td>
                  <td>${one.DFUnitNumber}件</td>
                  <td>${one.DFQuantity}吨</td>
                  <td>${money(one.DFAmount)}</td>
                </tr>`,
            )}
          </table>
          <p>合计金额：${money(sumOf(bill.items, (one) => one.DFAmount))}元</p>
        </body>
      </html>`,
  );
}

/** Tells the client, in whose frame the page stands, what was printed. */
const answerWith = (print: { html: string; Title: string } | null) => {
  const message = JSON.stringify({ act: 'response', print }).replaceAll('<', '\\u003c');
  return html`<script>
    parent.postMessage(${raw(message)}, '*');
  </script>`;
};

/** Adds a printed page to the files of a received bill, unconverted: the file shows the page again. */
function uploadPrint(call: ActCall) {
  // The field is renamed because html is already the template tag here.
  const { html: escaped, BillId, PrintType, Documents } = call.json;
  const kind = PrintType === 4 ? 'sales' : 'purchase';
  const bill = exchangedBills(call, kind, 'To').find((one) => one.Id === Number(BillId)) ?? refuse('单据不存在');
  const FileName = readText(Documents?.[0]?.FileName, '文件名') || refuse('没有文件名');
  const text = readText(escaped, '打印内容') || refuse('没有打印内容');
  const entities: Record<string, string> = { '&lt;': '<', '&gt;': '>', '&amp;': '&', '&nbsp;': '\u00a0' };
  // One pass over all entities decodes just one level: &amp;lt; becomes &lt; and not <. Replacing
  // them one after the other could decode it twice.
  const markup = text.replace(/&(lt|gt|amp|nbsp);/g, (entity) => entities[entity]);
  const { books, place } = folderOf(call.platform, bill);
  // A browser sends a request again when its connection broke.
  const known = filesAt(books, place).find((one) => one.FileName === FileName);
  // The file name alone decides: a second print under the same name gets the first one's Id, and
  // its content isn't stored.
  if (known) return { Id: known.Id };
  const store = documentStore(call.c);
  // The file has to be announced first, since the store hands out the Id under which the content
  // is then put.
  const [Id] = store.expect(books, place, [
    { FileName, Source: '8', UploadUser: call.userId, TenantId: call.company.CompanyInfoID },
  ]).IdList;
  store.put({ Id }, new TextEncoder().encode(markup));
  return { Id };
}

export default [
  erp('kvrp', {
    [EVERYONE]: { acts: { 'Base.PrintTemplate.Query': query }, views: { VBillContractTemplate: templates } },
    [SIGNING]: { acts: { 'Print.Document.UploadPrint': uploadPrint } },
  }),
  service('kvrp', (app) => {
    // Without an answer the client would wait for a minute.
    const sayNo = (c: ServiceContext, { message, status }: Refusal) =>
      c.html(html`${message}${answerWith(null)}`, status);
    // The user comes from the ticket, the company from the request's context. A refusal here goes
    // through sayNo too, so the waiting client hears of it.
    const signers = members(SIGNING, {
      ask: (c) => ({ user: accountOfTicket(c, c.req.param('ticket'), PRINTING), company: c.get('company') }),
      refuse: sayNo,
    });
    app.get('/Print/Contract/:ticket/:page', signers, (c) => {
      const template = TEMPLATES.find((one) => `${one.page}.html` === c.req.param('page'));
      const books = { platform: c.get('platform'), company: needCompany(c) };
      const bill = findOwnExchange(books, c.req.query('id'));
      if (!template || !bill) return sayNo(c, new Refusal(404, '单据或模板不存在'));
      const contract = contractOf(bill, template.PageName);
      if (c.req.query('getprint') !== 'y') return c.html(contract);
      // The contract is finished markup and must not be escaped again. The message holds it
      // without the script, so the script doesn't end up in what the client gets as the print.
      return c.html(html`${raw(contract)} ${answerWith({ html: contract, Title: template.PageName })}`);
    });
  }),
];
