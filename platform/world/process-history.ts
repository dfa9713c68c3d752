/*
 * Fills two shared tables with sample approvals, one for the workflow and one for the old OA, and
 * adds to the first when goods are received. A template gives titles, texts and steps; History
 * starts processes from it at moments counted back from the platform's clock. Every move goes
 * through ProcessRun, so the states, times and opinions obey the same rules as live use. Order
 * matters: a process takes its number first, then its purchase, then its texts, and the later
 * touches rely on the first two processes still waiting for approval.
 */
import { BillType } from '../../src/core/enumerations';
import type { Platform } from '../server';
import { addFile, filesAt, LIBRARY, ownBill } from './bill-files';
import { findCompany } from './companies';
import { timeText } from './day';
import type { ExchangeBill } from './exchange-bills';
import { sumOf } from './figures';
import { findFirm } from './firms';
import { fullBills } from './full-bills';
import { goodsNames } from './goods';
import {
  APPROVAL,
  COMMENT,
  newExecutor,
  NOTICE,
  type Process,
  ProcessRun,
  START,
  type Step,
  currentStep,
} from './processes';
import { payments } from './payments';
import { type PurchaseBill, purchaseBills } from './purchase-bills';
import { type Books, booksOf, nextId, sharedTable } from './table';

const [LINHE, WUXIN, ZHOUCANG, ACCOUNTANT, LAWYER, BUYER] = [10_001, 10_002, 10_003, 10_103, 10_106, 10_107];
const HOUR = 3600 * 1000;

/** Steps after the start: name, who acts, and what is particular. */
type StepPlan = [name: string, users: number[], more?: Partial<Step>];

/**
 * Titles and texts are made once, when a process starts, from its number. The purchase is missing
 * when the template is not a payment or no fitting one is left. A describe function may also add
 * files, so calling it again would add them twice.
 */
interface Template {
  name: string;
  tenant?: number;
  starter: number;
  /** Its processes are about a purchase that is to be paid. */
  isPayment?: boolean;
  titleOf: (number: number, bill?: PurchaseBill) => string;
  describe: (books: Books, number: number, bill?: PurchaseBill) => string;
  steps: StepPlan[];
  offers?: string[];
}

/**
 * Sets a lower bound of two decimals but leaves the usual upper bound of three: 1234.5 becomes
 * 1,234.50, while 1234.567 keeps its third decimal.
 */
const money = (amount: number) => amount.toLocaleString('en-US', { minimumFractionDigits: 2 });
/**
 * History.start compares step names with this one to mark executors as automatic, so a step of the
 * same name in any template passes by itself.
 */
const AUTOMATIC: StepPlan = ['系统校验', [ZHOUCANG]];
const MANAGER: StepPlan = ['部门审批', [LINHE]];

/**
 * The text goes in as markup, not as plain text; requestPayment relies on this for its bold
 * supplier name.
 */
const paragraph = (text: string) => () => `<p>${text}</p>`;

/** A link to the files of a bill, as the services write them into their texts. */
const filesLink = ({ platform, company }: Books, host: string, query: string, more = ''): string => {
  const { port } = new URL(platform.origin);
  const address = `http://${company.ShortCode}.${host}.localhost:${port}/pages/bill.html?${query}`;
  // The address stands in an attribute, so its ampersands are written as entities. What comes in
  // as more must bring its own leading space.
  return `<p><a href="${address.replaceAll('&', '&amp;')}"${more}>查看单据附件</a></p>`;
};

/** What is to be paid, as a table that is wider than a phone. */
function describePayment(books: Books, number: number, bill?: PurchaseBill): string {
  if (!bill) return '';
  const cells = (values: unknown[], tag = 'td') =>
    values.map((one) => `<${tag}>${String(one ?? '')}</${tag}>`).join('');
  // Goods names are spread last and win over fields of the same name in the item.
  const rows = bill.items.map((item): Record<string, unknown> => ({ ...item, ...goodsNames(item) }));
  // Pairs with the headings below by position: a column added or moved here needs the same change
  // there.
  const columns = ['ProductName', 'MaterialName', 'SpecificationName', 'OriginName', 'Quantity', 'Price', 'Amount'];
  const heads = ['品名', '材质', '规格', '产地', '数量(吨)', '单价', '金额'];
  return [
    `<p>向 <b>${findFirm(bill.SupplierId)?.text ?? '供应商'}</b> 支付采购单 ${bill.PurchaseBillNumber} 的货款。</p>`,
    `<table><tr>${cells(heads, 'th')}</tr>`,
    ...rows.map((row) => `<tr>${cells(columns.map((name) => row[name]))}</tr>`),
    '</table>',
    `<p>付款条件见<a href="${books.platform.origin}/doc/${books.company.ShortCode}/OA/FormDetail.html?id=${number}">付款条件表</a>。</p>`,
    filesLink(books, 'kvrp', `billid=${bill.Id}&namespace=Steel.PurchaseBill`),
  ].join('');
}

/**
 * Positions count: play takes the first entry for its first twelve waiting processes and picks the
 * others by index modulo the length, and workflowProcesses takes the second for its three oldest.
 */
const TEMPLATES: readonly Template[] = [
  {
    name: '采购付款申请',
    starter: WUXIN,
    isPayment: true,
    titleOf: (_, bill) => `采购付款 ${money(sumOf(bill?.items ?? [], (one) => one.Amount))} 元`,
    describe: describePayment,
    steps: [
      AUTOMATIC,
      MANAGER,
      ['法务复核', [LAWYER], { type: COMMENT, group: '付款', asks: 'whether' }],
      ['付款办理', [], { group: '付款', asks: { among: [ZHOUCANG, ACCOUNTANT, BUYER], isSeveral: false } }],
    ],
  },
  {
    name: '销售价格审批',
    starter: WUXIN,
    // Runs from 10 to 30 in steps of five: process 18 gives 10 + 3 * 5 = 25.
    titleOf: (number) => `长桥样例建设 优惠 ${10 + (number % 5) * 5} 元/吨`,
    describe: paragraph('客户本月第三次提货，申请按优惠价开单。'),
    steps: [MANAGER, ['财务报备', [ACCOUNTANT], { type: NOTICE }]],
    offers: ['agreewithclause', 'anoncomment'],
  },
  {
    name: '合同评审',
    starter: WUXIN,
    titleOf: (number) => `年度购销合同 第${number}号`,
    describe: (books, number) => {
      // The process number is the bill's id here, so the link below, with the same namespace and
      // id, leads to the file that is added now.
      const place = { ...ownBill('Doc.FormInstance', number), Host: 'doc' };
      addFile(books, place, { FileName: '合同文本.docx', Sample: 'agreement.docx', Source: '', UploadUser: WUXIN });
      const link = filesLink(books, 'doc', `namespace=Doc.FormInstance&id=${number}`, ' device="mobile"');
      return `<p>请评审合同条款。</p>${link}`;
    },
    steps: [MANAGER, ['法务审批', [LAWYER]]],
    offers: ['limitdiscusscomment'],
  },
  {
    name: '仓储作业申请',
    tenant: 1002,
    starter: ZHOUCANG,
    titleOf: (number) => `三号库倒垛作业 ${number} 批`,
    describe: paragraph('周末集中倒垛，需安排两台行车。'),
    steps: [AUTOMATIC, MANAGER, ['仓库确认', [ZHOUCANG]]],
  },
  {
    name: '运费结算',
    starter: ZHOUCANG,
    titleOf: (number) => `承运结算单 YF${1000 + number}`,
    describe: (books, number) => {
      const place = { ...ownBill('Vlx.Settlement', number), Host: 'vlx' };
      addFile(books, place, { FileName: '运费明细.xlsx', Sample: 'loading-list.xlsx', Source: '' });
      return `<p>本月运费按合同结算。</p>${filesLink(books, 'vlx', `id=${number}&namespace=Vlx.Settlement`)}`;
    },
    steps: [MANAGER, ['付款办理', [ACCOUNTANT]]],
  },
  {
    name: '工程采购计划',
    starter: BUYER,
    titleOf: (number) => `东环大桥项目 第${number}期采购`,
    describe: (books) => {
      const id = fullBills(books).find((one) => one.Type === BillType.SalesBill)?.Id;
      // Encoded as a whole, since quotes, braces and commas of the JSON would not survive in a
      // query as they are.
      const data = encodeURIComponent(JSON.stringify({ Namespace: 'SellBill', Ids: [id], IsExchangeBill: false }));
      return `<p>按工程进度采购。</p>${filesLink(books, 'kvrp3', `data=${data}`)}`;
    },
    steps: [MANAGER, ['采购确认', [BUYER]]],
  },
  {
    name: '用印申请',
    starter: ACCOUNTANT,
    titleOf: (number) => `对账函用印 ${number} 份`,
    describe: (books) => {
      const id = fullBills(books).find((one) => one.Type === BillType.SalesBill)?.Id;
      return `<p>季度对账函加盖公章。</p>${filesLink(books, 'doc', `billid=${id}&namespace=Steel.SellBill`)}`;
    },
    steps: [MANAGER],
  },
];

/**
 * With no more than two entries, play alternates between them instead of favouring the first.
 */
const OLD_TEMPLATES: readonly Template[] = [
  {
    name: '费用报销单',
    starter: WUXIN,
    titleOf: (number) => `差旅费报销 ${380 + number * 15} 元`,
    describe: (books) => {
      const id = fullBills(books).find((one) => one.Type === BillType.SalesBill)?.Id;
      return `<p>出差拜访客户三天。</p>${filesLink(books, 'kvrp', `billid=${id}&namespace=Steel.SellBill`)}`;
    },
    steps: [MANAGER, ['财务审核', [ACCOUNTANT]]],
  },
  {
    name: '用车申请',
    starter: ZHOUCANG,
    titleOf: (number) => `送样品到工地 第${number}次`,
    describe: paragraph('需用厢式货车半天。'),
    steps: [MANAGER],
  },
];

/**
 * Keeps the processes in the order they were started, the number of the last, and the purchases
 * already taken. One instance therefore has to start all the processes of a table, or be told the
 * number to go on from.
 */
class History {
  readonly processes: Process[] = [];
  /** Nobody asks twice for the same payment. */
  private readonly purchases = new Set<number>();

  constructor(
    private readonly platform: Platform,
    private readonly templates: readonly Template[],
    private readonly billType: BillType,
    /** Of the process that was started last. */
    private number = 0,
  ) {}

  /** Starts a process so many hours ago; it then waits at its first step. What is over by now was paid long ago. */
  start(hoursAgo: number, template: Template, startedBy = template.starter, isPaid = false): Process {
    const { platform } = this;
    const startedAt = this.timeAt(hoursAgo);
    const books = booksOf(platform, template.tenant ?? 1001);
    // Counted up before anything else, because the title, the text and the files added with it all
    // use it.
    const number = ++this.number;
    const bill = template.isPayment ? this.findPurchase(books, startedAt, isPaid) : undefined;
    // The particulars are spread last, so they can replace the type or add a group and a question.
    // A step that asks who acts starts with no executors and gets them from the answers.
    const newStep = ([Name, users, more]: StepPlan): Step => ({
      Id: nextId({ platform }, 'process step', 20_001),
      Name,
      type: APPROVAL,
      executors: users.map((one) => newExecutor(one, { isAutomatic: Name === AUTOMATIC[0] })),
      startedAt: null,
      endedAt: null,
      ...more,
    });
    // Only this step has a starting time, which makes it the current one; agreeing to it below
    // ends it and moves on past automatic steps to the first real approval.
    const start: Step = { ...newStep(['发起', [startedBy], { type: START }]), startedAt };
    const process: Process = {
      Id: number,
      TenantId: books.company.CompanyInfoID,
      Name: template.titleOf(number, bill),
      TemplateName: template.name,
      description: template.describe(books, number, bill),
      startedBy,
      startedAt,
      state: 'running',
      steps: [start, ...template.steps.map(newStep)],
      opinions: [],
      files: [],
      offers: template.offers ?? [],
      billType: this.billType,
      paysFor: isPaid ? undefined : bill?.Id,
    };
    new ProcessRun(platform, process, startedAt).agree(startedBy, '发起');
    // Starting is played as an agreement, which leaves an opinion; it is dropped here, while the
    // starter's executor keeps its text and time.
    process.opinions = [];
    this.processes.push(process);
    return process;
  }

  /** The next purchase that was paid, or waits for it; first of all the one that has every kind of file. */
  private findPurchase(books: Books, startedAt: string, isPaid: boolean): PurchaseBill | undefined {
    const full = fullBills(books).find((one) => one.Type === BillType.PurchaseBill)?.Id;
    // Incoming payments put false into the set and advances put null, neither of which equals a
    // purchase's id.
    const paid = new Set(payments(books).map((one) => one.Kind === 'out' && one.BillId));
    // Times are compared as text, so both must have the same sortable form. Filtering makes a new
    // array, so the sort leaves the table's own order alone; being stable, it only moves the full
    // bill to the front.
    const found = purchaseBills(books)
      .filter((one) => !this.purchases.has(one.Id) && paid.has(one.Id) === isPaid && one.CreateTime <= startedAt)
      .sort((one, other) => Number(other.Id === full) - Number(one.Id === full))[0];
    if (found) this.purchases.add(found.Id);
    return found;
  }

  /** Lets everybody agree whose turn it is, up to the end or for so many steps. */
  agree(process: Process, hoursAgo: number, steps = 9): void {
    const run = new ProcessRun(this.platform, process, this.timeAt(hoursAgo));
    // Questions are answered in advance: optional steps take part, and where one of several must
    // act, the second is chosen, ACCOUNTANT in the payment template.
    const answers = process.steps.map(({ Id, asks }) => ({
      stepId: Id,
      isActive: true,
      executors: typeof asks === 'object' ? [asks.among[1]] : undefined,
    }));
    // The current step is looked up afresh in each round, since agreeing moves it. The loop stops
    // early when the process is over.
    for (let done = 0; done < steps && currentStep(process); done++) {
      run.agree(currentStep(process)!.executors[0].userId, '同意', answers);
    }
  }

  /** What has been going on: so many that wait, and others that are over or with somebody else. */
  play(waiting: number, inMonth: number): void {
    for (let index = 0; index < waiting; index++) {
      const template = this.templates[index < 12 ? 0 : index % this.templates.length];
      // Spreads the starts over 29 days, newest first: with 43 waiting, index 0 starts now and
      // index 1 about 16 hours ago.
      this.start((index * 29 * 24) / waiting, this.templates.length > 2 ? template : this.templates[index % 2]);
    }
    for (let index = waiting; index < inMonth; index++) {
      // Begins two hours back, so that an answer one hour after the start still lies in the past.
      // With 43 and 130 the gap is 696 / 87 = 8 hours, so index 44 started 10 hours ago.
      const hoursAgo = 2 + ((index - waiting) * 29 * 24) / (inMonth - waiting);
      const template = this.templates[index % this.templates.length];
      const isOwn = index % 4 === 0;
      // Settled before the start, because an agreed payment needs a purchase that is already paid.
      // Among LINHE's own, 44 is agreed, 48 keeps waiting and 60 is revoked; among the others, 45
      // is refused and 46 gets a single agreement.
      const isAgreed = isOwn ? index % 8 > 0 && index % 3 > 0 : index % 9 > 0 && index % 5 !== 1;
      const process = this.start(
        hoursAgo,
        isOwn ? { ...template, steps: [['总经理审批', [WUXIN]]] } : template,
        isOwn ? LINHE : undefined,
        isAgreed,
      );
      const run = new ProcessRun(this.platform, process, this.timeAt(hoursAgo - 1));
      if (isAgreed) this.agree(process, hoursAgo - 1);
      else if (isOwn && index % 8 === 0) continue;
      else if (isOwn) run.revoke(LINHE, '信息有误，重新发起');
      else if (index % 9 === 0) run.refuse(currentStep(process)!.executors[0].userId, '依据不足');
      else this.agree(process, hoursAgo - 1, 1);
    }
  }

  private timeAt(hoursAgo: number): string {
    return timeText(new Date(this.platform.now().getTime() - hoursAgo * HOUR));
  }
}

/** 林小禾 finds 43 that wait and 130 in all, and three more that have waited for longer than a month. */
export const workflowProcesses = sharedTable<Process>((platform) => {
  const history = new History(platform, TEMPLATES, BillType.PublicOA);
  history.play(43, 130);
  for (const days of [38, 45, 60]) history.start(days * 24, TEMPLATES[1]);
  // Both are payments that still wait for LINHE, which addSigners below needs.
  const [first, second] = history.processes;
  giveFiles(platform, first);
  new ProcessRun(platform, first).comment(ACCOUNTANT, 'comment', '发票已收到，金额一致 <含税>');
  new ProcessRun(platform, second).addSigners(LINHE, [BUYER, ACCOUNTANT], '请核对到货');
  new ProcessRun(platform, second).answerAsSigner(BUYER, 'assistagree', '货已到齐');
  return history.processes;
});

/** Whether somebody is deciding about the payment for goods that were taken in. */
export const isPaymentAsked = ({ platform, company }: Books, { ReceiverBillId }: ExchangeBill): boolean =>
  workflowProcesses(platform).some(
    (one) => one.state === 'running' && one.TenantId === company.CompanyInfoID && one.paysFor === ReceiverBillId,
  );

/** Somebody has received goods, and asks for leave to pay for them. */
export function requestPayment({ platform, company }: Books, bill: ExchangeBill, userId: number): void {
  const processes = workflowProcesses(platform);
  const template: Template = {
    name: '采购付款申请',
    tenant: company.CompanyInfoID,
    starter: userId,
    titleOf: () => `采购付款 ${money(sumOf(bill.items, (one) => one.DFAmount))} 元`,
    describe: paragraph(`向 <b>${findFirm(bill.From)?.text}</b> 支付 ${bill.BillNumber} 的货款，货已收到。`),
    steps: [MANAGER],
  };
  // Ids run from 1 without gaps, so the table's length is the last number given: after 133
  // processes this one gets 134. That holds only while processes are appended and never removed.
  const process = new History(platform, [], BillType.PublicOA, processes.length).start(0, template);
  // Set after the start, so the starter's own step makes no check; the manager's agreement then
  // checks that the purchase is unpaid and pays it.
  process.paysFor = bill.ReceiverBillId!;
  processes.push(process);
}

/** 7 wait here, one of which has come back to its starter. */
export const oldProcesses = sharedTable<Process>((platform) => {
  const history = new History(platform, OLD_TEMPLATES, BillType.OldOA);
  history.play(6, 129);
  const own = history.start(30, { ...OLD_TEMPLATES[0], steps: [['总经理审批', [WUXIN]]] }, LINHE);
  // Going back to the start step clears the later ones and makes it LINHE's turn again.
  new ProcessRun(platform, own).sendBack(WUXIN, own.steps[0].Id, '请补充发票');
  giveFiles(platform, history.processes[0]);
  return history.processes;
});

/** Papers that colleagues have added with an opinion. */
function giveFiles(platform: Platform, process: Process): void {
  const books = { platform, company: findCompany(process.TenantId)! };
  for (const [FileName, Sample, userId] of [
    ['购销合同.pdf', 'contract.pdf', WUXIN],
    ['过磅单.jpg', 'weighing-slip.jpg', ZHOUCANG],
  ] as const) {
    addFile(books, LIBRARY, { FileName, Sample, Source: '', UploadUser: userId });
    // Takes the file just added to be the last in the library, so nothing may be added between
    // these two lines.
    const document = filesAt(books, LIBRARY).at(-1)!;
    const opinion = new ProcessRun(platform, process).comment(userId, 'comment', `上传附件:${FileName}`);
    const extension = JSON.stringify({ CreateTime: process.startedAt, Name: FileName, UploadChannel: 'web' });
    process.files.push({ documentId: document.Id, name: FileName, extension, opinionId: opinion.Id });
  }
}
