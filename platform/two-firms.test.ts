/*
 * Plays a selling and a buying company on one platform and checks that their books agree after
 * each stage of a deal. The tests send requests as the pages would, then read the world's tables
 * directly. findContradictions first collects the two companies' own bills, then holds the
 * exchanged bills against them; readDebts compares the money, and expectAgreement joins both
 * checks. The platform and the two sets of books are shared and reset before each test. Within a
 * test the steps build on each other, so their order matters.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { smsBox } from './account/sms';
import { documentStore } from './documents/document-store';
import type { Row } from './erp/query';
import { createPlatform, type Platform } from './server';
import { signIn } from './service';
import { openItems } from './world/balances';
import { filesAt, ownBill, readFolders } from './world/bill-files';
import { dayOf, timeText } from './world/day';
import { payPurchase } from './world/deals';
import { dealOf, type ExchangeBill, exchangeBills, exchangeRows } from './world/exchange-bills';
import { sumOf } from './world/figures';
import { logisticsOrders } from './world/logistics-orders';
import { payments } from './world/payments';
import { workflowProcesses } from './world/process-history';
import { currentStep, ProcessRun } from './world/processes';
import { findProject } from './world/projects';
import { type PurchaseBill, purchaseBills } from './world/purchase-bills';
import { type SalesBill, salesBills, salesRows } from './world/sales-bills';
import { stock } from './world/stock';
import { type Books, booksOf } from './world/table';

/**
 * Created once for the whole run. The books below are fetched once too and outlive each reset, so
 * they have to show the new state after it.
 */
let platform: Platform;
let seller: Books;
let buyer: Books;
beforeAll(async () => {
  // The sample bills and the dates typed in the tests belong to this day; a later date in a bill
  // would break the rule that it happened in the past.
  platform = await createPlatform({ today: '2026-03-18' });
  seller = booksOf(platform, 1001);
  buyer = booksOf(platform, 1002);
});
beforeEach(() => {
  platform.reset();
  // One login serves both sides, because this person is a manager in 1001 and in 1002. The cookie
  // in act carries the same name.
  signIn(platform, 'linhe', 10001);
});
afterAll(() => platform.close());

// ---- what must hold whatever has happened ---------------------------------------------------------------------------

type Bill = SalesBill | PurchaseBill;
/**
 * The name completes a sentence that starts with the bill, as in "21 Steel.SellBill 5 was audited
 * on a day". A rule also returns true where it does not apply.
 */
type Rule<Subject> = [name: string, holds: (subject: Subject) => boolean];

/**
 * The type argument reduces the two kinds of items to the one member they share here, so that one
 * callback serves both.
 */
const amountOf = (bill: Bill) => sumOf<{ Amount: number }>(bill.items, (one) => one.Amount);
/**
 * String flattens the nested lists: one item with SN 1, 2 pieces, 5 tons and 17500 becomes
 * "1,2,5,17500". Two bills match only if their items also stand in the same order.
 */
const goodsOf = ({ items }: Bill) => String(items.map((one) => [one.SN, one.UnitNumber, one.Quantity, one.Amount]));
/**
 * The same four values in the same order as in goodsOf, under the names of the exchanged bill. A
 * value added to one must be added to the other.
 */
const sentGoodsOf = ({ items }: ExchangeBill) =>
  String(items.map((one) => [one.SN, one.DFUnitNumber, one.DFQuantity, one.DFAmount]));
/**
 * What was weighed and signed for, which both own bills must repeat. Null and undefined both turn
 * into nothing in the text, so they count as equal.
 */
const checkedOf = ({ items }: Bill) =>
  String(items.map((one) => [one.AuditUnitNumber, one.AuditQuantity, one.AuditAmount, one.ReceiptUnitNumber]));

/** A company's own bill with the types of its papers and what was paid for it. */
interface Own {
  bill: Bill;
  /**
   * The Source of each file in the bill's folder: the rules read '2' as a delivery note and '1' as
   * a signed receipt.
   */
  papers: string[];
  /**
   * One amount for each payment, not their sum, so that paying twice can be noticed. Empty while
   * nothing is paid.
   */
  paid: number[];
}
/**
 * Checked for each own bill of either company. The payment rule compares texts: for a bill of
 * 17500, [17500] passes, while [10000, 7500] reads "10000,7500" and fails. Members that one kind
 * of bill lacks are tested with "in" first, and times are compared as text, which needs a format
 * that sorts by time.
 */
const OWN_RULES: Rule<Own>[] = [
  ['is paid once and in full', ({ bill, paid }) => !paid.length || String(paid) === String(amountOf(bill))],
  ['was audited on a day', ({ bill }) => Boolean(bill.IsAudit) === (bill.AuditDate !== null)],
  [
    'happened in the past',
    ({ bill }) => [bill.CreateTime, bill.AuditDate ?? ''].every((time) => time <= timeText(platform.now())),
  ],
  [
    'was signed for if it has a signed receipt',
    ({ bill }) => !('ReceiptDate' in bill) || !bill.IsAttachmentReceipt || bill.ReceiptDate !== null,
  ],
  [
    'was signed for by the piece and by weight alike',
    ({ bill }) => bill.items.every((one) => !one.UnitNumber || !one.ReceiptUnitNumber === !one.ReceiptQuantity),
  ],
  ['shows its delivery note', ({ bill, papers }) => Boolean(bill.IsTransfered) === papers.includes('2')],
  [
    'shows its signed receipt',
    ({ bill, papers }) =>
      Boolean('IsReceipt' in bill ? bill.IsReceipt : bill.IsAttachmentReceipt) === papers.includes('1'),
  ],
];

/** An exchanged bill with the own bills behind it, as far as their companies have their books here. */
interface Exchanged {
  bill: ExchangeBill;
  /**
   * Left out when no own bill is found in the two sets of books, for instance because the seller
   * is a third company. The rules then skip that side.
   */
  sale?: Own;
  purchase?: Own;
  /**
   * Shared by the exchanged bills of one sale and filled while they are read. With FP-1 on the
   * first and FP-2 on the second, the second is the one reported.
   */
  invoices: Set<string>;
}
const EXCHANGE_RULES: Rule<Exchanged>[] = [
  ['has the goods of the sale', ({ bill, sale }) => !sale || goodsOf(sale.bill) === sentGoodsOf(bill)],
  [
    'names the seller and the project of the sale',
    ({ bill, sale }) => {
      // Seller and project are compared for exchanged bills of the kind "sales" alone.
      if (bill.Kind !== 'sales' || !sale) return true;
      const { Seller, ProjectId } = sale.bill as SalesBill;
      // A project that cannot be found has to appear as an empty name, not as a missing one.
      return bill.SenderUser === Seller && bill.ProjectName === (findProject(ProjectId)?.text ?? '');
    },
  ],
  ['has the goods of the purchase', ({ bill, purchase }) => !purchase || goodsOf(purchase.bill) === sentGoodsOf(bill)],
  [
    'was weighed and signed for alike',
    ({ sale, purchase }) => !sale || !purchase || checkedOf(sale.bill) === checkedOf(purchase.bill),
  ],
  ['was taken in before it was weighed or paid', ({ bill }) => bill.IsReceiveGoods || !hasEnded(bill)],
  ['was weighed by the buyer', ({ bill, purchase }) => !purchase || bill.IsPurchaseAudit === !!purchase.bill.IsAudit],
  [
    'is paid on both sides or on none',
    ({ bill, sale, purchase }) => [sale, purchase].every((own) => !own || bill.IsPaymentOut === own.paid.length > 0),
  ],
  ['has one invoice number', ({ invoices }) => invoices.size === 1],
];
/**
 * Weighed or paid by the buyer, which may only follow the taking in. The rules above can use it
 * before its declaration because they run after the module has loaded.
 */
const hasEnded = (bill: ExchangeBill) => bill.IsPaymentOut || bill.IsPurchaseAudit;

/** Every bill of both companies that another bill, a file or a payment contradicts. */
function findContradictions(): string[] {
  const found: string[] = [];
  // The keys hold the firm and the bill's number, as in "21 5", so that equal numbers in the two
  // companies stay apart.
  const sales = new Map<string, Own>();
  const purchases = new Map<string, Own>();
  // 21 and 22 are the numbers by which exchanged bills and partners name these two companies; 1001
  // and 1002 open their books.
  for (const [firm, books] of [
    [21, seller],
    [22, buyer],
  ] as const) {
    // Hides the imported function of the same name inside the loop: the folders are read once for
    // a company and then asked for each bill.
    const filesAt = readFolders(books);
    const paid = new Map<string, number[]>();
    for (const { Kind, BillId, Amount } of payments(books)) {
      // The kind belongs in the key because a sale and a purchase may have the same number. A
      // payment that names no bill ends up under "in null" or "out null", where no bill looks.
      paid.set(`${Kind} ${BillId}`, [...(paid.get(`${Kind} ${BillId}`) ?? []), Amount]);
    }
    // Gathers papers and payments of one bill and tests it on the way, so reading a bill also
    // reports its contradictions.
    const read = (bill: Bill, kind: 'in' | 'out', namespace: string): Own => {
      const papers = filesAt(ownBill(namespace, bill.Id)).map((one) => one.Source);
      const own = { bill, papers, paid: paid.get(`${kind} ${bill.Id}`) ?? [] };
      for (const [name, holds] of OWN_RULES) if (!holds(own)) found.push(`${firm} ${namespace} ${bill.Id} ${name}`);
      return own;
    };
    for (const bill of salesBills(books)) sales.set(`${firm} ${bill.Id}`, read(bill, 'in', 'Steel.SellBill'));
    for (const bill of purchaseBills(books))
      purchases.set(`${firm} ${bill.Id}`, read(bill, 'out', 'Steel.PurchaseBill'));
  }

  const invoices = new Map<string, Set<string>>();
  for (const bill of exchangeBills(platform)) {
    const deal = dealOf(bill);
    // Exchanged bills of one sale share a key such as "21 7". Without a sale the bill's own number
    // makes the key, "21 of 9", and its invoice number is compared with no other.
    const key = `${deal.seller} ${deal.sale ?? `of ${bill.Id}`}`;
    invoices.set(key, (invoices.get(key) ?? new Set()).add(bill.ExchangeInvoiceNumber));
    // The own bills must have been read by now. A deal without a sale or purchase here asks for a
    // key that does not exist and gets undefined.
    const exchanged = {
      bill,
      sale: sales.get(`${deal.seller} ${deal.sale}`),
      purchase: purchases.get(`${deal.buyer} ${deal.purchase}`),
      invoices: invoices.get(key)!,
    };
    for (const [name, holds] of EXCHANGE_RULES) if (!holds(exchanged)) found.push(`exchanged ${bill.Id} ${name}`);
  }
  return found;
}

/** What the seller is owed by the buyer, and what the buyer owes: they differ by the goods that are on their way. */
function readDebts() {
  const open = (books: Books, direction: 'in' | 'out', firm: number) =>
    sumOf(
      openItems(books, direction, dayOf(platform)).filter((one) => one.SettlementId === firm),
      (one) => one.Amount,
    );
  // Goods sent but not yet taken in: the seller already counts them as owed, while the buyer has
  // no purchase bill for them.
  const onTheWay = exchangeBills(platform).filter(
    (one) => one.Kind === 'sales' && one.From === 21 && one.To === 22 && !one.IsReceiveGoods,
  );
  const waiting = sumOf(
    onTheWay.flatMap((one) => one.items),
    (one) => one.DFAmount,
  );
  // If the only open sale is 24500 and still on its way, the seller is owed 24500 and the buyer
  // owes 0 + 24500. After the taking in, the amount moves from the second part to the first.
  return { owed: open(seller, 'in', 22), owes: sumOf([open(buyer, 'out', 21), waiting], (one) => one) };
}

function expectAgreement(step: string): void {
  // Comparing with an empty list, instead of counting, makes a failure print each contradiction
  // together with the step.
  expect(findContradictions(), step).toEqual([]);
  const { owed, owes } = readDebts();
  expect(owed, step).toBe(owes);
}

// The second reset replaces the state from beforeEach by the sample of the given day. Nothing is
// done to it, so a failure here lies in the sample itself.
test.each(['2026-03-18', '2026-07-01'])('the sample of %s contradicts itself nowhere', (day) => {
  platform.reset(day);
  expectAgreement('the first day');
});

// ---- one business, the hard way -------------------------------------------------------------------------------------

async function act(company: string, name: string, json: object, eact = '', host = 'kvrp') {
  // The company's order code is part of the path, qhgm for the seller and qhcc for the buyer, and
  // the record travels as JSON text in a form field.
  const reply = await fetch(`${platform.origin}/${host}/${company}/PageFunRouter.act?act=${name}&eact=${eact}`, {
    method: 'POST',
    headers: { cookie: 'OrvelIdentity=linhe' },
    body: new URLSearchParams({ sn: '1', json: JSON.stringify(json) }),
  });
  // A refusal comes back as an ordinary reply and throws nothing. The caller has to look at
  // status, where 0 is success, or at message.
  return (await reply.json()) as { status: number; message: string; data: Row };
}
/**
 * Customer 22 is the buyer of these tests, which is why a sale with this head also appears as an
 * exchanged bill.
 */
const SALE_HEAD = { CustomerId: 22, ProjectId: 37, CompanyId: 1, TeamId: 1, Seller: 10002, BilledDate: '2026-03-18' };

/** Saves a sale to 青禾仓储: a new one, or the one with the id. */
function saveSale(UnitNumber: number, Id?: number, head: object = {}) {
  // More than 20 pieces leave room for the 2 to 5 that the tests sell, and a lot tied to a sales
  // order is passed over.
  const [lot] = stock(seller).filter((one) => one.UnitNumber > 20 && !one.SellOrderItemId);
  // The weight follows from the pieces: 2 pieces of 2.5 tons make 5 tons, and at 3500 a ton the
  // item comes to 17500.
  const item = { StockId: lot.Id, UnitNumber, Quantity: UnitNumber * lot.UnitWeight, Price: 3500 };
  // For a new sale Id is undefined and JSON.stringify drops it. Members of head win over the usual
  // ones.
  const record = { sellBill: { ...SALE_HEAD, ...head, Id }, itemList: [item] };
  return act('qhgm', 'Sell.SellBill.Submit', record, `Sell.SellBill.${Id ? 'Update' : 'Add'}`);
}
const deleteSale = (Id: number) => act('qhgm', 'Sell.SellBill.Delete', { sellBill: { Id } });

/** The buyer types the code of the text message first, since his company asks for one. */
async function takeIn({ Id }: ExchangeBill): Promise<string> {
  const prove = (json: object) => act('qhcc', 'ReceiveGoods.SendVCode', json);
  const { ENVCode } = (await prove({ Method: 'sendvcode' })).data;
  // The first text in the box has to be the one just sent, since a test may ask for several codes.
  const VCode = /\d{6}/.exec(smsBox(platform).texts[0].text)![0];
  expect((await prove({ Method: 'verify', ENVCode, VCode })).data).toBe('ok');
  return openReceipt(Id);
}

/**
 * Opening the page is itself the act of taking in. Without a verified code it only shows a
 * refusal; the heading of the page is the result in either case.
 */
async function openReceipt(Id: number): Promise<string> {
  const query = encodeURIComponent(JSON.stringify({ Auth: 'linhe', Id }));
  const page = await fetch(`${platform.origin}/kvrp/qhcc/Public/CreateReceiveGoodsBillProxyV2.html?${query}`);
  return /<h1>(.*?)<\/h1>/.exec(await page.text())![1];
}

/** The buyer's manager decides the last request for a payment. */
async function decide(ActionCode: 'agree' | 'reject'): Promise<Row> {
  // The newest process counts, so decide must follow directly after the request it is meant for.
  const WFInsId = workflowProcesses(platform).at(-1)!.Id;
  // The decision is repeated in encoded form: process 12 and "agree" give the Base64 of
  // "12?agree".
  const AddedValue = Buffer.from(`${WFInsId}?${ActionCode}`).toString('base64');
  const record = { SaveCommActionParamters: { WFInsId, ActionCode, AddedValue, ExecOpinion: '' } };
  return (await act('qhcc', 'PublicApp.WF.SaveCommAction', record, '', 'doc')).data;
}

async function upload(company: string, bill: object, fileName: string, source: string): Promise<number> {
  const record = { Namespace: 'Steel.SellBill', AttachmentFolderType: 4, Documents: [{ fileName, source }], ...bill };
  const [Id] = (await act(company, 'Base.ExchangeDocument.UploadToken', record)).data['Token'].IdList;
  // The platform has handed out an id for the file; a single byte is stored under it, as the tests
  // look at the lists and not at the content.
  documentStore(platform).put({ Id }, new Uint8Array([1]));
  return Id;
}

test('what one firm does with a bill, the other reads, and neither undoes what both have in their books', async () => {
  const Id = (await saveSale(2)).data['Id'] as number;
  // Looked up anew on each call, whereas sent is kept as one object. The later expectations on
  // sent therefore need the platform to change that exchanged bill in place.
  const sale = () => salesBills(seller).find((one) => one.Id === Id)!;
  const sent = exchangeBills(platform).at(-1)!;
  /** As each side finds the bill in its lists. */
  const rows = () =>
    [exchangeRows(seller, 'sales', 'From'), exchangeRows(buyer, 'sales', 'To')].map((list) =>
      list.find((one) => one.Id === sent.Id)!,
    );
  // Both lists must show the same states, and after that nothing else in the two sets of books may
  // disagree.
  const expectBoth = (step: string, states: Row) => {
    for (const row of rows()) expect(row, step).toMatchObject(states);
    expectAgreement(step);
  };
  // ReceiverBillId names the purchase that the taking in creates, so this is of use only after
  // that step.
  const bought = () => purchaseBills(buyer).find((one) => one.Id === sent.ReceiverBillId)!;
  const WAITING = { IsExchangeESignature: false, IsInvoice: false, IsReceiveGoods: false, IsPaymentOut: false };
  expectBoth('sold', { ...WAITING, DFUnitNumber: 2, IsReceipt: false, DocCount: 0 });

  // Until the goods have been taken in, the sale may change, but not below what was signed for.
  expect(await saveSale(4, Id, { Seller: 10001, ProjectId: 1 })).toMatchObject({ status: 0 });
  expect(sent).toMatchObject({ SenderUser: 10001, ProjectName: findProject(1)!.text });
  expectBoth('changed', { ...WAITING, DFUnitNumber: 4, DFAmount: sale().items[0].Amount });
  const sign = (ReceiptUnitNumber: number) =>
    act('qhgm', 'Sell.SellBill.Receipt', {
      sellBill: { Id, ReceiptDate: '2026-03-18' },
      itemList: [{ SellBillItemId: sale().items[0].SellBillItemId, ReceiptUnitNumber }],
    });
  // The sale has 4 pieces by now, so a signature for 5 is refused, and the next check finds the
  // date of receipt still empty.
  expect((await sign(5)).message).toBe('签收件数不能大于开单件数');
  expectBoth('not delivered', { ...WAITING, ReceiptDate: null });
  await sign(3);
  // With 3 of 4 pieces signed for, neither a sale of 2 nor its removal is possible.
  for (const refused of [await saveSale(2, Id), await deleteSale(Id)]) {
    expect(refused.message).toContain('已签收3件');
  }
  expectBoth('delivered in part', { ...WAITING, DFUnitNumber: 4, ReceiptDate: '2026-03-18' });

  const contract = { BillId: sent.Id, PrintType: 4, html: '&lt;h1&gt;合同', Documents: [{ FileName: '合同.pdf' }] };
  await act('qhcc', 'Print.Document.UploadPrint', contract);
  // What the contract names stays, and the rest may change.
  for (const refused of [await saveSale(5, Id), await deleteSale(Id)]) expect(refused.message).toContain('单据已签约');
  // The same 4 pieces pass. As no head is given, the seller goes back to 10002 and the project to
  // 37, which the contract does not prevent.
  expect(await saveSale(4, Id)).toMatchObject({ status: 0 });
  expectBoth('signed', { ...WAITING, IsExchangeESignature: true, DocCount: 1 });

  const before = sumOf(stock(buyer), (one) => one.UnitNumber);
  // Tried without a code first; the page must refuse before takeIn proves one.
  expect(await openReceipt(sent.Id)).toBe('请先验证短信验证码');
  expect(await takeIn(sent)).toBe('收料单已创建');
  // Stock grows by the 4 pieces billed, although 3 are signed for; the purchase keeps that 3
  // beside its 4.
  expect(sumOf(stock(buyer), (one) => one.UnitNumber)).toBe(before + 4);
  expect(bought().items).toMatchObject([{ UnitNumber: 4, ReceiptUnitNumber: 3 }]);
  expect(filesAt(buyer, ownBill('Steel.PurchaseBill', bought().Id))).toMatchObject([{ FileName: '合同.pdf' }]);
  expectBoth('taken in', { IsReceiveGoods: true, IsPaymentOut: false });
  for (const refused of [await saveSale(2, Id), await deleteSale(Id)]) expect(refused.message).toContain('对方已收料');
  // A signature on the seller's side still goes through after the taking in, and has to reach the
  // purchase of the buyer.
  await sign(4);
  expect(bought().items[0].ReceiptUnitNumber).toBe(4);
  expectBoth('delivered in full', { DFUnitNumber: 4 });

  // Either side adds papers, and deletes its own alone.
  const received = { BillId: sent.Id, ReceiverType: 0 };
  // Source '1' makes the file a signed receipt, so it raises the count to 2 beside the contract
  // and also marks the seller's own bill.
  const receipt = await upload('qhcc', received, '签收单.jpg', '1');
  expectBoth('receipt added', { IsReceipt: true, DocCount: 2 });
  expect(sale().IsAttachmentReceipt).toBe(1);
  // Each side names the bill in its own way, the seller by the sale and the buyer by the exchanged
  // bill, but both aim at the same file.
  const drop = (company: string, bill: object) =>
    act(company, 'Sell.ExchangeDocument.DelDocument', { ...bill, IdList: [receipt] });
  expect((await drop('qhgm', { BillId: Id })).message).toBe('对方上传的文件不能删除');
  expect(await drop('qhcc', { ExchangeBillId: sent.Id })).toMatchObject({ status: 0 });
  expectBoth('receipt deleted', { IsReceipt: false, DocCount: 1 });

  for (const InvoiceNumber of ['FP-1', 'FP-2', '']) {
    await act('qhgm', 'Exchange.SellBill.EditInvoicenumber', { ExchageBillIds: [sent.Id], InvoiceNumber });
    expectBoth('invoice', { ExchangeInvoiceNumber: InvoiceNumber, IsInvoice: InvoiceNumber !== '' });
  }

  // A refused payment moves nothing, and can be asked for again.
  expect(await decide('reject')).toMatchObject({ success: true });
  expectBoth('payment refused', { IsPaymentOut: false });
  // After the refusal, opening the receipt again renews the request. With that request running,
  // the next attempt only says that the goods are taken in, so no second request arises.
  expect(await takeIn(sent)).toContain('付款申请已重新提交');
  expect(await takeIn(sent)).toBe('该单据已收料');
  expect(await decide('agree')).toMatchObject({ success: true });
  expectBoth('paid', { IsPaymentOut: true });
  for (const refused of [await saveSale(2, Id), await deleteSale(Id)]) expect(refused.message).toContain('单据已付款');
  expectAgreement('the end');
});

test('a sale that is deleted in time leaves nothing behind, and an impossible payment is no success', async () => {
  const pieces = () => sumOf(stock(seller), (one) => one.UnitNumber);
  // Pieces in stock and the number of exchanged bills: the deletion has to bring both back.
  const before = [pieces(), exchangeBills(platform).length];
  const Id = (await saveSale(2)).data['Id'] as number;
  expect(await deleteSale(Id)).toMatchObject({ status: 0 });
  expect([pieces(), exchangeBills(platform).length]).toEqual(before);
  expectAgreement('deleted');

  await saveSale(2);
  const sent = exchangeBills(platform).at(-1)!;
  await takeIn(sent);
  // Pays the purchase past the running request. Agreeing afterwards must fail, leave the process
  // running and add no second payment, which the rule on paying once would report.
  payPurchase(buyer, sent.ReceiverBillId!);
  expect(await decide('agree')).toMatchObject({ success: false, message: expect.stringContaining('已付款') });
  expect(workflowProcesses(platform).at(-1)!.state).toBe('running');
  expectAgreement('paid elsewhere');
});

test('a direct sale keeps how many bars a bundle has, and what its steel weighs', async () => {
  const bars = async (UnitCount: number, Id?: number) => {
    const steel = { SpecificationsId: 1, MaterialId: 1, Origin: 1, Length: '9m' };
    const item = { ...steel, UnitCount, UnitNumber: 2, Quantity: 5, Price: 3500 };
    // Direct sales call the first saving "Insert", while sales from stock call it "Add".
    const step = `Sell.SellBillDirect.${Id ? 'Update' : 'Insert'}`;
    const record = { sellBill: { ...SALE_HEAD, Id }, itemList: [item] };
    const saved = (await act('qhgm', 'Sell.SellBillDirect.Submit', record, step)).data['Id'];
    const [kept] = salesBills(seller).find((one) => one.Id === saved)!.items;
    expect(kept.UnitCount).toBe(UnitCount);
    // No unit weight is sent, so a value above zero shows that the platform has worked one out.
    expect(kept.UnitWeight).toBeGreaterThan(0);
    return saved as number;
  };
  // The inner call runs first and creates the sale with 120 bars; the outer one changes the same
  // sale to 180.
  await bars(180, await bars(120));
});

test('goods without pieces wait for their signature, are signed for by weight, and go on the lorry', async () => {
  const steel = {
    SpecificationsId: 1,
    MaterialId: 1,
    Origin: 1,
    Length: '9m',
    UnitNumber: 0,
    Quantity: 5,
    Price: 3500,
  };
  const record = { sellBill: SALE_HEAD, itemList: [steel] };
  const Id = (await act('qhgm', 'Sell.SellBillDirect.Submit', record, 'Sell.SellBillDirect.Insert')).data['Id'];
  const sent = exchangeBills(platform).at(-1)!;
  const state = () => salesRows(seller).find((one) => one.Id === Id)!.ReceiptQuantityStare;
  // The state is 1 while the signature is awaited and 3 once the full 5 tons are signed for,
  // though the number of pieces is 0 throughout.
  expect(state()).toBe(1);
  const [{ SellBillItemId }] = salesBills(seller).find((one) => one.Id === Id)!.items;
  const signed = { SellBillItemId, ReceiptUnitNumber: 0, ReceiptQuantity: 5 };
  await act('qhgm', 'Sell.SellBill.Receipt', { sellBill: { Id, ReceiptDate: '2026-03-18' }, itemList: [signed] });
  expect(state()).toBe(3);
  // 4 tons are less than the 5 signed for, so the change is refused just as the deletion is.
  const less = { sellBill: { ...SALE_HEAD, Id }, itemList: [{ ...steel, SellBillItemId, Quantity: 4 }] };
  for (const refused of [
    await act('qhgm', 'Sell.SellBillDirect.Delete', { sellBill: { Id } }),
    await act('qhgm', 'Sell.SellBillDirect.Submit', less, 'Sell.SellBillDirect.Update'),
  ]) {
    expect(refused.message).toContain('已签收5吨');
  }
  await takeIn(sent);
  expectAgreement('taken in');

  const bought = purchaseBills(buyer).find((one) => one.Id === sent.ReceiverBillId)!;
  const ship = (Quantity: string) => {
    const item = { BillItemId: bought.items[0].PurchaseBillItemId, UnitNumber: 0, Quantity, VehicleNumber: '样A00001' };
    const Order = { BillId: bought.Id, BilledDate: '2026-03-18', ShippingDate: '2026-03-18' };
    return act('qhcc', 'Exchange.Logistics.Add', { OrderItems: [item], Order });
  };
  expect(await ship('3.000')).toMatchObject({ status: 0 });
  expect(logisticsOrders(buyer).at(-1)!.items).toMatchObject([{ UnitNumber: 0, Quantity: 3 }]);
  // 5 tons were bought and 3 are on the first order, so 2 remain and another 3 do not fit.
  expect((await ship('3.000')).message).toBe('剩余数量不足');
});

test('a payment to a firm elsewhere is made once everybody has agreed to it', () => {
  const [process] = workflowProcesses(platform);
  const run = new ProcessRun(platform, process);
  // Prepared for the steps that want somebody chosen: the first candidate is named. Other steps
  // get no executors.
  const answers = process.steps.map(({ Id, asks }) => ({
    stepId: Id,
    isActive: false,
    executors: typeof asks === 'object' ? asks.among.slice(0, 1) : undefined,
  }));
  const paid = () => payments(seller).filter((one) => one.BillId === process.paysFor && one.Kind === 'out');
  // Each turn lets the first person who has not yet answered agree, until no step is current. The
  // payment must be absent before each agreement and present once after the last.
  while (currentStep(process)) {
    expect(paid()).toEqual([]);
    run.agree(currentStep(process)!.executors.find((one) => !one.time)!.userId, '', answers);
  }
  expect(paid()).toHaveLength(1);
  // The process carries the amount in its name, with separators and two decimals: 24500 is looked
  // for as "24,500.00".
  expect(process.Name).toContain(paid()[0].Amount.toLocaleString('en-US', { minimumFractionDigits: 2 }));
  expectAgreement('paid');
});
