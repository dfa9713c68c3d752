import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router, RouterOutlet } from '@angular/router';
import { UserService } from '../../account/user.service';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { AppService } from '../../navigation/app.service';
import { isTransactionList, TRANSACTION_LISTS, type TransactionList, transactionUrl } from './transaction-lists';

/** The web variant's four bill lists, each in its own outlet; the URL says which one shows. */
@Component({
  selector: 'app-h5-transaction',
  imports: [RouterOutlet, TouchClickDirective],
  templateUrl: './h5-transaction.component.html',
  styleUrl: './h5-transaction.component.css',
})
export class H5TransactionComponent {
  private readonly appService = inject(AppService);
  protected readonly lists = TRANSACTION_LISTS;
  protected readonly showPage = signal<TransactionList | ''>('');

  constructor() {
    const router = inject(Router);
    // Inside the home frame this screen comes to be only after the navigation to it has ended.
    this.getType(router.url);
    router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (event instanceof NavigationEnd) this.getType(event.url);
    });
  }

  protected onSelectNavTab({ value }: (typeof TRANSACTION_LISTS)[number]): void {
    this.onGoto(value);
  }

  protected onGoto(list: TransactionList): void {
    UserService.Instance.setH5UserTransactionBillType(list);
    this.appService.navigateByUrl(transactionUrl(list));
  }

  private getType(url: string): void {
    // A link may name no list.
    if (/\/transaction(\?|$)/.test(url)) {
      const last = UserService.Instance.getH5UserTransactionBillType();
      const list = isTransactionList(last) ? last : TRANSACTION_LISTS[0].value;
      this.appService.navigateByUrl(transactionUrl(list), { replaceUrl: true });
    }
    if (!url.includes('/transaction/')) return;
    this.showPage.set(TRANSACTION_LISTS.find(({ value }) => url.includes(value))?.value ?? '');
  }
}
