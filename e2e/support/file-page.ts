import { getBillFiles } from '../../src/attach/bill-files';
import { CarTraceService } from '../../src/attach/car-trace.service';
import { DocFileService } from '../../src/attach/doc-file.service';
import type { BillType } from '../../src/core/enumerations';
import { type LoginPort, ports } from '../../src/core/ports';
import { RemoteContext } from '../../src/core/remote-context';
import './request-page';

/** Reads what an address holds, as a picture on a page does: without the phone's login. */
const read = async (address?: string | null) =>
  address && (await (await fetch(address, { credentials: 'omit' })).text());

/** The files of bills without the screens: what a page of the tests runs in place of the application. */
const files = {
  library: DocFileService.Instance,
  read,

  async login(): Promise<void> {
    await window.client.login('linhe', 'qinghe123');
    const codes = ['Kvrp', 'Kvrp3', 'Doc', 'Fvnt'];
    RemoteContext.Instance.setOrderAppInfo(codes.map((AppCode) => ({ AppCode, OrderCode: 'qhgm' })));
    // The older pages ask the login itself for its company.
    const login: Partial<LoginPort> = { CurrentCompanyCode: 'qhgm', getLoginInfo: () => null, followOtherTabs() {} };
    ports.login = login as LoginPort;
  },

  /** Puts a text under a bill, by the same steps as the attachment screen. */
  async put(type: BillType, billId: number, text: string): Promise<boolean> {
    const bill = getBillFiles(type)!;
    const name = `${text}.txt`;
    const { parentId = 0 } = await bill.getBillAttachList(billId);
    const access = await bill.getBillAttachUploadPathAndAccess(name, billId, parentId, '9');
    if (!access) return false;
    const isStored = await bill.uploadBillAttach(access.Path, name, new Blob([text]), access.Token);
    return isStored === true && bill.forwardBillAttach(access.FileId, billId, name, '9');
  },

  /** What the bill's newest file holds. */
  async newest(type: BillType, billId: number): Promise<string | null | undefined> {
    const bill = getBillFiles(type)!;
    const { files: all } = await bill.getBillAttachList(billId);
    const [file] = all.sort((one, other) => other.Id - one.Id);
    const found = file && (await bill.getBillAttachListImgPath(billId, { files: [file] }));
    return read(found?.files[0].downLoadPath);
  },

  async deleteNewest(type: BillType, billId: number): Promise<boolean> {
    const bill = getBillFiles(type)!;
    const { files: all } = await bill.getBillAttachList(billId);
    return bill.deleteBillAttach(Math.max(...all.map(({ Id }) => Id)), billId);
  },

  async countLorries(type: BillType, billId: number): Promise<number | undefined> {
    return (await CarTraceService.Instance.getCarTraceList(type, billId, billId))?.length;
  },
};

declare global {
  interface Window {
    files: typeof files;
  }
}

window.files = files;
