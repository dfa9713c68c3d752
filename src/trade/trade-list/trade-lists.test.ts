/*
 * Checks, for pairs of state and list, which filter rows appear in which order and which quick
 * buttons go with them. Labels are joined by spaces and compared as one text, so a changed order
 * fails as well as a missing row.
 */
import { describe, expect, it } from 'vitest';
import { getQuickFilters, getTradeFields, type TradeListCode } from './trade-lists';

/**
 * Kept apart from PAPERS because the received sales list puts 是否收料 between the two, while the
 * received purchase list drops it.
 */
const OF_ALL = '是否签约 是否付款 是否派车 是否审单 是否开票';
const PAPERS = '已传出库单 已传签收单';

describe('the filters of the bills exchanged with partners', () => {
  it.each<[state: string, code: TradeListCode, rows: string, buttons: string]>([
    ['1,2', 'gather_sales', '接收人 生成单据', ''],
    ['3', 'sell_purchase', '是否签约 接收人 生成单据', '已签约'],
    ['4', 'gather_purchase', '是否签约 是否付款 供应商', '已付款'],
    ['5', 'sell_sales', `${PAPERS} 是否签约 是否付款 是否派车 客户`, '已派车 无出库单 无签收单'],
    ['6', 'gather_sales', '是否签约 是否付款 是否派车 是否审单 接收人 生成单据', '已审单'],
    ['0', 'gather_sales', `${OF_ALL} 是否收料 ${PAPERS} 接收人 生成单据`, '已签约 已付款 已派车'],
    ['0', 'sell_purchase', `${OF_ALL} ${PAPERS} 接收人 生成单据`, '已签约 已付款 已派车'],
    ['', 'gather_purchase', '', ''],
  ])('in state "%s" of %s', (state, code, rows, buttons) => {
    // The period and the search field lead in every state; an unknown state such as "" leaves just
    // these three.
    const [start, end, search, ...others] = getTradeFields(code, state);
    expect([start.label, end.label]).toEqual(['开始时间', '结束时间']);
    expect([search.label, search.placeholder]).toEqual(
      /gather_sales|sell_purchase/.test(code) ? ['搜索条件', '单号、对方单位'] : ['单据号', '单号'],
    );
    expect(others.map(({ label }) => label).join(' ')).toBe(rows);
    expect(
      getQuickFilters(state)
        .map(({ text }) => text)
        .join(' '),
    ).toBe(buttons);
  });
});
