import type { PageBase } from '../framework/page-base';
import { ui } from '../framework/ui/ui';
import type { FootPrintItem } from './social.service';

/** Visitors who are known by an outside account alone have no card. */
export function openVisitorCard(page: PageBase, { UserType = 0, UserUNID, TenantId }: FootPrintItem): void {
  if (UserType > 1) ui.toast('该用户无法查看详情');
  else page.openPage('/p2bizcard', UserUNID, TenantId || 0, 'n');
}
