/*
 * Creates a sales order or edits an existing one. Loading fills the header form and turns the
 * stored items into text rows; from then on the rows signal is what the totals, the list and the
 * saved content are drawn from. An item typed into the entry panel is checked and completed before
 * it joins the rows. Both ways of saving pass through one method, which notes whether to submit
 * and then runs the inherited save, for which this class supplies the check, the content and the
 * request.
 */
import { Component, computed, signal } from '@angular/core';
import { CommonList, type ProjectItem } from '../../core/common-list';
import { isSuccess } from '../../core/response';
import { dayField, listField, userField, type ValuesOf } from '../../framework/fields/field';
import { FieldForm } from '../../framework/fields/field-form';
import { FieldRowsComponent } from '../../framework/fields/field-rows.component';
import { FormFrameComponent } from '../../framework/form-frame/form-frame.component';
import { productText } from '../../framework/item-table/item-line';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { DateUtil } from '../../utility/date-util';
import { DecimalMath } from '../../utility/decimal-math';
import { numberOf } from '../../utility/figures';
import { BillEditorPage } from '../editor/bill-editor-page';
import { EditorTotalsComponent } from '../editor/editor-totals.component';
import { EntryPanelComponent } from '../editor/entry-panel.component';
import { type EntryLine, EntryRowsComponent } from '../editor/entry-rows.component';
import { COMPANY, CUSTOMER, MEMO, PROJECT, SELLER, TEAM } from '../editor/header-fields';
import { ItemEntry } from '../editor/item-entry';
import {
  asPrice,
  figureField,
  LENGTH,
  MATERIAL,
  ORIGIN,
  PIECES,
  PRODUCT,
  SPECIFICATION,
  TONS,
} from '../editor/item-fields';
import { originsOf, toOrderContent } from '../order-content';
import { type SalesOrderContent, type SalesOrderDataInfos, SalesOrderService } from '../sales-order.service';
import { readSalesOrder } from '../stored-records';
import { completeOrderRow, type SalesOrderEditorRow, toInsertedRow, toOrderRow } from './order-rows';

const lists = CommonList.Instance;
const NONE = { allText: '请选择' };

/**
 * The shared team and seller fields are copied with a changed flag, so other editors that use them
 * aren't affected. Here neither has to be filled in.
 */
const HEADER = [
  CUSTOMER,
  PROJECT,
  dayField('SellDate', '开单日期', '', { isClearable: false }),
  dayField('PlanDate', '计划日期', '', { isClearable: false }),
  COMPANY,
  { ...TEAM, isMustFill: false },
  { ...SELLER, isMustFill: false },
  listField('ProjectMode', '业务模式', () => lists.getProjectModeList(), NONE),
  userField('Responsible', '负责人', NONE),
  MEMO,
];

/**
 * An item may have several origins; their ids travel through the panel as one text joined by
 * commas, which takeItem splits again.
 */
const ITEM = [
  PRODUCT,
  MATERIAL,
  SPECIFICATION,
  { ...ORIGIN, isSeveral: true },
  LENGTH,
  PIECES,
  TONS,
  figureField('Price', '单价', asPrice),
];

type Header = ValuesOf<typeof HEADER>;
type Item = ValuesOf<typeof ITEM>;

/** What a customer wants, before it is bought or sold. */
@Component({
  selector: 'app-sales-order-addorder',
  imports: [
    EditorTotalsComponent,
    EntryPanelComponent,
    EntryRowsComponent,
    FieldRowsComponent,
    FormFrameComponent,
    TouchClickDirective,
  ],
  templateUrl: './sales-order-addorder.component.html',
})
export class SalesOrderAddOrderComponent extends BillEditorPage<SalesOrderEditorRow, Header, SalesOrderContent> {
  /**
   * Only a chosen project brings its mode and responsible user along; emptying the field changes
   * nothing here.
   */
  override readonly form = new FieldForm<Header>(HEADER, (name, row) => {
    if (name === 'ProjectId' && row?.value) this.takeProject(row as ProjectItem);
  });
  override readonly entry = new ItemEntry<Item>(ITEM, !this.isEdit, () => this.takeItem());
  /**
   * Recomputed when the rows signal gets a new array, so rows have to be replaced and not changed
   * in place.
   */
  protected readonly totals = computed(() => {
    const sum = (name: keyof SalesOrderEditorRow) => DecimalMath.sum(this.rows().map((row) => row[name]));
    return { UnitNumber: sum('UnitsNumberText'), Quantity: sum('QuantityText'), Amount: sum('Amount') };
  });
  /** The company lets an order be saved and submitted in one step. */
  protected readonly isSaveSubmit = signal(false);
  /**
   * Carries the choice from saveAs to send, because the inherited onSave in between takes no
   * argument.
   */
  private isSubmit = false;
  private orderId = 0;

  constructor() {
    super('so-addorder');
    // Not awaited: the page is usable at once, and the submit button stays hidden until the answer
    // allows it.
    void this.readAuthority();
  }

  /**
   * Gives an empty object for a new order, null if no order's id can be found, and otherwise the
   * order that was loaded.
   */
  protected override async loadRecord(): Promise<object | null> {
    if (!this.isEdit) {
      this.presetSeller();
      return {};
    }
    // The id has to be set before the order is read again or sent, since readStored and send both
    // take it from this field.
    this.orderId = this.findRecord(this.appService.salesOrderDataInfos);
    if (!this.orderId) return null;
    const order = await this.loadWhole<SalesOrderDataInfos>();
    this.subject.set(order.OrderNumber);
    this.fillHeader(order);
    // Both entries get their text along with the id, so the name can be shown without looking it
    // up in a list.
    this.form.setEntry('ProjectMode', order.ProjectMode, order.ProjectModeText);
    this.form.setEntry('Responsible', order.Responsible, order.UserName);
    const [SellDate, PlanDate] = [DateUtil.toDay(order.SellDate), DateUtil.toDay(order.PlanDate)];
    this.form.setValues({ SellDate, PlanDate, Memo: order.Memo });
    this.rows.set(order.Item.map(toOrderRow));
    return order;
  }

  /** What is bought and sold for the order meanwhile is no change of it. */
  protected override async readStored(): Promise<SalesOrderDataInfos> {
    const order = await readSalesOrder(this.orderId);
    // Figures that move through trading are levelled to 0. If 5 tons were sold at one reading and
    // 8 at the next, both readings give 0 here, while a changed price or memo still differs. The
    // result is therefore no source for showing what was bought or sold.
    const dealt = { TotalPurchasedQty: 0, TotalSaleQty: 0 };
    return {
      ...order,
      ...dealt,
      PurchaseQuantity: 0,
      SellQuantity: 0,
      IsComplianced: 0,
      TrdingOrderState: 0,
      Item: order.Item.map((item) => ({ ...item, ...dealt })),
    };
  }

  /**
   * Empty figures are shown as 0: no pieces and 2.5 tons give "0/2.5". Being an arrow function, it
   * can be handed on without losing `this`.
   */
  protected readonly toLine = (row: SalesOrderEditorRow): EntryLine => ({
    name: productText(row.ProductText, row.SpecificationText, row.LengthText, row.MaterialText),
    place: row.OriginText,
    price: row.PriceText || '0',
    figures: `${row.UnitsNumberText || 0}/${row.QuantityText || 0}`,
  });

  protected editItem(index: number): void {
    const row = this.rows()[index];
    // Names and ids belong together by position: the names "A,B" with the ids 3 and 7 give 3 as A
    // and 7 as B. An id beyond the last name is shown as itself.
    const names = row.OriginText.split(',');
    this.entry.openRow(
      index,
      [
        ['Product', row.ProductVal, row.ProductText],
        ['Specification', row.SpecificationVal, row.SpecificationText],
        ['Material', row.MaterialVal, row.MaterialText],
        ...row.OriginVal.map((id, place) => ['Origin', id, names[place] ?? id] as const),
      ],
      {
        Origin: row.OriginVal.join(),
        Length: row.LengthText,
        UnitNumber: row.UnitsNumberText,
        Quantity: row.QuantityText,
        Price: row.PriceText,
      },
    );
  }

  protected copyItem(index: number): void {
    // The copy is an object of its own, so replacing one of the two rows later leaves the other
    // alone.
    this.insertRow(index, { ...this.rows()[index] });
  }

  /** 新增 appends the row and stays open for the next one; 保存 puts it into its place. */
  private takeItem(): boolean {
    const { panel } = this.entry;
    const values = panel.getQuery();
    // Missing kinds are reported before a bad price, and only one objection is shown at a time. A
    // price of 0 passes, as only figures below 0 are refused.
    const isKnown = values.Product && values.Material && values.Specification;
    const objection = !isKnown ? '品名、材质、规格不能为空！' : numberOf(values.Price) < 0 ? '单价不能小于0！' : '';
    if (objection) {
      ui.toast(objection);
      return false;
    }
    // The Amount of 0 is only a start: completeOrderRow works it out from the formatted price and
    // tons. A figure that formats to "0" is kept as the empty text.
    const row = completeOrderRow({
      ProductText: this.entry.getText('Product'),
      ProductVal: panel.getEntryValue('Product'),
      SpecificationText: this.entry.getText('Specification'),
      SpecificationVal: panel.getEntryValue('Specification'),
      MaterialText: this.entry.getText('Material'),
      MaterialVal: panel.getEntryValue('Material'),
      OriginText: this.entry.getText('Origin'),
      OriginVal: originsOf(values.Origin),
      PriceText: values.Price,
      UnitsNumberText: values.UnitNumber,
      QuantityText: values.Quantity,
      LengthText: values.Length,
      Amount: 0,
    });
    // A null index marks a new item, any other one the row being edited, so 0 must not be taken
    // for "none".
    const index = this.entry.editIndex();
    this.putRow(index, row);
    if (index !== null) panel.close();
    return true;
  }

  override onSave(): Promise<void> {
    return this.saveAs(false);
  }

  protected onSaveSubmit(): Promise<void> {
    return this.saveAs(true);
  }

  private async saveAs(isSubmit: boolean): Promise<void> {
    // Without this guard a tap on plain save during a running save-and-submit could set isSubmit
    // to false before send has read it.
    if (this.isSaving()) return;
    this.isSubmit = isSubmit;
    await super.onSave();
  }

  /**
   * The empty text means that nothing stands against saving.
   */
  protected override check(): string {
    const { CustomerId, CompanyId } = this.form.getValues();
    return CustomerId && CompanyId && this.rows().length > 0 ? '' : '客户和公司必填且至少包含一条明细！';
  }

  protected override getContent(): SalesOrderContent {
    const { form } = this;
    const project = form.getRow<ProjectItem>('ProjectId');
    // As long as the project's row isn't known, the order keeps the contact that it has.
    const isUnknown = !project && form.getValue('ProjectId') !== '';
    // There are three cases. A known project gives its own contact, no project gives empty texts
    // that clear the contact, and a project whose row isn't known leaves the three members out so
    // that they aren't sent.
    const contact = isUnknown
      ? {}
      : {
          ContactPerson: project?.ContactPerson ?? '',
          ContactPhone: project?.ContactPhone ?? '',
          Address: project?.Address ?? '',
        };
    // toInsertedRow drops the display names; only ids, figures and the length are sent.
    return toOrderContent(this.rows().map(toInsertedRow), {
      CustomerId: form.getEntryValue('CustomerId'),
      ProjectId: form.getEntryValue('ProjectId'),
      SellDate: form.getValue('SellDate'),
      CompanyId: form.getEntryValue('CompanyId'),
      TeamId: form.getEntryValue('TeamId'),
      Seller: form.getEntryValue('Seller'),
      PlanDate: form.getValue('PlanDate'),
      ...contact,
      ProjectMode: form.getEntryValue('ProjectMode'),
      Responsible: form.getEntryValue('Responsible'),
      Memo: form.getValue('Memo'),
    });
  }

  protected override send(content: SalesOrderContent) {
    const service = SalesOrderService.Instance;
    return this.isEdit
      ? service.editNewSellOrder(content, this.orderId, this.isSubmit)
      : service.addNewSellOrder(content, this.isSubmit);
  }

  protected override leave(): void {
    if (this.isEdit) this.navigate(['sales-order']);
    else this.onGoBack();
  }

  private takeProject(project: ProjectItem): void {
    // None of the three is awaited, so they may finish in any order and must not rely on each
    // other.
    void this.followProject(project);
    void this.follow(project, 'ProjectMode', project.ProjectMode);
    void this.follow(project, 'Responsible', project.Responsible);
  }

  /** Without this button nobody would know what he misses, so a lost answer is asked for once more. */
  private async readAuthority(): Promise<void> {
    const ask = () => SalesOrderService.Instance.querySellOrderSubmitAuthority();
    let reply = await ask();
    if (!isSuccess(reply)) reply = await ask();
    // Two failed answers or an answer without rows leave the button hidden. A row shows it when
    // CloseTwoPhaseCommit is missing, null, 0 or false.
    const [template] = isSuccess(reply) ? reply.data.rows : [];
    this.isSaveSubmit.set(template !== undefined && !template.CloseTwoPhaseCommit);
  }
}
