import type {
  DirectoryNode,
  FileNode,
  FileSystemNode,
  FileTransfer,
  FileWriter,
  TransferProgress,
} from '../../src/device/bridge';

/** Where the phone's files lie. A path that ends with "/" is a directory. */
export interface FileStore {
  read(path: string): Promise<Blob | null>;
  write(path: string, content: Blob): Promise<void>;
  remove(path: string): Promise<void>;
}

const NOT_FOUND = { code: 1, message: 'NOT_FOUND_ERR' };
const NOT_REACHED = { code: 3, message: 'CONNECTION_ERR' };

/** The phone's file system with the same rules: nothing is created inside a directory that isn't there. */
export class PhoneFiles {
  constructor(
    private readonly store: FileStore,
    /** Address of the file system's root, with a trailing slash. */
    private readonly root: string,
  ) {}

  urlOf = (path: string) => this.root + encodeURI(path);
  private pathOf = (url: string) => decodeURI(url.slice(this.root.length).replace(/[?#].*/s, ''));

  async resolve(url: string): Promise<FileSystemNode> {
    if (!url.startsWith(this.root)) throw NOT_FOUND;
    const path = this.pathOf(url);
    const directory = path === '' ? '' : path.replace(/\/?$/, '/');
    if (await this.hasDirectory(directory)) return this.directory(directory);
    if (await this.store.read(path)) return this.file(path);
    throw NOT_FOUND;
  }

  /** The top directories are there from the start. */
  private async hasDirectory(path: string): Promise<boolean> {
    return /^([^/]+\/)?$/.test(path) || !!(await this.store.read(path));
  }

  async save(url: string, content: Blob): Promise<FileNode> {
    const path = this.pathOf(url);
    await this.needDirectory(path.slice(0, path.lastIndexOf('/') + 1));
    await this.store.write(path, content);
    return this.file(path);
  }

  async content(url: string): Promise<Blob> {
    const content = url.startsWith(this.root) ? await this.store.read(this.pathOf(url)) : null;
    if (!content) throw NOT_FOUND;
    return content;
  }

  private async needDirectory(path: string): Promise<void> {
    if (!(await this.hasDirectory(path))) throw NOT_FOUND;
  }

  private node(path: string): FileSystemNode {
    return {
      isFile: !path.endsWith('/'),
      isDirectory: path.endsWith('/'),
      name: path.replace(/\/$/, '').split('/').pop() ?? '',
      toURL: () => this.urlOf(path),
      remove: (success, fail) => settle(this.store.remove(path), success, fail),
      moveTo: (parent, newName, success, fail) =>
        settle(
          (async () => {
            const moved = await this.save(parent.toURL() + encodeURI(newName), (await this.store.read(path))!);
            await this.store.remove(path);
            return moved;
          })(),
          success,
          fail,
        ),
    };
  }

  private directory(path: string): DirectoryNode {
    const open = async (name: string, create: boolean | undefined) => {
      // A leading slash leads to the root, as on the phone.
      const inner = name.startsWith('/') ? name.slice(1) : path + name;
      if (!(await this.store.read(inner))) {
        if (!create) throw NOT_FOUND;
        await this.needDirectory(inner.slice(0, inner.replace(/\/$/, '').lastIndexOf('/') + 1));
        await this.store.write(inner, new Blob());
      }
      return inner;
    };
    return {
      ...this.node(path),
      getFile: (name, { create }, success, fail) =>
        settle(
          open(name, create).then((inner) => this.file(inner)),
          success,
          fail,
        ),
      getDirectory: (name, { create }, success, fail) =>
        settle(
          open(`${name.replace(/\/$/, '')}/`, create).then((inner) => this.directory(inner)),
          success,
          fail,
        ),
    };
  }

  private file(path: string): FileNode {
    return {
      ...this.node(path),
      file: (success, fail) =>
        settle(
          this.content(this.urlOf(path)).then((content) => new File([content], path, { type: content.type })),
          success,
          fail,
        ),
      createWriter: (success, fail) =>
        settle(
          this.content(this.urlOf(path)).then((content) => this.writer(path, content)),
          success,
          fail,
        ),
    };
  }

  private writer(path: string, before: Blob): FileWriter {
    let position = 0;
    const writer: FileWriter = {
      length: before.size,
      onwriteend: null,
      onerror: null,
      seek: (to) => (position = to),
      write: (data) =>
        void this.store.write(path, new Blob([before.slice(0, position), data])).then(
          () => writer.onwriteend?.(),
          (error) => writer.onerror?.(error),
        ),
    };
    return writer;
  }
}

export function settle<T>(work: Promise<T>, success: (value: T) => void, fail: (reason: unknown) => void): void {
  void work.then(success, fail);
}

/** Uploads and downloads of files. `send` is the phone's own way to the servers. */
export function createTransfer(files: PhoneFiles, send: (url: string, init?: RequestInit) => Promise<Response>) {
  return class implements FileTransfer {
    onprogress: ((event: TransferProgress) => void) | null = null;

    download(source: string, target: string, success: (entry: FileNode) => void, fail: (reason: unknown) => void) {
      settle(
        (async () => {
          const reply = await send(source).catch(() => Promise.reject(NOT_REACHED));
          if (!reply.ok) throw { ...NOT_FOUND, http_status: reply.status };
          const content = await reply.blob();
          this.tell(content.size);
          return files.save(target, content);
        })(),
        success,
        fail,
      );
    }

    upload(...[fileUrl, server, success, fail, options]: Parameters<FileTransfer['upload']>) {
      settle(
        (async () => {
          const content = await files.content(fileUrl);
          const form = new FormData();
          for (const [name, value] of Object.entries(options.params)) form.append(name, value);
          form.append(options.fileKey, new File([content], options.fileName, { type: options.mimeType }));
          const reply = await send(server, { method: 'POST', body: form }).catch(() => Promise.reject(NOT_REACHED));
          if (!reply.ok) throw { code: 3, http_status: reply.status, body: await reply.text() };
          this.tell(content.size);
          return { responseCode: reply.status, response: await reply.text(), bytesSent: content.size };
        })(),
        success,
        fail,
      );
    }

    private tell(total: number) {
      this.onprogress?.({ lengthComputable: true, loaded: total, total });
    }
  };
}
