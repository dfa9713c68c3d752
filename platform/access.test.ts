/*
 * Checks who may do what on the sample platform, by sending real HTTP requests to every act, view
 * and guarded address that the platform itself lists. Each request is first sent by people who
 * must be refused, then by the manager, who must be answered. The tables of records say what to
 * send, and their entries are functions, because they make or look up bills in a world that begin
 * resets before each test. Where a refusal must leave no trace, the world is read as one text
 * before and after. Records must therefore be built before the first reading.
 */
import { afterAll, beforeEach, expect, test } from 'vitest';
import { KEY_HOLDERS } from './access';
import { accounts } from './account/account-book';
import { userTicket } from './account/login';
import { smsBox } from './account/sms';
import { documentStore } from './documents/document-store';
import type { Row } from './erp/query';
import { createPlatform } from './server';
import { signIn } from './service';
import { addFile, type FilePlace, filesAt, LIBRARY, ownBill } from './world/bill-files';
import type { Account } from './world/accounts';
import { buy, sell, ship, takeOrder } from './world/deals';
import { tonsOf } from './world/figures';
import { exchangeBills, exchangedBills, sendSale } from './world/exchange-bills';
import { fleetOrders } from './world/fleet-orders';
import { currentStep, formerSteps, type Process, ProcessRun, turnOf } from './world/processes';
import { oldProcesses, workflowProcesses } from './world/process-history';
import { EVERYONE } from './world/rights';
import { DIRECT_SALE, type SalesBill, STOCK_SALE } from './world/sales-bills';
import { stock } from './world/stock';
import { booksOf, readAll } from './world/table';

/**
 * One server serves all the tests, with its day fixed so that dates in the sample data don't move
 * with the clock.
 */
const platform = await createPlatform({ today: '2026-03-18' });
afterAll(() => platform.close());

/**
 * Has to stay the same day as the platform's today.
 */
const DAY = '2026-03-18';
/**
 * Taken once and used after each reset too, so it relies on reset leaving these books usable.
 */
const own = booksOf(platform, 1001);
const MANAGER = 10_001;

/** Who asks 青禾钢贸, by his user code: a stranger has none, and nobody belongs to no company. */
const MEMBERSHIPS: Record<string, Account['companies']> = {
  nobody: [{ id: 398, role: 'newcomer' }],
  neighbour: [{ id: 1002, role: 'manager' }],
  colleague: [{ id: 1001, role: 'newcomer' }],
};
/**
 * The colleague isn't among them: he belongs to the company, and may do what is open to EVERYONE
 * there.
 */
const OUTSIDERS = ['stranger', 'nobody', 'neighbour'];

function begin(): void {
  // Reset comes first, since the sign-ins and accounts that follow belong to the new world. The
  // stranger is given no sign-in, so his cookie names a session that nobody opened.
  platform.reset();
  signIn(platform, 'manager', MANAGER);
  for (const [name, companies] of Object.entries(MEMBERSHIPS)) {
    const person = { LoginName: name, TrueName: name, HandPhone: name, password: name };
    // Object.assign writes into the registered account itself, so these memberships replace any
    // that the registration gave it.
    const account = Object.assign(accounts(platform).register(person, ''), { companies });
    signIn(platform, name, account.UserUnid);
  }
  // They are filled by the first who asks.
  workflowProcesses(platform);
  // Were the approvals filled during a test, a mere read could look like a change between two
  // readings of the world.
  oldProcesses(platform);
}
beforeEach(begin);

/** Everything that somebody could have changed. */
const readWorld = () => readAll(platform) + JSON.stringify([smsBox(platform).texts, accounts(platform)]);

/**
 * Redirects aren't followed, or a refusal that sends the user to a login page would end as that
 * page's 200. The headers come after init, so the cookie of the person always stands.
 */
async function ask(person: string, path: string, init: RequestInit = {}) {
  const reply = await fetch(platform.origin + path, {
    redirect: 'manual',
    ...init,
    headers: { cookie: `OrvelIdentity=${person}` },
  });
  return { status: reply.status, text: await reply.text() };
}

/**
 * The dispatch host has no company in its path: Base.Driver.Delete on kvrp goes to
 * /kvrp/qhgm/PageFunRouter.act, an act of dispatch to /dispatch/PageFunRouter.act. The name goes
 * in unencoded on purpose of its use here: one such as Sell.SellBill.Submit&eact=Sell.SellBill.Add
 * carries a second parameter with it.
 */
const run = (person: string, host: string, name: string, json: unknown, company = 'qhgm') =>
  ask(person, `/${host}${host === 'dispatch' ? '' : `/${company}`}/PageFunRouter.act?act=${name}`, {
    method: 'POST',
    body: new URLSearchParams({ sn: '1', json: JSON.stringify(json) }),
  });

// ---- what the manager may do with the trade ERP and the other services ----------------------------------------------

const HEAD = { CustomerId: 101, ProjectId: 1, CompanyId: 1, TeamId: 1, Seller: MANAGER, BilledDate: DAY };
const STEEL = { ProductNameId: 1, SpecificationsId: 1, MaterialId: 1, Origin: 1, Length: '9m', UnitWeight: 2.5 };

function stockItem(UnitNumber = 4) {
  // Looks for stock anew at each call: more than 20 pieces, and not held by an order. The quantity
  // is worked out from the weight of the line found, so that it agrees with the number of pieces.
  // Without such a line the destructuring throws.
  const { Id, UnitWeight } = stock(own).find((one) => one.UnitNumber > 20 && !one.SellOrderItemId)!;
  return { StockId: Id, UnitNumber, Quantity: tonsOf(UnitNumber, UnitWeight), Price: 3500 };
}
/**
 * 4 pieces at a UnitWeight of 2.5 make the Quantity of 10; change one and the others have to
 * follow.
 */
const directItem = { ...STEEL, UnitNumber: 4, Quantity: 10, Price: 3500 };

/** A fresh sale with which everything can still be done. */
function newSale(SubType: SalesBill['SubType'] = STOCK_SALE): SalesBill {
  // The line must suit the kind of sale: a stock sale names a line of the stock, a direct one
  // describes the steel itself.
  const sale = sell(own, { ...HEAD, SubType, items: [SubType === STOCK_SALE ? stockItem() : directItem] });
  sendSale(own, sale);
  return sale;
}
const newPurchase = () =>
  buy(own, { BilledDate: DAY, SupplierId: 201, CompanyId: 1, Buyer: MANAGER, Type: 1, items: [directItem] });
/**
 * An order keeps Origin as text, where STEEL has a number and the request built by orderOf a list
 * of texts.
 */
const newOrder = () => takeOrder(own, { ...HEAD, SellDate: DAY, items: [{ ...directItem, Origin: '1' }] });
function newTransport() {
  // A transport carries lines of a bill, so a purchase is made first and its line id handed on.
  const { Id, items } = newPurchase();
  return ship(own, { BillId: Id, items: [{ BillItemId: items[0].PurchaseBillItemId, UnitNumber: 4 }] });
}
/**
 * The latest exchange bill that came in to the company. A test that makes none relies on the
 * sample data having one.
 */
const received = (kind: 'sales' | 'purchase') => exchangedBills(own, kind, 'To').at(-1)!;

/**
 * Without a bill both ids are undefined and JSON.stringify drops them, so the request reads as a
 * new sale. With one it names the bill and its first line, and reads as a change.
 */
const saleOf = (bill?: SalesBill, item: object = stockItem()) => ({
  sellBill: { ...HEAD, Id: bill?.Id },
  itemList: [{ ...item, SellBillItemId: bill?.items[0].SellBillItemId }],
});
/**
 * As with saleOf, a missing Id makes a new order. The line is sent as an inserted row in either
 * case.
 */
const orderOf = (Id?: number) => ({
  Order: { ...HEAD, SellDate: DAY, PlanDate: DAY, Id, insertedrows: [{ ...directItem, Origin: ['1'] }] },
});

/** A bill that has a file, as requests name it. */
function filed(place: FilePlace = ownBill('Steel.SellBill', newSale().Id)) {
  // The file is added first and its id then read back as the last one at that place.
  addFile(own, place, { FileName: '磅单.jpg', Source: '3', Sample: 'weighing-slip.jpg' });
  const { BillId, Namespace } = place;
  return { BillId, Namespace, ReceiverType: place.Side, IdList: [filesAt(own, place).at(-1)!.Id] };
}
/** The same with a file that is uploaded, and not yet filed. */
function uploaded(place = ownBill('Steel.SellBill', newSale().Id)) {
  const { BillId, Namespace, Side: ReceiverType } = place;
  // The store is told which file to expect and answers with its id; put then delivers a single
  // byte under it. Nothing ties the file to the bill yet, which is left to the Forward act.
  const { IdList } = documentStore(platform).expect(own, place, [{ FileName: '磅单.jpg', Source: '3' }], true);
  documentStore(platform).put({ Id: IdList[0] }, new Uint8Array([1]));
  return { BillId, Namespace, ReceiverType, IdList };
}
/**
 * A function, so that the fleet order is looked up after the reset and not when the module loads.
 */
const carried = (): FilePlace => ({
  ...ownBill('Steel.LogisticsOrder', fleetOrders(own)[0].Id),
  Host: 'fvnt',
  Side: 0,
});
const Documents = [{ fileName: '照片.jpg', FileName: '照片.jpg', source: '9' }];

/** Approvals that wait for the manager, a different one for each of his acts, with the key of what he does. */
function waiting(ActionCode: string) {
  // The place in the list picks the approval: comment takes the manager's first waiting one, back
  // the second, transfer the third, assist the fourth. So no act uses up the approval of another.
  // AddedValue is the base64 of the id and the code; for process 12 and back that is the text
  // 12?back. A code missing from the list gives -1 and fails at process.Id.
  const place = ['comment', 'back', 'transfer', 'assist'].indexOf(ActionCode);
  const process = workflowProcesses(platform).filter((one) => turnOf(one, MANAGER))[place];
  const AddedValue = Buffer.from(`${process.Id}?${ActionCode}`).toString('base64');
  return { WFInsId: process.Id, ActionCode, AddedValue, ExecOpinion: '请核对' };
}
/**
 * Writes an opinion of the manager's own and returns its id, as there must be one before it can be
 * deleted.
 */
const commented = (process: Process) => new ProcessRun(platform, process).comment(MANAGER, 'comment', '已核对').Id;

/** What changes something, each with a record that the manager can send. */
const CHANGES: Record<string, Record<string, () => object>> = {
  kvrp: {
    'Base.ExchangeDocument.Forward': () => uploaded(),
    'Base.ExchangeDocument.DelDocument': () => filed(),
    'Sell.ExchangeDocument.DelDocument': () => filed(),
    'Print.Document.UploadPrint': () => ({ BillId: received('sales').Id, PrintType: 4, html: '合同', Documents }),

    'Exchange.SellBill.EditInvoicenumber': () => ({ ExchageBillIds: [received('sales').Id], InvoiceNumber: 'FP-9' }),
    'Exchange.PurchaseBill.EditInvoicenumber': () => ({
      ExchageBillIds: [received('purchase').Id],
      InvoiceNumber: 'FP-9',
    }),
    'Exchange.SellBill.EditVehicleNumber': () => reported(received('sales')),
    'Exchange.PurchaseBill.EditVehicleNumber': () => reported(received('purchase')),
    'PurchaseBill.EditVehicleNumber': () => {
      // The vehicle number is set on a line, so a bill is made for this act alone and the id of
      // its line sent along.
      const { Id, items } = newPurchase();
      return { BillIds: [Id], BillItems: [{ Id: items[0].PurchaseBillItemId, VehicleNumber: '样A00001' }] };
    },
    'SellBill.EditVehicleNumber': () => {
      const { Id, items } = newSale();
      return { BillIds: [Id], BillItems: [{ Id: items[0].SellBillItemId, VehicleNumber: '样A00001' }] };
    },
    'Base.Sell.SaveVehicleNumbers': () => {
      const { Id, items } = newSale();
      const car = { Id: items[0].SellBillItemId, VehicleNumber: '样A00001' };
      return { BillId: Id, RegVehicleVesselNumberItemObjs: [car] };
    },
    'Sell.SellBill.Send.Message': () => ({ Contact: '15400000501', VehicleNo: '样A00001', MessageValue: '请提货' }),
    'ReceiveGoods.SendVCode': () => ({ Method: 'sendvcode', SMSAdditionalInfo: '2件' }),

    'Sell.SellBill.Submit&eact=Sell.SellBill.Add': () => saleOf(),
    'Sell.SellBill.Submit&eact=Sell.SellBill.Update': () => saleOf(newSale(), stockItem(5)),
    'Sell.SellBill.Delete': () => ({ sellBill: { Id: newSale().Id } }),
    'Sell.SellBillUnSubmit.Delete': () => ({ sellBill: { Id: newSale().Id } }),
    'Sell.SellBillDirect.Submit&eact=Sell.SellBillDirect.Insert': () => saleOf(undefined, directItem),
    'Sell.SellBillDirect.Submit&eact=Sell.SellBillDirect.Update': () =>
      saleOf(newSale(DIRECT_SALE), { ...directItem, UnitNumber: 5 }),
    'Sell.SellBillDirect.Delete': () => ({ sellBill: { Id: newSale(DIRECT_SALE).Id } }),
    'Sell.SellBillDirectUnSubmit.Delete': () => ({ sellBill: { Id: newSale(DIRECT_SALE).Id } }),
    'Sell.SellBill.Receipt': () => {
      const { Id, items } = newSale();
      // Says that one piece of four was lost on the way: 4 at 2.5 left as 10, and 3 arrived as
      // 7.5.
      const signed = { ReceiptUnitNumber: 3, ReceiptQuantity: 7.5, CheckOutUnitNumber: 4, CheckOutQuantity: 10 };
      const itemList = [{ SellBillItemId: items[0].SellBillItemId, ...signed }];
      return { sellBill: { Id, ReceiptDate: DAY }, itemList };
    },
    'Sell.SellOrder.Insert': () => orderOf(),
    'Sell.SellOrder.Submit&eact=Sell.SellOrder.Insert': () => orderOf(),
    'Sell.SellOrder.Edit': () => orderOf(newOrder().Id),
    'Sell.SellOrder.Submit&eact=Sell.SellOrder.Edit': () => orderOf(newOrder().Id),
    'Sell.SellOrder.Delete': () => ({ Order: { Id: newOrder().Id } }),

    'Exchange.Logistics.Add': () => {
      const { Id, items } = newPurchase();
      // Sends off 2 of the 4 pieces bought, and 2 at 2.5 make 5.
      const item = { BillItemId: items[0].PurchaseBillItemId, UnitNumber: 2, Quantity: 5, VehicleNumber: '样A00001' };
      return { Order: { BillId: Id, BilledDate: DAY, ShippingDate: DAY }, OrderItems: [item] };
    },
    'Exchange.Logistics.EditReceiptQuantity': () => {
      const { Id, items } = newTransport();
      const signed = { ReceiptUnitNumber: 3, ReceiptQuantity: 7.5, CheckOutUnitNumber: 4, CheckOutQuantity: 10 };
      return { Order: { Id, SignDate: DAY }, OrderItems: [{ Id: items[0].ItemId, ...signed }] };
    },
    'Exchange.Logistics.EditVehicleVesselNumber': () => {
      const { Id, items } = newTransport();
      return { Order: { Id }, OrderItems: [{ Id: items[0].ItemId, VehicleNumber: '样A00001' }] };
    },
    'Base.Driver.Insert': () => ({ VehicleNumber: '样Z00001' }),
    'Base.Driver.Update': () => ({ Id: 1, VehicleNumber: '样Z00001' }),
    'Base.Driver.Delete': () => ({ Id: 1 }),
  },
  fvnt: {
    'Base.ExchangeDocument.Forward': () => uploaded(carried()),
    'Base.ExchangeDocument.DelDocument': () => filed(carried()),
    'Fleet.Logistics.FleetOrder.UpdateBillCenterDate': () => {
      // Signs for as many pieces as the line holds, so that only the weight is a free figure.
      const { Id, UnitNumber } = fleetOrders(own).at(-1)!.items[0];
      return { Items: [{ Id, ReceiptUnitNumber: UnitNumber, ReceiptQuantity: 1.234 }] };
    },
    'Fleet.Logistics.FleetOrder.UpdateBillCenterVehicleVessel': () => {
      const { Id, items } = fleetOrders(own).at(-1)!;
      return { fleetOrder: { Id, Responsible: '司机甲' }, Items: [{ Id: items[0].Id, VehicleVesselNumber: '样Z1' }] };
    },
    'Fleet.Base.Transport.Add': () => ({ transport: { TransportNumber: '样Z00002' } }),
    'Fleet.Base.Transport.Update': () => ({ transport: { Id: 1, TransportNumber: '样Z00001' } }),
    'Fleet.Base.Transport.Delete': () => ({ transport: { Id: 1 } }),
    'Fleet.Base.Driver.Add': () => ({ driver: { Name: '司机丙' } }),
    'Fleet.Base.Driver.Update': () => ({ driver: { Id: 1, Name: '司机丙' } }),
    'Fleet.Base.Driver.Delete': () => ({ driver: { Id: 1 } }),
  },
  doc: {
    'PublicApp.WF.SaveCommAction': () => ({ SaveCommActionParamters: waiting('comment') }),
    'PublicApp.WF.SaveBack': () => {
      // Going back needs a step to go back to, so its id replaces the AddedValue that waiting
      // made. The approval must have a former step, or step.Id throws.
      const record = waiting('back');
      const [step] = formerSteps(workflowProcesses(platform).find((one) => one.Id === record.WFInsId)!);
      return { SaveBackParameters: { ...record, AddedValue: `back:${step.Id}` } };
    },
    'PublicApp.WF.SaveTransfer': () => ({
      SaveTransferParameters: { ...waiting('transfer'), TransferToUser: { ExcutorUNID: 10_003 } },
    }),
    'PublicApp.WF.SaveDiscuss': () => ({ Request: { ...waiting('assist'), DiscussUsers: [{ ExecutorId: 10_003 }] } }),
    'PublicApp.Comment.Delete': () => ({ INS_NodeTLActionExecId: commented(workflowProcesses(platform)[0]) }),
  },
};

/** What only reads or asks for an upload, where an empty record isn't enough. */
const READS: Record<string, () => object> = {
  'kvrp Base.Enum.List': () => ({ Category: 'BitText' }),
  'kvrp3 Base.Enum.List': () => ({ Category: 'BitText' }),
  'fvnt Base.Enum.List': () => ({ Category: 'BitText' }),
  'kvrp Base.ExchangeDocument.UploadToken': () => ({ ...filed(), Documents }),
  'fvnt Base.ExchangeDocument.UploadToken': () => ({ ...filed(carried()), Documents }),
  'doc Document.File.GetUploadToken': () => ({ Path: '/流程文件夹', Documents }),
  'kvrp Sell.ExchangeDocument.UploadToken': () => {
    const { BillId } = filed();
    return { BillId, ParentId: 700_000 + BillId * 2, Documents };
  },
  'kvrp Base.ExchangeDocument.DownloadToken': () => filed(),
  'kvrp Sell.ExchangeDocument.DownloadToken': () => filed(),
  'kvrp Sell.ExchangeDocument.ListDocument': () => filed(),
  'fvnt Base.ExchangeDocument.DownloadToken': () => filed(carried()),
  'kvrp Message.Default': () => ({ Id: newSale().Id, Type: 1 }),
  'doc Document.File.GetDownloadToken': () => filed({ ...ownBill('Doc.FormInstance', 7), Host: 'doc' }),
  'doc BillCenterDocument.File.DownLoadToken': () => filed({ ...ownBill('Steel.SellBill', 7), Host: 'doc' }),
  'doc PublicApp.Process.InstanceDetail.Select': () => detailOf(workflowProcesses(platform)[0]),
  'kvrp3 Base.Document.List': () => ({ Bills: [{ Id: 7, Namespace: 'Steel.SellBill' }] }),
  'kvrp3 Base.Document.Download': () => {
    // The same facts that filed returns, but with the bill nested and its number called Id, as
    // this act is asked.
    const { BillId: Id, Namespace, IdList } = filed({ ...ownBill('Steel.SellBill', 7), Host: 'kvrp3' });
    return { Bill: { Id, Namespace }, IdList };
  },
};

/**
 * Approvals are asked for by a condition on WFInsId, not by a plain id. The tables above use this
 * and reported before their declaration, which works because the entries run only within a test.
 */
const detailOf = ({ Id }: Process) => ({ BusObjs: [{ BusObjParameters: [{ LExp: 'WFInsId', RExp: Id }] }] });
const reported = ({ Id, items }: ReturnType<typeof received>) => ({
  ExchageBillIds: [Id],
  ExchageBillItems: [{ Id: items[0].ItemId, VehicleNumber: '样A00001' }],
});

/** Reads a view with an act that is open to at least as many. */
const readOf = (host: string, view: string, right: string) => ({
  act: platform.acts.find((one) => one.host === host && one.kind === 'query' && [EVERYONE, right].includes(one.right))!
    .name,
  json: {
    BusObjs: [{ BusObjName: view }],
    Wheres: { SubSqlWhere: host === 'dispatch' ? [{ LExp: 'TenantId', RExp: 1001 }] : [] },
    psize: 1,
  },
});

/**
 * Acts of kind query are left out, as they are the means by which readOf reads a view. It picks
 * one open to EVERYONE or bound to the view's own right, so that whoever may read the view may use
 * the act.
 */
const acts = platform.acts.filter((one) => one.kind !== 'query');
/**
 * Decides which test takes an act. One that isn't in CHANGES counts as a read and is sent an empty
 * record unless READS has one for it, so a new act that changes something belongs in CHANGES.
 */
const isChange = ({ host, name }: (typeof acts)[number]) => name in (CHANGES[host] ?? {});

/** Nobody but the manager gets anything but a refusal. */
async function expectRefusals({ host, right }: (typeof acts)[number], act: string, json: object): Promise<void> {
  // An act open to EVERYONE is open to the colleague too, so he is expected to be refused only
  // where a narrower right is asked.
  for (const person of right === EVERYONE ? OUTSIDERS : [...OUTSIDERS, 'colleague']) {
    // The stranger is told to log in, the others that they lack the right. Both come with status
    // 200, so the text alone tells a refusal.
    const text = person === 'stranger' ? '登录已超时请重新登录' : '未授权访问';
    expect(await run(person, host, act, json), `${person} ${act}`).toEqual({ status: 200, text });
  }
}

test('acts change nothing for those who may not, and do their work for those who may', async () => {
  // Building the records makes bills, files and opinions, so it has to be done before the world is
  // first read.
  const changes = acts.filter(isChange).map((act) => ({ act, json: CHANGES[act.host][act.name]() }));
  const before = readWorld();
  for (const { act, json } of changes) await expectRefusals(act, act.name, json);
  // Compares outside of expect, so that a failure prints this short message and not two whole
  // worlds.
  expect(readWorld() === before, 'nothing has changed').toBe(true);

  // The very records that were refused must now succeed, which shows that the person was the
  // reason and not a faulty record.
  for (const { act, json } of changes) {
    const { text } = await run('manager', act.host, act.name, json);
    expect(text, act.name).toContain('"status":0');
    // An answer can have status 0 and still report a failure inside, so both are looked at.
    expect(text, act.name).not.toContain('"success":false');
  }
});

/** The record with each of its figures as nobody can mean it, and each of its lines empty or missing. */
function* spoil(value: object): Generator<[where: string, record: object]> {
  // Each record yielded has a single fault, and the label tells where. From UnitNumber 4 and Price
  // 3500 come seven: four for the number, as 1.5 is added there, and three for the price.
  for (const [key, member] of Object.entries(value)) {
    // The type is asked for as well as the name, since VehicleNumber and InvoiceNumber end alike
    // but hold text.
    const isFigure = /(Number|Quantity|Price)$/.test(key) && typeof member === 'number';
    // Half a piece is wrong, half a ton or a fraction of a price isn't, so 1.5 goes only to names
    // ending in Number.
    const wrong = isFigure ? ['abc', -5, 1e300, ...(/Number$/.test(key) ? [1.5] : [])] : [];
    // Only lists of objects get an empty or missing line; a list of ids is left as it is.
    if (Array.isArray(value) && typeof member === 'object') wrong.push(null!, {} as never);
    const changes = [...wrong.map((one): [string, unknown] => [JSON.stringify(one), one])];
    // Goes down into lists and nested objects. Each level puts its key before the label, so a
    // weight deep in a sale reads as itemList 0 Quantity -5.
    if (typeof member === 'object' && member !== null) changes.push(...spoil(member));
    for (const [where, changed] of changes) {
      // Copies this level before changing it, so the value passed in and the other records stay
      // whole.
      const copy: Row = Array.isArray(value) ? [...value] : { ...value };
      copy[key] = changed;
      yield [`${key} ${where}`, copy];
    }
  }
}

test('a figure or line that nobody can mean is refused, and changes nothing', async () => {
  // Spoiled before the world is read, because the records they start from make real bills.
  const records = acts
    // A line without its number isn't one of the older report screen's, which changes nothing then.
    .filter((one) => isChange(one) && one.name !== 'Base.Sell.SaveVehicleNumbers')
    .flatMap(({ host, name }) => [...spoil(CHANGES[host][name]())].map((one) => [host, name, ...one] as const));
  // With no records the loop below would pass without asking anything, so this fails if spoil
  // stops finding figures.
  expect(records.length).toBeGreaterThan(100);
  const before = readWorld();
  for (const [host, name, where, json] of records) {
    // The manager sends them, who has the rights, so a refusal can only be about the record.
    const { text } = await run('manager', host, name, json);
    expect(text, `${name} ${where}`).toMatch(/"status":1|"success":false/);
  }
  expect(readWorld() === before, 'nothing has changed').toBe(true);
});

test('every other act and every view is read by those who may, and by nobody else', async () => {
  for (const act of acts.filter((one) => !isChange(one))) {
    const { host, name, right, kind } = act;
    // A view is read through a query act, anything else by its own name. Where READS has no entry,
    // Object called without an argument gives the empty record.
    const asked =
      kind === 'view' ? readOf(host, name, right) : { act: name, json: (READS[`${host} ${name}`] ?? Object)() };
    await expectRefusals(act, asked.act, asked.json);
    const { text } = await run('manager', host, asked.act, asked.json);
    expect(text, name).toContain('"status":0');
  }
});

// ---- pages and handlers ---------------------------------------------------------------------------------------------

const post = (values: Record<string, unknown>): RequestInit => ({
  method: 'POST',
  body: new URLSearchParams(Object.entries(values).map(([name, value]) => [name, String(value)])),
});
/**
 * Gives 0 where no account bears the name, as with the stranger, so that the request can still be
 * written.
 */
const idOf = (person: string) => accounts(platform).named(person)[0]?.UserUnid ?? 0;
/**
 * Looked up at each call, since the approval must still be waiting for the manager in the world of
 * the moment.
 */
const oldProcess = () => oldProcesses(platform).find((one) => turnOf(one, MANAGER))!;
/**
 * The whole query is one encoded JSON text without a parameter name.
 */
const goodsPage = (Auth: string, Id: number) => `?${encodeURIComponent(JSON.stringify({ Auth, Id }))}`;

/**
 * The query is put straight after the path, so it may begin with further path segments, as the
 * print contract does.
 */
type Request = readonly [query: string, init?: RequestInit];

/** How each address that isn't open to everybody is asked. */
const REQUESTS: Record<string, (person: string) => Request> = {
  'kvrp /pages/common/public/Config.ashx': () => [''],
  'doc /pages/common/public/Config.ashx': () => [''],
  'doc /OA/FormDetail.html': () => [''],
  'doc /OA/terms.pdf': () => [''],
  'kvrp /Print/Contract/:ticket/:page': (person) => [
    `/${userTicket(person, 'print')}/standard.html?id=${received('sales').Id}`,
  ],
  'kvrp /Public/CreateReceiveGoodsBillProxyV2.html': (person) => [
    goodsPage(person, exchangedBills(own, 'sales', 'To').find((one) => !one.IsReceiveGoods)!.Id),
  ],
  'kvoa /api/app/srt.ashx': () => ['?act=getuncomplete'],
  'kvoa /ashx/Srt/operate.ashx': (person) => [
    '?action=agree',
    post({ nodeid: currentStep(oldProcess())!.Id, executor: idOf(person) }),
  ],
  'kvoa /ashx/Srt/comment.ashx': () => ['?action=add', post({ taskId: oldProcess().Id, content: '已核对' })],
  'kvoa /ashx/srt/comment.ashx': () => ['?action=add', post({ taskId: oldProcess().Id, content: '已核对' })],
  'kvoa /ashx/attach/upload.ashx': () => ['', post({ id: oldProcess().Id, a: 'AAAA' })],
  'oafiles /ashx/attach/GetDownLoadFilePath.ashx': () => [`?param=library/${oldProcess().files[0].documentId}`],

  'portal /ashx/PublicGetUserOrder.ashx': (person) => [
    '',
    post({
      query: JSON.stringify({
        AuthGetConfig: [],
        MobileAPIEncryptUserInfo: userTicket(person),
        CompanyShortCode: 'qhgm',
      }),
    }),
  ],
  'portal /ashx/PublicInviteCode.ashx': () => [''],
  'portal /ashx/PublicUnregister.ashx': () => ['?c=1'],
  'portal /ashx/PublicUnbindThirdPart.ashx': () => ['?bind_id=wx5ecre7a1'],
  'portal /ashx/UploadUserPhoto.ashx': () => {
    // No content type is set by hand: fetch writes it with the boundary that belongs to this form.
    const body = new FormData();
    body.set('file', new File(['x'], 'x.jpg', { type: 'image/jpeg' }));
    return ['', { method: 'POST', body }];
  },
  'mobile /api/LoginV2/GetUserMsgDataAsync': (person) => [
    '',
    post({
      MobileAPIEncryptUserInfo: userTicket(person),
      TenantId: 1001,
      Method: 'SetReadMsgRecordByType',
      Args: '{"Type":1}',
    }),
  ],
  'mobile /api/TempUrl/CreatePost': () => [
    '',
    post({ strTempUrlConfig: JSON.stringify({ TempUrlType: 'SellBill', TempFullUrl: '/a/qhgm' }) }),
  ],
  'marketing /api/search/GetMulCompanyQuota': () => ['?tenantId=1001'],
};

/** The operations of a user alone say whose ticket they have, or whom they are for. */
const requestOf = (host: string, path: string): ((person: string) => Request) =>
  REQUESTS[`${host} ${path}`] ??
  (path.startsWith('/api/Vision/')
    ? (person) => [`?encryptUserInfo=${userTicket(person)}`, post({})]
    : () => [
        `?${['persionId', 'myPersionId', 'personProfileId', 'userUNID'].map((name) => `${name}=${MANAGER}`).join('&')}`,
      ]);

/**
 * These addresses ask for no right but name the user they are for. As requestOf names the manager
 * whoever asks, a colleague who is signed in must be turned away as well.
 */
const isNamed = (path: string) => /^\/api\/(Search|Operate)\//.test(path);

test('pages and handlers turn others away, and answer those who may', async () => {
  const guarded = platform.addresses.filter((one) => !one.access.isOpen);
  const request = async (person: string, { host, path, method }: (typeof guarded)[number]) => {
    // The method listed for the address is the default, and one given in init takes its place.
    // Only the four hosts named here have the company in their path.
    const [query, init] = requestOf(host, path)(person);
    const company = ['kvrp', 'doc', 'kvoa', 'oafiles'].includes(host) ? '/qhgm' : '';
    // The path is cut at its first parameter and the query supplies the rest:
    // /Print/Contract/:ticket/:page becomes /Print/Contract, followed by the ticket and
    // standard.html.
    const address = `/${host}${company}${path.replace(/\/:.*/, '')}${query}`;
    return (await ask(person, address, { method: method.toUpperCase(), ...init })).status;
  };
  const before = readWorld();
  for (const address of guarded) {
    const { right } = address.access;
    // Without a right, being signed in is enough, so only the stranger is refused. With one, all
    // outsiders are.
    const others = right ? OUTSIDERS : ['stranger'];
    // Adds the colleague where the right is narrower than EVERYONE, or where there is no right but
    // the address names a user. For an address open to EVERYONE he is left out.
    const isForSome = right ? right !== EVERYONE : isNamed(address.path);
    for (const person of isForSome ? [...others, 'colleague'] : others) {
      expect([401, 403], `${person} ${address.path}`).toContain(await request(person, address));
    }
  }
  expect(readWorld() === before, 'nothing has changed').toBe(true);

  for (const address of guarded) {
    // Each address gets a new world, because agreeing to an approval or unregistering would spoil
    // the requests after it.
    begin();
    expect(await request('manager', address), address.path).toBe(200);
  }
});

test('what opens to a key alone opens to nothing else', async () => {
  const before = readWorld();
  // Picks the addresses that have the KEY_HOLDERS object itself as their access. The manager asks,
  // so being signed in with rights must not help.
  for (const { host, method, path } of platform.addresses.filter((one) => one.access === KEY_HOLDERS)) {
    const body = new FormData();
    body.set('file', new File(['x'], 'x.jpg'));
    // Only a post gets the form, as fetch throws when a GET has a body.
    const init = method === 'post' ? { method: 'POST', body } : {};
    // Puts x in place of each path parameter, so the request carries no key that was handed out.
    const { status, text } = await ask('manager', `/${host}${path.replace(/:\w+/g, 'x')}`, init);
    // These handlers refuse in different ways, some with an error status and others within a 200
    // answer, so any of the known signs counts.
    const isRefused = status >= 400 || /"success":false|"State":0|"ErrorCode"|已失效/.test(text);
    // The path is compared along with the result, so that a failure names the address.
    expect([path, isRefused]).toEqual([path, true]);
  }
  expect(readWorld() === before, 'nothing has changed').toBe(true);
});

// ---- what stands under a number that anybody can guess --------------------------------------------------------------

/** A deal between 青禾钢贸 and a firm elsewhere, which is no business of 青禾仓储. */
const foreign = (kind: 'sales' | 'purchase') =>
  exchangeBills(platform).find((one) => one.Kind === kind && one.From === 21 && one.To > 100)!;

/**
 * Each row asks in the name of a company that has no part in the record. The rows of qhcc are sent
 * by the neighbour, a manager there, so that it isn't a lack of rights that stops him; the
 * personal ones are sent by nobody. The record is a function, as its bills are looked up after the
 * reset.
 */
const FOREIGN: [name: string, host: string, company: string, act: string, record: () => object][] = [
  [
    'lorries of a sale',
    'kvrp',
    'qhcc',
    'SellExchange.VehicleNumbers.Query',
    () => ({ ExchageBillId: foreign('sales').Id }),
  ],
  ['lorries of a purchase', 'kvrp', 'qhcc', 'Bill.GetVehicleNumbers', () => ({ BillId: foreign('purchase').Id })],
  [
    'an invoice number',
    'kvrp',
    'qhcc',
    'Exchange.SellBill.EditInvoicenumber',
    () => ({ ExchageBillIds: [foreign('sales').Id], InvoiceNumber: 'FP-9' }),
  ],
  [
    'a contract',
    'kvrp',
    'qhcc',
    'Print.Document.UploadPrint',
    () => ({ BillId: foreign('sales').Id, PrintType: 4, html: '合同', Documents }),
  ],
  [
    'an approval',
    'doc',
    'personal',
    'PublicApp.Process.InstanceDetail.Select',
    () => detailOf(workflowProcesses(platform)[0]),
  ],
  [
    'an opinion',
    'doc',
    'personal',
    'PublicApp.WF.SaveCommAction',
    () => ({ SaveCommActionParamters: waiting('comment') }),
  ],
  [
    'papers of an approval',
    'doc',
    'personal',
    'Document.File.GetDownloadToken',
    () => ({ IdList: filesAt(own, LIBRARY).map((one) => one.Id) }),
  ],
];

test('what belongs to others is out of reach', async () => {
  const asked = FOREIGN.map((one) => ({ one, json: one[4]() }));
  const before = readWorld();
  for (const { one, json } of asked) {
    const [name, host, company, act] = one;
    const { text } = await run(company === 'qhcc' ? 'neighbour' : 'nobody', host, act, json, company);
    const { status, data } = JSON.parse(text) as { status: number; data: Row | null };
    // Being out of reach shows in three ways: an error status, a failure inside the data, or an
    // empty list. The act may choose, as long as nothing of the record comes back.
    expect(status === 1 || data?.['success'] === false || data?.['length'] === 0, name).toBe(true);
  }
  expect(readWorld() === before, 'nothing has changed').toBe(true);
});

test('the papers of an approval are neither named nor handed out to a colleague who has no part in it', async () => {
  const papers = filesAt(own, LIBRARY);
  // Names the place with the two fields that the requests take, and leaves out the rest of
  // LIBRARY.
  const place = { Namespace: LIBRARY.Namespace, BillId: LIBRARY.BillId };
  // The papers can be listed by their place or found in the view of all files. The view is asked
  // for 1000 rows instead of 1, so that papers aren't missed for being on a later page.
  const lists = [
    ['BillCenterDocument.File.List', place],
    ['Base.DocumentFile.Query', { ...readOf('doc', 'VDocumentFile', EVERYONE).json, psize: 1000 }],
  ] as const;
  for (const [act, json] of lists) {
    const named = async (person: string) => {
      const { text } = await run(person, 'doc', act, json);
      expect(text, act).toContain('"status":0');
      // Counts the papers whose id stands in the answer as a value. The colon and the word
      // boundary keep id 12 from being found in 312 or 123.
      return papers.filter(({ Id }) => new RegExp(`:${Id}\\b`).test(text)).length;
    };
    // The manager must see at least one paper, or the colleague's 0 would prove nothing. The
    // colleague still gets status 0: his list is answered, only without them.
    expect([await named('manager'), await named('colleague')], act).toEqual([expect.toSatisfy(Boolean), 0]);
  }
  // The colleague sends the right ids here, as if he had guessed them, and is told that the file
  // doesn't exist.
  const download = { ...place, IdList: papers.map(({ Id }) => Id) };
  const { text } = await run('colleague', 'doc', 'BillCenterDocument.File.DownLoadToken', download);
  expect(text).toContain('文件不存在');
});
