import { Component, input, signal } from '@angular/core';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import type { TimelineNode } from '../process-view';

/** The nodes that a process passes, with who has said what. What the system has passed by itself starts folded. */
@Component({
  selector: 'app-process-timeline',
  imports: [TouchClickDirective],
  templateUrl: './process-timeline.component.html',
  styleUrl: './process-timeline.component.css',
})
export class ProcessTimelineComponent {
  readonly nodes = input.required<readonly TimelineNode[]>();
  readonly hasEndRow = input(false);
  readonly isFinished = input(false);
  /** Those that the user has folded or unfolded. */
  private readonly turned = signal<ReadonlySet<number>>(new Set());

  protected isFolded({ id, isAutomatic }: TimelineNode): boolean {
    return this.turned().has(id) !== isAutomatic;
  }

  protected turn({ id }: TimelineNode): void {
    this.turned.update((turned) => {
      const next = new Set(turned);
      if (!next.delete(id)) next.add(id);
      return next;
    });
  }
}
