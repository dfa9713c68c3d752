import { randomBytes } from 'node:crypto';
import { accounts } from '../account/account-book';
import { OneTimeKeys } from '../account/one-time-keys';
import { type ServiceContext, state } from '../service';
import { samplesOf } from './sample-documents';

/**
 * Where the files of one bill lie. The same number is another bill on another host, under another namespace, and on the
 * receiving side of the exchange.
 */
export interface Shelf {
  host: string;
  companyId: number;
  /** "Steel.SellBill" and so on. */
  namespace: string;
  billId: number;
  /** -1 for the company's own bills, else the receiving side. */
  side: number;
}

export interface NewDocument {
  fileName: string;
  /** Code of the attachment type, a text. */
  source: string;
  uploader: { id: number; name: string } | null;
  /** 1 and 2 are sent to the partner, 4 is shared. */
  folderType?: number;
  load?: { carNo: string; tons: number | null; amount: number | null };
  /** None until the storage service has got the bytes. */
  content?: Uint8Array<ArrayBuffer>;
  /** False until the upload has been filed under its bill. */
  isFiled?: boolean;
}

export interface PlatformDocument extends NewDocument {
  id: number;
  shelf: Shelf;
  publishedAt: Date;
  folderType: number;
}

type Purpose = 'upload' | 'download';

/** What an ERP gives out and the storage service takes: who holds it may move the bytes of these documents. */
export interface StorageToken {
  Token: string;
  Sign: string;
  TimeStamp: number;
}

const SHARED_FOLDER = 4;
const FIRST_ID = 50_001;
const HOUR = 3_600_000;

/** Every file that the platform keeps, whichever service asks for it. */
export class DocumentStore {
  private readonly shelves = new Map<string, { rootId: number | null; documents: PlatformDocument[] }>();
  private readonly documents = new Map<number, PlatformDocument>();
  private readonly tokens = new OneTimeKeys<StorageToken & { purpose: Purpose; ids: number[] }>();
  /** Addresses that open a document without a login. */
  readonly addresses = new OneTimeKeys<{ purpose: Purpose; document: PlatformDocument }>();
  private lastId = FIRST_ID;

  /** The files of a bill, in the order in which they came. */
  filesOf(shelf: Shelf): PlatformDocument[] {
    return this.open(shelf).documents.filter((one) => one.content && one.isFiled !== false);
  }

  /** The bill's root folder. A sent bill has none until somebody asks for it. */
  rootOf(shelf: Shelf, create = true): number | null {
    const opened = this.open(shelf);
    if (create) opened.rootId ??= this.lastId++;
    return opened.rootId;
  }

  add(shelf: Shelf, document: NewDocument, publishedAt = new Date()): PlatformDocument {
    const added = { folderType: SHARED_FOLDER, ...document, id: this.lastId++, shelf, publishedAt };
    this.documents.set(added.id, added);
    this.open(shelf).documents.push(added);
    return added;
  }

  /** The named files; none when one of them is unknown or lies elsewhere. */
  pick(ids: unknown, place: Partial<Shelf>): PlatformDocument[] {
    const documents = (Array.isArray(ids) ? ids : []).map((id) => this.documents.get(Number(id)));
    const isThere = (one?: PlatformDocument) =>
      one && Object.entries(place).every(([name, value]) => one.shelf[name as keyof Shelf] === value);
    return documents.every(isThere) ? (documents as PlatformDocument[]) : [];
  }

  remove({ id, shelf }: PlatformDocument): void {
    const opened = this.open(shelf);
    opened.documents = opened.documents.filter((one) => one.id !== id);
    this.documents.delete(id);
  }

  issueToken(purpose: Purpose, ids: number[]): StorageToken {
    const secret = { Sign: randomBytes(16).toString('hex'), TimeStamp: Date.now() };
    const token = { Token: '', ...secret, purpose, ids };
    token.Token = this.tokens.issue(token);
    return { Token: token.Token, ...secret };
  }

  /** The documents that a token opens; none for a wrong, expired or foreign one. */
  redeemToken(purpose: Purpose, { tk, sg, ts }: Record<string, string>): PlatformDocument[] {
    const token = this.tokens.look(tk);
    if (token?.purpose !== purpose || token.Sign !== sg || String(token.TimeStamp) !== ts) return [];
    return token.ids.map((id) => this.documents.get(id)).filter((one) => one !== undefined);
  }

  private open(shelf: Shelf) {
    const key = [shelf.companyId, shelf.host, shelf.namespace, shelf.side, shelf.billId].join('/');
    const known = this.shelves.get(key);
    if (known) return known;
    const opened = { rootId: null as number | null, documents: [] as PlatformDocument[] };
    this.shelves.set(key, opened);
    const samples = samplesOf(shelf);
    samples.forEach((one, index) => this.add(shelf, one, new Date(Date.now() - (samples.length - index) * HOUR)));
    return opened;
  }
}

export const documentStore = state(() => new DocumentStore());

export function uploaderOf(c: ServiceContext, userId: number | null): NewDocument['uploader'] {
  const account = userId === null ? null : accounts(c).find(userId);
  return account && { id: account.UserUnid, name: account.TrueName };
}
