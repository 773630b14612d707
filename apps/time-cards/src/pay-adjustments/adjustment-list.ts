import { type Day, type DayRange, daysBetween, today } from '@vandrel/core/day';
import { findCurrentRecord } from '@vandrel/time/account';
import { dayIn, endOf, startOf } from '@vandrel/time/clock';
import type { AdjustmentColumn, AdjustmentTotal, PersonAdjustment } from '@vandrel/time/person-adjustments';
import type { AccessTemplate } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';
import type { MeasuredStep } from '@vandrel/time/step';
import type { OpenPersonRecords } from '../person-records/person-records';

/** In what the places differ that show adjustments. */
export interface AdjustmentsKind {
  /** Time off that is paid out can be entered and changed. */
  hasBuyouts: boolean;
  /** The same can be entered on further days. */
  canCopy: boolean;
  hasHistory: boolean;
  /** New ones are entered in a dialog. */
  isAddedInDialog: boolean;
  /** Where a company has not said whether a change needs a note. */
  needsNote: boolean;
  /** They are looked at and acknowledged, but not changed. */
  isViewOnly?: boolean;
}
export const usualKind: AdjustmentsKind = { hasBuyouts: true, canCopy: true, hasHistory: true, isAddedInDialog: false, needsNote: true };
/** In the older time card. */
export const olderKind: AdjustmentsKind = { hasBuyouts: false, canCopy: false, hasHistory: false, isAddedInDialog: true, needsNote: false };

/** The same where a company changes them elsewhere. */
export const viewOnlyKind: AdjustmentsKind = { ...olderKind, isViewOnly: true };

export interface AdjustmentRights {
  view: boolean;
  add: boolean;
  edit: boolean;
  delete: boolean;
  /** What a unit is worth, and so what it comes to. */
  canSeeRates: boolean;
  canEditLocked: boolean;
  isNoteRequired: boolean;
}
export function adjustmentRights(access: AccessTemplate, { needsNote, isViewOnly = false }: AdjustmentsKind): AdjustmentRights {
  const { section } = rightsIn(access);
  const { view, add, edit, delete: remove } = section('PAY_ADJUSTMENTS');
  const canSeeRates = section('PAY_ADJUSTMENT_RATES').view;
  const canEditLocked = section('CAN_EDIT_LOCKED_TIMECARDS').edit;
  const { FeatureAccessTemplateDetailSettings: settings = [] } = access;
  const note = settings.find(({ AdditionalSettingsType }) => AdditionalSettingsType === 'REQUIRE_MANAGER_NOTE_WITH_EDIT');
  return {
    view,
    add: add && !isViewOnly,
    edit,
    delete: remove && !isViewOnly,
    canSeeRates,
    canEditLocked,
    isNoteRequired: note?.IsEnabled ?? needsNote,
  };
}

const mostDaysAway = 366;
/** A wrong year would put it where nobody looks for it. */
export const isFarOff = (day: Day): boolean => Math.abs(daysBetween(today(), day)) > mostDaysAway;

export interface Sorting {
  column: AdjustmentColumn;
  isAscending: boolean;
}
export interface AdjustmentList {
  rows: readonly PersonAdjustment[];
  totals: readonly AdjustmentTotal[];
  /** Nothing can be changed on any of these days. */
  isReadOnly: boolean;
  /** … not even by whoever may change what is only locked. */
  isClosed: boolean;
  closedThrough: Day;
}

/** Some services have no text where it is empty. */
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
  const asked = { EmployeeID: person.UserID, FromDate: startOf(from), ToDate: endOf(to), SortAscending: isAscending, SortedColumn: column };
  const { PayAdjustments = [], OverviewTotals: totals = [], ...answer } = await account.call('GETPAYADJUSTMENTSBYUSER', asked, step);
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
  const read = async (days: DayRange) => (await readAdjustments(context, days)).rows;
  return findCurrentRecord({ from: day, to: day }, read, (one) => one.PayAdjustmentDataID === PayAdjustmentDataID);
}

/** Days that are only locked are open to whoever may change their hours. */
const unlocked = ({ rows, ...list }: AdjustmentList): AdjustmentList => ({
  ...list,
  isReadOnly: list.isClosed,
  rows: rows.map((row) => ({ ...row, IsLockedOrClosed: row.IsClosed ?? row.IsLockedOrClosed })),
});

/** Whoever may not see what a unit is worth could reckon it from what several come to. */
export function asSeenBy({ canSeeRates, canEditLocked }: AdjustmentRights, found: AdjustmentList): AdjustmentList {
  const { rows, totals, ...list } = canEditLocked ? unlocked(found) : found;
  if (canSeeRates) return { ...list, rows, totals };
  const isRated = (id: number) => rows.some(({ UseFormula, PayAdjustmentID }) => UseFormula && PayAdjustmentID === id);
  return {
    ...list,
    rows: rows.map((row) => (row.UseFormula ? { ...row, Rate: null, Total: null } : row)),
    totals: totals.map((one) => (isRated(one.PayAdjustmentID) ? { ...one, Total: null } : one)),
  };
}

/** What is hidden from somebody can’t be written over by them, and buyouts only where there is a form for them. */
export const canBeEdited = (
  { IsBuyout, UseFormula, Unit, Total }: PersonAdjustment,
  { hasBuyouts, isViewOnly }: AdjustmentsKind,
): boolean => !isViewOnly && (hasBuyouts || !IsBuyout) && (UseFormula ? Unit : Total) != null;
