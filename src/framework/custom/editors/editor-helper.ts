/*
 * Builds text, date and picker editors for an area and keeps its pickers in a map by name. A
 * picker creator comes from `typed`, which binds a name to a list, and some are wrapped by
 * `linked`, which lets a choice act on other pickers. Both end in `createCommonPicker`: it makes
 * the picker, registers it, loads its rows and then sets the value. A change starts in the
 * `onSelect` of `makePicker`, passes through the linked handler and reaches other pickers through
 * `getPicker`, so a picker that isn't registered is passed over.
 */
import { MyPicker, type MyPickerOptions, type PickerItem } from '../../my-picker';
import {
  isOfParent,
  loadRows,
  type PickerRow,
  type PickerSource,
  SEARCH_TITLE,
  toPickerItems,
} from '../../picker-source';
import { make } from '../../ui/dom';
import { DateEditor } from './date-editor';
import {
  type EditorControl,
  type EditorOptions,
  getControls,
  getEditorUIType,
  getLabelText,
  markMustFill,
  type PickerChangeEvent,
} from './editor';
import { MultiLineEditor } from './multi-line-editor';
import { makeInput, TextEditor, type TextOptions } from './text-editor';
import { type V3EnumItem, type V3ListGetter, V3EnumService } from './v3-enum.service';

/**
 * `openDom` and `textDom` are left out because `makePicker` works them out from the field's
 * layout.
 */
export interface PickerOptions extends EditorOptions, Omit<MyPickerOptions, 'openDom' | 'textDom' | 'onConfirm'> {
  /** A first item that stands for no choice; true unless given. */
  isHadEmptyItem?: boolean;
  emptyItemText?: string;
  /**
   * Set once the list has been loaded. Null or undefined counts as not given.
   */
  value?: string | number | readonly (string | number)[];
  /** Opens the list as soon as it is there. */
  isAutoOpen?: boolean;
  /** Draws the list before it is opened. */
  isPreRender?: boolean;
  /** Lets the user type into the field; a button beside it opens the list. */
  isCanEditText?: boolean;
  /** The name under which linked pickers find this one. */
  pickerName?: string;
  /** False for a picker that neither fills nor narrows others. */
  isEnableLinkChange?: boolean;
  /**
   * Replaces single names of `LINK_NAMES`; those left out keep their default.
   */
  linkPickerName?: Partial<LinkNames>;
  /** Stands in for the picker's own list. */
  getDataSource?: PickerSource<V3EnumItem>;
  /**
   * Gets the items made from the rows; what it returns is what the picker receives.
   */
  beforeSetItemData?: (items: PickerItem[]) => PickerItem[];
  /**
   * Runs last, after the value has been set and the list has been opened or drawn.
   */
  afterSetItemData?: (picker: MyPicker) => void;
  /** Hears of another choice, with the values before it. */
  onChange?: (picker: MyPicker, change: PickerChangeEvent, previous: string) => void;
}

export type PickerCreator = (options: PickerOptions) => Promise<MyPicker>;

/**
 * Each name must equal the one under which the other picker was registered, that is its
 * `pickerName` or the default given to `typed`. Otherwise `getPicker` finds nothing and the link
 * does nothing, without an error.
 */
const LINK_NAMES = {
  customer: 'CustomerId',
  project: 'ProjectId',
  company: 'CompanyId',
  team: 'TeamId',
  agentSettlement: 'AgentSettlementId',
  specification: 'SpecificationId',
  material: 'MaterialId',
};
export type LinkNames = Record<keyof typeof LINK_NAMES, string>;

/** Makes the editors of one area. Its pickers know each other by name, so that a choice can fill or narrow others. */
export class EditorHelper {
  readonly createSelProjectPicker = this.linked(this.typed('ProjectId', 'getProjectList'), (change, names) =>
    this.changeProjectRelated(change.value, change, names),
  );
  readonly createSelCustomerPicker = this.linked(this.typed('CustomerId', 'getCustomerList'), (change, names) =>
    this.changeCustomerRelated(change.value, change, names),
  );
  readonly createSelProductNamePicker = this.linked(this.typed('ProductNameId', 'getProductList'), (change, names) =>
    this.changeProductNameRelatedPicker(change.value, names),
  );
  readonly createSpecificationPicker = this.typed('SpecificationId', 'getSpecificationList');
  readonly createMaterialPicker = this.typed('MaterialId', 'getMaterialList');
  readonly createSelCompanyPicker = this.typed('CompanyId', 'getCompanyList');
  readonly createSelAgentSettlementPicker = this.typed('AgentSettlementId', 'getAgentSettlementList');
  readonly createSelTeamPicker = this.typed('TeamId', 'getTeamList');
  readonly createSelLogisticsPicker = this.typed('LogisticsId', 'getLogisticsList');
  readonly createSelHandlerPicker = this.typed('HandlerId', 'getTenantUserList');
  readonly createSelSupplierPicker = this.typed('SupplierId', 'getSupplierList');
  readonly createSelOriginPicker = this.typed('OriginId', 'getOriginList');
  readonly createSelWarehousePicker = this.typed('WarehouseId', 'getWarehouseList');
  readonly createSelContractorPicker = this.typed('ContractorId', 'getContractorList');
  readonly createSelProjectCategoryPicker = this.typed('ProjectCategory', 'getProjectCategoryList');
  readonly createSelAppraisalAreaPicker = this.typed('AppraisalArea', 'getAppraisalAreaList');
  readonly createSelPerformanceStatePicker = this.typed('PerformanceStateId', 'getPerformanceStateList');
  readonly createSelIsAuditPicker = this.typed('IsAuditId', 'getBitTextList');
  readonly createSelgetUnitListPicker = this.typed('UnitId', 'getUnitList');
  readonly createSelAuditStatusPicker = this.typed('AuditStatusId', 'getBillStatusList', '请选择审单状态');
  readonly createSelApproveStatePicker = this.typed('ApproveStateId', 'getApproveList', '请选择审批状态');
  readonly createSelFormStatePicker = this.typed('FormStateId', 'getExchangeBillStateList', '请选择确认状态');
  readonly createSelTransferStatePicker = this.typed('TransferStateId', 'getTransferStateList', '请选择发送状态');
  readonly createSelPurchaseBillTypePicker = this.typed(
    'PurchaseBillTypeId',
    'getPurchaseBillTypeList',
    '请选择单据类型',
  );

  /**
   * One picker for each name. `createCommonPicker` adds to it and `destroy` empties it.
   */
  private readonly pickers = new Map<string, MyPicker>();

  getPicker(name: string): MyPicker | null {
    return this.pickers.get(name) ?? null;
  }

  /** The editor that fits the type. */
  createTextbox(options: TextOptions): EditorControl {
    const textOptions = { emptyText: '请填写', ...options };
    markMustFill(options);
    if (options.type === 'date' || options.type === 'datetime') return this.createDateEditor(textOptions);
    return options.isMultiLine ? this.createMulTextEditor(textOptions) : this.createCommonTextbox(textOptions);
  }

  createCommonTextbox(options: TextOptions): TextEditor {
    return new TextEditor(options);
  }

  createDateEditor(options: TextOptions): DateEditor {
    return new DateEditor({ emptyText: '请选择', ...options });
  }

  createMulTextEditor(options: TextOptions): MultiLineEditor {
    return new MultiLineEditor(options);
  }

  /** Fills a picker from the rows of a list. */
  setPickerDataSource(
    picker: MyPicker,
    rows: readonly PickerRow[],
    { isHadEmptyItem = true, emptyItemText, beforeSetItemData }: Partial<PickerOptions> = {},
  ): void {
    const items = toPickerItems(rows, isHadEmptyItem ? emptyItemText : null);
    picker.setItemData(beforeSetItemData ? beforeSetItemData(items) : items);
  }

  /** Asked again for a name, it gives the picker that has it. */
  async createCommonPicker(name: string, options: PickerOptions, source: PickerSource | null): Promise<MyPicker> {
    // For a known name the options build nothing: container, layout and handlers stay those of the
    // first call, and the list isn't loaded again. Only the value, the opening and
    // `afterSetItemData` still count.
    const known = this.getPicker(name);
    const picker = known ?? makePicker(options);
    // Registered before the list is awaited, so a second call for the name during loading finds
    // this picker instead of making another.
    this.pickers.set(name, picker);
    if (!known) await this.loadItems(picker, options, source);
    // A given value wins. Without one, a known picker goes back to '' if it may have an empty item
    // and otherwise keeps its choice, while a new picker isn't set at all.
    const value = options.value ?? (known && options.isHadEmptyItem !== false ? '' : null);
    if (value !== null) picker.setValue(value);
    if (options.isAutoOpen) picker.show();
    else if (options.isPreRender) picker.setItemData(null, true);
    options.afterSetItemData?.(picker);
    return picker;
  }

  /** A project brings its customer, and its company, settlement unit and team, which go with it too. */
  changeProjectRelated(project: string, change: PickerChangeEvent, names: LinkNames = LINK_NAMES): void {
    const { customer, company, agentsettlement, team } = rowOf(change.oirValue[0]);
    // With an empty project the customer stays as it is, while the three pickers below receive
    // undefined because the empty item has no row. So clearing the project doesn't take away the
    // customer by which the projects may be narrowed.
    if (project) this.getPicker(names.customer)?.setValue(customer);
    this.getPicker(names.company)?.setValue(company);
    this.getPicker(names.agentSettlement)?.setValue(agentsettlement);
    this.getPicker(names.team)?.setValue(team);
  }

  changeCustomerRelated(customer: string, change: PickerChangeEvent | null, names: LinkNames = LINK_NAMES): void {
    // The text "12" counts as a choice. An empty text becomes 0 and several values such as "3,4"
    // become NaN, so both fail the test and the project list shows all its items again, as it does
    // when `change` is null.
    const isChosen = change !== null && Number(customer) >= 1;
    // The row's customer may be a number, so it is compared as text: 12 matches "12". An item
    // marked `isAll` stays in the narrowed list whatever its row says.
    const isWanted = (item: PickerItem) => item.isAll === true || String(rowOf(item).customer) === customer;
    this.getPicker(names.project)?.filter((item) => !isChosen || isWanted(item));
  }

  changeProductNameRelatedPicker(product: string, names: LinkNames = LINK_NAMES): void {
    for (const name of [names.specification, names.material]) this.getPicker(name)?.filter(isOfParent(product));
  }

  /** Ends the pickers together with their area. */
  destroy(): void {
    for (const picker of this.pickers.values()) picker.destroy();
    this.pickers.clear();
  }

  /** What the row of the picked item brought along under `key`. */
  getPickerExtendValue<Key extends keyof V3EnumItem, Missing = null>(
    change: PickerChangeEvent | null,
    key: Key,
    fallback: Missing = null as Missing,
  ): NonNullable<V3EnumItem[Key]> | Missing {
    // Only null and undefined give way to the fallback; 0, false and an empty text are returned as
    // they are.
    return rowOf(change?.oirValue[0])[key] ?? fallback;
  }

  /** A picker over a list of the ERP. A short list has a title of its own instead of a search. */
  private typed(name: string, list: V3ListGetter, shortListTitle?: string): PickerCreator {
    // A title of its own also turns filtering off. Since the caller's options are spread last,
    // they can replace both.
    const title = shortListTitle ?? SEARCH_TITLE;
    const load = () => V3EnumService.Instance[list]();
    // An area passes the field as `pickerName`, so its StatusId picker, made by
    // `createSelAuditStatusPicker`, is registered as "StatusId" and not as "AuditStatusId".
    return (options) =>
      this.createCommonPicker(options.pickerName ?? name, { title, isCanFilter: !shortListTitle, ...options }, load);
  }

  private async loadItems(picker: MyPicker, options: PickerOptions, source: PickerSource | null): Promise<void> {
    const input = getControls(options).querySelector('input');
    // Shows that the list is on its way. A field laid out as "custom" gets no input from
    // `makePicker`, hence the check.
    if (input) input.value = '...';
    // The caller's `getDataSource` comes before the picker's own list; with neither, the list is
    // empty.
    const rows = await loadRows(options.getDataSource ?? source ?? []);
    // Must come before the items and the value are set, or it would wipe a text that the picker
    // has put there.
    if (input) input.value = '';
    this.setPickerDataSource(picker, rows, options);
  }

  private linked(
    create: PickerCreator,
    changeRelated: (change: PickerChangeEvent, names: LinkNames) => void,
  ): PickerCreator {
    return (options) => {
      if (options.isEnableLinkChange === false) return create(options);
      const names = { ...LINK_NAMES, ...options.linkPickerName };
      const onChange: PickerOptions['onChange'] = (picker, change, previous) => {
        // The related pickers change first, so the caller's handler already finds them filled or
        // narrowed.
        changeRelated(change, names);
        options.onChange?.(picker, change, previous);
      };
      // The wrapper has to come after the spread: it replaces the caller's `onChange`, which it
      // calls itself.
      return create({ ...options, onChange });
    };
  }
}

function makePicker(options: PickerOptions): MyPicker {
  const { container, emptyText = '请选择', onSelect, onChange } = options;
  const type = getEditorUIType(options);
  const input = type === 'custom' ? null : makeInput({ ...options, emptyText });
  // In a "custom" or "indirect" field the whole container opens the list; otherwise the input
  // does, unless a button takes over below.
  let openDom = type === 'custom' || type === 'indirect' ? container : input;
  if (input) {
    getControls(options).append(input);
    // The container opens the list here, so the input is taken out of the tab order.
    // `isCanEditText` has no effect in this layout.
    if (type === 'indirect') input.tabIndex = -1;
    else if (options.isCanEditText) getControls(options).append((openDom = makeOpener(options)));
    // The user can type only when a button opens the list; an input that opens it by itself stays
    // read-only.
    input.readOnly = openDom?.localName !== 'button';
  }
  markMustFill(options);

  // The title and the single-item rule are defaults that the options may replace. What follows the
  // spread is fixed, and the caller's `onSelect` is called from within the new one.
  const picker = new MyPicker({
    title: '请输入关键字或拼音',
    isSelectedWhenSingleItem: true,
    ...options,
    openDom,
    textDom: input,
    onSelect: (items) => {
      onSelect?.(items);
      // The empty item has the value null and is dropped, so choosing it gives an empty value and
      // text instead of its prompt. Items 3 and 5 give "3,5".
      const chosen = items.filter((item) => item.value !== null);
      const value = chosen.map((item) => item.value).join();
      const previous = [...picker.getLastValue()].join();
      // `onSelect` hears of each selection, `onChange` only of one that differs from the last
      // value: picking 3 again after "3" ends here.
      if (value === previous) return;
      const text = chosen.map((item) => item.text).join();
      // `oirValue` keeps the unfiltered items, so its first one can be the empty item. `rowOf`
      // then gives an empty record.
      onChange?.(picker, { dataType: 'array', oirValue: items, value, text }, previous);
    },
  });
  return picker;
}

function makeOpener(options: PickerOptions): HTMLElement {
  const button = make('button', 'icon-only', make('i', 'icon icon-down'));
  // Without this type a button inside a form would submit it.
  button.type = 'button';
  button.ariaLabel = `选择${getLabelText(options)}`;
  return button;
}

/** What the list's row brought along. */
function rowOf(item: PickerItem | undefined): Partial<V3EnumItem> {
  return (item?.['data'] as V3EnumItem | undefined) ?? {};
}
