import { Component, input } from '@angular/core';

/** A labelled value of a `.facts` list: `<div fact="供应商">{{ bill.SupplierName }}</div>`. No value shows as "-". */
@Component({
  // A dl may hold nothing but div, dt and dd.
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'div[fact]',
  template: `
    <dt>{{ fact() }}</dt>
    <dd><ng-content /></dd>
  `,
  styles: `
    dd:empty::after {
      content: '-';
    }
  `,
})
export class FactComponent {
  readonly fact = input.required<string>();
}
