/*
 * Loads and refreshes the figures of the user's desk and opens the screens behind it. A snapshot
 * of the user's rights steers everything: it decides which loaders ask the server, which entries
 * are grey and what a tap does. The first load waits for the first paint; after that, missions,
 * reopening, a pull or newly arrived rights start the loaders again, each as far as it is
 * concerned. The loaders read the snapshot when they run, so it has to be renewed before they are
 * started.
 */
import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { UserAccess } from '../../account/user-access';
import { UserService } from '../../account/user.service';
import type { QueryReply } from '../../core/query-envelope';
import { SystemConfig } from '../../core/system-config';
import { PullDirective } from '../../framework/detail-frame/pull.directive';
import { DetailPageBase } from '../../framework/detail-page-base';
import { dataOf, RecordLoader } from '../../framework/record-loader';
import { whenOpenedAgain } from '../../framework/shown-again';
import { ui } from '../../framework/ui/ui';
import { AppEvents } from '../../navigation/app-events';
import { BILL_CHANGED } from '../../navigation/missions';
import { type ApprovalVersion, useApprovalVersion } from '../../oa/approval-version';
import { OAAdapterService } from '../../oa/oa-adapter.service';
import { PurchaseBillService } from '../../purchase/purchase-bill.service';
import { SalesBillService } from '../../sales/sales-bill.service';
import { DateUtil } from '../../utility/date-util';
import { Utility } from '../../utility/utility';
import { type Entry, EntryGridComponent } from './entry-grid.component';
import { type MonthTotals, TotalsPanelComponent } from './totals-panel.component';

/**
 * Milliseconds after which load() ends even if answers are still due.
 */
const LONGEST_PULL = 3000;
/** Older processes are found in their own list. */
const COUNTED_DAYS = 30;

/**
 * These carry no isRefused, so open() lets them pass without asking about rights.
 */
const COCKPITS: Entry[] = [
  { text: '经营总览', path: '/cockpit-manage', icon: 'chart' },
  { text: '建企一览', path: '/cockpit-business', icon: 'home' },
  { text: '项目一览', path: '/cockpit-project', icon: 'place' },
];
const STATEMENTS: Entry[] = [
  { text: '采销利润', path: '/statement/profit', icon: 'chart' },
  { text: '应付余额', path: '/statement/expend', icon: 'out' },
  { text: '应收余额', path: '/statement/income', icon: 'in' },
  { text: '可供数量', path: '/statement/amount', icon: 'box' },
  { text: '银行余额', path: '/statement/bankbalance', icon: 'file' },
];
/**
 * Angular's notation for named outlets: (pending:pending) shows the route "pending" in the outlet
 * "pending". Both approval generations use these same paths, and openApprovals() sets which one is
 * meant.
 */
const APPROVALS: Entry[] = [
  { text: '待审批', path: '/oa/home/(pending:pending)', icon: 'edit' },
  { text: '已完成', path: '/oa/home/(completed:completed)', icon: 'check' },
  { text: '全部', path: '/oa/home/(all:all)', icon: 'menu' },
];

/** The user's desk: the month's figures, what waits for him, and the way to everything that he may do. */
@Component({
  selector: 'app-stock',
  imports: [EntryGridComponent, PullDirective, TotalsPanelComponent],
  templateUrl: './stock-workbench.component.html',
  styleUrl: './stock-workbench.component.css',
})
export class StockWorkbenchComponent extends DetailPageBase {
  protected readonly cockpits = COCKPITS;
  protected readonly statements = STATEMENTS;
  protected readonly isShowToAll = SystemConfig.companyCode === 'all';
  protected readonly pcSiteUrl = SystemConfig.pcSiteUrl;
  /**
   * Changes only in load() and onRightsCome(); whatever is computed from it stays as it was until
   * then.
   */
  protected readonly rights = signal(readRights());

  protected readonly sales = new RecordLoader(() =>
    this.readTotals(this.rights().sellBill, (start, end) => SalesBillService.Instance.getBillListTotal(start, end)),
  );
  protected readonly purchases = new RecordLoader(() =>
    this.readTotals(this.rights().purchaseBill, (start, end) =>
      PurchaseBillService.Instance.getPurchaseBillListTotal(start, end),
    ),
  );

  /**
   * Asks for the span from 30 days ago to today: on 31 March that is from 1 March. The older
   * generation below is counted without dates.
   */
  private readonly newPending = new RecordLoader(() => {
    const first = DateUtil.toDay(DateUtil.addDay(new Date(), -COUNTED_DAYS));
    return OAAdapterService.Instance.GetPendingCount('2.0', first, DateUtil.todayDate());
  });
  private readonly oldPending = new RecordLoader(() => OAAdapterService.Instance.GetPendingCount('1.0'));
  protected readonly newOANum = computed(() => toBadge(this.newPending));
  protected readonly oldOANum = computed(() => toBadge(this.oldPending));

  /**
   * Computed, so the grey goes as soon as the rights snapshot changes, without a load. A right
   * that hasn't come yet looks refused here too; open() tells the two apart.
   */
  protected readonly salesEntries = computed<Entry[]>(() => [
    { text: '销售订单', path: '/sales-order', icon: 'file', isRefused: !this.rights().salesOrder },
    { text: '先销后进', path: '/sales-bill/addstock/add', icon: 'edit', isRefused: !this.rights().addDirect },
    { text: '库存销售', path: '/sales-bill/inventory/add', icon: 'box', isRefused: !this.rights().addFromStock },
  ]);
  protected readonly approvals = APPROVALS;
  /** What lies below the screen comes after the first paint. */
  protected readonly isPainted = signal(false);
  /**
   * An arrow function, so that it keeps its "this" when it is passed on as a bare function, as to
   * whenOpenedAgain.
   */
  protected readonly reload = () => this.load();

  constructor() {
    super('stock');
    this.onMission('oaafterapprove', () => void this.loadPending());
    this.onMission(BILL_CHANGED, () => void this.loadTotals());
    // The rights can arrive after the screen was built, when the loaders have already run with
    // unknown ones.
    const subscription = AppEvents.Instance.subscribeLoadAppFunctionFinished(() => this.onRightsCome());
    inject(DestroyRef).onDestroy(() => {
      subscription.unsubscribe();
      for (const loader of [this.sales, this.purchases, this.newPending, this.oldPending]) loader.end();
    });
    whenOpenedAgain(this.reload);
    Utility.afterPaint(() => {
      this.isPainted.set(true);
      void this.load();
    });
  }

  /** Ends with the last answer, but holds nobody up for longer than a few seconds. */
  private async load(): Promise<void> {
    // Comes first, because both loads below decide by these rights what to ask for.
    this.rights.set(readRights());
    const requests = Promise.all([this.loadTotals(), this.loadPending()]);
    // The race cancels nothing. If the answers take one second, this ends after one; if they take
    // eight, it ends after three and the loaders still take in the rest.
    await Promise.race([requests, Utility.sleep(LONGEST_PULL)]);
  }

  private async loadTotals(): Promise<void> {
    await Promise.all([this.sales.load(), this.purchases.load()]);
  }

  /** What waits for the user in each of the two approval generations that he has. */
  private async loadPending(): Promise<void> {
    const { newOA, oldOA } = this.rights();
    // Without the right the element is just false, which Promise.all accepts as done, so that
    // loader isn't started.
    await Promise.all([newOA && this.newPending.load(), oldOA && this.oldPending.load()]);
  }

  /**
   * Loads again only what the new rights affect. A change from null to false counts as well: it
   * turns unknown totals into zeros.
   */
  private onRightsCome(): void {
    const last = this.rights();
    this.rights.set(readRights());
    if (last.sellBill !== this.rights().sellBill) void this.sales.load();
    if (last.purchaseBill !== this.rights().purchaseBill) void this.purchases.load();
    if (last.newOA !== this.rights().newOA || last.oldOA !== this.rights().oldOA) void this.loadPending();
  }

  /** Nothing is sold or bought by whoever has no right to see it. */
  private async readTotals(
    isAllowed: boolean | null,
    ask: (start: string, end: string) => Promise<QueryReply<object, Partial<MonthTotals>>>,
  ): Promise<Partial<MonthTotals>> {
    const none = { UnitNumber: 0, Quantity: 0, Amount: 0 };
    // Null means that the rights aren't known yet, and the empty answer leaves the figures as "-".
    // False is a definite no and gives zeros. Neither asks the server.
    if (!isAllowed) return isAllowed === null ? {} : none;
    const today = new Date();
    // On 17 May the span runs from 05-01 00:00:00 to 05-17 23:59:59. Both ends come from the same
    // Date, so midnight between the two lines can't mix two months.
    const start = DateUtil.toString(today, 'YYYY-MM-01 00:00:00');
    const reply = await ask(start, DateUtil.toString(today, 'YYYY-MM-DD 23:59:59'));
    // The zeros come first, so that the footer overrides them: one with only Amount 500 gives 0, 0
    // and 500, and a reply without a footer gives three zeros.
    return { ...none, ...dataOf(reply).footer?.[0] };
  }

  /**
   * An unknown right counts as refused here, and open() then picks the message that fits.
   */
  protected openBills(path: string, isAllowed: boolean | null): void {
    this.open({ path, isRefused: !isAllowed });
  }

  protected open({ path, isRefused }: Pick<Entry, 'path' | 'isRefused'>): void {
    if (!isRefused) return this.openPage(path);
    const isSure = getHasRights();
    ui.toast(isSure ? '您没有访问此功能的权限' : '正在检测用户授权，请稍候');
    // The tap isn't remembered: the user has to tap again once the rights are there.
    if (!isSure) this.appService.getAccess(null);
  }

  protected openApprovals({ path }: Entry, version: ApprovalVersion): void {
    // Has to precede the opening, since the path alone doesn't say which generation to show.
    useApprovalVersion(version);
    this.openPage(path);
  }
}

/** A lost answer keeps the last number, or says that there is none. */
function toBadge(pending: RecordLoader<number>): string {
  const count = pending.record();
  if (count === null) return pending.failure() ? '-' : '';
  // 0 gives an empty badge, 99 gives "99" and 100 gives "99+".
  return count > 99 ? '99+' : String(count || '');
}

/** Until they have come, nobody knows what the user may not do. For who has no company none will come. */
function getHasRights(): boolean {
  const access = UserAccess.Instance;
  const company = access.CurrentCompanyInfo;
  // With a ShortCode only a strict true counts, so a company without orderInfo is still waiting
  // for its rights. Without a ShortCode the login check decides instead.
  return company?.ShortCode ? company.orderInfo?.IsWithFunction === true : access.getIsCheckLoginFromService();
}

function readRights() {
  const user = UserService.Instance;
  // Gives the two bill rights three states: true, false once the rights have come, and null
  // before. The other rights have no null, so they can't tell "not yet" from "no".
  const missing = getHasRights() ? false : null;
  return {
    sellBill: user.getUserAccessSellBill() || missing,
    purchaseBill: user.getUserAccessPurchaseBill() || missing,
    salesOrder: user.getUserAccessSellOrderList(),
    addDirect: user.getUserAccessUpdateSellBillDirect(),
    addFromStock: user.getUserAccessAddSellBill(),
    report: user.getUserAccessReport(),
    cockpit: user.getUserAccessAnalysisCockpit(),
    newOA: user.getUserAccessNewOA(),
    oldOA: SystemConfig.isShowOldOA && user.getUserAccessOA(),
  };
}
