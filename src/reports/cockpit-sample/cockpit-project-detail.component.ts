/*
 * Fills the shared sample dashboard with a table of projects and leaves the shares at the base
 * class's null, so it provides no pie.
 */
import { Component } from '@angular/core';
import { SAMPLE_CUSTOMERS } from './sample-data';
import { SAMPLE_IMPORTS, SampleDashboard } from './sample-dashboard';

/** The sample dashboard of a project. */
@Component({
  selector: 'app-cockpit-project-detail',
  imports: SAMPLE_IMPORTS,
  templateUrl: './sample-dashboard.html',
  styleUrl: '../dashboard.css',
})
export class CockpitProjectDetailComponent extends SampleDashboard {
  protected readonly title = '项目一览';
  protected readonly columns = ['客户', '工程', '月份'];
  /**
   * Five rows of three cells in column order, the month counting from "1" to "5".
   */
  protected readonly lines = SAMPLE_CUSTOMERS.slice(0, 5).map((name, index) => [name, '样例工程', String(index + 1)]);

  constructor() {
    super('cockpit-project');
  }
}
