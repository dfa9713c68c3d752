import { Component, computed, input, signal } from '@angular/core';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import type { BillCompanions } from '../bill-companions';
import type { Contract } from '../sign-contract';

/** The contracts of a bill, to be opened: `<div fact="签约合同"><app-contract-list [of]="companions" /></div>`. */
@Component({
  selector: 'app-contract-list',
  imports: [TouchClickDirective],
  templateUrl: './contract-list.component.html',
  styleUrl: './contract-list.component.css',
})
export class ContractListComponent {
  readonly of = input.required<Pick<BillCompanions, 'contracts' | 'files'>>();
  protected readonly isOpen = signal(false);
  protected readonly contracts = computed((): Contract[] => {
    const { eSignContracts, fileContracts } = this.of().contracts;
    return [...(eSignContracts.record() ?? []), ...fileContracts()];
  });
  protected readonly shown = computed(() => (this.isOpen() ? this.contracts() : this.contracts().slice(0, 1)));
  private readonly loaders = computed(() => [this.of().contracts.eSignContracts, this.of().files]);
  /**
   * Both lists come at once, so that no name moves from under a finger. What is there already stays while it is asked for
   * again.
   */
  protected readonly isWaiting = computed(() => this.loaders().some((loader) => !loader.record() && !loader.failure()));
  protected readonly hasFailed = computed(() =>
    this.loaders().some((loader) => loader.failure() && !loader.isLoading()),
  );

  protected reload(): void {
    for (const loader of this.loaders()) if (loader.failure()) void loader.load();
  }
}
