/*
 * Shows the summary statement as cards of two figures each. The values of `FIELDS` become the
 * filter that `loadBills` passes to the report service, and the template then walks through
 * `FIGURES` and reads each number from the returned row by its key. A missing number is shown as
 * 0, and a negative one is marked as a loss.
 */
import { Component } from '@angular/core';
import { CommonList } from '../../core/common-list';
import { isSuccess } from '../../core/response';
import { BillListPage } from '../../framework/bill-list-page';
import { type Field, listField, type ValuesOf } from '../../framework/fields/field';
import { ListFrameComponent } from '../../framework/list-frame/list-frame.component';
import { PagedRowDirective } from '../../framework/paged-list/paged-list.component';
import type { PickerRow } from '../../framework/picker-source';
import { NumPipe } from '../../utility/num.pipe';
import { companyField, lastWeek, projectsField } from '../statement-fields';
import { StatementReportService, type StatementSummary, type SummaryFilter } from '../statement-report.service';

/** Customers and suppliers in one list, by the names that people use. */
async function loadSettlementUnits(): Promise<PickerRow[] | null> {
  // A failed reply gives null, which keeps it apart from a list that is merely empty. `||` also
  // replaces an empty abbreviation by the full name.
  const reply = await CommonList.Instance.getSettleUnit();
  if (!isSuccess(reply)) return null;
  return reply.data.rows.map(({ Id, Name, Abbreviation }) => ({ value: Id, text: Abbreviation || Name }));
}

/**
 * `satisfies` checks the names against `SummaryFilter` but keeps their literal types, from which
 * `Filter` is derived.
 */
const FIELDS = [
  ...lastWeek,
  listField('CustomerId', '客户/供应商', loadSettlementUnits),
  projectsField,
  companyField,
] satisfies readonly Field<keyof SummaryFilter>[];

type Filter = ValuesOf<typeof FIELDS>;
/**
 * The template reads these by position: place 2 is the key of the number and place 3 the format
 * for `num`.
 */
type Figure = readonly [label: string, unit: string, name: keyof StatementSummary, kind: string];

/**
 * The order within a pair counts: the styles make the first figure large and the second small and
 * quiet. Two figures share the label 财务余额, so it is the key that tells them apart.
 */
const FIGURES: readonly (readonly [Figure, Figure])[] = [
  [
    ['采销毛利', '(元)', 'SellPurchaseProfit', 'amount'],
    ['吨均毛利', '(元/吨)', 'AvgProfit', 'amount'],
  ],
  [
    ['应付余额', '(元)', 'PayOutAmount', 'amount'],
    ['财务余额', '(元)', 'PayOutFinanceAmount', 'amount'],
  ],
  [
    ['应收余额', '(元)', 'PayInAmount', 'amount'],
    ['财务余额', '(元)', 'PayInFinanceAmount', 'amount'],
  ],
  [
    ['可供数量', '(吨)', 'StockQuantity', 'quantity'],
    ['可供件数', '(件)', 'StockUnitNumber', 'unit'],
  ],
];

/** What the company has earned, owes, is owed and has in stock, on one page. */
@Component({
  selector: 'app-statement-total',
  imports: [ListFrameComponent, NumPipe, PagedRowDirective],
  template: `
    <app-list-frame heading="经营报表" hasPeriod endText="" [page]="this">
      <ng-container *pagedRow="let row of pageScroll">
        @for (pair of figures; track $index) {
          <dl class="card">
            @for (figure of pair; track figure[2]) {
              <div>
                <dt>
                  {{ figure[0] }}<small>{{ figure[1] }}</small>
                </dt>
                <dd class="number" [class.loss]="row[figure[2]] < 0">
                  {{ row[figure[2]] || 0 | num: figure[3] }}
                </dd>
              </div>
            }
          </dl>
        }
      </ng-container>
    </app-list-frame>
  `,
  styles: `
    dl > div {
      display: flex;
      align-items: baseline;
      justify-content: space-between;
      gap: 0.5rem;
    }
    dd {
      margin: 0;
      white-space: nowrap;
    }
    dl > :first-child > dd {
      font-size: 1.1rem;
      font-weight: 600;
    }
    dl > :last-child,
    small {
      font-size: var(--PointFontSize);
      color: var(--quiet);
    }
    .loss {
      color: var(--danger);
    }
  `,
})
export class StatementTotalComponent extends BillListPage<StatementSummary, Filter> {
  readonly fields = FIELDS;
  protected readonly figures = FIGURES;

  /**
   * This compiles only while `FIELDS` supplies every key of `SummaryFilter`.
   */
  protected override loadBills(filter: Filter) {
    return StatementReportService.Instance.getStatementInfo(filter);
  }
}
