import { Component, ElementRef, inject, input, type OnDestroy, type OnInit, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import type { Field } from '../fields/field';
import { FieldRowsComponent } from '../fields/field-rows.component';
import type { ShownForm } from '../fields/field-form';
import type { FilterPanelBase } from '../filter-panel-base';

type ShownPanel = ShownForm &
  Pick<FilterPanelBase, 'isInit' | 'attach' | 'prepare' | 'submit' | 'close' | 'resume' | 'resetFilter' | 'destroy'>;

/** The list comes first. */
const PREPARATION_DELAY = 1000;

/**
 * The side panel of a `FilterPanelBase`. What stands between its tags comes below the fields, with `panelTop` above
 * them; with `panelButtons` it takes the place of 重置 and 保存.
 */
@Component({
  selector: 'app-filter-panel',
  imports: [FieldRowsComponent],
  host: { class: 'panel', '[attr.aria-label]': 'heading()' },
  template: `
    @if (panel().isInit()) {
      <div class="navbar">
        <h2 class="title">{{ heading() }}</h2>
      </div>
      <div class="content">
        <ng-content select="[panelTop]" />
        <app-field-rows [form]="panel()" [fields]="fields()" (submitted)="panel().submit()" />
        <ng-content />
      </div>
      <footer class="toolbar">
        <ng-content select="[panelButtons]">
          <button type="button" class="button button-tonal" (click)="reset()">重置</button>
          <button type="button" class="button button-fill" (click)="panel().close()">保存</button>
        </ng-content>
      </footer>
    }
  `,
})
export class FilterPanelComponent implements OnInit, OnDestroy {
  readonly panel = input.required<ShownPanel>();
  readonly heading = input('筛选条件');
  /** For a panel that shows only some of its fields. */
  readonly fields = input<readonly Field[]>();
  /** 重置 has set the fields back. */
  readonly cleared = output();
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private preparation: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    inject(Router)
      .events.pipe(takeUntilDestroyed())
      .subscribe((event) => {
        // The step back that leads here has to end first.
        if (event instanceof NavigationEnd) setTimeout(() => this.panel().resume());
      });
  }

  ngOnInit(): void {
    this.panel().attach(this.host);
    this.preparation = setTimeout(() => {
      if ('requestIdleCallback' in window) requestIdleCallback(() => this.prepare());
      else this.prepare();
    }, PREPARATION_DELAY);
  }

  ngOnDestroy(): void {
    clearTimeout(this.preparation);
    this.panel().destroy();
  }

  /** A screen that has been left has other things to do when it comes back. */
  private prepare(): void {
    if (this.host.isConnected) this.panel().prepare();
  }

  protected reset(): void {
    this.panel().resetFilter();
    this.cleared.emit();
  }
}
