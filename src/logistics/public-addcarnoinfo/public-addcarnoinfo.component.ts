/*
 * Runs one form for adding, changing and deleting, for two kinds of bills that store their cars
 * and drivers differently. The route says which kind and whether it is an update, and for an
 * update the record comes from the shared data. A save goes through send, which picks the service
 * by bill type and notes whether the reply was a success or left the outcome open. answer then
 * announces that outcome together with the form's texts, either on going back or, when the user
 * has already left, straight from send. Deleting takes the same path as saving, told apart by the
 * isDeleting flag.
 */
import { Component, signal } from '@angular/core';
import { BillType } from '../../core/enumerations';
import { type ErpReply, isLostReply, isSuccess } from '../../core/response';
import type { Field } from '../../framework/fields/field';
import { textField } from '../../framework/fields/field';
import { FieldForm } from '../../framework/fields/field-form';
import { FieldRowsComponent } from '../../framework/fields/field-rows.component';
import { FormFrameComponent } from '../../framework/form-frame/form-frame.component';
import { FormPage } from '../../framework/form-page';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { LogisticsCarriageService } from '../logistics-carriage.service';
import { type CarNoDriverRecord, LogisticsOrderService } from '../logistics-order.service';
import { Addition, hasTexts, NewCar, toRecordText } from '../new-car';
import {
  ADD_CAR_INFO,
  type BizType,
  type CarNoInfoEditData,
  type CarNoInfoResult,
  type EditType,
  NO_CAR_INFO,
  ofCar,
  ofDriver,
  ofRecord,
  UPDATE_CAR_INFO,
} from '../report-car-no/car-no-info';

const CAR = textField('carNoText', '车号', '请填写车号(必填)', { isMustFill: true, maxLength: 200 });
const DRIVER = [
  textField('driverText', '司机', '请填写司机姓名', { maxLength: 200 }),
  textField('driverPhone', '手机号', '请填写司机手机号', { maxLength: 200, inputMode: 'tel' }),
  textField('driverIDCard', '身份证', '请填写司机身份证号', { maxLength: 200 }),
];

const FIELDS: Record<BizType, readonly Field[]> = { all: [CAR, ...DRIVER], carno: [CAR], driver: DRIVER };

/**
 * null stands for a failed reply, which keeps it apart from a list that was read and is empty.
 */
async function readRecords(): Promise<CarNoDriverRecord[] | null> {
  const reply = await LogisticsOrderService.Instance.getCarNoAndDriverInfo();
  return isSuccess(reply) ? reply.data.rows : null;
}

type CarTexts = Pick<CarNoInfoResult, 'carNoText' | 'driverText' | 'driverPhone' | 'driverIDCard'>;

/**
 * Adds, changes or deletes a car, a driver, or both in one, for the report of car numbers. That screen always gets an
 * answer, also when nothing was saved.
 */
@Component({
  selector: 'app-public-addcarnoinfo',
  imports: [FieldRowsComponent, FormFrameComponent, TouchClickDirective],
  template: `
    <app-form-frame [heading]="heading" [page]="this" [saveText]="isUpdate ? '保存修改' : '保存'">
      <app-field-rows [form]="form" />
      @if (isUpdate) {
        <div class="delete">
          <button type="button" class="button button-outline" touchclick (click)="onDelete()">
            删除当前{{ bizTypeName }}
          </button>
        </div>
      }
    </app-form-frame>
  `,
  styles: `
    .delete {
      padding: 1rem var(--gutter-end) 1rem var(--gutter-start);
    }
    .delete > .button {
      border-color: currentcolor;
      color: var(--danger);
    }
  `,
})
export class PublicAddCarNoInfoComponent extends FormPage<object, CarTexts> {
  protected override readonly failedText = '';
  protected override readonly againText = '';

  /**
   * A route text that is no number becomes NaN, which matches neither kind in save and so ends in
   * its error reply.
   */
  private readonly type: BillType = Number(this.getRouteParam('type'));
  protected readonly isUpdate = this.getRouteParam('edittype') === 'update';
  /**
   * The order of these fields matters: readEdited needs isUpdate, and the name, the heading and
   * the form below need the record's bizType.
   */
  private readonly edited = this.readEdited();
  protected readonly bizTypeName = this.edited.bizType === 'driver' ? '司机' : '车号';
  protected readonly heading = (this.isUpdate ? '修改' : '新增') + this.bizTypeName;
  protected readonly form = new FieldForm(FIELDS[this.edited.bizType]);

  /**
   * Both helpers live as long as the form, not for one save, so a repeated save meets the same
   * instance that handled the one before.
   */
  private readonly newCar = new NewCar();
  private readonly newRecord = new Addition(readRecords);
  /** For one save: after a refusal the next one changes again. */
  private readonly isDeleting = signal(false);
  /**
   * This holds the outcome of the latest save alone, while isUnsure, once true, stays true through
   * later saves.
   */
  private isSavedSuccess = false;
  private isUnsure = false;

  /**
   * openedWith takes the whole record with its ids and bizType, the same shape that readStored
   * returns, and not just the four texts of the form.
   */
  constructor() {
    super('p-addcarnoinfo');
    this.form.setValues({ ...this.edited });
    if (this.isUpdate) this.openedWith = JSON.stringify(this.edited);
  }

  /**
   * The answer goes out before the base class handles going back. It is left out when the user
   * goes back by hand from a form that already counts as left; a save still under way then answers
   * from send.
   */
  override onGoBack(manual = true): boolean {
    if (!manual || !this.isLeft) this.answer();
    return super.onGoBack(manual);
  }

  /**
   * The flag has to be set before onSave, since check, mayOverwrite and the save methods read it
   * to take the path for deleting, and answer reads it to name the edit type.
   */
  protected onDelete(): void {
    if (this.isSaving()) return;
    ui.confirm('您确定要删除吗？', async () => {
      this.isDeleting.set(true);
      await this.onSave();
      this.isDeleting.set(false);
    });
  }

  /**
   * Deleting needs no texts. For a fleet order, a phone or identity number without a driver's name
   * is refused, because saveFleetRecord passes no driver at all when the name is empty and the
   * other two texts would be lost: plate A1 with a phone but no name stops here.
   */
  protected override check(): string {
    const { carNoText, driverText, driverPhone, driverIDCard } = this.getContent();
    if (this.isDeleting()) return '';
    if (this.edited.bizType === 'driver') return driverText ? '' : '必须填写司机姓名';
    if (!carNoText) return '必须填写车号';
    const isNameless = this.type === BillType.FVNTFleetOrder && !driverText && (driverPhone || driverIDCard);
    return isNameless ? '必须填写司机姓名' : '';
  }

  /** The record as it is stored now: the list from which it was picked may be older than a colleague's correction. */
  protected override async readStored(): Promise<CarNoInfoEditData | null> {
    // A logistics order keeps car and driver in one record under carNoId, so bizType plays no part
    // there. Otherwise driver and car come from separate lists, each with its own id. A record
    // that is not found gives null, and so does a failed reading of the logistics records.
    const { carNoId, driverId, bizType } = this.edited;
    const find = <Row extends { Id: number }>(rows: readonly Row[] | null, id: number) =>
      rows?.find(({ Id }) => Id === id);
    const service = LogisticsCarriageService.Instance;
    if (this.type === BillType.LogisticsOrderBill) {
      const record = find(await readRecords(), carNoId);
      return record ? ofRecord(record) : null;
    }
    if (bizType === 'driver') {
      const driver = find(await service.getDriverList(), driverId);
      return driver ? ofDriver(driver) : null;
    }
    const car = find(await service.getCarrierList(), carNoId);
    return car ? ofCar(car) : null;
  }

  /**
   * Deleting skips the base class's check, as no texts are about to replace the stored ones.
   */
  protected override async mayOverwrite(texts: CarTexts): Promise<boolean> {
    return this.isDeleting() || super.mayOverwrite(texts);
  }

  /**
   * A lost reply may still have been carried out, and a car may have been added although the save
   * as a whole failed. Both count as unsure.
   */
  protected override async send(texts: CarTexts): Promise<ErpReply> {
    const reply = await this.save(texts);
    this.isSavedSuccess = isSuccess(reply);
    this.isUnsure ||= isLostReply(reply) || this.newCar.isCarAdded;
    // The user has gone meanwhile. The lists that he looks at get the record, but what he has chosen there stays.
    const isStored = this.isSavedSuccess || this.isUnsure;
    // For an addition that succeeds after the user has left, this sends success false and unsure
    // true. An update that succeeds sends success true, with unsure as it stands.
    if (this.isLeft && isStored) this.answer(this.isUpdate && this.isSavedSuccess, !this.isUpdate || this.isUnsure);
    return reply;
  }

  private async save(texts: CarTexts): Promise<ErpReply> {
    if (this.type === BillType.FVNTFleetOrder) return this.saveFleetRecord(texts);
    if (this.type === BillType.LogisticsOrderBill) return this.saveDriverRecord(texts);
    return { status: 1, message: '保存发生未知错误' };
  }

  /**
   * An addition may bring car and driver together, with null for a driver without a name. Changing
   * or deleting touches one of the two, chosen by bizType: the driver by driverId or the car by
   * carNoId.
   */
  private saveFleetRecord({ carNoText, driverText, driverPhone, driverIDCard }: CarTexts): Promise<ErpReply> {
    const service = LogisticsCarriageService.Instance;
    const { carNoId, driverId, bizType } = this.edited;
    const driver = { Name: driverText, ContactPhone: driverPhone, CardNumber: driverIDCard };
    if (!this.isUpdate) return this.newCar.add(carNoText, 0, driverText ? driver : null);
    if (bizType === 'driver') {
      return this.isDeleting() ? service.deleteDriver(driverId) : service.updateDriver({ Id: driverId, ...driver });
    }
    return this.isDeleting() ? service.deleteCar(carNoId) : service.updateCar(carNoId, carNoText);
  }

  /**
   * The test for deleting comes first because isUpdate is true then as well, and the record would
   * otherwise be updated. An addition hands over the request and also a test that recognises the
   * record by its texts among the rows from readRecords.
   */
  private saveDriverRecord({ carNoText, driverText, driverPhone, driverIDCard }: CarTexts): Promise<ErpReply> {
    const service = LogisticsOrderService.Instance;
    const { carNoId } = this.edited;
    if (this.isDeleting()) return service.deleteNewCarNo(carNoId);
    const record = { VehicleNumber: carNoText, DriverName: driverText, Tel: driverPhone, IDCard: driverIDCard };
    if (this.isUpdate) return service.updateNewCarNo({ Id: carNoId, ...record });
    return this.newRecord.add(
      () => service.addNewCarNo(record),
      (one) => hasTexts(one, record),
    );
  }

  /**
   * The texts are brought into record form here, so check, the answer and the duplicate test for
   * additions work on the same values.
   */
  protected override getContent(): CarTexts {
    const { carNoText, driverText, driverPhone, driverIDCard } = this.form.getValues();
    return {
      carNoText: toRecordText(carNoText),
      driverText: toRecordText(driverText),
      driverPhone: toRecordText(driverPhone),
      driverIDCard: toRecordText(driverIDCard),
    };
  }

  /**
   * An addition ignores whatever lies in the shared data. An update for which nothing was handed
   * over falls back to the empty record as well.
   */
  private readEdited(): CarNoInfoEditData {
    const handedOver = this.isUpdate && this.appService.getTempShareData(UPDATE_CAR_INFO);
    return handedOver || NO_CAR_INFO;
  }

  /**
   * The defaults are read at each call, so going back reports the current state, while send can
   * pass other values. A deletion is announced under UPDATE_CAR_INFO with editType delete, and
   * still carries the texts of the form.
   */
  private answer(success = this.isSavedSuccess, isUnsure = this.isUnsure): void {
    const { carNoId, driverId } = this.edited;
    const editType: EditType = this.isDeleting() ? 'delete' : this.isUpdate ? 'update' : 'add';
    const data: CarNoInfoResult = {
      billType: this.type,
      carNoId,
      driverId,
      ...this.getContent(),
      editType,
      success,
      isUnsure,
    };
    this.appService.announceMission({ commond: this.isUpdate ? UPDATE_CAR_INFO : ADD_CAR_INFO, data });
  }
}
