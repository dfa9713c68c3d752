import { randomBytes } from 'node:crypto';
import { erp, query, refuse } from '../erp/erp';

interface BillFile {
  Id: number;
  FileName: string;
  IsDirectory: boolean;
  clientSourceBillId: number | null;
}

const entry = (Id: number, FileName: string, IsDirectory = false): BillFile => ({
  Id,
  FileName,
  IsDirectory,
  clientSourceBillId: null,
});

/** Files of a bill by its folder: 0 is the root, the others are the folder types of the exchange. */
const filesOf = (billId: number): Record<number, BillFile[]> => ({
  0: [
    entry(billId * 100 + 1, '发送与接收', true),
    entry(billId * 100 + 2, '购销合同.pdf'),
    entry(billId * 100 + 3, '出库单.2026.jpg'),
  ],
  1: [entry(billId * 100 + 4, '质保书.pdf')],
});

export default erp('kvrp', {
  acts: {
    'Base.ExchangeDocument.ListDocument': ({ json }) => {
      const billId = Number(json.BillId);
      if (!(billId > 0) || !json.Namespace) refuse('单据不存在');
      const List = filesOf(billId)[json.ParentId ? Number(json.AttachmentFolderType) : 0] ?? [];
      return { List: { Document: { Id: billId * 100 }, List } };
    },
    'Base.ExchangeDocument.DownloadToken': ({ json }) => {
      if (!json.IdList?.length) refuse('没有指定文件');
      const Token = {
        Token: randomBytes(16).toString('hex'),
        Sign: randomBytes(8).toString('hex'),
        TimeStamp: Date.now(),
      };
      return { Token };
    },
    MQSell: query,
  },
  views: {
    fn_MSGetAttachmentList:
      () =>
      ({ id }) => [
        { Id: Number(id) * 100 + 50, FileName: '签收单.jpg', IsDirectory: false, cd: '2026-03-02 10:20:00' },
      ],
  },
});
