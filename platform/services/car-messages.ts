/*
 * Proposes a text message to the driver who picks up the goods of a bill, and sends the one that
 * comes back. The two acts share no state: sending takes phone, plate and text from the request
 * and doesn't look at the bill again.
 */
import { smsBox } from '../account/sms';
import { erp, refuse } from '../erp/erp';
import { readText } from '../erp/sent';
import { purchaseRows } from '../world/purchase-bills';
import { salesRows } from '../world/sales-bills';

/** Legacy pages write the members in lower case. */
interface ProposalQuery {
  id?: number | string;
  Id?: number | string;
  type?: number | string;
  Type?: number | string;
}

export default erp('kvrp', {
  'SellBill.EditVehicleNumber': {
    acts: {
      'Message.Default': (call) => {
        const { id, Id = id, type, Type = type } = call.json as ProposalQuery;
        // Type 2 means a purchase; anything else, also a missing type, a sale.
        const rows = Number(Type) === 2 ? purchaseRows(call) : salesRows(call);
        // A bill has one row for each of its items, so several rows can share an Id.
        const items = rows.filter((row) => row.Id === Number(Id));
        if (items.length === 0) refuse('单据不存在');
        const goods = items.map((one) => `${one.ProductName}${one.SpecificationName} ${one.Quantity}吨`).join('，');
        return {
          VehicleNo: '样A00001',
          Linkman: '司机甲',
          Contact: '15400000501',
          Message: `请到${items[0].PickWarehouseName}提货：${goods}`,
        };
      },
      'Sell.SellBill.Send.Message': ({ c, json }) => {
        const phone = readText(json.Contact, '手机号');
        if (!/^1\d{10}$/.test(phone)) refuse('司机手机号不正确');
        if (!readText(json.VehicleNo, '车号')) refuse('请输入车牌号');
        smsBox(c).tell(phone, readText(json.MessageValue, '短信内容'));
        return true;
      },
    },
  },
});
