import { addDays, type Day, dayOf, weekStart } from '@vandrel/core/day';
import { markSandboxOnly } from '@vandrel/sandbox/area';
import {
  dateNavigation,
  jobCostingLevel,
  laborDistributionLevel,
  type PunchType,
  punchSources,
  punchTypes,
} from '../../src/codes/codes';
import type { TimeCardOperations, TimeCardQuery } from '../../src/operations/time-card';
import { isWeekRange } from '../../src/periods/periods';
import type { NewPunch } from '../../src/records/records';
import type { MissingPunchEntry, TimeCardShift } from '../../src/time-cards/time-cards';
import type { Punch } from '../book';
import { ownPersonOf, type RequestContext, refuseBecause, type TimeHandlers } from '../handlers';
import { adjustmentsIn, ownAdjustmentHandlers } from '../pay-adjustments/own';
import { unitIdOf, workDetailsOf } from '../people/labor-levels';
import { instantOf } from '../schedules/usual';
import { canChangeOwnDay, isLocked, lockedDayText, payrollPolicyOn, timeUserOf } from '../settings';
import { compTimeHandlers, withoutCompTime } from '../time-off/comp-time';
import { dayIn, midnightWallClock } from '../wall-clock';
import { isApprovedByManager, ownApprovedEntryIds } from './approvals';
import { shiftsIn, workedDaysBetween } from './worked-stretches';

const { CLOCK_OUT, BEGIN_MEAL, END_MEAL, TRANSFER } = punchTypes;

const texts = {
  changed: {
    en: 'Your time card has changed. Check it again.',
    es: 'Su tarjeta de tiempo ha cambiado. Revísela de nuevo.',
  },
  order: {
    en: 'This time doesn’t fit with your other punches. Check the time and day.',
    es: 'Esta hora no encaja entre sus otros registros. Revise la hora y el día.',
  },
  future: { en: 'This time is in the future.', es: 'Esta hora todavía no ha llegado.' },
} as const;
const longestShift = 16 * 3_600_000;

/** Returns the entries of the user's time card. Locked entries count as approved. */
function ownEntriesBetween(context: RequestContext, from: Day, to: Day): TimeCardShift[] {
  const { book, language } = context;
  const person = ownPersonOf(context);
  const approvedIds = ownApprovedEntryIds(person, book);
  const timeUser = timeUserOf(person, book);
  const days = withoutCompTime(person, workedDaysBetween(person, book, from, to), book);
  const entries = shiftsIn(days, person, book, language);
  const isOnLockedDay = ({ ApplyToDate }: TimeCardShift) => isLocked(dayIn(ApplyToDate), timeUser);
  const daysToApprove = new Set(
    entries.filter((one) => !approvedIds.has(one.TimeSlicePostID)).map((one) => one.ApplyToDate),
  );
  const approvedDays = new Set(
    days
      .filter((day) => isApprovedByManager(person, book, day, timeUser))
      .map(({ day }) => midnightWallClock(day)),
  );
  return entries.map((one) => ({
    ...one,
    EmpApprovedDay: isOnLockedDay(one) || !daysToApprove.has(one.ApplyToDate),
    MgrApprovedDay: approvedDays.has(one.ApplyToDate),
    MgrApprovedShift: approvedDays.has(one.ApplyToDate),
    IsLocked: isOnLockedDay(one),
  }));
}

function rangeOf(
  { StartDate, EndDate, DateNavigation, DefaultPeriodType }: TimeCardQuery,
  { book }: RequestContext,
): readonly [Day, Day] {
  const days: Record<number, Day> = {
    [dateNavigation.PREVIOUS]: addDays(dayIn(StartDate), -1),
    [dateNavigation.CURRENT]: dayIn(StartDate),
    [dateNavigation.NEXT]: addDays(dayIn(EndDate), 1),
  };
  const day = days[DateNavigation]!;
  if (isWeekRange(DefaultPeriodType)) {
    const start = weekStart(day, book.company.weekStartsOn);
    return [start, addDays(start, 6)];
  }
  const { StartDateTime, EndDateTime } = payrollPolicyOn(day, book);
  return [dayIn(StartDateTime), dayIn(EndDateTime)];
}

function editableDays(context: RequestContext) {
  const { TimeCardLockedThru } = timeUserOf(ownPersonOf(context), context.book);
  // Future days can already be filled in.
  return { from: addDays(dayIn(TimeCardLockedThru), 1), to: addDays(context.book.today, 62) };
}

export const ownTimeCardHandlers: TimeHandlers<TimeCardOperations> = {
  'EMPLOYEE.TIMECARD.GET_TIMECARDS': (query, context) => {
    const [from, to] = rangeOf(query, context);
    const { laborLevels } = context.book;
    return {
      TimeCardShifts: ownEntriesBetween(context, from, to).map((one) => ({
        ...markSandboxOnly(one, 'EmpNoteOut'),
        FullyQualifiedDetailName: laborLevels.fullNameOf(unitIdOf(one)),
        JobName: laborLevels.nameOf(jobCostingLevel, one.JCDetailID),
        LaborAssignmentName: laborLevels.nameOf(laborDistributionLevel, one.LDDetailID),
      })),
      PayAdjustments: adjustmentsIn(context, from, to),
      RangeStartDate: midnightWallClock(from),
      RangeEndDate: midnightWallClock(to),
    };
  },
  'EMPLOYEE.TIMECARD.APPROVE_SHIFTS': ({ TspRecordsToChangeApproval: ids, NewStatus }, context) => {
    const { book } = context;
    const { from, to } = editableDays(context);
    const entries = ownEntriesBetween(context, from, to);
    const existingIds = new Set(entries.map(({ TimeSlicePostID }) => TimeSlicePostID));
    if (!ids.every((id) => existingIds.has(id))) refuseBecause(context, texts.changed);
    const approvedIds = ownApprovedEntryIds(ownPersonOf(context), book);
    for (const id of ids)
      if (NewStatus) approvedIds.add(id);
      else approvedIds.delete(id);
    return { value: true };
  },
  'EMPLOYEE.PUNCH.ADD_MISSING_PUNCH': ({ MissingPunches }, context) => {
    const removals: (() => void)[] = [];
    try {
      for (const punch of MissingPunches) removals.push(addMissingPunch(punch, context));
    } catch (refusal) {
      // Either all punches are saved, or none.
      for (const remove of removals.reverse()) remove();
      throw refusal;
    }
    return undefined;
  },
  ...ownAdjustmentHandlers,
  ...compTimeHandlers,
};

/** Adds a punch to the shift in which it is missing. Returns a function that removes it again. */
function addMissingPunch(missing: MissingPunchEntry, context: RequestContext): () => void {
  const { book } = context;
  const person = ownPersonOf(context);
  const type = Number(missing.TransactionType) as PunchType;
  const [day = '', time = ''] = missing.TransactionLocalDateTime.split('T');
  const at = instantOf(day, time.slice(0, 5), book.company.zone);
  if (at > book.now) refuseBecause(context, texts.future);

  const nearShifts = [day, addDays(day, -1)].flatMap((one) => book.shiftsOf(person, one));
  const incompleteShifts = nearShifts.filter(({ punches }) => gapIn(punches, type));
  // If no punch is missing, the new one is added to a complete shift.
  const candidates = incompleteShifts.length > 0 ? incompleteShifts : nearShifts;
  const shift = candidates.find(({ punches }) => {
    const { previous, next } = gapIn(punches, type) ?? { previous: punches[0]! };
    return at > previous.at && at < (next?.at ?? previous.at + longestShift);
  });
  if (!shift) refuseBecause(context, texts.order);
  if (!canChangeOwnDay(context, shift.day)) refuseBecause(context, lockedDayText);
  const formerPunches = shift.punches;
  const previous = gapIn(formerPunches, type)?.previous ?? formerPunches[0]!;
  book.addForgottenPunch(person, shift, {
    at,
    type,
    source: punchSources.EMPLOYEE_STAGE,
    LaborLevelDetailID: Number(missing.LaborLevelDetailID ?? previous.LaborLevelDetailID),
    JobCostingDetailID: Number(missing.JobCostingDetailID ?? previous.JobCostingDetailID),
    LaborDistributionDetailID: Number(
      missing.LaborDistributionDetailID ?? previous.LaborDistributionDetailID,
    ),
    ...(missing.EmployeeNote && { note: missing.EmployeeNote }),
  });
  return () => {
    shift.punches = formerPunches;
  };
}

const minuteOf = (at: number) => Math.floor(at / 60_000);

/**
 * Adds a transfer to a past shift. The work after it, up to the next transfer, is booked on the new
 * unit.
 */
export function transferAfterwards(transfer: NewPunch, context: RequestContext): undefined {
  const { book } = context;
  const person = ownPersonOf(context);
  const { EmployeeNote: note } = transfer;
  const workDetails = workDetailsOf(transfer);
  const at = Date.parse(transfer.PostShiftTransactionDatetime!);
  const day = dayOf(at, book.company.zone);
  const nearShifts = [day, addDays(day, -1)].flatMap((one) => book.shiftsOf(person, one));
  const shift = nearShifts.find(({ punches }) => {
    const firstPunch = punches[0]!;
    const lastPunch = punches.at(-1)!;
    return lastPunch.type === CLOCK_OUT && firstPunch.at < at && at < lastPunch.at;
  });
  const previous = shift?.punches.findLast((punch) => punch.at <= at);
  if (!shift || !previous || previous.type === BEGIN_MEAL) refuseBecause(context, texts.order);
  if (!canChangeOwnDay(context, shift.day)) refuseBecause(context, lockedDayText);
  // A transfer in the same minute is replaced, as the employee is correcting it.
  shift.punches = shift.punches.filter(
    (punch) => punch.type !== TRANSFER || minuteOf(punch.at) !== minuteOf(at),
  );
  const nextTransfer = shift.punches.find((punch) => punch.at > at && punch.type === TRANSFER);
  const end = nextTransfer?.at ?? Number.POSITIVE_INFINITY;
  shift.punches = shift.punches.map((punch) =>
    punch.at > at && punch.at < end ? { ...punch, ...workDetails } : punch,
  );
  book.addForgottenPunch(person, shift, {
    ...workDetails,
    at,
    type: TRANSFER,
    source: punchSources.EMPLOYEE_STAGE,
    ...(note && { note }),
  });
  return undefined;
}

/** Returns the punches between which one of this type is missing. */
function gapIn(
  punches: readonly Punch[],
  type: PunchType,
): { previous: Punch; next?: Punch } | undefined {
  const lastPunch = punches.at(-1)!;
  if (type === CLOCK_OUT) return lastPunch.type === CLOCK_OUT ? undefined : { previous: lastPunch };
  if (type !== END_MEAL) return undefined;
  for (const [index, previous] of punches.entries()) {
    const next = punches[index + 1];
    if (previous.type === BEGIN_MEAL && next && next.type !== END_MEAL) return { previous, next };
  }
  return undefined;
}
