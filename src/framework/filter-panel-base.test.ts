/*
 * Checks how a filter panel turns its fields into a query, and when that query counts as a filter.
 * Each test gets a new panel under a clock that stands at 23:00 on 14 March 2026, and some move
 * the clock to see which days follow it. The panel keeps the query that it compares with, so the
 * order of changes, resets and `getData` within a test matters.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { choiceField, firstOfMonth, listField, periodFields, textField, today, YES_NO } from './fields/field';
import { FilterPanelBase } from './filter-panel-base';

const FIELDS = [
  ...periodFields(firstOfMonth),
  textField('SearchText', '搜索'),
  listField('SupplierId', '供应商', []),
  choiceField('IsSendCar', '是否派车', YES_NO),
];
/**
 * `EndDate` is left out because its default moves with the clock.
 */
const DEFAULTS = { StartDate: '2026-03-01 00:00:00', SearchText: '', SupplierId: '', IsSendCar: '' };

describe('FilterPanelBase', () => {
  let panel: FilterPanelBase;
  beforeEach(() => {
    vi.useFakeTimers({ now: new Date(2026, 2, 14, 23) });
    panel = new FilterPanelBase(FIELDS);
  });

  it('lets the days that nobody has changed follow the calendar, and lights nothing for them', () => {
    expect(panel.getData()).toEqual({ ...DEFAULTS, EndDate: '2026-03-14 23:59:59', isFilter: false });
    panel.setValues({ StartDate: today });
    expect(panel.getData()).toMatchObject({ StartDate: '2026-03-14 00:00:00', isFilter: true });
    vi.setSystemTime(new Date(2026, 2, 15, 8));
    expect(panel.getData()).toMatchObject({ StartDate: '2026-03-15 00:00:00', EndDate: '2026-03-15 23:59:59' });
    // Equal to the default start for March, so it counts as unchanged and moves on to 1 April
    // below.
    panel.setValues({ StartDate: '2026-03-01' });
    expect(panel.getData().isFilter).toBe(false);
    vi.setSystemTime(new Date(2026, 3, 2));
    expect(panel.getData()).toMatchObject({ StartDate: '2026-04-01 00:00:00', isFilter: false });
  });

  it('keeps the day of a record that was made today', () => {
    // A day given as a function stays put, although it is also the default end on 14 March.
    panel.setValues({ EndDate: () => '2026-03-14' });
    vi.setSystemTime(new Date(2026, 2, 15, 8));
    expect(panel.getValue('EndDate')).toBe('2026-03-14');
  });

  it('counts what differs from the first query after a reset', () => {
    panel.setValues({ SearchText: ' XS-1 ', StartDate: '' });
    expect(panel.getData()).toMatchObject({ SearchText: 'XS-1', StartDate: '', isFilter: true });
    panel.resetFilter();
    expect(panel.getData()).toMatchObject({ ...DEFAULTS, isFilter: false });
    // The `getData` above has already fixed the query to compare with. Only after another reset
    // can '0' become part of it, so that '0' lights nothing and '1' does.
    panel.resetFilter();
    panel.setValues({ IsSendCar: '0' });
    expect(panel.getData().isFilter).toBe(false);
    panel.setValues({ IsSendCar: '1' });
    expect(panel.getData().isFilter).toBe(true);
  });

  it('tells of a choice that comes after it has closed', () => {
    const onClose = vi.fn();
    const closed = new FilterPanelBase(FIELDS, { onClose });
    // Attached but not opened. Without an element the panel couldn't tell that it is closed, and
    // `onClose` wouldn't run.
    closed.attach(document.createElement('div'));
    closed.enter('SearchText', 'XS-1');
    expect(onClose).toHaveBeenCalledOnce();
  });

  it('compares a number with its text', () => {
    panel.resetFilter();
    expect(panel.getFilterTrueData({ Status: '1', Company: null }).isFilter).toBe(false);
    // Only the names in the query are compared, loosely: 1 equals '1' and undefined equals null,
    // but 0 doesn't equal null.
    const cases: [object, boolean][] = [
      [{ Status: 1 }, false],
      [{ Status: '1', Company: undefined }, false],
      [{ Status: '' }, true],
      [{ Status: '1', Company: 0 }, true],
    ];
    for (const [query, isFilter] of cases)
      expect(panel.setIsHadValidFilter(query), JSON.stringify(query)).toBe(isFilter);
  });

  it('reads picked items', () => {
    // Only '' and null are dropped, so the number 0 survives in '0,7'.
    const items = ['', 0, '7', null].map((value) => ({ value, text: '' }));
    expect(panel.getValuesToStringFromPicker(items)).toBe('0,7');
    expect(panel.getFirstValueFromPicker(items.slice(3))).toBe('');
    expect([panel.toArrayValue('3,5'), panel.toArrayValue(4), panel.toArrayValue('')]).toEqual([['3', '5'], [4], []]);
  });
});
