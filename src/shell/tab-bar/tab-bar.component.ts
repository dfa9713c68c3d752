import { Component, input, output } from '@angular/core';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { TAB_ICONS } from './tab-icons';

export interface Tab {
  name: string;
  label: string;
  /** Icon classes, quiet and active. */
  icon: string;
  activeIcon: string;
  badge?: string;
}

/** The row of tabs at the foot of a home frame. */
@Component({
  selector: 'app-tab-bar',
  imports: [TouchClickDirective],
  templateUrl: './tab-bar.component.html',
  styleUrl: './tab-bar.component.css',
})
export class TabBarComponent {
  readonly tabs = input.required<Tab[]>();
  readonly activeName = input<string>();
  readonly choose = output<string>();
  protected readonly icons = TAB_ICONS;
}
