import { Component, computed, input, signal } from '@angular/core';
import { DetailFrameComponent } from '../../framework/detail-frame/detail-frame.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { openProcessFile } from '../process-files';
import type { ProcessPage } from '../process-page';
import type { ProcessView } from '../process-view';
import { ProcessDescriptionComponent } from './process-description.component';
import { ProcessTimelineComponent } from './process-timeline.component';

/** How a process of either generation looks. */
@Component({
  selector: 'app-process-detail',
  imports: [DetailFrameComponent, ProcessDescriptionComponent, ProcessTimelineComponent, TouchClickDirective],
  templateUrl: './process-detail.component.html',
  styleUrl: './process-detail.component.css',
})
export class ProcessDetailComponent {
  readonly page = input.required<ProcessPage<ProcessView>>();
  protected readonly openFile = openProcessFile;
  protected readonly linked = computed(() => this.page().linked.record() ?? []);
  /**
   * The files behind the link come late, and nobody knows how many. They have one row from the beginning on, which the user
   * unfolds: nothing below it moves by itself.
   */
  protected readonly isUnfolded = signal(false);
  protected readonly shownLinked = computed(() => (this.isUnfolded() ? this.linked() : this.linked().slice(0, 1)));
}
