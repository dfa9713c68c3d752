import { Component, input } from '@angular/core';
import { NumPipe } from '../../utility/num.pipe';
import { splitPlates } from '../../utility/plates';
import { EntryDirective } from '../fields/entry.directive';
import { DayInputDirective } from '../fields/field-rows.component';
import { FormFrameComponent } from '../form-frame/form-frame.component';
import { GoodsNameComponent } from '../goods-name/goods-name.component';
import type { SignPage } from './sign-page';

/** The sums, the date and the fields of a `SignPage`. */
@Component({
  selector: 'app-sign-form',
  imports: [DayInputDirective, EntryDirective, FormFrameComponent, GoodsNameComponent, NumPipe],
  templateUrl: './sign-form.component.html',
  styleUrl: './sign-form.component.css',
})
export class SignFormComponent {
  readonly heading = input.required<string>();
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- a form takes the rows of any kind of bill
  readonly page = input.required<SignPage<any, any>>();
  readonly nameHead = input('品名/规格/长度/材质/产地/仓库');

  protected readonly splitPlates = splitPlates;
}
