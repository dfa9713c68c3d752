import { ActionPage } from '../core/legacy/action-page';
import { Page } from '../core/legacy/page';
import { AttachmentFolderType } from '../core/enumerations';
import type { QueryReply } from '../core/query-envelope';
import { type ErpReply, isSuccess } from '../core/response';
import type { AttachFile } from './file.service';

type ListReply = ErpReply<{ List?: { Document?: { Id: number }; List?: AttachFile[] } }>;

/** What the oldest attachments of a kind of bill are called. */
const TYPE_CODES: Record<string, string> = {
  'Steel.SellBillOrder': 'ons',
  'Steel.PurchaseBill': 'purchase',
  'Steel.SellBill': 'sell',
};

const { SendAndReceive1, SendAndCC2, Share4 } = AttachmentFolderType;

/** Lists the files of a trade-ERP bill as the ERP's own older pages do. Several listings may run at once. */
export class AttachListHelper extends ActionPage {
  /** The bills of the current company, unless another one is named. */
  constructor(private readonly companyCode = '') {
    super(Page.Instance);
  }

  override get CurrentCompanyCode(): string {
    return this.companyCode || super.CurrentCompanyCode;
  }

  /** Each file once, by its id. Null when something could not be read. */
  async getFiles(billId: number, namespace: string) {
    if (!namespace?.trim() || !(billId > 0)) return [];
    const entries = await this.GetAttachList(billId, namespace);
    if (!entries) return null;
    const files = new Map<number, AttachFile>();
    for (const entry of entries) {
      if (entry.Id && entry.IsDirectory != null && !entry.IsDirectory && entry.FileName) files.set(entry.Id, entry);
    }
    return [...files]
      .sort(([one], [other]) => one - other)
      .map(([id, { FileName, ClientSourceBillId }]) => ({
        id,
        Key: String(id),
        fileName: FileName,
        clientSourceBillId: ClientSourceBillId,
        BizType: 'kvrp',
      }));
  }

  /** The entries of the root, of its folders when there are any, and those of the oldest pages. */
  private async GetAttachList(BillId: number, Namespace: string): Promise<AttachFile[] | null> {
    const bill = { BillId, Namespace, ReceiverType: null, Documents: [] };
    const list = async (folder = {}) => {
      const act = 'Base.ExchangeDocument.ListDocument';
      const reply = await this.ActionPost<ListReply>(act, null, { ...bill, ...folder });
      return isSuccess(reply) ? (reply.data.List ?? {}) : null;
    };
    const root = await list();
    const lists = [root];
    const folders = (root?.List ?? []).filter((entry) => entry.IsDirectory);
    if (folders.length > 0) {
      const Folders = Object.fromEntries(folders.map((folder) => [folder.FileName, folder.Id]));
      for (const AttachmentFolderType of [SendAndReceive1, SendAndCC2, Share4]) {
        lists.push(await list({ ParentId: root?.Document?.Id, AttachmentFolderType, Folders }));
      }
    }
    const oldest = await this.GetAttachmenList(BillId, Namespace);
    if (lists.includes(null) || !isSuccess(oldest)) return null;
    return [...lists.flatMap((one) => one?.List ?? []), ...(oldest.data.rows ?? [])];
  }

  private GetAttachmenList(billId: number, namespace: string): Promise<QueryReply<AttachFile>> {
    const values = { t: TYPE_CODES[namespace] ?? '', id: billId };
    return this.ActionPost('MQSell', null, {
      ShowAll: true,
      BusObjs: [
        {
          BusObjName: 'fn_MSGetAttachmentList',
          BusObjParameters: Object.keys(values).map((name) => ({ LExp: name, RExp: `@${name}` })),
        },
      ],
      Orders: [],
      Params: Object.entries(values).map(([name, value]) => ({ LExp: `@${name}`, RExp: value })),
      Props: null,
    });
  }
}
