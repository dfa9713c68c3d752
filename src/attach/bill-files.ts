/*
 * Holds, for each kind of bill with files, how these are listed, uploaded, filed and deleted.
 * `getBillFiles` picks the one shared object of a kind from the table; that object adds its
 * application, namespace and act names to the requests and leaves the sending to `FileService`. A
 * new file takes three steps in order: get a path and token, upload the content with them, then
 * file it under the bill. Sales bills that were sent or received differ from the rest by subclass.
 */
import { AppHostKey, AttachmentFolderType, type BillTable, BillType, ReceiverType } from '../core/enumerations';
import type { EnumListItem } from '../core/query-envelope';
import { type AttachListResult, FileService, type UploadAccess } from './file.service';

const { Share4, SendAndReceive1, SendAndCC2 } = AttachmentFolderType;

/** The files of one kind of bill. */
export class CommonBizFile {
  /** A new file belongs to the bill as soon as it is stored; otherwise the bill has to be told of it. */
  readonly isFiledWhenStored: boolean = false;
  protected readonly service = FileService.Instance;

  constructor(
    readonly appCategory: AppHostKey,
    readonly nameSpace: string,
    readonly receiverType = ReceiverType.None,
    /** With whom a new file is shared. */
    readonly shareValue?: number,
  ) {}

  /**
   * Read through `this` in the shared methods, so a subclass that overrides it moves them to its
   * own acts.
   */
  protected get acts() {
    return {
      list: 'Base.ExchangeDocument.ListDocument',
      upload: 'Base.ExchangeDocument.UploadToken',
      download: 'Base.ExchangeDocument.DownloadToken',
      delete: 'Base.ExchangeDocument.DelDocument',
    };
  }

  getBillFileType(): Promise<EnumListItem[] | null> {
    return this.service.getFileUploadType(this.appCategory);
  }

  getBillAttachList(billId: number): Promise<AttachListResult> {
    const request = { billId, namespace: this.nameSpace, documents: [], receiverType: this.receiverType };
    return this.service.getAttachList(this.appCategory, this.acts.list, this.acts.upload, request, null, false);
  }

  /**
   * The fields before the spread are defaults that a full list result replaces; `billId` comes
   * after it, so the argument wins over an id in the list.
   */
  getBillAttachListImgPath(billId: number, list: Pick<AttachListResult, 'files'>): Promise<AttachListResult> {
    return this.service.setTrueDownLoadPathToListData(
      this.appCategory,
      this.nameSpace,
      this.acts.download,
      { exchangeBillId: 0, failed: false, ...list, billId },
      this.receiverType,
    );
  }

  /**
   * Null unless both a path and a token came back, so a caller with a result can go straight to
   * `uploadBillAttach`.
   */
  async getBillAttachUploadPathAndAccess(
    fileName: string,
    billId: number,
    parentId: number,
    source: string,
    gis = '',
  ): Promise<UploadAccess | null> {
    // `uploadExtras` is spread last, so a subclass can replace the fields above it as well as add
    // new ones.
    const request = {
      billId,
      parentId,
      gis,
      namespace: this.nameSpace,
      documents: [{ fileName, source }],
      attachmentFolderType: Share4,
      receiverType: this.receiverType,
      ...this.uploadExtras,
    };
    const [access] = await this.service.getUploadPathAndAccess(this.appCategory, this.acts.upload, request);
    return access?.Path && access.Token ? access : null;
  }

  protected get uploadExtras(): object {
    return {};
  }

  uploadBillAttach(path: string, fileName: string, content: Blob, token: string): Promise<boolean | null> {
    return this.service.uploadFileByToken(path, fileName, content, token);
  }

  /**
   * To be called once the upload has succeeded. Kinds filed when stored get true without a
   * request; for the others only status 0 counts.
   */
  async forwardBillAttach(fileId: number, billId: number, fileName: string, source: string): Promise<boolean> {
    if (this.isFiledWhenStored) return true;
    const reply = await this.service.forwardFile(this.appCategory, {
      billId,
      fileId,
      isShare: this.shareValue,
      namespace: this.nameSpace,
      documents: [{ fileName, source }],
      attachmentFolderType: Share4,
      receiverType: this.receiverType,
    });
    return reply.status === 0;
  }

  async deleteBillAttach(fileId: number, billId: number): Promise<boolean> {
    const bill = { billId, namespace: this.nameSpace };
    return (await this.service.deleteFile(this.appCategory, this.acts.delete, fileId, bill)).status === 0;
  }
}

/** What has been sent to a customer lies in folders, and is filed as soon as it is uploaded. */
class SentSalesBillFile extends CommonBizFile {
  override readonly isFiledWhenStored = true;

  protected override get acts() {
    return {
      list: 'Sell.ExchangeDocument.ListDocument',
      upload: 'Sell.ExchangeDocument.UploadToken',
      download: 'Sell.ExchangeDocument.DownloadToken',
      delete: 'Sell.ExchangeDocument.DelDocument',
    };
  }

  /**
   * The service looks for the root folder first, has it made through the upload act if there is
   * none, and then lists these folders in this order.
   */
  override getBillAttachList(billId: number): Promise<AttachListResult> {
    const folders = [Share4, SendAndReceive1, SendAndCC2];
    const request = { billId, namespace: this.nameSpace };
    return this.service.getAttachList(this.appCategory, this.acts.list, this.acts.upload, request, folders);
  }

  protected override get uploadExtras() {
    return { exchangeBillId: 0, namespace: '' };
  }

  /**
   * Sends the bill id without the namespace that other kinds add.
   */
  override async deleteBillAttach(fileId: number, billId: number): Promise<boolean> {
    return (await this.service.deleteFile(this.appCategory, this.acts.delete, fileId, { billId })).status === 0;
  }
}

/**
 * Listing, upload and download stay with the inherited `Base` acts; only deletion goes to a `Sell`
 * act.
 */
class ReceivedSalesBillFile extends CommonBizFile {
  override readonly isFiledWhenStored = true;

  /**
   * The caller passes its id in the same place as for other kinds, but here it goes out as the
   * exchange bill id.
   */
  override async deleteBillAttach(fileId: number, exchangeBillId: number): Promise<boolean> {
    const act = 'Sell.ExchangeDocument.DelDocument';
    return (await this.service.deleteFile(this.appCategory, act, fileId, { exchangeBillId })).status === 0;
  }
}

const { KVRP, FVNT } = AppHostKey;
const { Receive0 } = ReceiverType;
/** Logistics orders show new files to the shipper and the carrier. */
const BOTH_SIDES = 2;

/** The kinds of bills that have files. */
const BILL_FILES: BillTable<'files', CommonBizFile> = {
  [BillType.SalesBill]: new CommonBizFile(KVRP, 'Steel.SellBill'),
  [BillType.SendSalesBill]: new SentSalesBillFile(KVRP, 'Steel.SellBill'),
  [BillType.ReceiveSalesBill]: new ReceivedSalesBillFile(KVRP, 'Steel.SellBill', Receive0),
  [BillType.SendPurchaseBill]: new CommonBizFile(KVRP, 'Steel.PurchaseBill'),
  [BillType.ReceivePurchaseBill]: new CommonBizFile(KVRP, 'Steel.PurchaseBill', Receive0),
  [BillType.LogisticsOrderBill]: new CommonBizFile(KVRP, 'Steel.LogisticsOrder', ReceiverType.None, BOTH_SIDES),
  [BillType.PurchaseBill]: new CommonBizFile(KVRP, 'Steel.PurchaseBill'),
  [BillType.FVNTFleetOrder]: new CommonBizFile(FVNT, 'Steel.LogisticsOrder', Receive0),
  [BillType.SalesBillOrder]: new CommonBizFile(KVRP, 'Steel.SellBillOrder'),
  [BillType.SellClearing]: new CommonBizFile(KVRP, 'Steel.SellClearing'),
  [BillType.SitePlan]: new CommonBizFile(KVRP, 'Steel.SitePlanBill'),
  [BillType.PurchasePlanQBLM]: new CommonBizFile(KVRP, 'Steel.PurchasePlanQBLM'),
};

/**
 * Null for a kind without files. The objects are shared by all callers, so nothing about a single
 * bill may be kept in them.
 */
export const getBillFiles = (type: BillType): CommonBizFile | null => BILL_FILES[type] ?? null;
