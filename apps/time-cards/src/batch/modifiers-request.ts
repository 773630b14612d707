import { type Day, type DayRange, today } from '@vandrel/core/day';
import { typedFigure } from '@vandrel/framework/money';
import type { EnteredTime } from '@vandrel/time/clock';
import { isTime } from '@vandrel/time/clock';
import { batchModifierTypes } from '@vandrel/time/codes';
import type { LaborLevels } from '@vandrel/time/labor-levels';
import type { BatchModifier, ManageModifiersRequest, ModifierDetail } from '@vandrel/time/many-people';
import type { UserId, WorkDetails } from '@vandrel/time/records';

/** What is said of a modifier: a group of rules with its points, or what is paid on top and between which times. */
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
  /** By the id of the modifier that they belong to. */
  rows: Readonly<Record<number, readonly ModifierRow[]>>;
  /** Another rate of pay. */
  rate: string;
  where: WorkDetails;
  isAtHome: boolean;
}

const { MODIFIERSTYPE_EXCUSE, MODIFIERSTYPE_ADDPOINTS, MODIFIERSTYPE_MODIFYPOINTS, OVERRIDE_SHIFT_PAY_RATE, OVERRIDE_SLICE_PAY_RATE } =
  batchModifierTypes;
const ofPoints: readonly number[] = [MODIFIERSTYPE_EXCUSE, MODIFIERSTYPE_ADDPOINTS, MODIFIERSTYPE_MODIFYPOINTS];

/** What belongs to it: another rate of pay, or rows. */
export function modifierDetailKind({ ModifierType: type }: BatchModifier): 'rate' | 'points' | 'differential' {
  if (type === OVERRIDE_SHIFT_PAY_RATE || type === OVERRIDE_SLICE_PAY_RATE) return 'rate';
  return ofPoints.includes(type ?? -1) ? 'points' : 'differential';
}

/** One that is taken back takes its rows along. */
export function withChosenModifiers(
  { rows }: Pick<ModifierFields, 'rows'>,
  chosen: readonly BatchModifier[],
): Pick<ModifierFields, 'chosen' | 'rows'> {
  const kept = chosen
    .filter((one) => modifierDetailKind(one) !== 'rate')
    .map(({ ModifierID }) => [ModifierID, rows[ModifierID] ?? [emptyRow]]);
  return { chosen, rows: Object.fromEntries(kept) };
}

export function modifiersRequest(
  { chosen, rows, rate, where, isAtHome }: ModifierFields,
  UserIds: readonly UserId[],
  levels: Pick<LaborLevels, 'pathTo'> | undefined,
  day: Day = today('UTC'),
): ManageModifiersRequest {
  const detailOf = ({ ModifierID }: BatchModifier, { rule, points, differential, start, end }: ModifierRow): ModifierDetail => {
    if (rule) return { ModifierID, ModifierParam1: Number(rule), ModifierParam3: Number(typedFigure(points) ?? 0) };
    if (!differential) return { ModifierID };
    const at = (time: EnteredTime) => (isTime(time) ? `${day}T${time}` : undefined);
    return { ModifierID, ModifierParam1: Number(differential), ModifierDateTime1: at(start), ModifierDateTime2: at(end) };
  };
  const path = isAtHome ? {} : (levels?.pathTo(where.LaborLevelDetailID) ?? {});
  const idIn = (id: number) => (isAtHome ? '0' : `${id}`);
  return {
    LaborLevelIds: Object.values(path)
      .filter((id) => id !== 0)
      .map(String),
    LLDetailIDJC: idIn(where.JobCostingDetailID),
    LLDetailIDLD: idIn(where.LaborDistributionDetailID),
    UserIds,
    OverridenPayRate: chosen.some((one) => modifierDetailKind(one) === 'rate') ? (typedFigure(rate) ?? '0') : '0',
    UseHomeLaborLevels: isAtHome,
    ModifiersDetailsList: chosen.flatMap((modifier) => (rows[modifier.ModifierID] ?? [emptyRow]).map((row) => detailOf(modifier, row))),
  };
}
