import type { Day } from '@vandrel/core/day';
import { logAndSwallow } from '@vandrel/framework/errors';
import { dayIn, displayDuration, startOf } from '@vandrel/time/clock';
import { LaborLevels } from '@vandrel/time/labor-levels';
import type { Formula } from '@vandrel/time/pay-adjustments';
import type { DatedAdjustmentType } from '@vandrel/time/person-adjustments';
import type { TimePreference } from '@vandrel/time/records';
import { sortBy } from 'es-toolkit';
import type { RecordsContext, Step } from '../person-records/person-records';

/** What an adjustment can be. Time off that is paid out is one for each kind of time off. */
export interface AdjustmentOption {
  id: string;
  label: string;
  type: DatedAdjustmentType;
  payTypeId?: number;
}

export function optionsOf(
  types: readonly DatedAdjustmentType[],
  preference: TimePreference,
  balance: (hours: string) => string,
): AdjustmentOption[] {
  return sortBy(types, ['PayAdjustmentName']).flatMap((type): AdjustmentOption[] => {
    const { PayAdjustmentID, PayAdjustmentName = '', IsBuyout, BuyOutTypes = [] } = type;
    if (!IsBuyout) return [{ id: `${PayAdjustmentID}`, label: PayAdjustmentName, type }];
    return BuyOutTypes.map(({ PayTypeID, PayTypeName = '', ProjectedBalance = 0 }) => ({
      id: `${PayAdjustmentID}||${PayTypeID}`,
      label: `${PayAdjustmentName} - ${PayTypeName} (${balance(displayDuration(ProjectedBalance, preference))})`,
      type,
      payTypeId: PayTypeID,
    }));
  });
}

export const formulaOf = ({ UseFormula, PayPerUnit, UseEmpPayRate, IsDeduction, UnitLabel }: DatedAdjustmentType): Formula => ({
  UnitLabel,
  UseFormula,
  UseEmpPayRate: UseEmpPayRate ?? false,
  EmpPayRate: PayPerUnit,
  PayPerUnit,
  OperatorType: 0,
  IsDeduction: IsDeduction ?? false,
});

export interface DayOptions {
  types: readonly DatedAdjustmentType[];
  levels: LaborLevels;
  /** What is paid on a unit of the organization instead of the person’s own rate; 0 for nothing else. */
  rateOn(unit: number): number;
}

/** What can be entered for somebody on a day, and where it can be booked. */
export async function readDayOptions({ account, person: { UserID } }: RecordsContext, day: Day, step: Step): Promise<DayOptions> {
  const date = startOf(day);
  const [{ PayAdjustments: types = [] }, { LaborLevelAssignments = [] }, hierarchy] = await Promise.all([
    account.call('GETUSERPAYADJUSTMENTTYPESBYDATE', { EmployeeID: UserID, Date: date }, step),
    account.call('GETPAYADJUSTMENTLABORLEVELHIERARCHYFORUSERWITHRATE', { EffectiveDate: date, UserID }, step),
    account.rows('EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_HIERARCHY_FOR_USER', { UserId: UserID, ApplyToDate: date }, step),
  ]);
  const assignments = LaborLevelAssignments.map((one) => ({ ...one, DetailID: one.LLDetailID }));
  return {
    types,
    levels: new LaborLevels(assignments, hierarchy),
    rateOn: (unit) => assignments.find(({ DetailID }) => DetailID === unit)?.PayRate ?? 0,
  };
}

/** The last day of a unit, if it ends before `last`: what is entered on a day may be repeated for months. */
export async function unitEnd({ account }: Pick<RecordsContext, 'account'>, unit: number, day: Day, last: Day): Promise<Day | undefined> {
  if (unit <= 0) return undefined;
  const asked = account.rows('GET_LABOR_LEVEL_ASSIGNMENTS_FOR_DATE', { EffectiveDate: startOf(day) });
  // Where nobody tells, nothing speaks against it.
  const units = await asked.catch(logAndSwallow('When the unit ends is not known.'));
  const { DetailAssignEndDate, PayrollMappingEndDate, DetailEndDate } = units?.find(({ DetailID }) => DetailID === unit) ?? {};
  const end = dayIn(DetailAssignEndDate || PayrollMappingEndDate || DetailEndDate);
  return end && end < last ? end : undefined;
}
