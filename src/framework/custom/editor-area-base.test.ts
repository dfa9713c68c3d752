/*
 * Exercises `EditorAreaBase` through an area with ten fields, whose pickers get their rows from
 * fixed lists. Values can be set before or after `createControls`; effects between fields, such as
 * a project bringing its customer, come later, so tests call `settle` before reading them. The
 * timers are faked, and nothing delayed happens without that call.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { MyPicker } from '../my-picker';
import { EditorAreaBase } from './editor-area-base';

interface Values {
  StartDate: string;
  EndDate: string;
  SearchText: string;
  CustomerId: string;
  ProjectId: string;
  CompanyId: string;
  ProductId: string;
  MaterialId: string;
  MakerId: string;
  HandlerId: string;
}

/**
 * Values count from 1: `rows('甲', '乙')` gives 甲 the value 1 and 乙 the value 2.
 */
const rows = (...texts: string[]) => texts.map((text, index) => ({ value: index + 1, text }));

class Area extends EditorAreaBase<Values> {
  /**
   * `declare` narrows the type without creating a field, which could otherwise overwrite the
   * element set by the base constructor.
   */
  declare readonly element: HTMLElement;
  readonly changes: string[] = [];

  constructor() {
    const element = document.createElement('div');
    const fields = 'StartDate EndDate SearchText CustomerId ProjectId CompanyId ProductId MaterialId MakerId HandlerId';
    for (const field of fields.split(' ')) {
      const row = element.appendChild(document.createElement('div'));
      // The field name as a class is how a row is found again, as in `.MakerId input`. The rows
      // are built before `super`, which receives the finished element.
      row.className = `filter_item ${field}`;
      row.appendChild(document.createElement('div')).className = 'controls';
    }
    super(element);
  }

  /**
   * Includes the leading 请选择 row, so three data rows give a length of 4.
   */
  itemsOf(field: keyof Values): string[] {
    return (this.getControl(field) as MyPicker).getItemData().map((item) => item.text ?? '');
  }

  protected override onCreateControls() {
    // Logs each customer change as "previous>new": from nothing to 1 is '>1', then '1>2'.
    const onChange = (_picker: MyPicker, { value }: { value: string }, previous: string) =>
      this.changes.push(`${previous}>${value}`);
    return [
      this.createStartDate(),
      this.createEndDate(),
      this.createSearchBox(),
      this.createCustomerIdPicker({ getDataSource: rows('甲', '乙', '丙'), onChange }),
      this.createProjectIdPicker({
        getDataSource: [
          { value: 1, text: '桥', customer: 1, company: 2 },
          { value: 2, text: '路', customer: 2 },
          { value: 3, text: '塔', customer: 2 },
        ],
      }),
      this.createCompanyIdPicker({ getDataSource: rows('总公司', '分公司') }),
      this.createProductIdPicker({ getDataSource: rows('板', '管') }),
      this.createMaterialIdPicker({
        getDataSource: [
          { value: 1, text: 'A', parentvalue: '1,12' },
          { value: 2, text: 'B', parentvalue: '12' },
          { value: 3, text: 'C', parentvalue: [2, 1] },
        ],
      }),
      this.createMakerIdPicker({ getDataSource: rows('张', '李'), isCanEditText: true }),
      this.createHandlerIdPicker({ getDataSource: rows('张', '李') }),
    ];
  }
}

/**
 * The async variant also lets promises run between timers, which effects that mix both need.
 */
const settle = () => vi.advanceTimersByTimeAsync(100);

describe('EditorAreaBase', () => {
  let area: Area;

  beforeEach(() => {
    vi.useFakeTimers();
    area = new Area();
  });

  afterEach(() => {
    area.destroy();
  });

  it('shows values that were set before its editors exist, and gives them back with their texts', async () => {
    expect(area.getQueryValues()).toBeNull();
    area.reset({ EndDate: '2026-02-28', CustomerId: '2', SearchText: '钢' });
    expect(area.getValues()).toEqual({ EndDate: '2026-02-28', CustomerId: '2', SearchText: '钢' });

    await area.createControls();
    await settle();
    // The end day becomes the start of the following day, 28 February turning into 1 March 00:00,
    // so that the whole last day is covered. `CustomerName` is added from the text of the chosen
    // row.
    expect(area.getQueryValues()).toMatchObject({
      StartDate: '',
      EndDate: '2026-03-01 00:00:00 +08:00',
      SearchText: '钢',
      CustomerId: '2',
      CustomerName: '乙',
      ProjectId: '',
      ProjectName: '',
    });
    area.clear();
    expect(Object.values(area.getValues() ?? {}).join('')).toBe('');
  });

  it('lets a project bring its companions, and a customer or product narrow what belongs to it', async () => {
    await area.createControls();
    // Project 1 belongs to customer 1 and company 2, so both are filled in. The new customer then
    // narrows the project list to 桥.
    area.setValues({ ProjectId: '1' });
    await settle();
    expect(area.getValues()).toMatchObject({ CustomerId: '1', CompanyId: '2', ProjectId: '1' });
    expect(area.itemsOf('ProjectId')).toEqual(['请选择', '桥']);

    // Project 1 is not among the projects of customer 2, so it is cleared together with the
    // company.
    area.setValues({ CustomerId: '2' });
    await settle();
    expect(area.itemsOf('ProjectId')).toEqual(['请选择', '路', '塔']);
    expect(area.getValues()).toMatchObject({ CustomerId: '2', ProjectId: '', CompanyId: '' });
    expect(area.changes).toEqual(['>1', '1>2']);

    area.setValues({ ProductId: '1' });
    await settle();
    // Parents may be a comma-separated text or an array, and whole ids are compared: '1,12' and
    // [2, 1] contain product 1, while '12' does not.
    expect(area.itemsOf('MaterialId')).toEqual(['请选择', 'A', 'C']);
    area.setValues({ ProductId: '', CustomerId: '' });
    await settle();
    expect(area.itemsOf('MaterialId')).toHaveLength(4);
    expect(area.itemsOf('ProjectId')).toHaveLength(4);
  });

  // Both lists have the same rows, so a choice in one must not show up in the other.
  it('keeps two fields over one list apart', async () => {
    await area.createControls();
    area.setValues({ MakerId: '1', HandlerId: '2' });
    expect(area.getValues()).toMatchObject({ MakerId: '1', HandlerId: '2' });
  });

  it('lets a field be typed into when asked to, and opens the list from the button beside it', async () => {
    await area.createControls();
    const [maker, handler] = ['MakerId', 'HandlerId'].map((field) => area.element.querySelector(`.${field} input`));
    expect([maker, handler].map((input) => (input as HTMLInputElement).readOnly)).toEqual([false, true]);
    area.element.querySelector<HTMLElement>('.MakerId button')!.click();
    // Searched in the whole document, because the opened list is not inside the area's element.
    expect([...document.querySelectorAll('.mpc-item')].map((row) => row.textContent)).toEqual(['请选择', '张', '李']);
  });

  // Blank and `null` entries count as absent and `IsChanged` is ignored, but 0 is a value and '1'
  // differs from 1. Arrays must agree in order. The comparison is one-sided: an extra `b` in the
  // second object goes unnoticed, and `null` first matches anything with no entries of its own to
  // compare, while `null` second is a difference.
  it.each([
    [{ a: '', b: null, IsChanged: true }, {}, true],
    [{ a: '1' }, { a: '1', b: '2' }, true],
    [{ a: '1' }, { a: 1 }, false],
    [{ a: 0 }, {}, false],
    [{ a: [1, 2] }, { a: [1, 2] }, true],
    [{ a: [1, 2] }, { a: [2, 1] }, false],
    [null, { a: '1' }, true],
    [{}, null, false],
  ])('compares %j with %j: the same? %s', (a, b, isSame) => {
    expect(area.checkValuesIsSame(a, b)).toBe(isSame);
  });
});
