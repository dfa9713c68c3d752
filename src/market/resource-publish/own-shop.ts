import { type ApiReply, type ErpReply, isLostReply, isSuccess } from '../../core/response';
import { type StoreItem, TradeBillService } from '../../trade/trade-bill.service';
import type { ResourceDetail } from './offer-rows';

const REFUSED = { success: false } as const;

/**
 * The company's own shops. Its ERP first gives a text that lets one operation through; the store service then does it.
 * What the ERP didn't let through, or wasn't asked for, has not been done.
 */
async function withAccess<T>(
  access: Promise<ErpReply<string>>,
  act: (access: string) => Promise<ApiReply<T>>,
): Promise<ApiReply<T>> {
  const text = await access;
  return isSuccess(text) && text.data ? act(text.data) : REFUSED;
}

/** Null when somebody wasn't heard or has refused. */
const dataOf = <T>(reply: ApiReply<T>): T | null => (reply.success ? (reply.data ?? null) : null);

const service = TradeBillService.Instance;

export const readShops = async (): Promise<StoreItem[] | null> =>
  dataOf(await withAccess(service.getStoreEnum(), (access) => service.getEditByTenantList(access)));
export async function readOffers(storeId: string): Promise<ResourceDetail[] | null> {
  const reply = await withAccess(service.getLastResourceDetail(), (access) =>
    service.getLastResourceDetailList<ResourceDetail>(access, storeId),
  );
  const list = dataOf(reply);
  return list && (list.details ?? []);
}

/** A lost answer leaves open whether it has been done. */
export async function saveOffers(
  storeId: string,
  isPublish: boolean,
  details: ResourceDetail[],
): Promise<'done' | 'failed' | 'lost'> {
  const reply = await withAccess(service.getSaveResourceDetail(), (access) =>
    service.onSaveResourceDetail(access, storeId, isPublish, details),
  );
  if (isLostReply(reply)) return 'lost';
  return dataOf(reply) ? 'done' : 'failed';
}
