/*
 * Names goods in one line, skipping missing parts: without a material, 螺纹钢, Φ16 and 9m give
 * 螺纹钢/Φ16*9m.
 */
import type { QuoteLine } from './trade-shop.service';

type Goods = Partial<Pick<QuoteLine, 'ProductName' | 'MaterialName' | 'SpecificationName' | 'Length'>>;

/** 螺纹钢/HRB400E/Φ16*9m; coils have no length. */
export function offerName({ ProductName, MaterialName, SpecificationName, Length }: Goods): string {
  return [ProductName, MaterialName, SpecificationName].filter(Boolean).join('/') + (Length ? `*${Length}` : '');
}
