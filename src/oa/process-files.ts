import { type BillOwner, type DocFile, DocFileService } from '../attach/doc-file.service';
import { ports } from '../core/ports';
import { isSuccess } from '../core/response';
import { WechatShell } from '../device/wechat-shell';
import { FileOpener, type FileOpenOptions } from '../framework/file-opener';
import { type Progress, ProgressBar } from '../framework/progress-bar';
import { LoadFailure } from '../framework/record-loader';
import { ui } from '../framework/ui/ui';
import type { InAppBrowser } from '../device/device-base';
import type { FilesLink } from './description';
import type { OAProcessDetail } from './process.types';
import { isOnServiceDomain } from './service-domain';
import { VlxAttachService } from './vlx-attach.service';
import { WorkflowService } from './workflow.service';

/** A file that stands with a process, wherever it is kept. */
export interface ProcessFile {
  name: string;
  /** Where it can be read; empty when nobody says. */
  getPath: () => Promise<string | null | undefined>;
  /** The comment that carries it, when the user may delete it. */
  deletableWith?: number | null;
  /** False for an entry without a document behind it. */
  hasDocument?: boolean;
}

const library = DocFileService.Instance;
const HOSTS = ['kvrp', 'doc', 'kvrp3', 'vlx'];
const UNREAD = '附件未能加载';

/** The query of a link. Its names are written in any case. */
export function readParameters(address: string): Partial<Record<string, string>> {
  const query = new URLSearchParams(address.slice(address.indexOf('?') + 1));
  return Object.fromEntries([...query].map(([name, value]) => [name.toLowerCase(), value]));
}

/** Reads the files that stand behind a link. A list that could not be read ends the load. */
export type LinkedFiles = () => Promise<ProcessFile[]>;

/**
 * The files that a link in a description leads to: of a bill, by whichever service keeps it, or of a form. Null for a
 * link that names none, or whose files nobody here can be asked for.
 */
export function findLinkedFiles(
  { address, device }: FilesLink,
  process: Pick<OAProcessDetail['basicinfo'], 'TenantCode' | 'TenantDocOrderCode'>,
): LinkedFiles | null {
  if (!URL.canParse(address)) return null;
  const { billid: billId, namespace = '', data, id } = readParameters(address);
  const host = HOSTS.find((one) => address.includes(`.${one}.`));
  if (!host) return null;
  const owner = findOwner(address, host, process);
  if (billId && namespace) {
    const isKept = owner && (host === 'kvrp' || host === 'doc');
    return isKept ? () => readBillFiles(host, Number(billId), namespace, owner) : null;
  }
  if (host === 'kvrp3' && data) return owner && (() => readKvrp3Files(data, owner));
  if (namespace === 'Doc.FormInstance') {
    return device === 'mobile' ? () => readFormFiles(new URL(address), id ?? '') : null;
  }
  return host === 'vlx' && id && namespace ? () => readFreightFiles(address, host, id, namespace) : null;
}

/**
 * The company that the process belongs to, for elsewhere the same number is another bill. Its instance of a service is
 * the first name of the link's host.
 */
function findOwner(
  address: string,
  host: string,
  { TenantCode, TenantDocOrderCode }: Parameters<typeof findLinkedFiles>[1],
): BillOwner | null {
  const isOwn = !TenantCode || TenantCode.toLowerCase() === library.LoginUserCompanyCode?.toLowerCase();
  if (isOwn) return {};
  if (!isOnServiceDomain(address)) return null;
  const [linked] = new URL(address).hostname.split('.');
  return { companyCode: TenantCode, orderCode: (host === 'doc' && TenantDocOrderCode) || linked };
}

async function readFreightFiles(address: string, host: string, id: string, namespace: string): Promise<ProcessFile[]> {
  const files = needList(await VlxAttachService.Instance.getAttachListVLX(address, host, id, namespace));
  return files.map(({ fileName, DocumentId }) => ({
    name: fileName,
    getPath: async () => (await library.getDownloadPath(DocumentId, WorkflowService.Instance.LoginUserID))?.Path,
  }));
}

export async function readBillFiles(
  host: string,
  billId: number,
  namespace: string,
  owner: BillOwner = {},
): Promise<ProcessFile[]> {
  const files = needList(await library.getFilesByBillIdAndNamespace(host, billId, namespace, owner));
  return files.map((file: DocFile) => ({
    name: file.fileName,
    getPath: async () =>
      (await library.getTrueBizDownLoadPath(host, { [file.Key]: file }, billId, namespace, owner))?.Path,
  }));
}

interface BillsOfLink {
  Namespace?: string;
  Ids?: number[];
  IsExchangeBill?: boolean;
}

async function readKvrp3Files(data: string, owner: BillOwner): Promise<ProcessFile[]> {
  const { Namespace, Ids, IsExchangeBill = false } = readBills(data);
  if (!Namespace || !Array.isArray(Ids)) return [];
  const namespace = Namespace.startsWith('Steel.') ? Namespace : `Steel.${Namespace}`;
  const bills = Ids.map((Id) => ({ Id, Namespace: namespace, IsExchangeBill }));
  const files = needList(await library.getAttachListKvrp3(bills, owner));
  return files.map((file) => ({
    name: file.fileName,
    getPath: async () => (await library.getTrueBizDownLoadPath('kvrp3', file, file.BillId, namespace, owner))?.Path,
  }));
}

function readBills(data: string): BillsOfLink {
  try {
    return (JSON.parse(data) as BillsOfLink | null) ?? {};
  } catch {
    return {};
  }
}

async function readFormFiles({ protocol, host }: URL, formId: string): Promise<ProcessFile[]> {
  const reply = await WorkflowService.Instance.getFormAttachmentData(`${protocol}//${host}`, formId);
  if (reply && !isSuccess(reply)) throw new LoadFailure(UNREAD);
  return (reply?.data.rows ?? []).map((row) => toLibraryFile(row.FileName, row.StorageId));
}

export const toLibraryFile = (name: string, documentId: number | null): ProcessFile => ({
  name,
  hasDocument: Boolean(documentId),
  getPath: () => WorkflowService.Instance.getOAFileDownloadPath(documentId!),
});

function needList<T>(list: T[] | null): T[] {
  if (!list) throw new LoadFailure(UNREAD);
  return list;
}

// ---- opening --------------------------------------------------------------------------------------------------------

export async function openProcessFile({ name, getPath, hasDocument = true }: ProcessFile): Promise<void> {
  const shell = WechatShell.Instance;
  if (shell.getIsInWeCom() && !shell.getIsCanUsePlugin()) return ui.toast('无权使用此功能，请联系管理人员');
  if (!hasDocument) return ui.alert('该文件未设置下载地址');
  let isWanted = true;
  const onCancel = () => (isWanted = false);
  const progress = ProgressBar.show({ percent: 0, title: '开始获取下载文件授权', onCancel });
  const path = await getPath();
  if (!isWanted) return;
  if (!path) {
    progress.hide();
    return ui.alert('该文件未设置下载地址，或暂时无法获取，请稍候再试');
  }
  progress.process(10, '开始下载文件');
  showFile(progress, path, name, { ifExistsThenDel: true, openWithDefault: true, isEnableMSOfficeViewer: true });
}

function showFile(
  progress: Progress,
  path: string,
  name: string,
  options: FileOpenOptions,
  browser?: InAppBrowser | null,
): void {
  FileOpener.openFile(
    path,
    encodeURIComponent(name),
    options,
    (percent) => {
      if (percent >= 100) progress.hide();
      else if (percent > 10) progress.process(percent, browser ? '正在打开文件' : undefined);
    },
    (_code, detail) => {
      progress.hide();
      ui.alert(FileOpener.getFailureText(detail, '下载文件发生未知错误'));
    },
    browser,
  );
}

/** Opens a page of the platform signed in. With `isFormPage` the page may hand over a file, which opens as well. */
export function openSignedIn(address: string, isFormPage: boolean): void {
  const browser = ports
    .device()
    ?.openInNewBrowser(address, '_blank', null, { isClearCache: true }, ({ data: message }) => {
      const file = message?.data as { url?: string; fileName?: string } | null;
      if (!isFormPage || message?.method !== 'openfile' || !file?.url || !/^https?:\/\//i.test(file.url)) return;
      const progress = ProgressBar.show({ percent: 0, title: '正在下载文件' });
      const name = file.fileName?.split(/[/\\]/).at(-1) || '附件';
      const options = { ifExistsThenDel: true, openWithDefault: false, isEnableMSOfficeViewer: false };
      showFile(progress, file.url, name, options, browser);
    });
}
