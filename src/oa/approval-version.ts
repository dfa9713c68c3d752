import { RemoteContext } from '../core/remote-context';
import { JsonStorage } from '../core/storage';
import { PageReuseStrategy } from '../navigation/page-reuse-strategy';
import { Road } from '../navigation/road';

/** The old OA ("1.0") or the workflow of the document library ("2.0"). */
export type ApprovalVersion = '1.0' | '2.0';

const store = new JsonStorage('session', 'API');
/** A login that ends clears the store, and the user then goes on in the screens that he had open. */
const chosen = new Map<string, ApprovalVersion>();
const keyOf = () => `${RemoteContext.Instance.loginMark}_oaversion`;

/** The generation that the approval screens work with; the empty text until one was chosen for this user and company. */
export const getApprovalVersion = (): ApprovalVersion | '' =>
  (store.Get(keyOf()) as ApprovalVersion | null) ?? chosen.get(keyOf()) ?? '';

export function setApprovalVersion(version: ApprovalVersion): void {
  store.Set(keyOf(), version);
  chosen.set(keyOf(), version);
  console.log('oa adapter api version is changed:', version);
}

/** For whoever opens the approvals from outside: they begin afresh in the given generation. An unsent opinion stays. */
export function useApprovalVersion(version: ApprovalVersion): void {
  setApprovalVersion(version);
  PageReuseStrategy.dropKept((url) => url.startsWith('/oa/') && !Road.current.isFormWaiting(url));
}
