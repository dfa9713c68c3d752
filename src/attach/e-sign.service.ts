/*
 * Reads the e-sign contracts of purchase and sales bills. A bill of one's own is asked for
 * directly by its id. A received bill takes two requests: the first finds its identity by the
 * exchange id, the second asks for the contracts with that identity. Both ways end in `getList`,
 * and a failed request at either step gives null, which callers can tell from an empty list.
 */
import { ApiBase } from '../core/api-base';
import { equals } from '../core/query-envelope';
import { isSuccess } from '../core/response';

/** A contract that the trade ERP has sent to sign. */
export interface ESignContract {
  ContractCode: string;
  SignStateName: string;
  /** A path on the ERP's host. */
  DocumentDownloadPath: string;
}

/** A received bill as its sender's system knows it. */
export interface ExchangeBillIdentity {
  System: string;
  Tenant: string;
  Namespace: string;
  Ver: string;
  CopyTenantIds: string;
  ReceiverType: number;
  BillNumberValue: number;
}

/**
 * The type rejects a misspelt name, but a member added to the interface is not queried until it is
 * listed here too.
 */
const IDENTITY: (keyof ExchangeBillIdentity)[] = [
  'System',
  'Tenant',
  'Namespace',
  'Ver',
  'CopyTenantIds',
  'ReceiverType',
  'BillNumberValue',
];

/** The e-sign contracts of bills. Each list is null when it could not be read. */
export class ESignService extends ApiBase {
  static readonly Instance = new ESignService();

  getPurchaseSignList(billId: number): Promise<ESignContract[] | null> {
    return this.getListOfOwnBill('PurchaseBill', billId);
  }

  getSalesBillSignList(billId: number): Promise<ESignContract[] | null> {
    return this.getListOfOwnBill('SellBill', billId);
  }

  getReceivePurchaseSignList(exchangeBillId: number): Promise<ESignContract[] | null> {
    return this.getListOfReceivedBill('PurchaseBill', exchangeBillId);
  }

  getReceiveSalesBillSignList(exchangeBillId: number): Promise<ESignContract[] | null> {
    return this.getListOfReceivedBill('SellBill', exchangeBillId);
  }

  /** The whole address of a contract; empty for no path. */
  getESignFileFullPath(path: string | null | undefined): string {
    // Drops one leading slash, so "/a/b.pdf" and "a/b.pdf" both end up as the host followed by
    // "/a/b.pdf".
    return path ? `${this.UrlCreator.GetRemoteHost('kvrp')}/${path.replace(/^\//, '')}` : '';
  }

  private getListOfOwnBill(kind: string, BillId: number): Promise<ESignContract[] | null> {
    return this.getList(`${kind}.ESignature.GetESignatureList`, { BillId, Type: 1 });
  }

  private async getListOfReceivedBill(kind: string, exchangeBillId: number): Promise<ESignContract[] | null> {
    const reply = await this.query<ExchangeBillIdentity>(`Exchange.${kind}.Query`, {
      view: `VExchange${kind}`,
      readonly: false,
      wheres: [equals('Id', exchangeBillId)],
      recompile: false,
      pidx: 0,
      psize: 20,
      props: IDENTITY,
      orders: [],
      sums: [],
    });
    if (!isSuccess(reply)) return null;
    const [bill, another] = reply.data.rows;
    // The identity must be unique. With no row or more than one, the answer is an empty list, not
    // null, and no contracts are asked for.
    if (!bill || another) return [];
    return this.getList(`Exchange${kind}.ESignature.GetESignatureList`, {
      ExchageBillNumberValue: bill.BillNumberValue,
      ReceiverType: bill.ReceiverType,
      ExchageBillVer: bill.Ver,
      ExchageBillTenant: bill.Tenant,
      ExchageBillSystem: bill.System,
      Type: 2,
    });
  }

  private async getList(act: string, asked: object): Promise<ESignContract[] | null> {
    // Defaults for the members that one kind of bill lacks; `asked` is spread last and wins. Own
    // bill 7 replaces only `BillId`, while a received bill leaves it 0. Keys must be spelt exactly
    // as the callers spell them, or both would be sent.
    const bill = {
      BillId: 0,
      ExchageBillNumberValue: 0,
      ReceiverType: 0,
      ExchageBillVer: '',
      ExchageBillTenant: '',
      ExchageBillSystem: '',
    };
    const reply = await this.askList<ESignContract>(act, { ...bill, ...asked });
    return isSuccess(reply) ? reply.data : null;
  }
}
