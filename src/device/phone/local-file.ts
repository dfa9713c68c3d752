import { phone, type DirectoryNode, type FileNode, type FileSystemNode, type TransferProgress } from '../bridge';
import type { HotUpdateItem, ReadResult, ReadResultType, UploadOptions } from '../device-base';
import { INDEX_PAGE, WWW_FOLDER, applyHotUpdate } from './hot-update';
import { MIME } from './mime';
import { PhoneResponse } from './phone-response';

const TEMPORARY = 0;
const PERSISTENT = 1;

/** What a failed file operation rejects with. */
export interface FileFailure {
  /** Name of the operation. */
  type: string;
  e: { message?: string; code?: number };
}

type Callbacks<T> = (success: (value: T) => void, fail: (reason: unknown) => void) => void;

/** The phone's file system, transfers and file opener. */
export class LocalFile {
  Download(url: string, targetPath: string, onProgress?: (percent: number) => void): Promise<string> {
    return attempt<string>('Download', (resolve, reject) => {
      const transfer = new (phone().FileTransfer!)();
      if (onProgress) transfer.onprogress = (event) => onProgress(toPercent(event));
      transfer.download(
        url,
        targetPath,
        (entry) => {
          const localUrl = entry?.isFile && entry.toURL();
          if (localUrl) resolve(localUrl);
          else reject({ message: 'download file data error' });
        },
        reject,
      );
    });
  }

  async ReadFile(entry: FileNode | null, resultType: ReadResultType = 'buffer'): Promise<ReadResult | undefined> {
    if (!entry) return undefined;
    const file = await attempt<File>('ReadFile', (resolve, reject) => entry.file(resolve, reject));
    if (resultType === 'blob') return { type: resultType, file, size: 0 };

    return attempt<ReadResult>('ReadFile', (resolve, reject) => {
      const reader = new FileReader();
      reader.onload = () => resolve({ type: resultType, file: reader.result, size: file.size });
      reader.onerror = () => reject({ message: String(reader.error?.message ?? reader.error) });
      if (resultType === 'base64') reader.readAsDataURL(file);
      else if (resultType === 'binary') reader.readAsBinaryString(file);
      else if (resultType === 'text') reader.readAsText(file);
      else reader.readAsArrayBuffer(file);
    });
  }

  async WriteFile(entry: FileNode | null, data: Blob | string | null, append = false): Promise<FileNode | undefined> {
    if (!entry || !data) return undefined;
    return attempt<FileNode>('WriteFile', (resolve, reject) =>
      entry.createWriter((writer) => {
        writer.onwriteend = () => resolve(entry);
        writer.onerror = (error) => reject({ message: String(error) });
        if (append) {
          try {
            writer.seek(writer.length);
          } catch {
            reject({ message: "file doesn't exist" });
            return;
          }
        }
        writer.write(data);
      }, reject),
    );
  }

  fileUpload(
    fileName: string,
    fileAddress: string,
    serverUrl: string,
    options?: UploadOptions | null,
    success: (result: unknown) => void = () => {},
    fail: (error: unknown) => void = () => {},
    progress?: (percent: number) => void,
  ): void {
    const { FileTransfer } = phone();
    if (!FileTransfer) {
      fail({ message: 'no plugins FileTransfer' });
      return;
    }
    const transfer = new FileTransfer();
    if (progress) transfer.onprogress = (event) => progress(toPercent(event));
    transfer.upload(fileAddress, encodeURI(serverUrl), success, fail, {
      fileKey: 'file',
      fileName,
      mimeType: options?.mimeType ?? '',
      params: options?.params ?? {},
    });
  }

  /** Hands a local file to another app; done as soon as it is handed over. With `open` false the user picks the app. */
  ShowFile(path: string, fileName: string, open = true): Promise<void> {
    return attempt<void>('ShowFile', (resolve, reject) => {
      const opener = phone().cordova?.plugins?.fileOpener;
      const mimeType = LocalFile.getMIME(fileName);
      if (!opener) return reject({ message: 'no plugins fileOpener' });
      if (open) opener.open(path, fileName, mimeType, false, false, ignore, ignore);
      else opener.showOpenWithDialog(path, mimeType);
      resolve();
    });
  }

  GetLocalFileEntryByPath(path: string): Promise<FileSystemNode> {
    return attempt('GetLocalFileEntryByPath', findNode(path));
  }

  async GetLocalFileEntry(
    directory: DirectoryNode | null,
    name: string,
    create = false,
    exclusive = false,
  ): Promise<FileNode | undefined> {
    if (!directory || !name) return undefined;
    return attempt<FileNode>('GetLocalFileEntry', (resolve, reject) =>
      directory.getFile(name, { create, exclusive }, resolve, reject),
    );
  }

  GetDirectory(directory: DirectoryNode, path: string, create = false): Promise<DirectoryNode> {
    return attempt('GetDirectory', (resolve, reject) => directory.getDirectory(path, { create }, resolve, reject));
  }

  GetFileSystemRoot(persistent = false): Promise<DirectoryNode> {
    return attempt<DirectoryNode>('GetFileSystemRoot', (resolve, reject) =>
      phone().requestFileSystem!(persistent ? PERSISTENT : TEMPORARY, 0, ({ root }) => resolve(root), reject),
    );
  }

  GetCacheDirectory(): Promise<FileSystemNode> {
    return attempt('GetCacheDirectory', findNode(phone().cordova?.file?.cacheDirectory ?? ''));
  }

  static getMIME(fileName: string | null | undefined): string | null {
    if (!fileName) return null;
    const suffix = fileName.slice(fileName.lastIndexOf('.')).toLowerCase();
    return MIME[suffix] ?? 'text/plain';
  }

  getWWWRootPath(rootDirectory: string): string {
    return rootDirectory + WWW_FOLDER;
  }

  getRootIndexHTMLPath(rootDirectory: string): string {
    return `${this.getWWWRootPath(rootDirectory)}/${INDEX_PAGE}`;
  }

  /** The hot update. It always resolves. */
  update(
    items: HotUpdateItem[] | null,
    onProgress: ((index: number, fileName: string) => void) | undefined,
    rootDirectory: string,
  ): Promise<PhoneResponse> {
    return applyHotUpdate(this, items ?? [], onProgress, rootDirectory);
  }

  sleep(milliseconds: number): Promise<void> {
    return new Promise((resolve) => setTimeout(resolve, milliseconds));
  }

  resolveLocalFileSystemURLByPath(path: string): Promise<PhoneResponse<DirectoryNode>> {
    return report('获取文件系统根路径', findNode(path) as Callbacks<DirectoryNode>);
  }

  async getDirectoryByDirEntry(
    directory: DirectoryNode,
    path: string,
    create: boolean,
  ): Promise<PhoneResponse<DirectoryNode>> {
    return report('获取目录', (resolve, reject) => directory.getDirectory(path, { create }, resolve, reject));
  }

  getFileByDirEntry(directory: DirectoryNode, path: string, create: boolean): Promise<PhoneResponse<FileNode>> {
    return report('获取文件', (resolve, reject) => directory.getFile(path, { create }, resolve, reject));
  }

  removeFileByDirEntry(file: FileSystemNode): Promise<PhoneResponse> {
    return report('删除文件', (resolve, reject) => file.remove(resolve, reject));
  }
}

const ignore = () => {};

const findNode =
  (path: string): Callbacks<FileSystemNode> =>
  (resolve, reject) =>
    phone().resolveLocalFileSystemURL!(path, resolve, reject);

function toPercent({ lengthComputable, loaded, total }: TransferProgress): number {
  if (!lengthComputable) return 0;
  return loaded >= total ? 100 : Math.trunc((loaded * 100) / total);
}

/** Runs a plug-in call; its failure rejects with the operation's name. */
async function attempt<T>(type: string, call: Callbacks<T>): Promise<T> {
  try {
    return await new Promise<T>(call);
  } catch (error) {
    const e = (error ?? {}) as FileFailure['e'];
    console.error(`[${type}]`, e.message ?? e.code);
    throw { type, e } satisfies FileFailure;
  }
}

/** Runs a plug-in call; both its outcomes are a `Response` of that name. */
async function report<T>(callerName: string, call: Callbacks<T>): Promise<PhoneResponse<T>> {
  const response = new PhoneResponse<T>(callerName);
  try {
    return response.set(await new Promise<T>(call));
  } catch (error) {
    throw response.exception(error);
  }
}
