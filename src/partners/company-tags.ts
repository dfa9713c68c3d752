import type { CompanyTagEntry } from './trade-shop.service';

/** Where a tag shows, as a digit of its `DisplayPlace`. */
export const TagPlace = { ShopType: '1', ShopBadge: '2', ShopRow: '3' } as const;

/** The tags in a text of the services; whatever is none counts as no tag. */
export function readCompanyTags(text: string | null | undefined): CompanyTagEntry[] {
  try {
    const tags: unknown = JSON.parse(text || '[]');
    return Array.isArray(tags) ? tags.filter((tag) => typeof tag?.DisplayPlace === 'string') : [];
  } catch {
    return [];
  }
}
