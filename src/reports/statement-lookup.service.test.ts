/*
 * Checks that the bank accounts, once turned into picker items, are narrowed by company. The
 * server's reply is replaced by a fixed one.
 */
import { expect, test, vi } from 'vitest';
import { isOfParent, toPickerItems } from '../framework/picker-source';
import { StatementLookupService } from './statement-lookup.service';

test('a company narrows the accounts, and has 其他 also when none of its own is listed', async () => {
  const service = StatementLookupService.Instance;
  const accounts = [
    { value: 5, text: '基本户', CompanyIds: '1,3' },
    { value: 6, text: '结算户', CompanyIds: '13' },
  ];
  const reader = service as unknown as { getEnumList(): Promise<unknown> };
  vi.spyOn(reader, 'getEnumList').mockResolvedValue({ status: 0, data: accounts });
  const items = toPickerItems((await service.getBankAccountList())!, null);
  const accountsOf = (company: string) => items.filter(isOfParent(company)).map(({ text }) => text);
  // Company '3' finds "1,3" but not "13", as ids are compared whole. '2' has no account and keeps
  // only 其他.
  expect(['3', '13', '2'].map(accountsOf)).toEqual([['其他', '基本户'], ['其他', '结算户'], ['其他']]);
});
