/*
 * Signs in and reads data through the application's own request code from inside a browser page,
 * and puts these calls on `window.client` for a test to use. `login` leaves its results in the
 * shared singletons `CookieManager` and `RemoteContext`. `loadBills` takes its addresses from that
 * same context, while `findEmptyLists` goes through the shared `CommonList`.
 */
import { CommonList } from '../../src/core/common-list';
import { CookieManager } from '../../src/core/cookie-manager';
import { DataGroup } from '../../src/core/data-group';
import { descending, type QueryReply, toEnvelope } from '../../src/core/query-envelope';
import { ActionRemote } from '../../src/core/remote';
import { RemoteContext } from '../../src/core/remote-context';
import { type ErpReply, isSuccess } from '../../src/core/response';
import { SystemConfig } from '../../src/core/system-config';
import { DeviceFactory } from '../../src/device/device-factory';
import type {} from '../../src/device/phone/device-library';

/**
 * Keep these fields in step with `props` in `loadBills`: the type is only asserted for the reply,
 * never checked.
 */
interface BillRow {
  Id: number;
  Quantity: number;
}

const remote = new ActionRemote();
const context = RemoteContext.Instance;

/** The request layer without the screens: what a page of the tests runs in place of the application. */
const client = {
  lists: CommonList.Instance,

  async login(LoginName: string, Password: string): Promise<void> {
    const url = context.UrlCreator!.getUrl(context.UrlCreator!.GetRemoteHost('mobile'), '/Api/login/propare');
    // Login takes two requests: `Content` of the first reply is the address that the second one
    // reads.
    const { Content } = await remote.jsonPost<{ Content: string }>(url, { LoginName, Password });
    const login = await remote.jsonGet<{ UserCode: string; UserContext: { UserUnid: number } }>(Content, null, true);
    CookieManager.Instance.setOrvelAuthCookie(login.UserCode);
    const OrderAppInfo = ['Kvrp', 'Kvrp3', 'Doc'].map((AppCode) => ({ AppCode, OrderCode: 'qhgm' }));
    context.setLoginInfo({ UserUNID: login.UserContext.UserUnid, OrderAppInfo });
    context.setLoginCompanyCode('qhgm');
  },

  /** The names of the pick lists that bring no entry. */
  async findEmptyLists(): Promise<string[]> {
    const lists = CommonList.Instance;
    // Building this object starts all the requests at once; the loop below only awaits them, so
    // the names come out in this order, whichever reply is first.
    const replies: Record<string, Promise<ErpReply<object> | null>> = {
      settleUnit: lists.getSettleUnit(),
      company: lists.getCompanyList(),
      client: lists.getClientList(),
      supplier: lists.getSupplierList(),
      warehouse: lists.getWarehouseList(),
      origin: lists.getOriginList(),
      product: lists.getProductList(),
      specification: lists.getSpecificationList(),
      businessGroup: lists.getBusinessGroupList(),
      material: lists.getMaterialList(),
      orderProject: lists.getOrderProjectList(),
      available: lists.getAvailableList(),
      stockClearing: lists.getStockClearing(),
      logisticsUnit: lists.getLogisticsUnitList(),
      pickGoodsType: lists.getPickGoodsTypeList(),
      isAudit: lists.getIsAuditList(),
      projectMode: lists.getProjectModeList(),
      users: lists.getTenantAllUserPickerDataSource(),
      usersOfKvrp3: lists.getTenantAllUserPickerDataSourceByKVRP3(),
      usersOfDoc: lists.getTenantAllUserPickerDataSourceByDoc(SystemConfig.isUseHttps, 'qhgm', 'qhgm'),
    };
    const empty: string[] = [];
    for (const [name, reply] of Object.entries(replies)) {
      const answer = await reply;
      // A refused reply counts as an empty list and is named too, whereas a rejected promise ends
      // the whole check.
      const data = isSuccess(answer) ? answer.data : [];
      // Some lists come as a bare array, others wrapped in `rows`.
      const rows = 'rows' in data ? data.rows : data;
      if (!Array.isArray(rows) || rows.length === 0) empty.push(name);
    }
    return empty;
  },

  /** All sales bills, page by page as a list screen asks for them, and a failed page once more. */
  async loadBills(): Promise<{ bills: BillRow[]; failures: number; total: number }> {
    const group = new DataGroup<BillRow>(['Id'], ['Quantity']);
    const loaded = { bills: [] as BillRow[], failures: 0, total: 0 };
    const fetchPage = async (pidx: number, psize: number) => {
      const orders = [descending('Id')];
      const envelope = toEnvelope({ view: 'VSellBillPageList', props: ['Id', 'Quantity'], orders, pidx, psize });
      const urls = context.UrlCreator!;
      const url = urls.getUrl(urls.GetRemoteHost('kvrp'), '/PageFunRouter.act', 'act=Sell.SellBill.Query');
      const reply = await remote.jsonPost<QueryReply<BillRow>>(url, { sn: `${pidx}`, json: JSON.stringify(envelope) });
      // Each successful page overwrites the total, so the last one counts.
      if (isSuccess(reply)) loaded.total = reply.data.total;
      return reply;
    };
    // Only a round that succeeds without rows ends the loop. After rounds of 50, 50 and 20 rows, a
    // fourth with none is still needed.
    for (let isFirst = true; ; isFirst = false) {
      const { rows, failed } = await group.loadData(fetchPage, isFirst, 50);
      // Failure is tested first, so a failed round without rows isn't taken for the end.
      if (failed) loaded.failures += 1;
      else if (rows.length === 0) return loaded;
      loaded.bills.push(...rows);
    }
  },
};

declare global {
  interface Window {
    client: typeof client;
  }
}

// `window.client` is set last, so whoever finds it finds the context initialised.
DeviceFactory.getDevice(SystemConfig.systemSubType);
context.init(remote);
window.client = client;
