/*
 * Runs queries through runQuery and compares the answers with results worked out by hand.
 * Conditions are tried through idsWhere, which builds on ask; ask supplies a small table and a
 * table function, and other tests hand it whole envelopes with orders, columns, sums and
 * parameters. One test brings a big table of its own and checks a page against a plain sort. The
 * last cases expect a QueryError.
 */
import { describe, expect, test } from 'vitest';
import { type Envelope, QueryError, type Row, runQuery } from './query';

/**
 * Id 3 stands twice, like a bill with two lines, and the ids are out of order, so a result shows
 * whether the table's order was kept. Memo holds both null and an empty text, which the null
 * conditions must tell apart.
 */
const BILLS: Row[] = [
  { Id: 3, Number: 'XS-003', Date: '2026-03-02', Tons: 10.1, Customer: '甲', Signed: 1, Memo: null },
  { Id: 3, Number: 'XS-003', Date: '2026-03-02', Tons: 20.2, Customer: '甲', Signed: 1, Memo: null },
  { Id: 12, Number: 'xs-012', Date: '2026-03-10 08:30:00', Tons: 5, Customer: '乙', Signed: 0, Memo: '50%预付' },
  { Id: 2, Number: 'XS-002', Date: '2026-02-28', Tons: 7, Customer: '丙', Signed: 0, Memo: '' },
];

/**
 * The envelope is spread last, so a test that names its own BusObjs replaces VBill.
 */
const ask = (envelope: Envelope) =>
  runQuery({ BusObjs: [{ BusObjName: 'VBill' }], ...envelope }, (name) =>
    name === 'VBill'
      ? BILLS
      : name === 'biz.fn_Above'
        ? ({ Tons }) => BILLS.filter((row) => row['Tons'] > Number(Tons))
        : undefined,
  );
const idsWhere = (...SubSqlWhere: NonNullable<NonNullable<Envelope['Wheres']>['SubSqlWhere']>) =>
  ask({ Wheres: { SubSqlWhere } }).rows.map((row) => row['Id']);

describe('conditions', () => {
  // Code 0 with '9' finds 12 because the column holds numbers; as texts, '12' would sort before
  // '9'.
  test.each([
    ['equality without a code, number against text', { LExp: 'Id', RExp: '12', ItemType: 0 }, [12]],
    ['by number', { LExp: 'Id', RExp: 3, Condition: 3 }, [2]],
    ['by decimal text', { LExp: 'Id', RExp: 3, Condition: '3' }, [2]],
    ['by name', { LExp: 'Id', RExp: 3, Condition: 'Smaller' }, [2]],
    ['numbers are not compared as texts', { LExp: 'Id', RExp: '9', Condition: 0 }, [12]],
    ['a day equals its midnight', { LExp: 'Date', RExp: '2026-03-02 00:00:00', Condition: 1 }, [3, 3, 12]],
    ['a day with an offset', { LExp: 'Date', RExp: '2026-03-10 00:00:00 +08:00', Condition: 3 }, [3, 3, 2]],
    ['like, regardless of case', { LExp: 'Number', RExp: '%S-01%', Condition: 6 }, [12]],
    ['like anchors where no wildcard stands', { LExp: 'Number', RExp: '002%', Condition: 6 }, []],
    ['not like leaves out missing values', { LExp: 'Memo', RExp: '%预付%', Condition: 11 }, [2]],
    ['is null', { LExp: 'Memo', Condition: '7' }, [3, 3]],
    ['is not null', { LExp: 'Memo', Condition: 8 }, [12, 2]],
    ['in a joined text', { LExp: 'Id', RExp: '2,12', Condition: 9 }, [12, 2]],
    ['not in', { LExp: 'Customer', RExp: '甲,乙', Condition: 'NotIn' }, [2]],
  ])('%s', (_, condition, ids) => expect(idsWhere(condition)).toEqual(ids));

  test('all conditions must hold, and a parameter brings its value from Params', () => {
    const { rows } = ask({
      Wheres: {
        SubSqlWhere: [
          { LExp: 'Signed', RExp: '0' },
          { LExp: 'Date', RExp: '@begin', ItemType: 'Param', Condition: 'BiggerOrEqual', AndOr: 'AND' },
        ],
      },
      Params: [{ LExp: '@begin', RExp: '2026-03-01' }],
    });
    expect(rows).toHaveLength(1);
  });
});

test('a page is sorted, cut, reduced to the wanted columns, and comes with the sums of all pages', () => {
  const envelope: Envelope = {
    Wheres: { SubSqlWhere: [{ LExp: 'Tons', RExp: 5, Condition: 0 }] },
    Orders: [{ PropName: 'Id', OrderType: 1 }, { PropName: 'Tons ' }],
    Props: [{ LExp: 'Id ' }, { LExp: 'Tons', Aliases: 'Weight' }],
    TotalAggregation: [{ Prop: 'Tons ' }],
    pidx: 1,
    psize: 2,
  };
  // Tons above 5 leaves 10.1, 20.2 and 7. The footer sums all three to 37.3, though the page shows
  // two.
  expect(ask(envelope)).toEqual({
    rows: [
      { Id: 3, Weight: 10.1 },
      { Id: 3, Weight: 20.2 },
    ],
    total: 3,
    footer: [{ Tons: 37.3 }],
  });
  expect(ask({ ...envelope, TotalAggregation: [], pidx: 2 })).toEqual({ rows: [{ Id: 2, Weight: 7 }], total: 3 });
});

test.each(['DESC', 'ASC'])('a page out of a big table is the one that full sorting gives: %s', (OrderType) => {
  // 7919 and 100 share no divisor, so each Day occurs 50 times. Rows 40 to 59 then hold ten of one
  // day and ten of the next, which also tests the order of equal rows.
  const table = Array.from({ length: 5000 }, (_, index) => ({ Day: (index * 7919 + 3) % 100, SN: index }));
  const Orders = [{ PropName: 'Day', OrderType }];
  // Three pages of 20 are far below a quarter of 5000, so firstRows doesn't sort the whole table.
  // It walks backwards for DESC, as the last Day is 84 and the first 3, and forwards for ASC.
  const page = runQuery({ BusObjs: [{ BusObjName: 'V' }], Orders, pidx: 3, psize: 20 }, () => table).rows;
  const sign = OrderType === 'DESC' ? -1 : 1;
  expect(page).toEqual([...table].sort((one, other) => sign * (one.Day - other.Day)).slice(40, 60));
});

test('a table function gets its parameters, also through Params', () => {
  const { rows } = ask({
    BusObjs: [{ BusObjName: '[biz].[fn_Above]', BusObjParameters: [{ LExp: 'Tons', RExp: '@t', ItemType: 0 }] }],
    Params: [{ LExp: '@t', RExp: 15 }],
    Props: [{ LExp: '*' }],
  });
  expect(rows).toEqual([BILLS[1]]);
});

// Column names are case-sensitive, so 'id' is unknown. Condition 13 lies past the comparisons, 0
// to 11, and the parameter code 12.
test.each([
  ['an unknown view', { BusObjs: [{ BusObjName: 'VNothing' }] }],
  ['no view', { BusObjs: [] }],
  ['a list that is none', { Props: 'Id' as unknown as Envelope['Props'] }],
  ['an unknown column in a condition', { Wheres: { SubSqlWhere: [{ LExp: 'id', RExp: 1 }] } }],
  ['an unknown column to show', { Props: [{ LExp: 'Weight' }] }],
  ['an unknown comparison', { Wheres: { SubSqlWhere: [{ LExp: 'Id', RExp: 1, Condition: 13 }] } }],
  ['a parameter without a value', { Wheres: { SubSqlWhere: [{ LExp: 'Id', RExp: '@id', ItemType: 'Param' }] } }],
])('%s is refused', (_, envelope) => expect(() => ask(envelope)).toThrow(QueryError));
