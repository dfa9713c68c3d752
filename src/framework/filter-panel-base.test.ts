import { describe, expect, it } from 'vitest';
import { FilterPanelBase } from './filter-panel-base';

class Panel extends FilterPanelBase {
  initFilterValues(): void {
    this.oldFilterValues = null;
  }
}

describe('FilterPanelBase', () => {
  const panel = new Panel(document.createElement('div'));

  it('counts what differs from the first query after a reset', () => {
    panel.resetFilter();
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

  it('reads picked items', () => {
    const items = ['', 0, '7', null].map((value) => ({ value, text: '' }));
    expect(panel.getValuesToStringFromPicker(items)).toBe('0,7');
    expect(panel.getFirstValueFromPicker(items.slice(3))).toBe('');
    expect([panel.toArrayValue('3,5'), panel.toArrayValue(4), panel.toArrayValue('')]).toEqual([['3', '5'], [4], []]);
  });
});
