import { DateUtil } from '../../utility/date-util';
import { Utility } from '../../utility/utility';
import { MyPicker } from '../my-picker';
import { type PickerSource, toArrayValue } from '../picker-source';
import { ui } from '../ui/ui';
import type { Editor, EditorControl } from './editors/editor';
import { EditorHelper, type PickerCreator, type PickerOptions } from './editors/editor-helper';
import type { TextOptions } from './editors/text-editor';

type Fields = Record<string, unknown>;
type TextSettings = Partial<TextOptions>;
type PickerSettings = Partial<PickerOptions>;

export interface SetValuesOptions {
  /** These are the values to which `resetValue` leads back. */
  isInit?: boolean;
  /** False keeps the change from the editors' change handlers. */
  isTrigger?: boolean;
  /** Empties the fields that the record doesn't mention. */
  isUndefinedThenEmpty?: boolean;
}

/**
 * An area of named fields whose values come and go as one record. A subclass lists its fields in `onCreateControls`:
 *
 *     return [this.createStartDate(), this.createCommonPicker('ReceiveStatus', {}, RECEIVE_STATES)];
 *
 * The area's element holds, for each field, an element with the field's name as a class, and in it one of class "label"
 * and one of class "controls".
 */
export abstract class EditorAreaBase<Values extends object = Fields> {
  protected readonly editorHelper = new EditorHelper();
  protected initValues: Partial<Values> | null = null;
  protected lastValues: Partial<Values> | null = null;

  private readonly controls = new Map<string, Editor>();
  private isCreatingControls = false;
  private isCreateControls = false;
  /** Puts the values that were set last into editors that don't exist yet. */
  private applyPendingSet: (() => void) | null = null;

  protected readonly createStartDate = this.textField('StartDate', { type: 'date', emptyText: '请选择' });
  protected readonly createEndDate = this.textField('EndDate', { type: 'date', emptyText: '请选择' });
  protected readonly createBilledDate = this.textField('BilledDate', { type: 'date', emptyText: '请选择' });
  protected readonly createSearchBox = this.textField('SearchText', { emptyText: '请输入关键字' });
  protected readonly createLength = this.textField('Length');
  protected readonly createQuantity = this.textField('Quantity', { type: 'quantity' });
  protected readonly createMemo = this.textField('Memo', { isMultiLine: true, emptyText: '请填写备注' });

  protected readonly createCustomerIdPicker = this.pickerField('CustomerId', 'createSelCustomerPicker');
  protected readonly createSupplierIdPicker = this.pickerField('SupplierId', 'createSelSupplierPicker');
  protected readonly createProjectIdPicker = this.pickerField('ProjectId', 'createSelProjectPicker');
  protected readonly createActualProjectIdPicker = this.pickerField('ActualProjectId', 'createSelProjectPicker', {
    isEnableLinkChange: false,
  });
  protected readonly createHandlerIdPicker = this.pickerField('HandlerId', 'createSelHandlerPicker');
  protected readonly createMakerIdPicker = this.pickerField('MakerId', 'createSelHandlerPicker');
  protected readonly createStatusIdPicker = this.pickerField('StatusId', 'createSelAuditStatusPicker');
  protected readonly createStateIdPicker = this.pickerField('StateId', 'createSelApproveStatePicker');
  protected readonly createFormStateIdPicker = this.pickerField('FormStateId', 'createSelFormStatePicker');
  protected readonly createTransferStateIdPicker = this.pickerField('TransferStateId', 'createSelTransferStatePicker');
  protected readonly createPerformanceStateIdPicker = this.pickerField(
    'PerformanceStateId',
    'createSelPerformanceStatePicker',
  );
  protected readonly createIsAuditIdPicker = this.pickerField('IsAuditId', 'createSelIsAuditPicker');
  protected readonly createCompanyIdPicker = this.pickerField('CompanyId', 'createSelCompanyPicker');
  protected readonly createContractorIdPicker = this.pickerField('ContractorId', 'createSelContractorPicker');
  protected readonly createProjectCategoryPicker = this.pickerField(
    'ProjectCategory',
    'createSelProjectCategoryPicker',
  );
  protected readonly createAppraisalAreaPicker = this.pickerField('AppraisalArea', 'createSelAppraisalAreaPicker');
  protected readonly createWarehouseIdPicker = this.pickerField('WarehouseId', 'createSelWarehousePicker');
  protected readonly createAgentSettlementPicker = this.pickerField(
    'AgentSettlementId',
    'createSelAgentSettlementPicker',
  );
  protected readonly createTeamIdPicker = this.pickerField('TeamId', 'createSelTeamPicker');
  protected readonly createOriginIdPicker = this.pickerField('OriginId', 'createSelOriginPicker');
  protected readonly createProductIdPicker = this.pickerField('ProductId', 'createSelProductNamePicker');
  protected readonly createSpecificationsIdPicker = this.pickerField('SpecificationsId', 'createSpecificationPicker', {
    // The name under which a product looks for it.
    pickerName: 'SpecificationId',
  });
  protected readonly createMaterialIdPicker = this.pickerField('MaterialId', 'createMaterialPicker');
  protected readonly createSelLogisticsIdPicker = this.pickerField('LogisticsId', 'createSelLogisticsPicker');
  protected readonly createUnitIdPicker = this.pickerField('UnitId', 'createSelgetUnitListPicker');

  constructor(protected readonly element: HTMLElement) {}

  /** The area's fields, each made by one of the `create` operations. */
  protected abstract onCreateControls(): readonly (Editor | null | Promise<Editor | null>)[];

  /**
   * For the fields that `checkValuesIsSame` should skip ("ignore") or find different (false) by a rule of their own.
   * Here a number equals its text.
   */
  protected checkSingleValueIsSame(
    _name: string,
    valueA: unknown,
    valueB: unknown,
    _recordA: object,
    _recordB: object,
  ): boolean | 'ignore' {
    return String(valueA ?? '') === String(valueB ?? '');
  }

  /** Makes the editors, once. Values that have been set before appear in them. */
  async createControls(): Promise<void> {
    if (this.isCreatingControls) return;
    this.isCreatingControls = true;
    try {
      await ui.busy(Promise.all(this.onCreateControls()));
      this.isCreateControls = true;
      this.applyPendingSet?.();
    } catch (error) {
      console.error('未能创建编辑控件', error);
    }
  }

  setValues(values: Partial<Values> | null, options: SetValuesOptions = {}): void {
    const copy = Utility.deepCopy(values) ?? {};
    if (options.isInit) this.initValues = copy;
    this.lastValues = copy;
    const apply = () => this.applyValues(copy, options);
    if (this.isCreateControls) apply();
    else this.applyPendingSet = apply;
  }

  /** Starts anew with these values and nothing else. Lists that a choice has narrowed widen again only with `isTrigger`. */
  reset(values: Partial<Values> | null = null, isTrigger = false): void {
    this.setValues(values, { isInit: true, isTrigger, isUndefinedThenEmpty: true });
  }

  clear(isTrigger = false): void {
    this.reset(null, isTrigger);
  }

  /** Leads back to the last values that began something. */
  resetValue(): void {
    this.setValues(this.initValues, { isInit: true });
  }

  /** Replaces the record, but not what the editors show. */
  setLastValues(values: Partial<Values> | null): void {
    this.lastValues = Utility.deepCopy(values);
  }

  /**
   * A picker gives its values joined with ",", and beside them their texts: CustomerId comes with CustomerName.
   * Null before any value has been set.
   */
  getValues(): Partial<Values> | null {
    const values = Utility.deepCopy(this.lastValues) as Fields | null;
    if (!this.isCreateControls) return values as Partial<Values> | null;
    const result = values ?? {};
    for (const [field, editor] of this.controls) {
      if (editor instanceof MyPicker) {
        result[field] = Utility.arrayToString(editor.getValues());
        result[nameMemberOf(field)] = Utility.arrayToString(editor.getTexts());
      } else {
        result[field] = editor.getValue();
      }
    }
    return result as Partial<Values>;
  }

  /** Compares what record a has; the texts beside a picker's values say nothing new. */
  checkValuesIsSame(recordA: object | null, recordB: object | null): boolean {
    if (!recordA) return true;
    if (!recordB) return false;
    const textMembers = [...this.controls]
      .filter(([, editor]) => editor instanceof MyPicker)
      .map(([field]) => nameMemberOf(field));
    return Object.entries(recordA).every(([name, valueA]) => {
      const valueB = (recordB as Fields)[name];
      if (name === 'IsChanged' || textMembers.includes(name)) return true;
      if (Utility.isEmpty(valueA) && Utility.isEmpty(valueB)) return true;
      const answer = this.checkSingleValueIsSame(name, valueA, valueB, recordA, recordB);
      return answer === 'ignore' || (answer && isSameValue(valueA, valueB));
    });
  }

  /** The values as a query sends them: from the start day's midnight to that after the end day. */
  getQueryValues(withZone = true): Partial<Values> | null {
    const values = this.getValues();
    return values && this.getQueryValuesFromValue(values, withZone);
  }

  getQueryValuesFromValue<Record extends object>(values: Record, withZone = true): Record {
    const { StartDate, EndDate } = values as { StartDate?: string; EndDate?: string };
    const format = withZone ? 'YYYY-MM-DD 00:00:00 +08:00' : 'YYYY-MM-DD 00:00:00';
    return {
      ...values,
      ...(StartDate && { StartDate: DateUtil.toString(StartDate, format, 'YYYY-MM-DD') }),
      ...(EndDate && { EndDate: DateUtil.toString(DateUtil.add(EndDate, { days: 1 }), format) }),
    };
  }

  getControl(field: keyof Values & string): Editor | null {
    return (this.isCreateControls && this.controls.get(field)) || null;
  }

  /** Without a name, all fields. */
  disable(field?: keyof Values & string): void {
    for (const editor of this.findEditors(field)) editor.disable();
  }

  enable(field?: keyof Values & string): void {
    for (const editor of this.findEditors(field)) editor.enable();
  }

  /** Takes a field out of the record; what the page shows of it stays. */
  removeControl(field: keyof Values & string): void {
    this.controls.delete(field);
    delete this.lastValues?.[field];
  }

  /** Ends the editors together with the screen that owns the area. */
  destroy(): void {
    this.editorHelper.destroy();
    for (const editor of this.controls.values()) if (!(editor instanceof MyPicker)) editor.destroy?.();
  }

  protected getNowDate(): Date {
    return new Date();
  }

  /** The empty text when there is no date. */
  protected getDateClientValue(text: string | null | undefined, format = 'YYYY-MM-DD'): Date | '' {
    return (text && DateUtil.parse(text, format)) || '';
  }

  protected toArrayValue<T>(value: T): (T | string)[] {
    return toArrayValue(value);
  }

  protected deepClone<T>(value: T): T | null {
    return Utility.deepCopy(value);
  }

  protected createTextbox(field: string, options?: TextSettings): EditorControl | null {
    const container = this.findContainer(field);
    return container && this.keep(field, this.editorHelper.createTextbox({ container, ...options }));
  }

  /** A picker over a fixed list or over one that a function loads. */
  protected createCommonPicker(
    field: string,
    options: PickerSettings | null,
    source: PickerSource,
  ): Promise<MyPicker | null> {
    return this.createPicker(field, options, (all) => this.editorHelper.createCommonPicker(field, all, source));
  }

  /** A field with the ERP's 是 and 否. */
  protected createBoolPicker(field: string, options?: PickerSettings): Promise<MyPicker | null> {
    return this.createPicker(field, options, this.editorHelper.createSelIsAuditPicker);
  }

  /** The creator may be an operation of the area's own, which runs on the area's `EditorHelper`. */
  protected async createPicker(
    field: string,
    options: PickerSettings | null | undefined,
    create: (this: EditorHelper, options: PickerOptions) => Promise<MyPicker>,
  ): Promise<MyPicker | null> {
    const container = this.findContainer(field);
    if (!container) return null;
    const picker = await create.call(this.editorHelper, {
      container,
      pickerName: field,
      emptyItemText: '请选择',
      ...options,
    });
    return this.keep(field, picker);
  }

  private textField(field: string, defaults?: TextSettings) {
    return (options?: TextSettings) => this.createTextbox(field, { ...defaults, ...options });
  }

  private pickerField(field: string, operation: PickerOperation, defaults?: PickerSettings) {
    return (options?: PickerSettings) =>
      this.createPicker(field, { ...defaults, ...options }, this.editorHelper[operation]);
  }

  private keep<One extends Editor>(field: string, editor: One): One {
    this.controls.set(field, editor);
    return editor;
  }

  private findContainer(field: string): HTMLElement | null {
    const container = this.element.getElementsByClassName(field)[0] as HTMLElement | undefined;
    if (!container) console.error(`可编辑区域里没有字段${field}的位置`);
    return container ?? null;
  }

  private findEditors(field?: string): Editor[] {
    if (!this.isCreateControls) return [];
    return [...this.controls].filter(([name]) => !field || name === field).map(([, editor]) => editor);
  }

  private applyValues(values: Partial<Values>, { isTrigger = true, isUndefinedThenEmpty }: SetValuesOptions): void {
    for (const [field, editor] of this.controls) {
      const value = (values as Fields)[field];
      if (value === undefined && !isUndefinedThenEmpty) continue;
      if (editor instanceof MyPicker) editor.setValue(Utility.strToArray(value), isTrigger);
      else editor.setValue(value as string, isTrigger);
    }
  }
}

type PickerOperation = {
  [Name in keyof EditorHelper]: EditorHelper[Name] extends PickerCreator ? Name : never;
}[keyof EditorHelper];

const nameMemberOf = (field: string) => `${field.replace(/id/i, '')}Name`;

function isSameValue(a: unknown, b: unknown): boolean {
  return Array.isArray(a) && Array.isArray(b) ? a.length === b.length && a.join() === b.join() : a === b;
}
