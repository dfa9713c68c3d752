/*
 * Asks the host named in a link for the attachments of one bill and turns the reply into a list of
 * files. The host has to pass `isOnServiceDomain` before `query` is called. The list arrives as
 * JSON text inside the first row of the reply. Callers must keep null, a failed read, apart from
 * an empty list.
 */
import { ApiBase } from '../core/api-base';
import { isSuccess } from '../core/response';
import { SystemConfig } from '../core/system-config';
import { isOnServiceDomain } from './service-domain';

export interface FreightFile {
  FileName?: string;
  DocumentId: number;
  billSystem: string;
  fileName: string;
}

/** The files of a bill of the freight service, which is asked on the host that a link names. */
export class VlxAttachService extends ApiBase {
  static readonly Instance = new VlxAttachService();

  /** Null when they could not be read. A foreign host is never asked and has none. */
  async getAttachListVLX(
    link: string,
    billSystem: string,
    billId: string,
    namespace: string,
  ): Promise<FreightFile[] | null> {
    const [scheme, , host] = link.split('/');
    if (!host) return null;
    // Lower case matters for the replacement of `.vlx.` below, which is case-sensitive.
    let address = `${scheme}//${host.toLowerCase()}`;
    if (!isOnServiceDomain(address)) return [];
    if (SystemConfig.isUseHttps && address.startsWith('http:')) {
      // The label before `vlx` merges with it, so a host `a.vlx.b` becomes `a-vlx.b`.
      address = address.replace('.vlx.', '-vlx.').replace('http:', 'https:');
    }
    const reply = await this.query<{ Content?: string }>(
      'Base.Attach.Query',
      {
        QueryReadonly: false,
        ExportReadonly: true,
        IncorrectObjectRetry: false,
        BusObjs: [{ BusObjName: 'biz.VBillAttach' }],
        Wheres: {
          SubSqlWhere: [
            { LExp: 'Namespace', RExp: namespace, ItemType: 0 },
            { LExp: 'BillId', RExp: billId, ItemType: 0 },
          ],
        },
        Props: [],
        ExcludeCount: false,
      },
      { address },
    );
    if (!isSuccess(reply)) return null;
    const content = reply.data.rows[0]?.Content;
    // A successful reply without a row or content means no files, not a failure.
    if (!content) return [];
    try {
      const files = JSON.parse(content) as FreightFile[];
      return files.map((file) => ({ ...file, billSystem, fileName: file.FileName || '未定义文件名' }));
    } catch (error) {
      console.error('The list of freight files can not be read.', error);
      return null;
    }
  }
}
