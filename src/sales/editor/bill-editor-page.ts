import { Directive, type OnDestroy, type OnInit, signal } from '@angular/core';
import type { ProjectItem } from '../../core/common-list';
import { type FieldForm, UNTAKEN } from '../../framework/fields/field-form';
import { FormPage } from '../../framework/form-page';
import { LoadFailure, RecordLoader, rowsOf } from '../../framework/record-loader';
import { ui } from '../../framework/ui/ui';
import { BILL_CHANGED } from '../../navigation/missions';
import { DateUtil } from '../../utility/date-util';
import { type ProjectCompanyRow, SalesBillService } from '../sales-bill.service';

interface HeaderValues {
  CustomerId: string;
  ProjectId: string;
  CompanyId: string;
  TeamId: string;
  Seller: string;
}

const PERHAPS_SAVED = '上次保存没有收到答复，单据可能已经生成。请先到列表中核对。仍要再次保存吗？';

/** What the record that is changed says about its header. */
interface KnownHeader {
  CustomerId: number | null;
  CustomerShortName?: string;
  CustomerName?: string;
  ProjectId: number | null;
  ProjectName: string;
  CompanyId: number | null;
  CompanyName: string;
  TeamId: number | null;
  TeamName: string;
  Seller: number | null;
  SellerName: string;
}

/**
 * A sale or an order that is being written: a header of fields, rows, and totals that stay in view. The header of a
 * changed record keeps its own entries until the user chooses others, whatever the lists have.
 */
@Directive()
export abstract class BillEditorPage<
  Row,
  Values extends HeaderValues & Record<keyof Values, string>,
  Content extends object,
>
  extends FormPage<object, Content>
  implements OnInit, OnDestroy
{
  protected override readonly missions = [BILL_CHANGED] as const;
  /** "add", "edit", or what else the address says. */
  readonly type = this.getRouteParam('type');
  readonly isEdit = this.type === 'edit';
  readonly typeName = this.isEdit ? '编辑' : '新增';
  protected override readonly againText = this.isEdit ? '' : PERHAPS_SAVED;
  abstract readonly form: FieldForm<Values>;
  readonly rows = signal<readonly Row[]>([]);

  /** Another one was chosen by the user. */
  private proposedDay = '';

  /** Which legal body and group sell to a project. */
  private readonly projectCompanies = new RecordLoader<ProjectCompanyRow[]>(async () =>
    rowsOf(await SalesBillService.Instance.getHomologousCompanyList()),
  );

  /** The side panel in which a row is written. */
  readonly entry: { panel: Pick<FieldForm, 'getUntaken'> } | null = null;

  override ngOnInit(): void {
    this.proposeDays();
    super.ngOnInit();
    this.form.loadLists();
    void this.projectCompanies.load();
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.projectCompanies.end();
    this.form.destroy();
  }

  /** As it was typed and chosen: what a list adds to a choice changes nothing. */
  protected override getDraft(): unknown {
    return [this.form.getValues(), this.rows(), this.entry?.panel.getUntaken()];
  }

  /** An item may be left behind in its panel, and after a lost answer a new bill may stand in the list already. */
  protected override getDoubt(): string {
    const untaken = this.entry?.panel.getUntaken() ? UNTAKEN : '';
    return untaken + (super.getDoubt() || (untaken && '仍要保存吗？'));
  }

  protected override tellObjection(text: string): void {
    ui.toast(text);
  }

  /** The record that the address names, or that an older opener has handed over. Without one there is nothing to show. */
  protected findRecord(handedOver: { Id: number } | null): number {
    const id = Number(this.id) || handedOver?.Id || 0;
    if (!id) setTimeout(() => this.onGoBack());
    return id;
  }

  /** The record that is to be changed, as it is stored now. Without its items it would be saved empty. */
  protected async loadWhole<Known extends { Item: readonly unknown[] }>(): Promise<Known> {
    const stored = await this.loadStored<Known>();
    if (!stored?.Item.length) throw new LoadFailure();
    return stored;
  }

  /** Nobody has written on it since an earlier day. */
  protected override onOpenedAgain(): void {
    if (!this.isEdit) this.life.fill(() => this.rows().length === 0 && this.proposeDays());
  }

  /** The bill is of the day that its form shows, also when it is saved after midnight. */
  private proposeDays(): void {
    const today = DateUtil.todayDate();
    for (const { name, kind } of this.form.fields) {
      if (kind !== 'day' || this.form.getValue(name) !== this.proposedDay) continue;
      this.form.setValues({ [name]: today } as Partial<Values>);
    }
    this.proposedDay = today;
  }

  protected fillHeader(known: KnownHeader): void {
    const { form } = this;
    form.setEntry('CustomerId', known.CustomerId, known.CustomerShortName ?? known.CustomerName ?? '');
    form.setEntry('ProjectId', known.ProjectId, known.ProjectName);
    form.setEntry('CompanyId', known.CompanyId, known.CompanyName);
    form.setEntry('TeamId', known.TeamId, known.TeamName);
    form.setEntry('Seller', known.Seller, known.SellerName);
  }

  /** Whoever writes a bill has usually sold it. */
  protected presetSeller(): void {
    const { LoginUserID, LoginUserName } = SalesBillService.Instance;
    this.form.setEntry('Seller', LoginUserID, LoginUserName ?? '');
  }

  /**
   * The chosen project brings along what belongs to it, each once its list is there. What the user has chosen meanwhile
   * stays. What no list has, or the project doesn't say, changes nothing, or with `isEmptied` leaves the field empty.
   */
  protected async followProject(project: ProjectItem, isEmptied = false): Promise<void> {
    const { CompanyId, TeamId } = this.form.getValues();
    void this.follow(project, 'CustomerId', project.parentvalue, isEmptied);
    if (!this.projectCompanies.record()) await this.projectCompanies.load();
    if (this.projectCompanies.failure()) return this.tellUnfilled();
    const company = this.projectCompanies.record()?.find((one) => Number(one.Id) === Number(project.value));
    if (!company) return;
    void this.follow(project, 'CompanyId', company.CompanyId, isEmptied, CompanyId);
    void this.follow(project, 'TeamId', company.TeamId, isEmptied, TeamId);
  }

  protected async follow(
    project: ProjectItem,
    name: keyof Values & string,
    value: number | string | null | undefined,
    isEmptied = false,
    old = this.form.getValue(name),
  ): Promise<void> {
    const list = await this.form.getList(name);
    if (!list) return this.tellUnfilled();
    const isOutdated = this.form.getValue('ProjectId') !== String(project.value) || this.form.getValue(name) !== old;
    if (isOutdated) return;
    const isKnown = list.some((one) => String(one.value) === String(value));
    if (isKnown || isEmptied) this.form.setValues({ [name]: isKnown ? value : '' } as Partial<Values>);
  }

  /** Choosing the project once more asks again. */
  private tellUnfilled(): void {
    if (!this.isLeft) ui.toast('未能正确获取工程的相关信息，请核对或重新选择工程');
  }

  protected getMissingHeader(): string {
    const names: (keyof HeaderValues)[] = ['CustomerId', 'CompanyId', 'TeamId', 'Seller'];
    if (names.every((name) => this.form.getValue(name))) return '';
    const [team, seller] = ['业务组', '销售业务员'].map((text) => this.appService.getTranslateText(text));
    return `客户、公司、${team}、${seller}必填！`;
  }

  // ---- rows

  /** In place of the row that was changed, or as the last one. */
  protected putRow(index: number | null, row: Row): void {
    this.rows.update((rows) => (index === null ? [...rows, row] : rows.map((one, at) => (at === index ? row : one))));
  }

  /** A copy stands before the row that it was made from. */
  protected insertRow(index: number, row: Row): void {
    this.rows.update((rows) => [...rows.slice(0, index), row, ...rows.slice(index)]);
  }

  protected removeRow(index: number): void {
    ui.confirm('确认删除本条明细？', () => this.rows.update((rows) => rows.filter((_, place) => place !== index)));
  }
}
