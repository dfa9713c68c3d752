import { randomInt } from 'node:crypto';
import { html } from 'hono/html';
import { members, needCompany, userOf } from '../access';
import { accounts } from '../account/account-book';
import { OneTimeKeys } from '../account/one-time-keys';
import { smsBox } from '../account/sms';
import { documentStore } from '../documents/document-store';
import { type ActCall, erp, refuse } from '../erp/erp';
import { readText } from '../erp/sent';
import { page } from '../outside/page';
import { readJson, service, type ServiceContext, state, userIdOf } from '../service';
import { ownBill } from '../world/bill-files';
import type { SampleCompany } from '../world/companies';
import { takeIn } from '../world/deals';
import { exchangedBills, NAMESPACES, receivedFiles } from '../world/exchange-bills';
import { findFirm } from '../world/firms';
import { isPaymentAsked, requestPayment } from '../world/process-history';

const RIGHT = 'ReceiveGoods';
/** The warehouse wants to know who takes its goods in. */
const CHECKED_COMPANY = 1002;
const needsCode = ({ CompanyInfoID }: SampleCompany): boolean => CompanyInfoID === CHECKED_COMPANY;

/** The codes that were sent, by the handle that the client gets. */
const codes = state(() => new OneTimeKeys<{ code: string; userId: number }>());
/** Who has typed his code, with its handle. It lets him take goods in once, as long as it holds. */
const proven = state(() => new Map<number, string>());

const METHODS: Record<string, (call: ActCall) => unknown> = {
  getverifyinfo: ({ c, company }) => ({ IsNeedVCode: needsCode(company), Phone: userOf(c).HandPhone }),
  sendvcode: ({ c, json, userId }) => {
    const code = String(randomInt(100_000, 1_000_000));
    const about = readText(json.SMSAdditionalInfo, '短信内容');
    smsBox(c).tell(userOf(c).HandPhone, `收料验证码 ${code}，${about}`);
    return { ENVCode: codes(c).issue({ code, userId }) };
  },
  verify: ({ c, json, userId }) => {
    const sent = codes(c).look(json.ENVCode);
    if (!sent || sent.userId !== userId || sent.code !== json.VCode) return '验证码错误';
    proven(c).set(userId, json.ENVCode);
    return 'ok';
  },
};

interface PageQuery {
  /** The login's user code: the page opens in a window of its own. */
  Auth: string;
  Id: number;
}

const readQuery = (c: ServiceContext): PageQuery =>
  readJson<PageQuery>(decodeURIComponent(new URL(c.req.url).search.slice(1)), 'query');

const receivers = members(RIGHT, {
  ask: (c) => ({ user: accounts(c).find(userIdOf(c, readQuery(c).Auth)), company: c.get('company') }),
  refuse: (c, { message, status }) =>
    c.html(
      page(
        '收料单',
        html`<h1>无法创建收料单</h1>
          <p>${message}</p>`,
      ),
      status,
    ),
});

/**
 * Puts the goods into the stock, their papers to the purchase, and asks for leave to pay. After a refused payment, another
 * visit asks again.
 */
function receive(c: ServiceContext, id: number) {
  const { UserUnid } = userOf(c);
  const books = { platform: c.get('platform'), company: needCompany(c) };
  const bill = exchangedBills(books, 'sales', 'To').find((one) => one.Id === id);
  if (!bill) return { title: '单据不存在' };
  const isNew = bill.ReceiverBillId === null;
  if (!isNew && (bill.IsPaymentOut || isPaymentAsked(books, bill))) return { title: '该单据已收料', bill };
  if (needsCode(books.company) && !codes(c).claim(proven(c).get(UserUnid))) return { title: '请先验证短信验证码' };
  if (isNew) {
    const { Id } = takeIn(books, bill, { Buyer: UserUnid });
    documentStore(c).copy(receivedFiles(books, bill), books, ownBill(NAMESPACES.purchase, Id));
  }
  requestPayment(books, bill, UserUnid);
  return { title: isNew ? '收料单已创建' : '该单据已收料，付款申请已重新提交', bill };
}

export default [
  erp('kvrp', {
    [RIGHT]: {
      acts: {
        'ReceiveGoods.SendVCode': (call) => {
          const { Method } = call.json;
          return Object.hasOwn(METHODS, Method) ? METHODS[Method](call) : refuse('未知的操作');
        },
      },
    },
  }),
  service('kvrp', (app) => {
    // The page makes the receipt as soon as it opens.
    app.get('/Public/CreateReceiveGoodsBillProxyV2.html', receivers, (c) => {
      const { title, bill } = receive(c, readQuery(c).Id);
      const goods = bill?.items.map(
        (one) => html`<p>${one.DFProductName}：${one.DFUnitNumber}件，${one.DFQuantity}吨</p>`,
      );
      return c.html(
        page(
          '收料单',
          html`<h1>${title}</h1>
            ${bill && html`<p>${bill.BillNumber} ${findFirm(bill.From)?.fullName}</p>`} ${goods}`,
        ),
        bill ? 200 : 403,
      );
    });
  }),
];
