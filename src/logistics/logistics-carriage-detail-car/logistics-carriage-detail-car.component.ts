/*
 * Collects plates and a driver for the items of a fleet order before sending both. Cars picked in
 * one picker must first be written into the checked items by onSetCarNumber; getContent reads the
 * items and not the picker, so a car that was merely picked isn't sent. The driver picker feeds
 * the contact and the phone at once. A popup can add a car with its driver, after which both
 * pickers load again. The carIds map links the steps: setting plates fills it, and getContent
 * looks the ids up in it.
 */
import { Component, computed, signal } from '@angular/core';
import { BillType } from '../../core/enumerations';
import type { ErpReply } from '../../core/response';
import { isSuccess } from '../../core/response';
import { textField } from '../../framework/fields/field';
import { FieldForm } from '../../framework/fields/field-form';
import { FieldRowsComponent } from '../../framework/fields/field-rows.component';
import { FormFrameComponent } from '../../framework/form-frame/form-frame.component';
import { FormPage, LOST } from '../../framework/form-page';
import { productText } from '../../framework/item-table/item-line';
import { PopupComponent } from '../../framework/popup/popup.component';
import { ui } from '../../framework/ui/ui';
import { isLostReply } from '../../core/response';
import { BILL_CHANGED } from '../../navigation/missions';
import { asTyped, objectionToFigure } from '../../utility/figures';
import { splitPlates } from '../../utility/plates';
import { type CheckedItem, CheckedItemsComponent, type CheckedLine } from '../checked-items/checked-items.component';
import { type FleetDriver, type FleetTransport, LogisticsCarriageService } from '../logistics-carriage.service';
import { NewCar, toRecordText } from '../new-car';
import { DriverPhone } from '../report-car-no/driver-phone';
import { mayReplacePlates } from '../report-car-no/replaced-plates';
import { RecordPicker } from '../report-car-no/record-picker';

interface FleetItem extends CheckedItem {
  Id: number;
  DtlName: string;
  ProductName: string;
  SpecificationsName: string;
  Length: string;
  Material_Text: string;
  OriginName: string;
  ShippWarehouse: string;
  VehicleVesselNumber: string;
}

/**
 * Both types are taken from the service method that send calls, so a change of its parameters
 * shows up here when compiling.
 */
interface FleetReport {
  fleetOrder: Parameters<LogisticsCarriageService['carriageDetailCar']>[0];
  items: Parameters<LogisticsCarriageService['carriageDetailCar']>[1];
}

/** The contact with whom the screen was opened; he has no record of his own. */
const GIVEN = 0;

/** Writes chosen cars into the items of a fleet order that the last screen has handed over, and sends them with a driver. */
@Component({
  selector: 'app-logistics-carriage-detail-car',
  imports: [CheckedItemsComponent, FieldRowsComponent, FormFrameComponent, PopupComponent],
  templateUrl: './logistics-carriage-detail-car.component.html',
  styleUrl: './logistics-carriage-detail-car.component.css',
})
export class LogisticsCarriageDetailCarComponent extends FormPage<object, FleetReport> {
  protected override readonly savedText = '操作成功';
  protected override readonly failedText = '操作失败';
  protected override readonly againText = '';
  protected override readonly missions = [BILL_CHANGED] as const;

  /**
   * Must stand above the drivers and the computed driver, which fall back on it; its phone is also
   * the first one shown.
   */
  private readonly given: FleetDriver = {
    Id: GIVEN,
    Name: this.getRouteParam('contacts'),
    ContactPhone: this.getRouteParam('phone'),
    CardNumber: '',
  };
  protected readonly phone = new DriverPhone();
  /**
   * Read once, while the fields are being set up, so readItems may not use a field declared
   * further down.
   */
  protected readonly items = signal(this.readItems());
  protected readonly drivers = new RecordPicker<FleetDriver>({
    title: '请输入联系人',
    // A null from the service passes through, so that a failed read stays different from an empty
    // list. An empty list still yields the given contact, provided the route named one.
    load: async () => {
      const drivers = await LogisticsCarriageService.Instance.getDriverList();
      return drivers && (this.given.Name ? [this.given, ...drivers] : drivers);
    },
    toItem: ({ Name, ContactPhone }) => ({ text: Name, shortText: Name, filter: `${Name}${ContactPhone}` }),
    // With nothing picked, driver is undefined and the phone stays as it is.
    onPicked: ([driver]) => driver && this.phone.follow(driver),
  });
  protected readonly cars = new RecordPicker<FleetTransport>({
    title: '请输入车辆名称',
    isSeveral: true,
    load: () => LogisticsCarriageService.Instance.getCarrierList(),
    toItem: ({ TransportNumber }) => ({ text: TransportNumber, shortText: TransportNumber, filter: TransportNumber }),
  });
  /** Until another one is picked, the contact who came with the screen. */
  private readonly driver = computed(() => this.drivers.picked()[0] ?? this.given);
  protected readonly contact = computed(() => this.driver().Name);
  protected readonly toLine = (item: FleetItem): CheckedLine => ({
    name: productText(item.ProductName, item.SpecificationsName, item.Length, item.Material_Text),
    place: [item.OriginName, item.ShippWarehouse].filter(Boolean).join('/'),
    plates: item.VehicleVesselNumber,
  });

  protected readonly added = new FieldForm([
    textField('conveyance', '运输工具', '', { isMustFill: true }),
    textField('tonnage', '吨位(T)', '', {
      isMustFill: true,
      inputMode: 'decimal',
      format: asTyped('吨'),
      isFigure: true,
    }),
    textField('name', '姓名', '', { isMustFill: true }),
    textField('phone', '联系电话', '', { isMustFill: true, inputMode: 'tel' }),
  ]);
  /**
   * Kept while the box stays open, so a second try after a failure goes through the same object;
   * closeBox replaces it.
   */
  private newCar = new NewCar();
  /**
   * Plate to record id, for cars set on this screen. Plates that came with the items are not in
   * it.
   */
  private readonly carIds = new Map<string, number>();

  constructor() {
    // The given phone is followed before the lists arrive, so the form can be filled without
    // waiting for them. Neither load is awaited.
    super('lcd-car');
    this.phone.follow(this.given);
    void this.drivers.load();
    void this.cars.load();
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.drivers.destroy();
    this.cars.destroy();
  }

  /** Writes the plates on the screen; 确定 sends them. */
  protected onSetCarNumber(): void {
    // Picked records and text must both be read before clear() empties the picker below.
    const cars = this.cars.picked();
    if (!this.items().some(({ checked }) => checked)) return ui.toast('请勾选明细');
    // Ids stay in the map when other cars are set later, since earlier items may still carry the
    // old plates.
    for (const { Id, TransportNumber } of cars) this.carIds.set(TransportNumber, Id);
    // The text decides which plates are written, the picked records which ids are known; a plate
    // found in the text alone goes out without an id. The new plates replace those of a checked
    // item, they are not added to them.
    const VehicleVesselNumber = splitPlates(this.cars.text()).join();
    this.items.update((items) => items.map((item) => (item.checked ? { ...item, VehicleVesselNumber } : item)));
    this.cars.clear();
    ui.toast('设置成功');
  }

  protected async onSaveMyModal(box: PopupComponent): Promise<void> {
    // A save that is still running blocks a second one from the popup.
    if (this.isSaving()) return;
    this.blurActiveElement();
    const { conveyance, tonnage, name, phone } = this.added.getQuery();
    if (!conveyance || !tonnage || !name || !phone) return ui.toast('每项为必填项');
    const objection = objectionToFigure('吨位', tonnage, '吨');
    if (objection) return ui.toast(objection);
    // Covers just the request for the new car; the lists are read again after the waiting has
    // ended.
    this.isWaiting.set(true);
    const driver = { Name: toRecordText(name), ContactPhone: toRecordText(phone), CardNumber: '' };
    const reply = await this.newCar.add(toRecordText(conveyance), tonnage, driver);
    this.isWaiting.set(false);
    // The box closes on success alone. After a failure it stays open with the typed values, ready
    // for another try.
    if (isSuccess(reply)) {
      this.closeBox(box);
      ui.toast('新增成功');
    } else {
      ui.alert(isLostReply(reply) ? LOST : reply.message || '操作异常');
    }
    // Runs after a failure too: when the reply is lost, the car or the driver may have been stored
    // all the same, and the lists will show it.
    await Promise.all([this.cars.load(), this.drivers.load()]);
  }

  protected closeBox(box: PopupComponent): void {
    this.added.resetValues();
    this.newCar = new NewCar();
    box.close();
  }

  /**
   * An empty text means that nothing stands against saving. The contact comes first, then the
   * items.
   */
  protected override check(): string {
    if (!this.contact().trim() || !this.phone.value().trim()) return '请填写完全';
    return this.items().some(({ checked }) => checked) ? '' : '请勾选明细';
  }

  protected override tellObjection(text: string): void {
    ui.toast(text);
  }

  protected override getContent(): FleetReport {
    const { Id, Name } = this.driver();
    // The contact from the route has no record, so his Id of 0 goes out as an empty text, while a
    // picked driver goes out with his own Id.
    const fleetOrder = {
      Id: this.id,
      Responsible: Name.trim(),
      ResponsibleTel: this.phone.value().trim(),
      ResponsibleValue: Id === GIVEN ? '' : Id,
    };
    const checked = this.items().filter((item) => item.checked);
    const items = checked.map((item) => {
      // Plates without a known id are left out of the id list but stay in the plate text. With
      // plates 'A,B' and only B set here under id 7, the ids are '7' and the plates still 'A,B'.
      const ids = splitPlates(item.VehicleVesselNumber).map((plate) => this.carIds.get(plate) ?? '');
      const { DtlName, VehicleVesselNumber } = item;
      return { DtlName, VehicleVesselNumberValue: ids.filter(Boolean).join(), Id: item.Id, VehicleVesselNumber };
    });
    return { fleetOrder, items };
  }

  /**
   * Gets the same plates that send will write, split into lists. The arrow around askHere keeps
   * its this.
   */
  protected override mayOverwrite({ items }: FleetReport): Promise<boolean> {
    return mayReplacePlates(
      BillType.FVNTFleetOrder,
      this.id,
      items.map(({ Id, VehicleVesselNumber }) => ({ Id, plates: splitPlates(VehicleVesselNumber) })),
      (...texts) => this.askHere(...texts),
    );
  }

  protected override send({ fleetOrder, items }: FleetReport): Promise<ErpReply> {
    return LogisticsCarriageService.Instance.carriageDetailCar(fleetOrder, items);
  }

  /**
   * Each item is copied, so ticking and setting plates don't touch the objects of the last screen.
   * All start checked. Anything but an array gives an empty list, which check() then refuses.
   */
  private readItems(): readonly FleetItem[] {
    const items = this.appService.getTempShareData();
    return Array.isArray(items) ? items.map((item: FleetItem) => ({ ...item, checked: true })) : [];
  }
}
