import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { FilterPanelBase } from './filter-panel-base';

const MATERIALS = [
  { value: 1, text: 'Q235B' },
  { value: 2, text: 'HRB400E' },
];

class Panel extends FilterPanelBase<{ SearchText: string; MaterialId: string | number }> {
  constructor() {
    const element = document.createElement('div');
    element.innerHTML = '<input class="SearchText"><input class="Material" placeholder="全部">';
    super(element);
  }

  getData() {
    return this.getFilterTrueData({ ...this.filterValues });
  }

  boxes(): string[] {
    return [...this.controls.Modal.querySelectorAll('input')].map(({ value }) => value);
  }

  override createControls(): void {
    this.addInput('SearchText');
    this.addPicker('MaterialId', { source: async () => ({ data: MATERIALS }), box: 'Material' });
  }

  protected override getDefaultValues() {
    return { SearchText: '', MaterialId: '' };
  }
}

describe('FilterPanelBase', () => {
  let panel: Panel;
  beforeEach(() => {
    vi.useFakeTimers();
    panel = new Panel();
  });
  afterEach(() => vi.useRealTimers());

  it('counts what differs from the first query after a reset', () => {
    expect(panel.getFilterTrueData({ Status: '1', Company: null }).isFilter).toBe(false);
    const cases: [object, boolean][] = [
      [{ Status: 1 }, false],
      [{ Status: '1', Company: undefined }, false],
      [{ Status: '' }, true],
      [{ Status: '1', Company: 0 }, true],
    ];
    for (const [query, isFilter] of cases)
      expect(panel.setIsHadValidFilter(query), JSON.stringify(query)).toBe(isFilter);
  });

  it('shows in its boxes what a quick filter has set, before and after the lists are there', async () => {
    panel.getData();
    panel.setFilterValues({ MaterialId: 2 });
    panel.createControls();
    await vi.runAllTimersAsync();
    expect(panel.boxes()).toEqual(['', 'HRB400E']);
    panel.setFilterValues({ SearchText: '12', MaterialId: '1' });
    await vi.runAllTimersAsync();
    expect(panel.boxes()).toEqual(['12', 'Q235B']);
    expect(panel.getData()).toEqual({ SearchText: '12', MaterialId: 1, isFilter: true });

    panel.resetFilter();
    expect(panel.getData()).toEqual({ SearchText: '', MaterialId: '', isFilter: false });
    await vi.runAllTimersAsync();
    expect(panel.boxes()).toEqual(['', '']);
  });

  it('reads picked items', () => {
    const items = ['', 0, '7', null].map((value) => ({ value, text: '' }));
    expect(panel.getValuesToStringFromPicker(items)).toBe('0,7');
    expect(panel.getFirstValueFromPicker(items.slice(3))).toBe('');
    expect([panel.toArrayValue('3,5'), panel.toArrayValue(4), panel.toArrayValue('')]).toEqual([['3', '5'], [4], []]);
  });
});
