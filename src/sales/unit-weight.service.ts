import { ApiBase } from '../core/api-base';
import type { QueryEnvelope } from '../core/query-envelope';
import { isSuccess } from '../core/response';

/** An empty length or material stands for any. */
export interface UnitWeightRow {
  SpecificationsId: number | string;
  Origin: number | string;
  /** Tons per piece. */
  Val: number | string | null;
  Length?: number | string | null;
  MaterialId?: number | string | null;
}

type Argument = string | number | null | undefined;

const COLUMNS: (keyof UnitWeightRow)[] = ['SpecificationsId', 'Origin', 'Val', 'Length', 'MaterialId'];

const WHOLE_TABLE: QueryEnvelope = {
  BusObjName: '',
  QueryReadonly: false,
  ExportReadonly: true,
  IncorrectObjectRetry: false,
  BusObjs: [{ BusObjName: 'UnitWeight' }],
  Wheres: { SubSqlWhere: [], OtherSqlWhere: [] },
  Recompile: false,
  pidx: 0,
  psize: 0,
  Props: COLUMNS.map((LExp) => ({ LExp, ItemType: 0 })),
  Orders: [],
  GroupProps: [],
  TotalAggregation: [],
};

/** What a piece of some steel weighs, as the company has written it down. */
export class UnitWeightService extends ApiBase {
  static readonly Instance = new UnitWeightService();
  protected override cacheKeyPrefix = 'uweightn6';

  /** In tons; 0 when nobody has written it down, or the table can't be read. */
  async getUnitWeight(
    specification: Argument,
    length: Argument,
    material: Argument,
    origin: Argument,
  ): Promise<number> {
    const rows = await this.getUnitWeightData();
    const row = rows && this.doFindUnitWeight(rows, origin, specification, material, length);
    return Number(row?.Val) || 0;
  }

  async getUnitWeightData(): Promise<UnitWeightRow[] | null> {
    const reply = await this.query<UnitWeightRow>('Base.UnitWeight.Query', WHOLE_TABLE);
    return isSuccess(reply) ? reply.data.rows : null;
  }

  /**
   * The row of just this material and length, the first one if there are several; else the last row of the nearest kind:
   * this material in any length, this length of any material, anything.
   */
  doFindUnitWeight(
    rows: readonly UnitWeightRow[],
    origin: Argument,
    specification: Argument,
    material: Argument,
    length: Argument,
    field: keyof UnitWeightRow = 'Val',
  ): UnitWeightRow | undefined {
    const [ofOrigin, ofSpecification, ofMaterial, ofLength] = [origin, specification, material, length].map(trim);
    if (!ofOrigin || !ofSpecification) return undefined;
    const candidates = rows.filter(
      (row) => isSame(row.Origin, ofOrigin) && isSame(row.SpecificationsId, ofSpecification) && !isEmpty(row[field]),
    );
    const fits = (row: UnitWeightRow, asMaterial: string, asLength: string) =>
      isSame(row.MaterialId, asMaterial) && isSame(row.Length, asLength);
    const exact = candidates.find((row) => fits(row, ofMaterial, ofLength));
    if (exact) return exact;
    const kinds =
      ofMaterial && ofLength
        ? [
            [ofMaterial, ''],
            ['', ofLength],
            ['', ''],
          ]
        : [['', '']];
    for (const [asMaterial, asLength] of kinds) {
      const near = candidates.filter((row) => fits(row, asMaterial, asLength)).at(-1);
      if (near) return near;
    }
    return undefined;
  }
}

const trim = (value: Argument): string => String(value ?? '').trim();

const isEmpty = (value: unknown): boolean => value == null || value === '' || value === 0;

/** A stored number equals a text that reads as it; the empty text equals whatever counts as empty. */
function isSame(value: unknown, text: string): boolean {
  if (!text || isEmpty(value)) return !text && isEmpty(value);
  return typeof value === 'number' ? value === Number(text) : String(value) === text;
}
