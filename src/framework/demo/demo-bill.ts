/*
 * Supplies one fixed bill and the functions that turn its items into table lines. Whatever id is
 * asked for, only Id differs in the answer.
 */
import type { ItemLine } from '../item-table/item-line';

const ITEMS = [
  { name: '螺纹钢/Φ12*9/HRB400E', place: '沙钢', Price: 3385, UnitNumber: 12, Quantity: 25.836, lorry: '样A12345' },
  { name: '中厚板/10*2200*8000/Q355B', place: '南钢', Price: 4120, UnitNumber: 3, Quantity: 4.144, lorry: '' },
  {
    name: '热轧卷板/5.75*1500*C/SPHC',
    place: '日照 | 临港物流园一号库',
    Price: 3960.5,
    UnitNumber: 1,
    Quantity: 21.3,
    lorry: '',
  },
].map((item) => ({ ...item, Amount: item.Price * item.Quantity }));

type Item = (typeof ITEMS)[number];

export const toOrdered = (item: Item): ItemLine => item;
/**
 * Works on a copy, so the shared item keeps its ordered quantity: 25.836 gives a line with 25.804.
 */
export const toAudited = (item: Item): ItemLine => ({ ...item, Quantity: item.Quantity - 0.032 });

export function loadDemoBill(id: number) {
  return {
    Id: id,
    SupplierName: '青禾样例钢铁贸易有限公司',
    ProjectName: '东环大桥二标段',
    Memo: '',
    AuditDate: '2026-01-05',
    items: ITEMS.map((item) => ({ ...item, VehicleNumber: item.lorry })),
  };
}
