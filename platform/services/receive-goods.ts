import { randomInt } from 'node:crypto';
import { html } from 'hono/html';
import { accounts } from '../account/account-book';
import { OneTimeKeys } from '../account/one-time-keys';
import { smsBox } from '../account/sms';
import { documentStore } from '../documents/document-store';
import { type ActCall, erp, refuse } from '../erp/erp';
import { page } from '../outside/page';
import { needCompany, readJson, service, state, userIdOf } from '../service';
import { ownBill } from '../world/bill-files';
import { takeIn } from '../world/deals';
import { type ExchangeBill, exchangedBills, NAMESPACES, receivedFiles } from '../world/exchange-bills';
import { findFirm } from '../world/firms';
import { requestPayment } from '../world/process-history';
import type { Books } from '../world/table';

/** The warehouse wants to know who takes its goods in. */
const CHECKED_COMPANY = 1002;

/** The codes that were sent, by the handle that the client gets. */
const codes = state(() => new OneTimeKeys<string>());

const phoneOf = (call: ActCall): string => accounts(call.c).find(call.userId ?? 0)?.HandPhone ?? refuse('没有手机号');

const METHODS: Record<string, (call: ActCall) => unknown> = {
  getverifyinfo: (call) => ({ IsNeedVCode: call.company.CompanyInfoID === CHECKED_COMPANY, Phone: phoneOf(call) }),
  sendvcode: (call) => {
    const code = String(randomInt(100_000, 1_000_000));
    smsBox(call.c).tell(phoneOf(call), `收料验证码 ${code}，${call.json.SMSAdditionalInfo}`);
    return { ENVCode: codes(call.c).issue(code) };
  },
  verify: ({ c, json }) => (codes(c).look(json.ENVCode) === json.VCode ? 'ok' : '验证码错误'),
};

/** Puts the goods into the stock, their papers to the purchase, and asks for leave to pay. After a refused payment, another visit asks again. */
function receive(books: Books, bill: ExchangeBill, userId: number): string {
  const isNew = bill.ReceiverBillId === null;
  if (isNew) {
    const { Id } = takeIn(books, bill, { Buyer: userId });
    const papers = receivedFiles(books, bill);
    documentStore(books.platform).copy(papers, books, ownBill(NAMESPACES.purchase, Id));
  }
  const isAsked = !bill.IsPaymentOut && requestPayment(books, bill, userId);
  return isNew ? '收料单已创建' : isAsked ? '该单据已收料，付款申请已重新提交' : '该单据已收料';
}

export default [
  erp('kvrp', {
    acts: { 'ReceiveGoods.SendVCode': (call) => (METHODS[call.json.Method] ?? refuse('未知的操作'))(call) },
  }),
  service('kvrp', (app) => {
    // The page makes the receipt as soon as it opens.
    app.get('/Public/CreateReceiveGoodsBillProxyV2.html', (c) => {
      const platform = c.get('platform');
      const text = decodeURIComponent(new URL(c.req.url).search.slice(1));
      const { Auth, Id } = readJson<{ Auth: string; Id: number }>(text, 'query');
      const books = { platform, company: needCompany(c) };
      const userId = userIdOf(c, Auth);
      const bill = userId && exchangedBills(books, 'sales', 'To').find((one) => one.Id === Id);
      if (!bill) return c.html(page('收料单', html`<h1>无法创建收料单</h1>`), 403);
      return c.html(
        page(
          '收料单',
          html`<h1>${receive(books, bill, userId)}</h1>
            <p>${bill.BillNumber} ${findFirm(bill.From)?.fullName}</p>
            ${bill.items.map((one) => html`<p>${one.DFProductName}：${one.DFUnitNumber}件，${one.DFQuantity}吨</p>`)}`,
        ),
      );
    });
  }),
];
