import { Component, DestroyRef, effect, ElementRef, inject, input, signal, untracked, viewChild } from '@angular/core';
import type { EChartsCoreOption, EChartsType, init } from 'echarts/core';
import { TouchClickDirective } from '../framework/touch-click.directive';

interface ChartKit {
  init: typeof init;
}

/** Those that couldn't be drawn. A lost chart kit fails all of a dashboard, and one tap brings all back. */
const lost = new Set<ReportChartComponent>();

let lastDrawing: Promise<unknown> = Promise.resolve();

/** One drawing after the other, each in a task of its own: between them the page answers to a finger. */
function inTurn(draw: () => void): Promise<void> {
  const drawing = lastDrawing.then(() => new Promise((resolve) => setTimeout(resolve))).then(draw);
  lastDrawing = drawing.catch(() => {});
  return drawing;
}

/** A chart of a dashboard. It keeps what it shows until another option has come. */
@Component({
  selector: 'app-report-chart',
  imports: [TouchClickDirective],
  template: `
    <div #box class="box" role="img" [attr.aria-label]="label()"></div>
    @if (hasFailed()) {
      <div class="failure" role="status">
        <p>图表未能加载</p>
        <button type="button" class="button button-tonal" touchclick (click)="showLost()">重新加载</button>
      </div>
    } @else if (option() && !isDrawn()) {
      <div class="failure"><span class="spinner" role="img" aria-label="加载中"></span></div>
    }
  `,
  styles: `
    :host {
      position: relative;
      display: block;
      height: 15rem;
    }
    .box {
      height: 100%;
    }
    .failure {
      position: absolute;
      inset: 0;
      display: flex;
      flex-direction: column;
      align-items: center;
      justify-content: center;
      color: var(--quiet);
    }
    .button {
      width: auto;
      padding-inline: 1.2rem;
    }
  `,
})
export class ReportChartComponent {
  readonly option = input.required<EChartsCoreOption | null>();
  /** Its name and latest values, for those who can't see it. */
  readonly label = input.required<string>();
  /** For a chart that needs more of the kit than the usual ones. */
  readonly loadKit = input<() => Promise<ChartKit>>(() => import('./chart-kit'));
  protected readonly hasFailed = signal(false);
  protected readonly isDrawn = signal(false);
  private readonly box = viewChild.required<ElementRef<HTMLElement>>('box');
  private chart: EChartsType | null = null;
  private isOver = false;

  constructor() {
    effect(() => {
      if (this.option()) untracked(() => this.show());
    });
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // A turned phone; a screen that is kept behind another one has no size.
    const observer = new ResizeObserver(() => host.clientWidth > 0 && this.chart?.resize());
    observer.observe(host);
    inject(DestroyRef).onDestroy(() => {
      this.isOver = true;
      lost.delete(this);
      observer.disconnect();
      this.chart?.dispose();
    });
  }

  protected show(): void {
    const option = this.option()!;
    void this.loadKit()()
      .then((kit) => inTurn(() => this.draw(kit, option)))
      .then(
        () => this.setIsLost(false),
        (error) => {
          console.warn('[chart]', error);
          this.setIsLost(true);
        },
      );
  }

  protected showLost(): void {
    for (const chart of lost) chart.show();
  }

  private setIsLost(isLost: boolean): void {
    this.hasFailed.set(isLost);
    if (isLost && !this.isOver) lost.add(this);
    else lost.delete(this);
  }

  private draw(kit: ChartKit, option: EChartsCoreOption): void {
    if (this.isOver || option !== this.option()) return;
    this.chart ??= kit.init(this.box().nativeElement, null, { renderer: 'svg' });
    this.chart.setOption(option, { notMerge: true });
    this.isDrawn.set(true);
  }
}
