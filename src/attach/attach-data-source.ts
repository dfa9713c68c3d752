import type { BillType } from '../core/enumerations';
import { type CommonBizFile, getBillFiles } from './bill-files';
import type { AttachFile, AttachListResult, UploadAccess } from './file.service';

/** The files of one bill, of whatever kind. */
export class AttachDataSource {
  private readonly files: CommonBizFile | null;

  constructor(
    readonly dataTypeValue: BillType,
    /** A received sales bill goes by its exchange bill id. */
    readonly billId: number,
  ) {
    this.files = getBillFiles(dataTypeValue);
  }

  /** None for a kind of bill that has no files. */
  async getListDataSource(): Promise<AttachListResult | null> {
    return this.files && this.files.getBillAttachList(this.billId);
  }

  /** None when the files could not be read. */
  async getListDataCount(): Promise<number | null> {
    const list = await this.getListDataSource();
    return list?.failed ? null : (list?.files.length ?? 0);
  }

  /** What has become of an upload or a deletion whose answer was lost. None when the files could not be read. */
  async hasFile(fileId: number): Promise<boolean | null> {
    const list = await this.getListDataSource();
    return list?.files.some(({ Id }) => Id === fileId) || (list?.failed ? null : false);
  }

  async getAttachUploadPathAndAccess(
    fileName: string,
    billId: number,
    parentId: number,
    source: string,
  ): Promise<UploadAccess | null> {
    return this.files && this.files.getBillAttachUploadPathAndAccess(fileName, billId, parentId, source);
  }

  /** None when nobody has answered. */
  async uploadBillAttach(path: string, fileName: string, content: Blob, token: string): Promise<boolean | null> {
    return !!this.files && this.files.uploadBillAttach(path, fileName, content, token);
  }

  get isFiledWhenStored(): boolean {
    return this.files?.isFiledWhenStored === true;
  }

  async forwardBillAttach(fileId: number, billId: number, fileName: string, source: string): Promise<boolean> {
    return !!this.files && this.files.forwardBillAttach(fileId, billId, fileName, source);
  }

  async deleteAccessory(fileId: number): Promise<boolean> {
    return !!this.files && this.files.deleteBillAttach(fileId, this.billId);
  }

  /** Where the file can be read, for some minutes. */
  async getImgPath(file: AttachFile): Promise<string | null> {
    const list = await this.files?.getBillAttachListImgPath(this.billId, { files: [file] });
    return list?.files[0]?.downLoadPath || null;
  }
}
