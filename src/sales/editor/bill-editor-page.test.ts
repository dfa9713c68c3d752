/*
 * Tests the editor base class through a bare subclass that has fields but no template. The cases
 * cover three things that depend on timing: filling in what a project brings along, proposing the
 * day, and saving again after a lost answer. The map of projects to companies stays pending until
 * a test calls `answerMap`, which leaves room for changes by the user in between.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, Router } from '@angular/router';
import { NEVER } from 'rxjs';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import type { ProjectItem } from '../../core/common-list';
import { dayField, listField, type ValuesOf } from '../../framework/fields/field';
import { FieldForm } from '../../framework/fields/field-form';
import type { SaveReply } from '../../framework/form-page';
import { ui } from '../../framework/ui/ui';
import { PageNavigateService } from '../../navigation/page-navigate.service';
import { Utility } from '../../utility/utility';
import { type ProjectCompanyRow, SalesBillService } from '../sales-bill.service';
import { BillEditorPage } from './bill-editor-page';

/**
 * The lists know the values 1 to 3, so each number used below is a known choice.
 */
const ENTRIES = [1, 2, 3].map((value) => ({ value, text: `第${value}` }));
/**
 * The five lists are the header names that the base class works with; the two day fields are there
 * for `proposeDays`, which goes by the kind of a field.
 */
const HEADER = [
  ...(['CustomerId', 'ProjectId', 'CompanyId', 'TeamId', 'Seller'] as const).map((name) =>
    listField(name, name, ENTRIES),
  ),
  dayField('SellDate', 'SellDate'),
  dayField('PlanDate', 'PlanDate'),
];

@Component({ selector: 'app-writing', template: '' })
class WritingComponent extends BillEditorPage<object, ValuesOf<typeof HEADER>, object> {
  override readonly form = new FieldForm<ValuesOf<typeof HEADER>>(HEADER);
  override readonly send = vi.fn<(content: object) => Promise<SaveReply>>();

  constructor() {
    super('writing');
  }

  protected override getContent(): object {
    return { header: this.form.getValues(), rows: this.rows() };
  }

  /**
   * Makes the protected hook callable from a test.
   */
  openAgain(): void {
    this.onOpenedAgain();
  }

  /**
   * Nothing is awaited here, since the promise can't settle before `answerMap` is called.
   */
  choose(project: object): void {
    void this.followProject(project as ProjectItem);
  }
}

describe('BillEditorPage', () => {
  let page: WritingComponent;
  let answerMap: (rows: Partial<ProjectCompanyRow>[]) => void;

  beforeEach(async () => {
    // A promise runs its executor at once, so `answerMap` is set before any test begins.
    const map = new Promise((resolve) => {
      answerMap = (rows) => resolve({ status: 0, data: { rows } });
    });
    // This has to precede the creation of the component, whose `ngOnInit` already asks for the
    // map.
    vi.spyOn(SalesBillService.Instance, 'getHomologousCompanyList').mockReturnValue(map as never);
    TestBed.configureTestingModule({
      providers: [
        { provide: Router, useValue: { events: NEVER, currentNavigation: () => ({ extras: {} }) } },
        {
          provide: ActivatedRoute,
          useValue: { snapshot: { params: { type: 'add' }, _routerState: { url: '/sales-bill/addstock/add' } } },
        },
        { provide: PageNavigateService, useValue: { isLeaving: false } },
      ],
    });
    const fixture = TestBed.createComponent(WritingComponent);
    page = fixture.componentInstance;
    await fixture.whenStable();
  });

  it('fills in what belongs to a project, but not over what was chosen meanwhile', async () => {
    page.form.setValues({ ProjectId: '1', CompanyId: '3' });
    page.choose({ value: 1, text: '工程', parentvalue: 2 });
    // The user changes the company from 3 to 2 while the map is pending. `followProject` has noted
    // the 3, sees the difference and leaves the 2, although the map says 1.
    page.form.setValues({ CompanyId: '2' });
    answerMap([{ Id: 1, CompanyId: 1, TeamId: 3 }]);
    // The team is the last field to be followed, so its value shows that the map has been used.
    await vi.waitFor(() => expect(page.form.getValue('TeamId')).toBe('3'));
    expect(page.form.getValues()).toMatchObject({ CustomerId: '2', CompanyId: '2' });
  });

  it('proposes the day on which somebody begins to write, and keeps the one that he chose', () => {
    // Only `Date` is faked, so timers and promises go on running. Months count from 0: this is 18
    // March, an hour before midnight.
    vi.useFakeTimers({ now: new Date(2026, 2, 18, 23), toFake: ['Date'] });
    page.openAgain();
    page.form.enter('PlanDate', '2026-03-20');
    const days = () => [page.form.getValue('SellDate'), page.form.getValue('PlanDate')];
    // Midnight alone changes nothing; the day moves when the page is opened again.
    vi.setSystemTime(new Date(2026, 2, 19, 7));
    expect(days()).toEqual(['2026-03-18', '2026-03-20']);
    page.openAgain();
    expect(days()).toEqual(['2026-03-19', '2026-03-20']);
    // With one row the bill counts as begun, and its day stays.
    page.rows.set([{}]);
    vi.setSystemTime(new Date(2026, 2, 20, 7));
    page.openAgain();
    expect(days()).toEqual(['2026-03-19', '2026-03-20']);
  });

  it('asks before each further try once an answer was lost, and sends what stood there at the tap', async () => {
    vi.spyOn(ui, 'alert').mockReturnValue({} as never);
    // A row arrives while the question is open. It must not get into the content that is being
    // sent.
    const confirm = vi.spyOn(Utility, 'confirm').mockImplementation(async () => {
      page.rows.update((rows) => [...rows, { from: 'a late answer' }]);
      return true;
    });
    // Null stands for the lost answer. The later refusals don't settle whether the first save went
    // through, so the third try asks as well.
    page.send.mockResolvedValueOnce(null).mockResolvedValue({ status: 1, message: '库存不足' } as SaveReply);
    await page.onSave();
    expect(confirm).not.toHaveBeenCalled();
    for (const tries of [2, 3]) {
      // Taken before the tap: the second try sends no rows and the third sends the one that was
      // added during the second.
      const rows = page.rows();
      await page.onSave();
      expect(confirm).toHaveBeenCalledTimes(tries - 1);
      expect(page.send).toHaveBeenCalledTimes(tries);
      expect(page.send).toHaveBeenLastCalledWith(expect.objectContaining({ rows }));
    }
  });
});
