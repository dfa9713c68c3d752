import { Component, computed, input, output } from '@angular/core';
import { FactComponent } from '../../framework/fact/fact.component';
import { FoldedTextComponent } from '../../framework/folded-text/folded-text.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { TagPlace } from '../company-tags';

/** What is known of a company. What is missing, and a number of trades of 0, isn't shown. */
export interface CompanyFacts {
  /** Trades a month. */
  trades?: number;
  InvoiceDesc?: string;
  types?: string;
  CityName?: string;
  BusinessProduct?: string;
  MainOrigin?: string;
  introduction?: string;
  badges?: readonly CompanyTag[];
}

interface CompanyTag {
  Text: string;
  IconPath?: string;
  DisplayPlace?: string;
}

const INVOICE_LENGTH = 5;

/** A company's record with its tags: some are badges, others say what kind of company it is. */
export function toCompanyFacts(company: CompanyFacts, tags: readonly CompanyTag[]): CompanyFacts {
  const standsAt = (tag: CompanyTag, place: string) => String(tag.DisplayPlace).includes(place);
  const kinds = tags.filter((tag) => standsAt(tag, TagPlace.ShopType) && !standsAt(tag, TagPlace.ShopBadge));
  return {
    ...company,
    InvoiceDesc: company.InvoiceDesc?.trim().slice(0, INVOICE_LENGTH),
    types: kinds.map(({ Text }) => Text).join('、'),
    badges: tags.filter((tag) => standsAt(tag, TagPlace.ShopBadge)),
  };
}

/** A company as its shop and the cards of its people show it, below the heading that stands between the tags. */
@Component({
  // The facts of a block line up when they stand in the block itself.
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'section[company]',
  host: { class: 'block' },
  imports: [FactComponent, FoldedTextComponent, TouchClickDirective],
  template: `
    <ng-content />
    <dl class="facts">
      @for (fact of facts(); track fact[0]) {
        <div [fact]="fact[0]">{{ fact[1] }}</div>
      }
    </dl>
    @if (company().introduction; as introduction) {
      <p class="quiet">公司简介：</p>
      <app-folded-text [text]="introduction" [isWhole]="isWhole()" />
    }
    @if (company().badges?.length) {
      <div class="badges">
        @for (badge of company().badges; track $index) {
          <button type="button" touchclick (click)="tagsWanted.emit()">
            @if (badge.IconPath) {
              <img alt="" width="20" height="20" [src]="badge.IconPath" />
            }
            {{ badge.Text }}
          </button>
        }
      </div>
    }
  `,
  styles: `
    .facts,
    p {
      margin: 0.3rem 0 0;
    }
    .badges {
      display: flex;
      flex-wrap: wrap;
      gap: 0 1rem;
    }
    .badges > button {
      display: flex;
      align-items: center;
      gap: 0.3rem;
      min-height: 44px;
    }
  `,
})
export class CompanyFactsComponent {
  readonly company = input.required<CompanyFacts>();
  readonly tradesLabel = input.required<string>();
  /** Doesn't fold a long introduction. */
  readonly isWhole = input(false);
  /** The user wants to know what a badge stands for. */
  readonly tagsWanted = output();

  protected readonly facts = computed(() => {
    const { trades, InvoiceDesc, types, CityName, BusinessProduct, MainOrigin } = this.company();
    const facts: [label: string, value: string | number | undefined][] = [
      [this.tradesLabel(), trades],
      ['开票日期：', InvoiceDesc],
      ['类型：', types],
      ['地区：', CityName],
      ['主营：', BusinessProduct],
      ['产地：', MainOrigin],
    ];
    return facts.filter(([, value]) => value);
  });
}
