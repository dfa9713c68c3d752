import { Component, computed, ElementRef, inject, input, type OnDestroy, output, signal } from '@angular/core';
import { CommonList } from '../../core/common-list';
import { PagedRows } from '../../core/paged-rows';
import { choiceField, listField, textField } from '../../framework/fields/field';
import { FilterPanelBase } from '../../framework/filter-panel-base';
import { FilterPanelComponent } from '../../framework/filter-panel/filter-panel.component';
import { GoodsNameComponent } from '../../framework/goods-name/goods-name.component';
import { productText } from '../../framework/item-table/item-line';
import { PageScrollController } from '../../framework/page-scroll-controller';
import { PagedListComponent, PagedRowDirective } from '../../framework/paged-list/paged-list.component';
import { ui } from '../../framework/ui/ui';
import { NumPipe } from '../../utility/num.pipe';
import { type AvailableStockRow, SalesBillService, type StockFilterValues } from '../sales-bill.service';
import type { StockSaleRow } from './stock-sale-row';

const lists = CommonList.Instance;

const FIELDS = [
  listField('warehouse', '仓库', () => lists.getWarehouseList()),
  textField('searchText', '搜索', '请输入卡号、品种规格、采购单号、备注、销售单号'),
  listField('company', '公司', () => lists.getCompanyList()),
  listField('project', '工程', () => lists.getOrderProjectList()),
  listField('productName', '品名', () => lists.getProductList()),
  listField('specification', '规格', () => lists.getSpecificationList(), { parent: 'productName' }),
  listField('materialName', '材质', () => lists.getMaterialList(), { parent: 'productName' }),
  listField('origin', '产地', () => lists.getOriginList()),
  listField('available', '可供量', () => lists.getAvailableList()),
  choiceField('availableNumber', '可供件数', [
    { value: '1', text: '大于0' },
    { value: '0', text: '小于等于0' },
  ]),
  listField('stockClear', '清卡', () => lists.getStockClearing()),
];

/** What can be sold: free, with pieces left, and not cleared. 重置 takes these away as well. */
const SELLABLE = { available: '2', availableNumber: '1', stockClear: '1' };
const PAGE_SIZE = 20;

/** The side panel in which rows of the stock are ticked for a bill. */
@Component({
  selector: 'app-stock-picker',
  imports: [FilterPanelComponent, GoodsNameComponent, NumPipe, PagedListComponent, PagedRowDirective],
  templateUrl: './stock-picker.component.html',
  styleUrl: './stock-picker.component.css',
})
export class StockPickerComponent implements OnDestroy {
  /** The company sells by guide prices. */
  readonly isGuided = input(false);
  /** What is on the bill already. */
  readonly taken = input.required<readonly StockSaleRow[]>();
  readonly picked = output<AvailableStockRow[]>();

  protected readonly panel = new FilterPanelBase<StockFilterValues>(FIELDS, {
    onChange: (name, row) => {
      if (name === 'productName' && row?.value) void this.panel.choose('specification');
    },
    onSubmit: () => this.search(),
  });
  protected readonly isUnfold = signal(false);
  protected readonly shownFields = computed(() => (this.isUnfold() ? FIELDS : FIELDS.slice(0, 1)));
  protected readonly stock = new PageScrollController<AvailableStockRow>(inject<ElementRef<HTMLElement>>(ElementRef));
  /** By id; a row of the bill that hasn't been seen in the stock has none. */
  protected readonly ticks = signal<ReadonlyMap<number, AvailableStockRow | null>>(new Map());
  protected readonly isAllChecked = computed(() => {
    const rows = this.stock.listDataSource();
    return rows.length > 0 && rows.every(({ Id }) => this.ticks().has(Id));
  });
  protected readonly newCount = computed(() => this.findNew().length);
  private readonly takenIds = computed(() => new Set(this.taken().map(({ lot }) => lot.StockId)));
  /** What the rows were asked with. */
  private asked = this.panel.getQuery();

  constructor() {
    const lots = new PagedRows<AvailableStockRow>(['Id']);
    this.stock.pageSize = PAGE_SIZE;
    this.stock.onLoadDataHandler = async (_force, pageIndex, pageSize) => {
      if (pageIndex === 1) this.asked = this.panel.getQuery();
      const page = await lots.loadData(
        (...page) => SalesBillService.Instance.getInventoryDatailList(this.asked, ...page, this.isGuided()),
        pageIndex === 1,
        pageSize,
      );
      return { ...page, count: page.total, data: page.rows };
    };
    this.panel.setValues(SELLABLE);
  }

  ngOnDestroy(): void {
    this.stock.destroy();
  }

  /** The stock that was bought for an order goes by its number. */
  openForOrder(orderNumber: string): void {
    this.panel.setValues({ searchText: orderNumber });
    this.isUnfold.set(true);
    this.open('');
  }

  open(company: string): void {
    this.ticks.set(new Map([...this.takenIds()].map((id) => [id, null])));
    if (company) {
      this.panel.setValues({ company });
      this.isUnfold.set(true);
    }
    this.panel.open();
    // Others sell from it as well.
    this.search();
  }

  /** The lots that somebody is about to take. */
  getUntaken(): number[] {
    return this.panel.isInUse ? this.findNew().map(({ Id }) => Id) : [];
  }

  protected search(): void {
    void this.stock.loadRefresh(true);
  }

  protected nameOf({ PorductName, SpecificationName, Length, MaterialName, OriginName }: AvailableStockRow): string {
    return [productText(PorductName, SpecificationName, Length, MaterialName), OriginName].filter(Boolean).join('/');
  }

  protected tick(rows: readonly AvailableStockRow[], isOn: boolean): void {
    const ticks = new Map(this.ticks());
    for (const row of rows) {
      if (isOn) ticks.set(row.Id, row);
      else ticks.delete(row.Id);
    }
    this.ticks.set(ticks);
  }

  /** All goods of a bill are fetched from one warehouse. */
  protected take(): void {
    if (this.ticks().size === 0) return ui.toast('请勾选库存明细');
    const rows = this.findNew();
    const warehouse = this.taken()[0]?.lot.Warehouse ?? rows[0]?.Warehouse;
    if (rows.some((row) => row.Warehouse !== warehouse)) return ui.toast('所选明细非相同仓库，请重新选择');
    this.picked.emit(rows);
    this.panel.close();
  }

  /**
   * In the order of the list and as it shows them now: a lot may have got another price since its tick. What was ticked
   * under other filters comes first.
   */
  private findNew(): AvailableStockRow[] {
    const shown = new Map(this.stock.listDataSource().map((row, place) => [row.Id, { row, place }]));
    return [...this.ticks().values()]
      .filter((row) => row !== null)
      .filter(({ Id }) => !this.takenIds().has(Id))
      .map((row) => shown.get(row.Id) ?? { row, place: -1 })
      .sort((one, other) => one.place - other.place)
      .map(({ row }) => row);
  }
}
