/*
 * Draws one bill as a card and answers its two buttons. The parent hands over a whole Bill whose
 * figures are already written out, so the template only adds the units and chooses the tag by
 * IsSigned. Neither button changes the bill: 联系 shows the customer's name, and 签收 asks before it
 * shows a message.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TouchClickDirective } from '../touch-click.directive';
import { ui } from '../ui/ui';

export interface Bill {
  Id: number;
  BillNumber: string;
  BilledDate: string;
  CustomerName: string;
  ProjectName: string;
  Quantity: string;
  /**
   * Text with its separators in place, such as "45,348", which the card shows as 45,348元. It is
   * not meant for sums.
   */
  Amount: string;
  IsSigned: boolean;
}

/** One bill of the list. Rows are components of their own, so that a new page doesn't check the old rows again. */
@Component({
  selector: 'app-bill-demo',
  imports: [TouchClickDirective],
  // eslint-disable-next-line @angular-eslint/no-output-native -- feeds the (click) binding that screens write anyway
  hostDirectives: [{ directive: TouchClickDirective, outputs: ['click'] }],
  host: { class: 'card' },
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <header class="card-header">
      <span class="card-title">{{ bill().CustomerName }}</span>
      <span class="tag" [class.color-orange]="!bill().IsSigned">{{ bill().IsSigned ? '已签收' : '待签收' }}</span>
    </header>
    <dl class="facts">
      <div>
        <dt>单号</dt>
        <dd>{{ bill().BillNumber }}</dd>
      </div>
      <div>
        <dt>日期</dt>
        <dd>{{ bill().BilledDate }}</dd>
      </div>
      <div>
        <dt>数量</dt>
        <dd class="number">{{ bill().Quantity }}吨</dd>
      </div>
      <div>
        <dt>金额</dt>
        <dd class="number amount">{{ bill().Amount }}元</dd>
      </div>
      <div class="wide">
        <dt>工程</dt>
        <dd>{{ bill().ProjectName }}</dd>
      </div>
    </dl>
    <footer class="card-footer">
      <button type="button" class="button button-small button-outline" touchclick (click)="call()">联系</button>
      <button type="button" class="button button-small button-fill" touchclick (click)="sign()">签收</button>
    </footer>
  `,
})
export class BillDemoComponent {
  /**
   * To show a change, pass a new object. Under OnPush, writing to a member of the same Bill
   * doesn't redraw the card.
   */
  readonly bill = input.required<Bill>();

  protected call(): void {
    ui.toast(this.bill().CustomerName);
  }

  protected sign(): void {
    // The message sits in the callback, so it depends on the answer to the question.
    ui.confirm(`确定签收${this.bill().BillNumber}吗？`, () => ui.toast('已签收'));
  }
}
