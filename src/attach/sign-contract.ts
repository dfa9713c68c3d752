/*
 * Brings together the contracts of one bill from two places: those sent to sign, loaded from the
 * e-sign service, and attached files, picked from the signal that the owner hands in. The kind of
 * bill chooses a `ContractSource`, which holds the user's right, the list call and the kind under
 * which files are read. A kind without a source has neither contracts nor receipts. Contracts of
 * both sorts are opened by `onOpenSignContract`.
 */
import { computed, type Signal } from '@angular/core';
import { UserService } from '../account/user.service';
import { type BillTable, BillType } from '../core/enumerations';
import { FileOpener } from '../framework/file-opener';
import { ProgressBar } from '../framework/progress-bar';
import { RecordLoader } from '../framework/record-loader';
import { ui } from '../framework/ui/ui';
import { getBillFiles } from './bill-files';
import { type ESignContract, ESignService } from './e-sign.service';
import type { AttachFile } from './file.service';

/** A contract that the ERP has sent to sign. Its name tells how far the signing has come. */
export interface SignedContract extends ESignContract {
  type: 'sign';
  FileName: string;
}

/** A contract that somebody has attached to the bill. */
export interface ContractFile extends AttachFile {
  type: 'file';
}

/**
 * The `type` field tells the two apart: the path of an attached file has to be asked for, while
 * that of a sent contract is made from its `DocumentDownloadPath`.
 */
export type Contract = SignedContract | ContractFile;

interface ContractSource {
  /**
   * A function, so that the right is asked for at each load and not once when the module is read.
   */
  getIsAllowed: () => boolean;
  getList: (billId: number) => Promise<ESignContract[] | null>;
  /** Under which kind of bill its files can be read. */
  files: BillType;
}

const user = UserService.Instance;
const service = ESignService.Instance;

/**
 * Serves two kinds of bills. The files of a `SendPurchaseBill` are therefore read under
 * `PurchaseBill`.
 */
const OF_PURCHASE: ContractSource = {
  getIsAllowed: () => user.getUserAccessPurchaseESignatureList(),
  getList: (billId) => service.getPurchaseSignList(billId),
  files: BillType.PurchaseBill,
};
const OF_SALE: ContractSource = {
  getIsAllowed: () => user.getUserAccessSellBillESignatureList(),
  getList: (billId) => service.getSalesBillSignList(billId),
  files: BillType.SalesBill,
};

/** The kinds of bills that have contracts. */
const SOURCES: BillTable<'contracts', ContractSource> = {
  [BillType.PurchaseBill]: OF_PURCHASE,
  [BillType.SendPurchaseBill]: OF_PURCHASE,
  [BillType.ReceivePurchaseBill]: {
    getIsAllowed: () => user.getUserAccessExchangePurchaseESignatureList(),
    getList: (billId) => service.getReceivePurchaseSignList(billId),
    files: BillType.ReceivePurchaseBill,
  },
  [BillType.SalesBill]: OF_SALE,
  [BillType.SendSalesBill]: OF_SALE,
  [BillType.ReceiveSalesBill]: {
    getIsAllowed: () => user.getUserAccessExchangeSellBillESignatureList(),
    getList: (billId) => service.getReceiveSalesBillSignList(billId),
    files: BillType.ReceiveSalesBill,
  },
};

/**
 * Compared with `Source` by strict equality, so it has to stay a text.
 */
const CONTRACT = '8';
const SIGNED_RECEIPT = '1';

/** The contracts and signed receipts of one bill, as far as the user may see them. */
export class SignContract {
  readonly eSignContracts = new RecordLoader(() => this.loadESignContracts());
  /**
   * Each file is copied before it gets its `type`, which leaves the objects in the shared signal
   * unchanged.
   */
  readonly fileContracts = computed(() =>
    this.filesOf(CONTRACT).map((file): ContractFile => ({ ...file, type: 'file' })),
  );
  readonly receipts = computed(() => this.filesOf(SIGNED_RECEIPT));
  private readonly source: ContractSource | undefined;

  constructor(
    private readonly type: BillType,
    private readonly getBillId: () => number,
    /** All files of the bill. */
    private readonly files: Signal<AttachFile[] | null>,
  ) {
    this.source = SOURCES[type];
  }

  /**
   * Gives an empty list in three cases: a kind of bill without contracts, a user without the
   * right, and files that aren't there yet.
   */
  private filesOf(source: string): AttachFile[] {
    const isAllowed = this.source && user.getUserAccessBaseExchangeDocumentList();
    return isAllowed ? (this.files() ?? []).filter((file) => file.Source === source) : [];
  }

  private async loadESignContracts(): Promise<SignedContract[] | null> {
    // A missing right gives an empty list without a request, so that it doesn't look like a failed
    // load.
    if (!this.source?.getIsAllowed()) return [];
    const contracts = await this.source.getList(this.getBillId());
    // Null from the service is handed on, which keeps a failed request apart from a bill without
    // contracts.
    return contracts && contracts.map((one) => ({ ...one, type: 'sign', FileName: nameOf(one) }));
  }

  /** Where a file of the bill can be read, for some minutes. */
  async getFilePath(file: AttachFile): Promise<string | null> {
    // A kind that isn't in the table reads its files under its own type.
    const files = getBillFiles(this.source?.files ?? this.type);
    const list = await files?.getBillAttachListImgPath(this.getBillId(), { files: [file] });
    return list?.files[0]?.downLoadPath || null;
  }

  async onOpenSignContract(contract: Contract): Promise<void> {
    let isWanted = true;
    const progress = ProgressBar.show({ title: '开始下载合同', onCancel: () => (isWanted = false) });
    progress.process(5, '开始获取下载地址');
    const path =
      contract.type === 'file'
        ? await this.getFilePath(contract)
        : service.getESignFileFullPath(contract.DocumentDownloadPath);
    // The user may have cancelled while the path was being fetched; then neither a download nor an
    // alert follows.
    if (!isWanted) return;
    if (!path) {
      progress.hide();
      ui.alert('获取合同下载地址失败');
      return;
    }
    progress.process(10, '正在下载合同');
    FileOpener.openFile(
      path,
      contract.FileName,
      { ifExistsThenDel: true, openWithDefault: false, isEnableMSOfficeViewer: true },
      (percent) => {
        // The bar already stands at 10, so smaller values are passed over, or it would jump back:
        // 7 changes nothing, 11 moves it, 100 closes it.
        if (percent >= 100) progress.hide();
        else if (percent > 10) progress.process(percent);
      },
      (_code, detail) => {
        progress.hide();
        ui.alert(FileOpener.getFailureText(detail, '下载合同发生未知错误'));
      },
    );
  }
}

/**
 * The ending is taken from the download path, with ".pdf" when there is none: code "A1", state "S"
 * and path "x/y.docx" give "A1-S.docx", and without a path "A1-S.pdf".
 */
const nameOf = ({ ContractCode, SignStateName, DocumentDownloadPath }: ESignContract): string =>
  `${ContractCode}-${SignStateName}${/\.[^.]*$/.exec(DocumentDownloadPath ?? '')?.[0] ?? '.pdf'}`;
