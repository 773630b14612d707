import type { Day } from '@vandrel/core/day';
import { logAndSwallow } from '@vandrel/framework/errors';
import { dayIn, dayStartWallClock, displayDuration } from '@vandrel/time/clock';
import { rateOperators } from '@vandrel/time/codes';
import { LaborLevels } from '@vandrel/time/labor-levels';
import type { AdjustmentFormula } from '@vandrel/time/pay-adjustments';
import type { DatedAdjustmentType } from '@vandrel/time/person-adjustments';
import type { TimePreference, WorkDetails } from '@vandrel/time/records';
import type { MeasuredStep } from '@vandrel/time/step';
import { sortBy } from 'es-toolkit';
import type { OpenPersonRecords } from '../person-records/person-records';

/**
 * A type of adjustment that the user can choose. Time off payouts have one option for each type of
 * time off.
 */
export interface AdjustmentOption {
  id: string;
  label: string;
  type: DatedAdjustmentType;
  payTypeId?: number;
}

export function optionsOf(
  types: readonly DatedAdjustmentType[],
  preference: TimePreference,
  balanceText: (hours: string) => string,
): AdjustmentOption[] {
  return sortBy(types, ['PayAdjustmentName']).flatMap((type): AdjustmentOption[] => {
    const { PayAdjustmentID, PayAdjustmentName = '', IsBuyout, BuyOutTypes = [] } = type;
    if (!IsBuyout) return [{ id: `${PayAdjustmentID}`, label: PayAdjustmentName, type }];
    return BuyOutTypes.map(({ PayTypeID, PayTypeName = '', ProjectedBalance = 0 }) => {
      const balance = balanceText(displayDuration(ProjectedBalance, preference));
      return {
        id: `${PayAdjustmentID}||${PayTypeID}`,
        label: `${PayAdjustmentName} - ${PayTypeName} (${balance})`,
        type,
        payTypeId: PayTypeID,
      };
    });
  });
}

export const formulaOf = ({
  UseEmpPayRate = false,
  OperatorType = rateOperators.TIMES,
  ...type
}: DatedAdjustmentType): AdjustmentFormula => ({
  UnitLabel: type.UnitLabel,
  UseFormula: type.UseFormula,
  UseEmpPayRate,
  EmpPayRate: type.PayPerUnit,
  PayPerUnit: type.PayPerUnit,
  OperatorType,
  IsDeduction: type.IsDeduction,
});

export interface DayOptions {
  types: readonly DatedAdjustmentType[];
  levels: LaborLevels;
  /**
   * Returns the rate that an organization unit pays instead of the employee's own rate. 0 if there
   * is none.
   */
  rateOn(unit: number): number;
}

/**
 * Loads the types of adjustments that the employee can get on a day, and where they can be booked.
 */
export async function readDayOptions(
  context: OpenPersonRecords,
  day: Day,
  step: MeasuredStep,
): Promise<DayOptions> {
  const { account, person } = context;
  const { UserID } = person;
  const date = dayStartWallClock(day);
  const [{ PayAdjustments: types = [] }, assignments, hierarchy] = await Promise.all([
    account.call('GETUSERPAYADJUSTMENTTYPESBYDATE', { EmployeeID: UserID, Date: date }, step),
    assignmentsOn(day, context, step),
    account.rows(
      'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_HIERARCHY_FOR_USER',
      { UserId: UserID, ApplyToDate: date },
      step,
    ),
  ]);
  return {
    types,
    levels: new LaborLevels(assignments, hierarchy),
    rateOn: (unit) => assignments.find(({ DetailID }) => DetailID === unit)?.PayRate ?? 0,
  };
}

async function assignmentsOn(
  day: Day,
  { account, person: { UserID } }: OpenPersonRecords,
  step?: MeasuredStep,
) {
  const request = { EffectiveDate: dayStartWallClock(day), UserID };
  const { LaborLevelAssignments = [] } = await account.call(
    'GETPAYADJUSTMENTLABORLEVELHIERARCHYFORUSERWITHRATE',
    request,
    step,
  );
  return LaborLevelAssignments.map((one) => ({ ...one, DetailID: one.LLDetailID }));
}

/**
 * Returns true if the employee's usual work details have changed by `day`. Copies without chosen
 * details would all be booked to the usual ones of the first day.
 */
export async function hasMovedBy(
  day: Day,
  context: OpenPersonRecords,
  { details, usual }: { details: WorkDetails; usual: WorkDetails },
): Promise<boolean> {
  const levels = Object.keys(details) as (keyof WorkDetails)[];
  const levelsWithoutChoice = levels.filter((level) => details[level] === 0);
  if (levelsWithoutChoice.length === 0) return false;
  const assignments = await assignmentsOn(day, context);
  const usualByThen = new LaborLevels(assignments, []).usualWorkDetails;
  return levelsWithoutChoice.some((level) => usualByThen[level] !== usual[level]);
}

/**
 * Returns the last day of a unit, if it ends before `lastDay`. An adjustment can be repeated for
 * months.
 */
export async function readUnitEnd(
  { account }: Pick<OpenPersonRecords, 'account'>,
  { unit, day, lastDay }: { unit: number; day: Day; lastDay: Day },
): Promise<Day | undefined> {
  if (unit <= 0) return undefined;
  // If the end of the unit can't be loaded, the adjustment is allowed.
  const units = await account
    .rows('GET_LABOR_LEVEL_ASSIGNMENTS_FOR_DATE', { EffectiveDate: dayStartWallClock(day) })
    .catch(logAndSwallow('The end of the department is not known.'));
  const { DetailAssignEndDate, PayrollMappingEndDate, DetailEndDate } =
    units?.find(({ DetailID }) => DetailID === unit) ?? {};
  const end = dayIn(DetailAssignEndDate || PayrollMappingEndDate || DetailEndDate);
  return end && end < lastDay ? end : undefined;
}
