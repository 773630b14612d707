import { type Day, type DayRange, today } from '@vandrel/core/day';
import { typedFigure } from '@vandrel/framework/money';
import type { EnteredTime } from '@vandrel/time/clock';
import { isTime } from '@vandrel/time/clock';
import { batchModifierTypes } from '@vandrel/time/codes';
import type { LaborLevels } from '@vandrel/time/labor-levels';
import type {
  BatchModifier,
  ManageModifiersRequest,
  ModifierDetail,
} from '@vandrel/time/many-people';
import type { UserId, WorkDetails } from '@vandrel/time/records';

/**
 * One detail row of a modifier: either a rule group with its points, or a shift differential with
 * its start and end.
 */
export interface ModifierRow {
  rule: string;
  points: string;
  differential: string;
  start: EnteredTime;
  end: EnteredTime;
}
export const emptyRow: ModifierRow = { rule: '', points: '', differential: '', start: '', end: '' };

export interface ModifierFields extends DayRange {
  action: 'APPLY_MODIFIERS' | 'REMOVE_MODIFIERS';
  chosen: readonly BatchModifier[];
  /** The detail rows, by modifier id. */
  rows: Readonly<Record<number, readonly ModifierRow[]>>;
  /** The pay rate that replaces the usual one. */
  rate: string;
  where: WorkDetails;
  isAtHome: boolean;
}

const {
  MODIFIERSTYPE_EXCUSE,
  MODIFIERSTYPE_ADDPOINTS,
  MODIFIERSTYPE_MODIFYPOINTS,
  OVERRIDE_SHIFT_PAY_RATE,
  OVERRIDE_SLICE_PAY_RATE,
} = batchModifierTypes;
const pointsTypes: readonly number[] = [
  MODIFIERSTYPE_EXCUSE,
  MODIFIERSTYPE_ADDPOINTS,
  MODIFIERSTYPE_MODIFYPOINTS,
];

/**
 * Returns which details a modifier takes: another pay rate, or rows with points or shift
 * differentials.
 */
export function modifierDetailKind({
  ModifierType: type,
}: BatchModifier): 'rate' | 'points' | 'differential' {
  if (type === OVERRIDE_SHIFT_PAY_RATE || type === OVERRIDE_SLICE_PAY_RATE) return 'rate';
  return pointsTypes.includes(type ?? -1) ? 'points' : 'differential';
}

/** Returns the fields with these modifiers chosen. The rows of all other modifiers are removed. */
export function withChosenModifiers(
  { rows }: Pick<ModifierFields, 'rows'>,
  chosen: readonly BatchModifier[],
): Pick<ModifierFields, 'chosen' | 'rows'> {
  const withRows = chosen.filter((one) => modifierDetailKind(one) !== 'rate');
  const rowsById = withRows.map(({ ModifierID }) => [ModifierID, rows[ModifierID] ?? [emptyRow]]);
  return { chosen, rows: Object.fromEntries(rowsById) };
}

export function modifiersRequest(
  { chosen, rows, rate, where, isAtHome }: ModifierFields,
  UserIds: readonly UserId[],
  levels: Pick<LaborLevels, 'pathTo'> | undefined,
  day: Day = today('UTC'),
): ManageModifiersRequest {
  const detailOf = (
    { ModifierID }: BatchModifier,
    { rule, points, differential, start, end }: ModifierRow,
  ): ModifierDetail => {
    if (rule)
      return {
        ModifierID,
        ModifierParam1: Number(rule),
        ModifierParam3: Number(typedFigure(points) ?? 0),
      };
    if (!differential) return { ModifierID };
    const at = (time: EnteredTime) => (isTime(time) ? `${day}T${time}` : undefined);
    return {
      ModifierID,
      ModifierParam1: Number(differential),
      ModifierDateTime1: at(start),
      ModifierDateTime2: at(end),
    };
  };
  const path = isAtHome ? {} : (levels?.pathTo(where.LaborLevelDetailID) ?? {});
  const workDetailId = (id: number) => (isAtHome ? '0' : `${id}`);
  const hasRate = chosen.some((one) => modifierDetailKind(one) === 'rate');
  return {
    LaborLevelIds: Object.values(path)
      .filter((id) => id !== 0)
      .map(String),
    LLDetailIDJC: workDetailId(where.JobCostingDetailID),
    LLDetailIDLD: workDetailId(where.LaborDistributionDetailID),
    UserIds,
    OverridenPayRate: hasRate ? (typedFigure(rate) ?? '0') : '0',
    UseHomeLaborLevels: isAtHome,
    ModifiersDetailsList: chosen.flatMap((modifier) =>
      (rows[modifier.ModifierID] ?? [emptyRow]).map((row) => detailOf(modifier, row)),
    ),
  };
}
