import { Directive } from '@angular/core';
import { type ErpReply, isSuccess } from '../../core/response';
import { linesField, textField } from '../../framework/fields/field';
import { FieldForm } from '../../framework/fields/field-form';
import { FieldRowsComponent } from '../../framework/fields/field-rows.component';
import { FormFrameComponent } from '../../framework/form-frame/form-frame.component';
import { FormPage } from '../../framework/form-page';
import { ui } from '../../framework/ui/ui';
import { toPhoneNumber } from '../../utility/phone-number';

/** What the ERP proposes to write to the driver. */
export interface TempCarProposal {
  VehicleNo: string;
  Linkman: string;
  Contact: string;
  Message: string;
}

export interface TempCarMessage {
  /** A sales bill is "1", a purchase bill 2. */
  Type: '1' | 2;
  Id: number;
  /** The driver's mobile number. */
  Contact: string;
  MessageValue: string;
  /** The driver's mobile number once more. */
  BillNumber: string;
  VehicleNo: string;
  Linkman: string;
}

const LONGEST_MESSAGE = 200;
/** So much of a message says where it is cut off. */
const SHOWN_END = 12;
/** After this time, in ms, the user may begin to write by himself. */
const LONGEST_WAIT = 5000;

const FIELDS = [
  textField('VehicleNo', '提货车号', '多个车号请用逗号分隔(必填)', { maxLength: 300, isMustFill: true }),
  textField('Linkman', '司机', '请填写司机姓名', { maxLength: 50 }),
  textField('Contact', '手机号', '请填写司机手机号(必填)', { maxLength: 50, isMustFill: true, inputMode: 'tel' }),
  linesField('Message', '短信内容', `请填写短信内容，长度不超过${LONGEST_MESSAGE}字(必填)`, {
    maxLength: LONGEST_MESSAGE,
    isMustFill: true,
  }),
];

export const TEMP_CAR_PARTS = [FieldRowsComponent, FormFrameComponent];

/** Sends the driver of a lorry from outside his pick-up order. Sales and purchase bills do it alike. */
@Directive()
export abstract class TempCarPage extends FormPage<object, TempCarProposal> {
  protected readonly form = new FieldForm<Record<keyof TempCarProposal, string>>(FIELDS, (name) => {
    this.typed.add(name);
  });
  protected override readonly savedText = '发送已成功';
  protected override readonly failedText = '操作失败';
  protected abstract readonly type: TempCarMessage['Type'];
  private readonly typed = new Set<keyof TempCarProposal>();

  protected abstract getProposal(billId: number): Promise<ErpReply<TempCarProposal>>;
  protected abstract sendMessage(message: TempCarMessage): Promise<ErpReply>;

  /** Without a proposal the user writes it all; one that comes late leaves alone what he has written. */
  protected override async loadRecord(): Promise<object> {
    const filled = this.getProposal(Number(this.id)).then((reply) => this.fill(reply));
    await Promise.race([filled, new Promise((resolve) => setTimeout(resolve, LONGEST_WAIT))]);
    return {};
  }

  private fill(reply: ErpReply<TempCarProposal>): void {
    if (!isSuccess(reply)) {
      if (!this.isLeft) ui.toast('获取数据失败');
      return;
    }
    const fresh = Object.entries(reply.data).filter(([name]) => !this.typed.has(name as keyof TempCarProposal));
    this.life.fill(() => this.form.setValues(Object.fromEntries(fresh)));
  }

  protected override getContent(): TempCarProposal {
    return this.form.getQuery();
  }

  protected override check(): string {
    const { VehicleNo, Contact, Message } = this.form.getQuery();
    if (!VehicleNo) return '必须填写车号';
    if (!Contact) return '必须填写手机号';
    return Message ? '' : '必须填写短信内容';
  }

  /** Only typing ends at the limit: what the ERP proposes for many goods is longer, and the driver would miss the last ones. */
  protected override async mayOverwrite({ Message }: TempCarProposal): Promise<boolean> {
    const sent = Message.slice(0, LONGEST_MESSAGE);
    if (sent === Message) return true;
    const tooLong = `短信内容有${Message.length}字，只能发出前${LONGEST_MESSAGE}字，到“${sent.slice(-SHOWN_END)}”为止`;
    return this.askHere(`${tooLong}。仍要发送吗？`, tooLong);
  }

  protected override send({ VehicleNo, Linkman, Message, ...driver }: TempCarProposal): Promise<ErpReply> {
    const Contact = toPhoneNumber(driver.Contact);
    const MessageValue = Message.slice(0, LONGEST_MESSAGE);
    const Id = Number(this.id);
    return this.sendMessage({ Type: this.type, Id, Contact, MessageValue, BillNumber: Contact, VehicleNo, Linkman });
  }
}
