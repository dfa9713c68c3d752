import { ORIGINS, SPECIFICATIONS } from './goods';
import { companyTable } from './table';

export interface UnitWeight {
  SpecificationsId: number;
  Origin: number;
  /** Tons per piece. */
  Val: number;
  /** None: any. */
  Length: string | null;
  MaterialId: number | null;
}

/** What a piece weighs. The steel of the last works has never been weighed. */
export const unitWeights = companyTable<UnitWeight>(() =>
  ORIGINS.slice(0, -1).flatMap(({ value: Origin }) =>
    SPECIFICATIONS.map(({ value, unitWeight }) => ({
      SpecificationsId: value,
      Origin,
      Val: unitWeight,
      Length: null,
      MaterialId: null,
    })),
  ),
);
