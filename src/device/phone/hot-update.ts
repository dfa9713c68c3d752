import type { DirectoryNode, FileNode } from '../bridge';
import type { HotUpdateItem } from '../device-base';
import type { LocalFile } from './local-file';
import { PhoneResponse } from './phone-response';

export const INDEX_PAGE = 'index.html';
export const WWW_FOLDER = 'caiyitong/www';
/** Downloads wait here, so that an update that breaks off leaves the files in use alone. */
const WAITING_FOLDER = 'caiyitong/update';
/** ms after each file; the web view needs longer to settle after a script. */
const PAUSE_AFTER_SCRIPT = 2000;
const PAUSE_AFTER_FILE = 10;

/**
 * Brings the web files under `rootDirectory` up to date: first every download, the start page last, then the change of
 * files, and the removals at the very end.
 */
export async function applyHotUpdate(
  files: LocalFile,
  items: HotUpdateItem[],
  onProgress: ((index: number, fileName: string) => void) | undefined,
  rootDirectory: string,
): Promise<PhoneResponse> {
  const response = new PhoneResponse('更新版本');
  if (items.length === 0) return response.set({});
  const unsafe = items.find((item) => !staysInside(item));
  if (unsafe) return failedFile(response, unsafe);

  const { downloads, removals } = sortItems(items);
  try {
    const base = await openRoot(files, rootDirectory);
    if (!base) return response.error('更新版本异常，无法获得根路径');
    const waiting = await makeDirectory(files, base, WAITING_FOLDER);
    console.log(`【更新】共${items.length}需要下载`);

    const fetched: { item: HotUpdateItem; file: FileNode }[] = [];
    for (const [index, item] of downloads.entries()) {
      onProgress?.(index, item.name);
      if (!item.name || !item.loadpath || item.localpath == null) continue;
      try {
        fetched.push({ item, file: await fetchFile(files, waiting, item, index) });
      } catch (error) {
        console.error('下载文件发生异常', error);
        return failedFile(response, item);
      }
      await files.sleep(pathOf(item).includes('.js') ? PAUSE_AFTER_SCRIPT : PAUSE_AFTER_FILE);
    }

    const root = await makeDirectory(files, base, WWW_FOLDER);
    for (const { item, file } of fetched) {
      const directory = await makeDirectory(files, root, item.localpath);
      await new Promise((resolve, reject) => file.moveTo(directory, item.name, resolve, reject));
    }
    for (const [index, item] of removals.entries()) {
      onProgress?.(downloads.length + index, item.name);
      if (item.name) await removeFile(files, root, item);
    }
    return response.set('更新成功');
  } catch (error) {
    console.error('更新版本发生未知错误', error);
    return response.error('更新版本发生未知错误');
  }
}

const levelsOf = (path: string) => path.split('/').filter((level) => level && level !== '.');

/** Never with a slash in front, which would lead to the root of the phone's files. */
const pathOf = ({ localpath, name }: HotUpdateItem) => [...levelsOf(localpath ?? ''), name].join('/');

const failedFile = (response: PhoneResponse, { localpath, name }: HotUpdateItem) =>
  response.error(`下载文件发生未知错误${localpath}/${name}`);

/** The list comes from outside: none of its files may lie beside the hot-update root. */
function staysInside({ localpath, name }: HotUpdateItem): boolean {
  try {
    const folder = decodeURIComponent(localpath ?? '');
    const file = decodeURIComponent(name ?? '');
    return !folder.includes('\\') && !folder.split('/').includes('..') && !/[\\/]/.test(file) && file !== '..';
  } catch {
    return false;
  }
}

function sortItems(items: HotUpdateItem[]) {
  const downloads = items.filter((item) => item.isremove !== true);
  const startPage = downloads.map((item) => item.name).lastIndexOf(INDEX_PAGE);
  if (startPage >= 0) downloads.push(...downloads.splice(startPage, 1));
  const kept = new Set(downloads.map(pathOf));
  return { downloads, removals: items.filter((item) => item.isremove === true && !kept.has(pathOf(item))) };
}

async function openRoot(files: LocalFile, rootDirectory: string): Promise<DirectoryNode | null> {
  try {
    return (await files.resolveLocalFileSystemURLByPath(rootDirectory)).data;
  } catch {
    return null;
  }
}

async function makeDirectory(files: LocalFile, base: DirectoryNode, path: string): Promise<DirectoryNode> {
  let directory = base;
  for (const level of levelsOf(path)) {
    directory = (await files.getDirectoryByDirEntry(directory, level, true)).data!;
  }
  return directory;
}

async function fetchFile(
  files: LocalFile,
  waiting: DirectoryNode,
  item: HotUpdateItem,
  index: number,
): Promise<FileNode> {
  console.log(`下载文件开始=${pathOf(item)}`);
  const file = (await files.getFileByDirEntry(waiting, `${index}.part`, true)).data!;
  await files.Download(item.loadpath, file.toURL());
  if (item.sha256 && (await sha256(files, file)) !== item.sha256.toLowerCase()) throw new Error('sha256');
  console.log(`下载文件成功=${pathOf(item)}`);
  return file;
}

async function sha256(files: LocalFile, file: FileNode): Promise<string> {
  const content = await files.ReadFile(file);
  const digest = await crypto.subtle.digest('SHA-256', content?.file as ArrayBuffer);
  return Array.from(new Uint8Array(digest), (byte) => byte.toString(16).padStart(2, '0')).join('');
}

/** A file that is not there or cannot go does not stop the update. */
async function removeFile(files: LocalFile, root: DirectoryNode, item: HotUpdateItem): Promise<void> {
  console.log(`删除文件=${pathOf(item)}`);
  try {
    await files.removeFileByDirEntry((await files.getFileByDirEntry(root, pathOf(item), false)).data!);
    console.log('删除文件成功');
  } catch (error) {
    console.error('删除文件异常', error);
  }
}
