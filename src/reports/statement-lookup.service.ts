import { ApiBase } from '../core/api-base';
import type { EnumListItem } from '../core/query-envelope';
import { isSuccess } from '../core/response';
import type { PickerRow } from '../framework/picker-source';
import { ANY_PARENT } from '../utility/parent-value';

interface BankAccountItem extends EnumListItem {
  /** The companies that the account belongs to. */
  CompanyIds: string;
}

/** The pick lists that only the statements have. */
export class StatementLookupService extends ApiBase {
  static readonly Instance = new StatementLookupService();

  getSettlementCenterList() {
    return this.getEnumList('SettlementCenter.Enum.List', { Category: 'Total' });
  }

  getLaterBalanceList() {
    return this.getEnumList('Base.Enum.List', { Category: 'QmFinanceBalanceAmountState' });
  }

  getApproveList() {
    return this.getEnumList('Base.Enum.List', { Category: 'commonstatusOther' });
  }

  getReceiptStateList() {
    return this.getEnumList('Base.Enum.List', { Category: 'RecPayState' });
  }

  getBankGroupTypeList() {
    return this.getEnumList('Base.Enum.List', { Category: 'CapitalAccount' });
  }

  getBankAccountStatus() {
    return this.getEnumList('Base.Enum.List', { Category: 'BitText' });
  }

  /** The accounts, each below its companies, and 其他 for those that aren't listed, which any company may have. */
  async getBankAccountList(): Promise<PickerRow[] | null> {
    const reply = await this.getEnumList<BankAccountItem>('BankAccount.Enum.List');
    if (!isSuccess(reply)) return null;
    const accounts = reply.data.map((one) => ({ ...one, parentvalue: one.CompanyIds }));
    const others = { value: -1, text: '其他', pinyin: 'qt', parentvalue: ANY_PARENT };
    return [others, ...accounts];
  }
}
