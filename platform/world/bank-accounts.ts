import { bodiesOf } from './firms';
import { companyTable } from './table';

/** An account of one of a company's legal bodies. What it holds now is the opening balance and all payments since. */
export interface BankAccount {
  value: number;
  text: string;
  pinyin: string;
  CompanyId: number;
  opening: number;
  /** Closed accounts stay in the books. */
  IsEnabled: boolean;
  /** Statements sum up what the pick list leaves out as 其他. */
  isListed: boolean;
}

const BANKS = ['样例', '河东', '临港', '青川', '北岭', '江月', '南坪'];
const KINDS = ['基本户', '结算户', '保证金户', '票据户'];

export const bankAccounts = companyTable<BankAccount>(({ company }) => {
  const bodies = bodiesOf(company);
  return BANKS.flatMap((bank) => KINDS.map((kind) => `${bank}银行 ${kind}`)).map((text, index, all) => ({
    value: index + 1,
    text,
    pinyin: 'yh',
    CompanyId: bodies[index % bodies.length]?.value ?? 0,
    // From more than a hundred million down to less than ten thousand.
    opening: index < 2 ? 228_000_000 : index % 5 === 0 ? 8600.5 : 450_000 + index * 73_000,
    IsEnabled: index !== all.length - 2,
    isListed: index !== all.length - 1,
  }));
});
