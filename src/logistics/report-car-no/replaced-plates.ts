import { CarTraceService, lorryIdsOf } from '../../attach/car-trace.service';
import { BillType } from '../../core/enumerations';
import { isSuccess } from '../../core/response';
import { ui } from '../../framework/ui/ui';
import { splitPlates } from '../../utility/plates';
import { LogisticsOrderService } from '../logistics-order.service';

/** The plates of one item. */
interface ItemPlates {
  Id: number;
  plates: readonly string[];
}

/** How a lorry is marked that was reported for a shipper order of the bill: a report on the bill leaves it alone. */
const OF_SHIPPER_ORDER = '货主订单';

/** What is reported for a bill's items now; null when nobody answers. */
async function readPlates(type: BillType, id: string): Promise<ItemPlates[] | null> {
  if (type === BillType.LogisticsOrderBill) {
    const reply = await LogisticsOrderService.Instance.IndentDetail(id);
    if (!isSuccess(reply)) return null;
    return reply.data.rows.map((item) => ({ Id: item.ItemId, plates: splitPlates(item.VehicleNumber) }));
  }
  const rows = await CarTraceService.Instance.getCarTraceList(type, ...lorryIdsOf(type, Number(id)));
  if (!rows) return null;
  return rows
    .filter(({ Source }) => Source !== OF_SHIPPER_ORDER)
    .map((row) => ({ Id: Number(row.BillItemId), plates: splitPlates(row.VehicleNo) }));
}

/** A report takes the place of the last one, which may be a colleague's: the plates that would go are named first. */
export async function mayReplacePlates(
  type: BillType,
  id: string,
  reported: readonly ItemPlates[],
  ask: (question: string, refusal: string) => Promise<boolean>,
): Promise<boolean> {
  const stored = await ui.busy(readPlates(type, id));
  const isKept = (Id: number, plate: string) => reported.every((item) => item.Id !== Id || item.plates.includes(plate));
  const gone = stored?.flatMap(({ Id, plates }) => plates.filter((plate) => !isKept(Id, plate)));
  if (gone?.length === 0) return true;
  const question = gone
    ? `已报的车号${[...new Set(gone)].join('、')}将被替换，如需保留请取消后一并填报。确定保存吗？`
    : '未能核对已报的车号，它们可能会被替换。仍要保存吗？';
  return ask(question, '车号未保存：此单据可能已报过车号，请重新填报');
}
