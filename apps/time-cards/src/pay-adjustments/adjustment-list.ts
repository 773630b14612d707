import { type Day, type DayRange, daysBetween, today } from '@vandrel/core/day';
import { findCurrentRecord } from '@vandrel/time/account';
import { dayEndWallClock, dayIn, dayStartWallClock } from '@vandrel/time/clock';
import type {
  AdjustmentColumn,
  AdjustmentTotal,
  PersonAdjustment,
} from '@vandrel/time/person-adjustments';
import type { AccessTemplate } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';
import type { MeasuredStep } from '@vandrel/time/step';
import type { OpenPersonRecords } from '../person-records/person-records';

/** The differences between the screens that show pay adjustments. */
export interface AdjustmentsKind {
  /** True if time off payouts can be added and changed. */
  hasBuyouts: boolean;
  /** True if an adjustment can be copied to further days. */
  canCopy: boolean;
  hasHistory: boolean;
  isAddedInDialog: boolean;
  /** Whether a change needs a note, if the company has no setting for it. */
  needsNote: boolean;
  /** True if adjustments can be acknowledged, but not changed. */
  isViewOnly?: boolean;
}
export const usualKind: AdjustmentsKind = {
  hasBuyouts: true,
  canCopy: true,
  hasHistory: true,
  isAddedInDialog: false,
  needsNote: true,
};
/** For the older time card. */
export const olderKind: AdjustmentsKind = {
  hasBuyouts: false,
  canCopy: false,
  hasHistory: false,
  isAddedInDialog: true,
  needsNote: false,
};

/** For companies that change adjustments elsewhere. */
export const viewOnlyKind: AdjustmentsKind = { ...olderKind, isViewOnly: true };

export interface AdjustmentRights {
  view: boolean;
  add: boolean;
  edit: boolean;
  delete: boolean;
  /** True if the user can see the value of a unit, and so the total. */
  canSeeRates: boolean;
  canEditLocked: boolean;
  isNoteRequired: boolean;
}
export function adjustmentRights(
  access: AccessTemplate,
  { needsNote, isViewOnly = false }: AdjustmentsKind,
): AdjustmentRights {
  const { section } = rightsIn(access);
  const { view, add, edit, delete: remove } = section('PAY_ADJUSTMENTS');
  const canSeeRates = section('PAY_ADJUSTMENT_RATES').view;
  const canEditLocked = section('CAN_EDIT_LOCKED_TIMECARDS').edit;
  const { FeatureAccessTemplateDetailSettings: settings = [] } = access;
  const noteSetting = settings.find(
    ({ AdditionalSettingsType }) => AdditionalSettingsType === 'REQUIRE_MANAGER_NOTE_WITH_EDIT',
  );
  return {
    view,
    add: add && !isViewOnly,
    edit,
    delete: remove && !isViewOnly,
    canSeeRates,
    canEditLocked,
    isNoteRequired: noteSetting?.IsEnabled ?? needsNote,
  };
}

const maxDaysAway = 366;
/**
 * Returns true for days too far from today. A mistyped year would put an adjustment where nobody
 * finds it.
 */
export const isFarOff = (day: Day): boolean => Math.abs(daysBetween(today(), day)) > maxDaysAway;

export interface Sorting {
  column: AdjustmentColumn;
  isAscending: boolean;
}
export interface AdjustmentList {
  rows: readonly PersonAdjustment[];
  totals: readonly AdjustmentTotal[];
  /** True if nothing can be changed on any of these days. */
  isReadOnly: boolean;
  /**
   * True if all days are closed. Then even users who can edit locked days can't change anything.
   */
  isClosed: boolean;
  closedThrough: Day;
}

/** Some services leave out empty texts. */
const withTexts = (row: PersonAdjustment): PersonAdjustment => ({
  ...row,
  Notes: row.Notes ?? '',
  PayAdjustmentUnitLabel: row.PayAdjustmentUnitLabel ?? '',
});

export async function readAdjustments(
  { account, person }: Pick<OpenPersonRecords, 'account' | 'person'>,
  { from, to }: DayRange,
  { column, isAscending }: Sorting = { column: 'date', isAscending: true },
  step?: MeasuredStep,
): Promise<AdjustmentList> {
  const request = {
    EmployeeID: person.UserID,
    FromDate: dayStartWallClock(from),
    ToDate: dayEndWallClock(to),
    SortAscending: isAscending,
    SortedColumn: column,
  };
  const {
    PayAdjustments = [],
    OverviewTotals: totals = [],
    ...answer
  } = await account.call('GETPAYADJUSTMENTSBYUSER', request, step);
  const closedThrough = dayIn(answer.ClosedThruDate ?? '');
  return {
    rows: PayAdjustments.map(withTexts),
    totals,
    isReadOnly: answer.IsFullyLockedOrClosedDateRange ?? false,
    isClosed: to <= closedThrough,
    closedThrough,
  };
}

export function readCurrentAdjustment(
  context: Pick<OpenPersonRecords, 'account' | 'person'>,
  { PayAdjustmentDataID, PayAdjustmentDate }: PersonAdjustment,
): Promise<PersonAdjustment | undefined> {
  const day = dayIn(PayAdjustmentDate);
  const read = async (days: DayRange) => {
    const { rows } = await readAdjustments(context, days);
    return rows;
  };
  return findCurrentRecord(
    { from: day, to: day },
    read,
    (one) => one.PayAdjustmentDataID === PayAdjustmentDataID,
  );
}

/** Opens locked days for users who can edit locked time cards. Closed days stay closed. */
const withLockedDaysOpen = ({ rows, ...list }: AdjustmentList): AdjustmentList => ({
  ...list,
  isReadOnly: list.isClosed,
  rows: rows.map((row) => ({ ...row, IsLockedOrClosed: row.IsClosed ?? row.IsLockedOrClosed })),
});

/**
 * Returns the list without hidden values. Without the right to see rates, totals are hidden too,
 * because the rate could be calculated from them.
 */
export function asSeenBy(
  { canSeeRates, canEditLocked }: AdjustmentRights,
  loadedList: AdjustmentList,
): AdjustmentList {
  const { rows, totals, ...list } = canEditLocked ? withLockedDaysOpen(loadedList) : loadedList;
  if (canSeeRates) return { ...list, rows, totals };
  const usesFormula = (id: number) =>
    rows.some(({ UseFormula, PayAdjustmentID }) => UseFormula && PayAdjustmentID === id);
  return {
    ...list,
    rows: rows.map((row) => (row.UseFormula ? { ...row, Rate: null, Total: null } : row)),
    totals: totals.map((one) => (usesFormula(one.PayAdjustmentID) ? { ...one, Total: null } : one)),
  };
}

/**
 * Returns true if the user can edit the adjustment. Hidden values can't be overwritten, and payouts
 * need a screen with a form for them.
 */
export function canBeEdited(
  { IsBuyout, UseFormula, Unit, Total }: PersonAdjustment,
  { hasBuyouts, isViewOnly }: AdjustmentsKind,
): boolean {
  const isHidden = (UseFormula ? Unit : Total) == null;
  return !isViewOnly && !isHidden && (hasBuyouts || !IsBuyout);
}
