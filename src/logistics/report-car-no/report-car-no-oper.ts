/*
 * Gives the screen for reporting lorries what differs between kinds of bill: fields to show, a
 * check, and a report that can be saved. KINDS leads from the bill type to an operation and to the
 * column names by which readReportItems reads the items. Plates are either typed as text or chosen
 * in RecordPickers, which start loading when the operation is created. Fields and report share the
 * same signals, so check() and getReport() see what the screen shows. The screen passes the
 * editor's answers back through onAddNewCarNo and onEdited, and calls destroy() to release the
 * pickers.
 */
import { computed, type Signal, signal, type WritableSignal } from '@angular/core';
import { type BillTable, BillType } from '../../core/enumerations';
import { type ErpReply, isSuccess } from '../../core/response';
import { SalesBillService } from '../../sales/sales-bill.service';
import { TradeBillService } from '../../trade/trade-bill.service';
import { DateUtil } from '../../utility/date-util';
import { StringUtil } from '../../utility/string-util';
import { type FleetDriver, type FleetTransport, LogisticsCarriageService } from '../logistics-carriage.service';
import { type CarNoDriverRecord, LogisticsOrderService } from '../logistics-order.service';
import { hasTexts } from '../new-car';
import { splitPlates } from '../../utility/plates';
import { type CarNoInfoEditData, type CarNoInfoResult, NO_CAR_INFO, ofCar, ofDriver, ofRecord } from './car-no-info';
import { DriverPhone } from './driver-phone';
import { RecordPicker } from './record-picker';

/** An item of the bill for which lorries are reported. */
export interface ReportCarNoItem {
  /**
   * Read from a column that depends on the kind of bill, such as 'SellBillItemId' or 'ItemId', and
   * sent back under the name Id when the report is saved.
   */
  Id: number;
  ProductName: string;
  Specifications: string;
  Length: string;
  Material: string;
  Origin: string;
  UnitNumber: number;
  Quantity: number;
  /**
   * The save functions don't look at this: they send each item they are given, so a selection has
   * to be made before the call.
   */
  checked: boolean;
}

/** A field above the items. */
export type ReportField = { label: string; placeholder: string; isMustFill?: boolean } & (
  | { kind: 'pick'; picker: Pick<RecordPicker<{ Id: number }>, 'open' | 'text'>; canAdd?: boolean }
  | {
      kind: 'time' | 'text';
      value: Signal<string>;
      /** None for what comes with a picked record. */
      enter?: (text: string) => void;
      inputMode?: 'tel';
    }
);

/**
 * Spread into a field, this lets the screen write into the very signal that the operation reads.
 */
const textInput = (value: WritableSignal<string>) => ({ value, enter: (text: string) => value.set(text) });

/** What an operation needs of its screen. */
export interface ReportPage {
  readonly id: string;
  /** Opens the editor on a record. Afterwards the list from which it came opens again. */
  edit(record: CarNoInfoEditData, from: Pick<RecordPicker<{ Id: number }>, 'open'>): void;
}

/** What the fields hold at one moment, and how it is sent. */
export interface CarNoReport {
  /**
   * Single plates, whereas what is sent carries them joined by commas.
   */
  plates: readonly string[];
  cars: object;
  /**
   * Works on values taken when getReport() ran, so typing or picking afterwards doesn't change
   * what is sent.
   */
  save: (items: readonly ReportCarNoItem[]) => Promise<ErpReply>;
}

/** Everything that differs by the kind of bill: the fields, what has to be filled in, and the way it is saved. */
export abstract class ReportCarNoOper {
  abstract readonly fields: readonly ReportField[];

  /**
   * A subclass's field initialisers run after this has set the page, so callbacks made there can
   * use it.
   */
  constructor(protected readonly page: ReportPage) {}

  abstract getReport(): CarNoReport;
  /** What is missing in the fields, in the user's words. */
  abstract check(): string;

  /** Cars and drivers have been added, or somebody may have added some. */
  async onAddNewCarNo(_answer: CarNoInfoResult): Promise<void> {}
  /** A record was changed or deleted; the answer may come long after the editor was left. */
  onEdited(_answer: CarNoInfoResult): void {}
  destroy(): void {}
}

// ---- bills of the trade ERP: plates as typed --------------------------------------------------------------------------

interface TypedCars {
  Id: number;
  VehicleNumber: string;
  PlanStartTime?: string;
}

/**
 * One typed text serves all items: each gets the same plates. The bills differ in the send
 * function and in whether a start time is asked for.
 */
class TypedCarNoOper extends ReportCarNoOper {
  private readonly carNo = signal('');
  private readonly startTime = new StartTime();
  override readonly fields: readonly ReportField[];

  constructor(
    page: ReportPage,
    private readonly hasStartTime: boolean,
    private readonly send: (billId: number, items: TypedCars[]) => Promise<ErpReply>,
  ) {
    super(page);
    const carNo: ReportField = {
      kind: 'text',
      label: '车号',
      placeholder: '请填写车号(必填)',
      isMustFill: true,
      ...textInput(this.carNo),
    };
    // Set here and not in an initialiser, because the choice depends on a constructor argument.
    this.fields = hasStartTime ? [this.startTime.field, carNo] : [carNo];
  }

  /**
   * Goes by the plates that splitPlates finds, not by the raw text, so a text that yields no plate
   * counts as not filled in.
   */
  override check(): string {
    return splitPlates(this.carNo()).length > 0 ? '' : '必须填写车号';
  }

  override getReport(): CarNoReport {
    const plates = splitPlates(this.carNo());
    // Plates are joined by commas: ['样A1', '样A2'] becomes '样A1,样A2'. Spreading false adds nothing,
    // so without a start time the PlanStartTime property is absent rather than empty.
    const cars = { VehicleNumber: plates.join(), ...(this.hasStartTime && { PlanStartTime: this.startTime.text }) };
    const save = (items: readonly ReportCarNoItem[]) =>
      this.send(
        Number(this.page.id),
        items.map(({ Id }) => ({ Id, ...cars })),
      );
    return { plates, cars, save };
  }
}

/** When the lorry starts: the moment at which the report was opened, unless somebody chooses another one. */
class StartTime {
  /**
   * Kept because the field holds only hours and minutes, while the seconds are added again from
   * this moment.
   */
  private readonly opened = new Date();
  private readonly value = signal(DateUtil.toString(this.opened, 'YYYY-MM-DD HH:mm'));
  readonly field: ReportField = {
    kind: 'time',
    label: '发车时间',
    placeholder: '请填写发车时间',
    ...textInput(this.value),
  };

  /**
   * Opened at 08:30:15, the field shows 08:30 and 08:30:15 is sent. If 09:00 is chosen instead,
   * 09:00:15 is sent.
   */
  get text(): string {
    return `${this.value()}:${DateUtil.toString(this.opened, 'ss')}`;
  }
}

// ---- shipper orders: records of a plate and its driver ----------------------------------------------------------------

const joinTexts = <Row>(rows: readonly Row[], read: (row: Row) => string | null): string =>
  rows.map((row) => read(row) ?? '').join();

/**
 * A record joins a plate with its driver, so picking records settles the driver's fields too, and
 * these can't be typed into.
 */
class LogisticsOrderReportCarNoOper extends ReportCarNoOper {
  private readonly startTime = new StartTime();
  private readonly cars = new RecordPicker<CarNoDriverRecord>({
    title: '请输入车号|司机姓名',
    isSeveral: true,
    // An unsuccessful reply becomes null, by which the picker knows to keep its old rows.
    load: async () => {
      const reply = await LogisticsOrderService.Instance.getCarNoAndDriverInfo();
      return isSuccess(reply) ? reply.data.rows : null;
    },
    toItem: ({ VehicleNumber, DriverName, Tel, IDCard }) => {
      const driver = [DriverName, Tel, IDCard].filter(Boolean).join(' ');
      // The html shows the plate above the driver and is encoded, since the texts are data and not
      // markup. The short text is the plate alone, because the picker joins short texts into what
      // the field shows. The filter holds plate and name, but neither phone nor identity card.
      return {
        text: `${VehicleNumber ?? ''} ${driver}`,
        html: [VehicleNumber ?? '', driver].map(StringUtil.htmlEncode).join('<br>'),
        shortText: VehicleNumber ?? '',
        filter: `${VehicleNumber ?? ''}${DriverName ?? ''}`,
      };
    },
    // Refers to the picker inside its own initialiser, which works because it is read only when
    // somebody taps.
    onEdit: (record) => this.page.edit(ofRecord(record), this.cars),
  });

  /**
   * Has to stand below the start time and the picker: initialisers run from top to bottom and this
   * one reads both.
   */
  override readonly fields: readonly ReportField[] = [
    this.startTime.field,
    { kind: 'pick', label: '车号', placeholder: '请选择车号(必填)', isMustFill: true, picker: this.cars, canAdd: true },
    this.shown('司机', ({ DriverName }) => DriverName),
    this.shown('手机号', ({ Tel }) => Tel),
    this.shown('身份证', ({ IDCard }) => IDCard),
  ];

  constructor(page: ReportPage) {
    super(page);
    // Not awaited. A list opened meanwhile waits for this same load instead of starting a second
    // one.
    void this.cars.load();
  }

  override check(): string {
    return this.cars.picked().length > 0 ? '' : '必须选择车号';
  }

  override getReport(): CarNoReport {
    const picked = this.cars.picked();
    // The four lists match by position. A missing text is joined as an empty one, so phones '1',
    // null and '3' give '1,,3' and the third driver keeps the third place.
    const cars = {
      VehicleNumber: joinTexts(picked, (one) => one.VehicleNumber),
      DriverName: joinTexts(picked, (one) => one.DriverName),
      DriverIDCard: joinTexts(picked, (one) => one.IDCard),
      DriverTel: joinTexts(picked, (one) => one.Tel),
      PlanStartTime: this.startTime.text,
    };
    const save = (items: readonly ReportCarNoItem[]) =>
      LogisticsOrderService.Instance.saveReportCarNo(
        this.page.id,
        items.map(({ Id }) => ({ Id, ItemId: Id, ...cars })),
      );
    return { plates: splitPlates(this.cars.text()), cars, save };
  }

  override async onAddNewCarNo({ success, ...added }: CarNoInfoResult): Promise<void> {
    // Without success nothing can be chosen for certain, but the list is read anew in case
    // something was stored.
    if (!success) return void (await this.cars.load());
    const { carNoText, driverText, driverPhone, driverIDCard } = added;
    // An added record comes back with the id -1, so it has to be found in the new list by its
    // texts.
    const texts = { VehicleNumber: carNoText, DriverName: driverText, Tel: driverPhone, IDCard: driverIDCard };
    await this.cars.pickAdded((one) => hasTexts(one, texts));
  }

  /**
   * Builds a complete row from the answer, because the picker replaces the old row with it as a
   * whole. For a deletion only the id counts.
   */
  override onEdited(answer: CarNoInfoResult): void {
    this.cars.apply(answer, {
      Id: answer.carNoId,
      VehicleNumber: answer.carNoText,
      DriverName: answer.driverText,
      Tel: answer.driverPhone,
      IDCard: answer.driverIDCard,
    });
  }

  override destroy(): void {
    this.cars.destroy();
  }

  /**
   * Computed from the choice, so it also follows when a chosen record is changed or deleted. With
   * several records their texts are joined by commas.
   */
  private shown(label: string, read: (record: CarNoDriverRecord) => string): ReportField {
    const value = computed(() => joinTexts(this.cars.picked(), read));
    return { kind: 'text', label, placeholder: '选择车号后自动填写', value };
  }
}

// ---- fleet orders: several cars, one driver ---------------------------------------------------------------------------

class FleetOrderReportCarNoOper extends ReportCarNoOper {
  private readonly cars = new RecordPicker<FleetTransport>({
    title: '请输入车号',
    isSeveral: true,
    load: () => LogisticsCarriageService.Instance.getCarrierList(),
    toItem: ({ TransportNumber }) => ({ text: TransportNumber, shortText: TransportNumber, filter: TransportNumber }),
    onEdit: (car) => this.page.edit(ofCar(car), this.cars),
  });
  /**
   * Without isSeveral this is a single choice, so the first picked row is the driver or undefined.
   */
  private readonly drivers = new RecordPicker<FleetDriver>({
    title: '请输入联系人',
    load: () => LogisticsCarriageService.Instance.getDriverList(),
    toItem: (driver) => {
      // Name, phone and card are all searchable, but empty ones leave no gap in the row: '司机甲',
      // '1' and '' show as two parts.
      const texts = [driver.Name, driver.ContactPhone, driver.CardNumber].map((text) => (text ?? '').trim());
      return { text: texts.filter(Boolean).join('\u00a0'), shortText: texts[0], filter: texts.join('') };
    },
    onEdit: (driver) => this.page.edit(ofDriver(driver), this.drivers),
    // Also runs when the chosen driver's record has changed, so the phone can follow it. With no
    // driver left, the number stays as it is.
    onPicked: ([driver]) => driver && this.phone.follow(driver),
  });
  private readonly phone = new DriverPhone();

  /**
   * Spreading the phone copies value and enter, because both are properties of the instance. The
   * arrow function in enter stays bound to the DriverPhone, so typing is still noted there; follow
   * belongs to the prototype and isn't copied.
   */
  override readonly fields: readonly ReportField[] = [
    { kind: 'pick', label: '车号', placeholder: '请选择车号(必填)', isMustFill: true, picker: this.cars, canAdd: true },
    { kind: 'pick', label: '司机', placeholder: '请选择司机', isMustFill: true, picker: this.drivers },
    { kind: 'text', label: '手机号', placeholder: '请填写司机手机号', inputMode: 'tel', ...this.phone },
    {
      kind: 'text',
      label: '身份证',
      placeholder: '选择司机后自动填写(不可修改)',
      value: computed(() => this.drivers.picked()[0]?.CardNumber ?? ''),
    },
  ];

  constructor(page: ReportPage) {
    super(page);
    void this.cars.load();
    void this.drivers.load();
  }

  override check(): string {
    // When both are missing, the driver is named first.
    if (this.drivers.picked().length === 0) return '必须选择司机';
    return this.cars.picked().length > 0 ? '' : '必须选择车号';
  }

  override getReport(): CarNoReport {
    const [driver] = this.drivers.picked();
    const picked = this.cars.picked();
    // The driver goes with the order as a whole, the cars with each item. The number is the one in
    // the field, which may differ from the driver's record.
    const fleetOrder = {
      Id: this.page.id,
      Responsible: driver?.Name,
      ResponsibleTel: this.phone.value().trim(),
      ResponsibleValue: driver?.Id,
    };
    // Both lists come from the same rows in the order of the list, not of tapping, so id and plate
    // match by position: '1,2' beside '样B1,样A2'.
    const cars = {
      VehicleVesselNumberValue: picked.map(({ Id }) => Id).join(),
      VehicleVesselNumber: joinTexts(picked, (one) => one.TransportNumber),
    };
    // Empty parts keep their slashes, so an item with nothing but the product name 螺纹钢 becomes
    // '螺纹钢///'.
    const toName = ({ ProductName, Specifications, Material, Origin }: ReportCarNoItem) =>
      [ProductName, Specifications, Material, Origin].map((text) => text ?? '').join('/');
    const save = (items: readonly ReportCarNoItem[]) =>
      LogisticsCarriageService.Instance.carriageDetailCar(
        fleetOrder,
        items.map((item) => ({ DtlName: toName(item), Id: item.Id, ...cars })),
      );
    return { plates: splitPlates(this.cars.text()), cars: { fleetOrder, ...cars }, save };
  }

  override async onAddNewCarNo({ success, ...added }: CarNoInfoResult): Promise<void> {
    if (!success) return void (await Promise.all([this.cars.load(), this.drivers.load()]));
    const driver = { Name: added.driverText, ContactPhone: added.driverPhone, CardNumber: added.driverIDCard };
    // The new car joins those already chosen, whereas a new driver replaces the earlier one. If no
    // driver was entered, the empty text passes through Promise.all and the drivers' list is left
    // alone.
    await Promise.all([
      this.cars.pickAdded((one) => hasTexts(one, { TransportNumber: added.carNoText })),
      added.driverText && this.drivers.pickAdded((one) => hasTexts(one, driver)),
    ]);
  }

  override onEdited(answer: CarNoInfoResult): void {
    const { carNoId, driverId, driverText, driverPhone, driverIDCard } = answer;
    // The records made by ofCar keep the driver id -1, those made by ofDriver carry a real one, so
    // this id tells which list the answer belongs to.
    if (driverId === NO_CAR_INFO.driverId) {
      this.cars.apply(answer, { Id: carNoId, TransportNumber: answer.carNoText });
    } else {
      const driver = { Id: driverId, Name: driverText, ContactPhone: driverPhone, CardNumber: driverIDCard };
      this.drivers.apply(answer, driver);
    }
  }

  override destroy(): void {
    this.cars.destroy();
    this.drivers.destroy();
  }
}

// ---- which one --------------------------------------------------------------------------------------------------------

type ItemColumns = Record<Exclude<keyof ReportCarNoItem, 'checked'>, string>;

/**
 * Lacks Id and Quantity, whose columns differ between sales and purchase bills and are added in
 * KINDS.
 */
const OWN_BILL = {
  ProductName: 'ProductName',
  Specifications: 'SpecificationName',
  Length: 'Length',
  Material: 'MaterialName',
  Origin: 'OriginName',
  UnitNumber: 'UnitNumber',
};
const RECEIVED_BILL: ItemColumns = {
  Id: 'ItemId',
  ProductName: 'DFProductName',
  Specifications: 'DFSpecificationName',
  Length: 'DFLength',
  Material: 'DFMaterialName',
  Origin: 'DFOriginName',
  UnitNumber: 'DFUnitNumber',
  Quantity: 'OirDFShuliang',
};

interface ReportKind {
  /**
   * A function, so that pickers are made and lists requested only for the bill that is opened.
   */
  create: (page: ReportPage) => ReportCarNoOper;
  /** Under which names the bill's own screen hands over its items. */
  columns: ItemColumns;
}

const KINDS: BillTable<'plates', ReportKind> = {
  [BillType.SalesBill]: {
    // True adds the start time, both as a field and in what is sent; the received bills further
    // down pass false.
    create: (page) =>
      new TypedCarNoOper(page, true, (id, items) => SalesBillService.Instance.saveReportCarNo(id, items)),
    columns: { ...OWN_BILL, Id: 'SellBillItemId', Quantity: 'Quantity' },
  },
  [BillType.PurchaseBill]: {
    create: (page) =>
      new TypedCarNoOper(page, true, (id, items) => TradeBillService.Instance.saveReportCarNoToPurchase(id, items)),
    columns: { ...OWN_BILL, Id: 'PurchaseBillItemId', Quantity: 'OirQuantity' },
  },
  [BillType.ReceiveSalesBill]: {
    create: (page) =>
      new TypedCarNoOper(page, false, (id, items) =>
        TradeBillService.Instance.saveReportCarNoToReceiveSales(id, items),
      ),
    columns: RECEIVED_BILL,
  },
  [BillType.ReceivePurchaseBill]: {
    create: (page) =>
      new TypedCarNoOper(page, false, (id, items) =>
        TradeBillService.Instance.saveReportCarNoToReceivePurchase(id, items),
      ),
    columns: RECEIVED_BILL,
  },
  [BillType.LogisticsOrderBill]: {
    create: (page) => new LogisticsOrderReportCarNoOper(page),
    columns: {
      Id: 'ItemId',
      ProductName: 'ProductName',
      Specifications: 'Specifications',
      Length: 'Length',
      Material: 'Material',
      Origin: 'Origin',
      UnitNumber: 'UnitNumber',
      Quantity: 'Quantity',
    },
  },
  [BillType.FVNTFleetOrder]: {
    create: (page) => new FleetOrderReportCarNoOper(page),
    columns: {
      Id: 'Id',
      ProductName: 'ProductName_Text',
      Specifications: 'Specifications_Text',
      Length: 'Length_Text',
      Material: 'Material_Text',
      Origin: 'Origin_Text',
      UnitNumber: 'UnitNumber',
      Quantity: 'Quantity',
    },
  },
};

/** None for a kind of bill that has no report. */
export const createOperInstance = (type: BillType, page: ReportPage): ReportCarNoOper | null =>
  KINDS[type]?.create(page) ?? null;

/** The items that the bill's screen has handed over, all of them ticked. */
export function readReportItems(type: BillType, rows: unknown): ReportCarNoItem[] {
  const columns = Object.entries(KINDS[type]?.columns ?? {});
  // A kind without a report, or rows that aren't an array, give an empty list instead of an error.
  if (!Array.isArray(rows) || columns.length === 0) return [];
  // For a fleet order, { Id: 5, ProductName_Text: '螺纹钢' } becomes an item with Id 5 and
  // ProductName '螺纹钢'. Columns the row lacks come out as undefined despite the cast, so later code
  // has to allow for that.
  return rows.map((row) => ({
    ...(Object.fromEntries(columns.map(([name, column]) => [name, row[column]])) as Omit<ReportCarNoItem, 'checked'>),
    checked: true,
  }));
}
