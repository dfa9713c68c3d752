import { type ApiReply, type ErpReply, isSuccess } from '../../core/response';
import { type StoreItem, TradeBillService } from '../../trade/trade-bill.service';
import type { ResourceDetail } from './offer-rows';

/**
 * The company's own shops. Its ERP first gives a text that lets one operation through; the store service then does it.
 * Null when either of them wasn't heard or has refused.
 */
async function withAccess<T>(
  access: Promise<ErpReply<string>>,
  act: (access: string) => Promise<ApiReply<T>>,
): Promise<T | null> {
  const text = await access;
  if (!isSuccess(text) || !text.data) return null;
  const reply = await act(text.data);
  return reply.success ? (reply.data ?? null) : null;
}

const service = TradeBillService.Instance;

export const readShops = (): Promise<StoreItem[] | null> =>
  withAccess(service.getStoreEnum(), (access) => service.getEditByTenantList(access));

export async function readOffers(storeId: string): Promise<ResourceDetail[] | null> {
  const reply = await withAccess(service.getLastResourceDetail(), (access) =>
    service.getLastResourceDetailList<ResourceDetail>(access, storeId),
  );
  return reply && (reply.details ?? []);
}

export async function saveOffers(storeId: string, isPublish: boolean, details: ResourceDetail[]): Promise<boolean> {
  const saved = await withAccess(service.getSaveResourceDetail(), (access) =>
    service.onSaveResourceDetail(access, storeId, isPublish, details),
  );
  return Boolean(saved);
}
