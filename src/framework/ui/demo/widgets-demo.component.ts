/*
 * Tries out pickers, a filter panel and the progress overlay with made-up lists. After the view
 * exists, the pickers are created on its elements through `addPicker`, which also collects them,
 * so that leaving the page can destroy them all. Confirmed items end up as text in `answer`. The
 * product picker leads on to a second picker or to an alert, depending on the value.
 */
import { type AfterViewInit, Component, type ElementRef, type OnDestroy, signal, viewChild } from '@angular/core';
import { choiceField, daysAgo, listField, periodFields, textField } from '../../fields/field';
import { FilterPanelBase } from '../../filter-panel-base';
import { FilterPanelComponent } from '../../filter-panel/filter-panel.component';
import { MyPicker, type PickerItem } from '../../my-picker';
import { NoDataPageComponent } from '../../no-data-page/no-data-page.component';
import { ProgressBar } from '../../progress-bar';
import { TelephoneComponent } from '../../telephone/telephone.component';
import { TouchClickDirective } from '../../touch-click.directive';
import { ui } from '../ui';

/**
 * The entries differ on purpose: one stands for all, one has markup as its text, and one brings
 * its own short text and HTML.
 */
const PRODUCTS: PickerItem[] = [
  { value: '', text: '全部', isAll: true },
  { value: 1, text: '螺纹钢', filter: 'lwg螺纹钢' },
  { value: 2, text: '热轧卷板', filter: 'rzjb热轧卷板' },
  { value: 3, text: '<img src=x onerror="document.title=\'?\'">', filter: 'img' },
  { value: 4, text: '中厚板', shortText: '中板', html: '中厚板<br><small>可定尺</small>', filter: 'zhb中厚板' },
];
const SPECIFICATIONS = ['Φ12×9', 'Φ16×9', 'Φ20×12', 'Φ25×12'].map((text) => ({ value: text, text, filter: text }));
/**
 * Long enough to show how a picker copes with a large list. The first entry has value 1, 客户1有限公司
 * and the filter text kh1.
 */
const CUSTOMERS: PickerItem[] = Array.from({ length: 5000 }, (_, index) => ({
  value: index + 1,
  text: `客户${index + 1}有限公司`,
  filter: `kh${index + 1}`,
}));

/**
 * Values count from 1, so 螺纹钢, 热轧卷板 and 中厚板 get 1, 2 and 3.
 */
const PRODUCT_ROWS = ['螺纹钢', '热轧卷板', '中厚板'].map((text, index) => ({ value: index + 1, text }));
const CUSTOMER_ROWS = ['长桥样例建设', '安居样例工程', '百川样例水务'].map((text, index) => ({
  value: index + 1,
  text,
}));

const FIELDS = [
  ...periodFields(daysAgo(30)),
  textField('SearchText', '搜索', '单号、对方单位'),
  choiceField('Product', '品名', PRODUCT_ROWS),
  listField('CustomerId', '客户', async () => CUSTOMER_ROWS),
];

/** The widgets that screens make themselves: pickers, a filter panel, the progress overlay. */
@Component({
  selector: 'app-widgets-demo',
  imports: [FilterPanelComponent, NoDataPageComponent, TelephoneComponent, TouchClickDirective],
  templateUrl: './widgets-demo.component.html',
  styles: ':host { display: block; height: 100%; }',
})
export class WidgetsDemoComponent implements AfterViewInit, OnDestroy {
  protected readonly answer = signal('');
  protected readonly isFilter = signal(false);
  /**
   * The callback reads `this.filter` only when it runs, and by then the field has been assigned.
   */
  protected readonly filter: FilterPanelBase = new FilterPanelBase(FIELDS, {
    onClose: () => this.isFilter.set(this.filter.getData().isFilter),
  });
  protected readonly tapCount = signal(0);

  private readonly one = viewChild.required<ElementRef<HTMLElement>>('one');
  private readonly many = viewChild.required<ElementRef<HTMLElement>>('many');
  private readonly customer = viewChild.required<ElementRef<HTMLElement>>('customer');
  private readonly pickers: MyPicker[] = [];

  ngAfterViewInit(): void {
    // Two items with the values 1 and 3 are shown as "1,3". Only null and undefined turn into 无; a
    // 0 would stay.
    const answer = (items: PickerItem[]) => this.answer.set(items.map((item) => item.value ?? '无').join());
    // After the product comes its specification, or a dialog.
    const specification = this.addPicker({ title: '规格', isCanFilter: false, onConfirm: answer });
    // This picker has no `openDom`; the product picker's callback opens it with `show`.
    specification.setItemData(SPECIFICATIONS);
    const product = this.addPicker({
      openDom: this.one().nativeElement,
      title: '请输入品名',
      // Value 1, 螺纹钢, goes on to the specifications, and value 2, 热轧卷板, to an alert. Other
      // products only set the answer.
      onConfirm: (items) => {
        answer(items);
        if (items[0].value === 1) specification.show();
        if (items[0].value === 2) ui.alert('热轧卷板没有规格');
      },
    });
    // The value is given before the items, as on a screen whose list arrives later. In `PRODUCTS`,
    // 4 is 中厚板.
    product.setValue(4, false);
    product.setItemData(PRODUCTS);
    this.addPicker({
      openDom: this.many().nativeElement,
      title: '请输入名称',
      isSingleSelect: false,
      isEnableOperItem: true,
      onOperItem: (item) => ui.alert(`修改${item.text}`),
      onConfirm: answer,
    }).setItemData(PRODUCTS);
    this.addPicker({
      openDom: this.customer().nativeElement,
      title: '请输入客户名称',
      onConfirm: answer,
    }).setItemData(CUSTOMERS);
  }

  ngOnDestroy(): void {
    for (const picker of this.pickers) picker.destroy();
  }

  protected showProgress(): void {
    const progress = ProgressBar.show({
      title: '正在获得分享地址',
      timeout: 1000,
      onCancel: () => this.answer.set('已取消'),
    });
    progress.autoProcess(70, 10);
  }

  protected countTap(): void {
    this.tapCount.update((count) => count + 1);
  }

  /**
   * The type of the options is taken from the constructor of `MyPicker`, so it follows changes
   * there. A picker made without this method would be missed by `ngOnDestroy`.
   */
  private addPicker(options: ConstructorParameters<typeof MyPicker>[0]): MyPicker {
    const picker = new MyPicker(options);
    this.pickers.push(picker);
    return picker;
  }
}
