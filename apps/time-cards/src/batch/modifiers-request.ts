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
  chosenModifiers: readonly BatchModifier[];
  /** The detail rows, by modifier id. */
  rows: Readonly<Record<number, readonly ModifierRow[]>>;
  /** The pay rate that replaces the usual one. */
  rate: string;
  where: WorkDetails;
  usesHomeLaborLevels: boolean;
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
  chosenModifiers: readonly BatchModifier[],
): Pick<ModifierFields, 'chosenModifiers' | 'rows'> {
  const withRows = chosenModifiers.filter((one) => modifierDetailKind(one) !== 'rate');
  const rowsById = withRows.map(({ ModifierID }) => [ModifierID, rows[ModifierID] ?? [emptyRow]]);
  return { chosenModifiers, rows: Object.fromEntries(rowsById) };
}

/** The service only uses the time of day of a shift differential, so its times can have any day. */
export function modifiersRequest(
  { chosenModifiers, rows, rate, where, usesHomeLaborLevels }: ModifierFields,
  UserIds: readonly UserId[],
  levels: Pick<LaborLevels, 'pathTo'> | undefined,
  anyDay: Day = today('UTC'),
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
    const withAnyDay = (time: EnteredTime) => (isTime(time) ? `${anyDay}T${time}` : undefined);
    return {
      ModifierID,
      ModifierParam1: Number(differential),
      ModifierDateTime1: withAnyDay(start),
      ModifierDateTime2: withAnyDay(end),
    };
  };
  const path = usesHomeLaborLevels ? {} : (levels?.pathTo(where.LaborLevelDetailID) ?? {});
  const workDetailId = (id: number) => (usesHomeLaborLevels ? '0' : `${id}`);
  const hasRate = chosenModifiers.some((one) => modifierDetailKind(one) === 'rate');
  return {
    LaborLevelIds: Object.values(path)
      .filter((id) => id !== 0)
      .map(String),
    LLDetailIDJC: workDetailId(where.JobCostingDetailID),
    LLDetailIDLD: workDetailId(where.LaborDistributionDetailID),
    UserIds,
    OverridenPayRate: hasRate ? (typedFigure(rate) ?? '0') : '0',
    UseHomeLaborLevels: usesHomeLaborLevels,
    ModifiersDetailsList: chosenModifiers.flatMap((modifier) =>
      (rows[modifier.ModifierID] ?? [emptyRow]).map((row) => detailOf(modifier, row)),
    ),
  };
}
