import { createTradeTables, type TradeTables } from '../data/bills';
import { state } from '../service';
import type { ActCall } from './erp';

const companies = state(() => new Map<number, TradeTables>());

/** The trading tables of the company asked. What an act changes in them, the next query shows. */
export function tradeTables({ c, company }: ActCall): TradeTables {
  const known = companies(c);
  const tables = known.get(company.CompanyInfoID) ?? createTradeTables(company);
  known.set(company.CompanyInfoID, tables);
  return tables;
}
