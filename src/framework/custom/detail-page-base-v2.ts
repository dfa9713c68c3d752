/*
 * Fixes `PageBaseType` to 'DETAIL' for pages built on `PageBaseV2`.
 */
import { Directive } from '@angular/core';
import { PageBaseV2 } from './page-base-v2';

@Directive()
export abstract class DetailPageBaseV2 extends PageBaseV2 {
  override readonly PageBaseType = 'DETAIL';
}
