import { randomBytes } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { OneTimeKeys } from '../account/one-time-keys';
import { state } from '../service';
import { type BillFile, billFiles, type FilePlace, makeFile, type NewFile } from '../world/bill-files';
import { markPapers } from '../world/papers';
import type { Books } from '../world/table';

type Content = Uint8Array<ArrayBuffer>;

/** What an ERP gives out and the storage service takes: who holds it may move the bytes of these documents. */
export interface StorageToken {
  Token: string;
  Sign: string;
  TimeStamp: number;
}

/** A document that waits for its bytes, and perhaps for being filed under its bill. */
interface Upload {
  books: Books;
  file: BillFile;
  content?: Content;
  /** Some bills have to be told of a file; with others it counts as soon as it is stored. */
  needsFiling: boolean;
}

/**
 * The bytes behind the files of `world/bill-files.ts`, and the short-lived keys that lead to them. A file stands in that
 * table from the moment when it can be read.
 */
export class DocumentStore {
  private readonly contents = new Map<number, Content>();
  private readonly uploads = new Map<number, Upload>();
  private readonly tokens = new OneTimeKeys<Omit<StorageToken, 'Token'> & { files: BillFile[] }>();
  /** Addresses that open a document, or put it there, without a login. */
  readonly addresses = new OneTimeKeys<BillFile>();

  /** The tokens that the services give out: for an upload with the ids of the new documents. */
  expect(books: Books, place: FilePlace, files: NewFile[], needsFiling = false): StorageToken & { IdList: number[] } {
    const expected = files.map((file) => makeFile(books, place, file));
    for (const file of expected) this.uploads.set(file.Id, { books, file, needsFiling });
    return { ...this.issueToken(expected), IdList: expected.map((one) => one.Id) };
  }

  issueToken(files: BillFile[]): StorageToken {
    const secret = { Sign: randomBytes(16).toString('hex'), TimeStamp: Date.now() };
    return { Token: this.tokens.issue({ ...secret, files }), ...secret };
  }

  /** The documents that a token opens; none for a wrong or an expired one. */
  redeemToken({ tk, sg, ts }: Record<string, string>): BillFile[] {
    const token = this.tokens.look(tk);
    return token && token.Sign === sg && String(token.TimeStamp) === ts ? token.files : [];
  }

  /** Takes the bytes of an expected document. */
  put({ Id }: Pick<BillFile, 'Id'>, content: Content): boolean {
    const upload = this.uploads.get(Id);
    if (!upload || upload.content) return false;
    upload.content = content;
    if (!upload.needsFiling) this.fileOne(Id, upload);
    return true;
  }

  /** Files what a company has uploaded under its bill. False, and nothing filed, when the bytes of one have never come. */
  file(ids: readonly number[], { company }: Books): boolean {
    const uploads = ids.map((id) => this.uploads.get(id));
    const isReady = (one?: Upload) => one?.content && one.file.TenantId === company.CompanyInfoID;
    if (ids.length === 0 || !uploads.every(isReady)) return false;
    ids.forEach((id, index) => this.fileOne(id, uploads[index]!));
    return true;
  }

  private fileOne(id: number, { books, file, content }: Upload): void {
    this.uploads.delete(id);
    this.contents.set(id, content!);
    billFiles(books).push(file);
    markPapers(books, file);
  }

  /** Files the same papers at another place, as the company's own. */
  copy(files: readonly BillFile[], books: Books, place: FilePlace): void {
    const TenantId = books.company.CompanyInfoID;
    for (const file of files) {
      const [Id] = this.expect(books, place, [{ ...file, TenantId }]).IdList;
      this.put({ Id }, this.read(file) ?? new Uint8Array());
    }
  }

  read({ Id, Sample }: BillFile): Content | null {
    return Sample ? sampleFile(Sample) : (this.contents.get(Id) ?? null);
  }
}

export const documentStore = state(() => new DocumentStore());

const samples = new Map<string, Content>();

/** A ready-made file, see `make-samples.ts`. */
export function sampleFile(name: string): Content {
  const content = samples.get(name) ?? new Uint8Array(readFileSync(new URL(`./samples/${name}`, import.meta.url)));
  samples.set(name, content);
  return content;
}
