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
import { isWeek } from '../../src/periods/periods';
import type { NewPunch } from '../../src/records/records';
import type { MissingPunchEntry, TimeCardShift } from '../../src/time-cards/time-cards';
import type { Punch } from '../book';
import { decline, ownPersonOf, type RequestContext, type TimeHandlers } from '../handlers';
import { adjustmentsIn, payAdjustments } from '../pay-adjustments/own';
import { unitOf, workDetailsOf } from '../people/labor-levels';
import { instantOf } from '../schedules/usual';
import { isOpen, isOpenFor, lockedDayText, payrollPolicyOn, timeUserOf } from '../settings';
import { compTimeHandlers, withoutCompTime } from '../time-off/comp-time';
import { dayIn, midnight } from '../wall-clock';
import { isApprovedByManager, ownApprovedEntryIds } from './approvals';
import { shiftsIn, workedDaysOf } from './worked-stretches';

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
function shiftsOf(who: RequestContext, from: Day, to: Day): TimeCardShift[] {
  const { book, language } = who;
  const person = ownPersonOf(who);
  const approved = ownApprovedEntryIds(person, book);
  const locks = timeUserOf(person, book);
  const days = withoutCompTime(person, workedDaysOf(person, book, from, to), book);
  const shifts = shiftsIn(days, person, book, language);
  const isLocked = ({ ApplyToDate }: TimeCardShift) => !isOpen(dayIn(ApplyToDate), locks);
  const open = new Set(
    shifts.filter((one) => !approved.has(one.TimeSlicePostID)).map((one) => one.ApplyToDate),
  );
  const approvedDays = new Set(
    days
      .filter((day) => isApprovedByManager(person, book, day, locks))
      .map(({ day }) => midnight(day)),
  );
  return shifts.map((one) => ({
    ...one,
    EmpApprovedDay: isLocked(one) || !open.has(one.ApplyToDate),
    MgrApprovedDay: approvedDays.has(one.ApplyToDate),
    MgrApprovedShift: approvedDays.has(one.ApplyToDate),
    IsLocked: isLocked(one),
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
  if (isWeek(DefaultPeriodType)) {
    const start = weekStart(day, book.company.weekStartsOn);
    return [start, addDays(start, 6)];
  }
  const { StartDateTime, EndDateTime } = payrollPolicyOn(day, book);
  return [dayIn(StartDateTime), dayIn(EndDateTime)];
}

function openDays(who: RequestContext) {
  const { TimeCardLockedThru } = timeUserOf(ownPersonOf(who), who.book);
  // Future days can already be filled in.
  return { first: addDays(dayIn(TimeCardLockedThru), 1), last: addDays(who.book.today, 62) };
}

export const timeCard: TimeHandlers<TimeCardOperations> = {
  'EMPLOYEE.TIMECARD.GET_TIMECARDS': (query, who) => {
    const [from, to] = rangeOf(query, who);
    const { laborLevels } = who.book;
    return {
      TimeCardShifts: shiftsOf(who, from, to).map((one) => ({
        ...markSandboxOnly(one, 'EmpNoteOut'),
        FullyQualifiedDetailName: laborLevels.fullNameOf(unitOf(one)),
        JobName: laborLevels.nameOf(jobCostingLevel, one.JCDetailID),
        LaborAssignmentName: laborLevels.nameOf(laborDistributionLevel, one.LDDetailID),
      })),
      PayAdjustments: adjustmentsIn(who, from, to),
      RangeStartDate: midnight(from),
      RangeEndDate: midnight(to),
    };
  },
  'EMPLOYEE.TIMECARD.APPROVE_SHIFTS': ({ TspRecordsToChangeApproval: ids, NewStatus }, who) => {
    const { book } = who;
    const { first, last } = openDays(who);
    const known = new Set(shiftsOf(who, first, last).map(({ TimeSlicePostID }) => TimeSlicePostID));
    if (!ids.every((id) => known.has(id))) decline(who, texts.changed);
    const approved = ownApprovedEntryIds(ownPersonOf(who), book);
    for (const id of ids) NewStatus ? approved.add(id) : approved.delete(id);
    return { value: true };
  },
  'EMPLOYEE.PUNCH.ADD_MISSING_PUNCH': ({ MissingPunches }, who) => {
    const undo: (() => void)[] = [];
    try {
      for (const punch of MissingPunches) undo.push(addMissing(punch, who));
    } catch (refusal) {
      // Either all punches are saved, or none.
      for (const one of undo.reverse()) one();
      throw refusal;
    }
    return undefined;
  },
  ...payAdjustments,
  ...compTimeHandlers,
};

/** Adds a punch to the shift in which it is missing. Returns a function that removes it again. */
function addMissing(missing: MissingPunchEntry, who: RequestContext): () => void {
  const { book } = who;
  const person = ownPersonOf(who);
  const type = Number(missing.TransactionType) as PunchType;
  const [day = '', time = ''] = missing.TransactionLocalDateTime.split('T');
  const at = instantOf(day, time.slice(0, 5), book.company.zone);
  if (at > book.now) decline(who, texts.future);

  const near = [day, addDays(day, -1)].flatMap((one) => book.shiftsOf(person, one));
  const lacking = near.filter(({ punches }) => gapIn(punches, type));
  // If no punch is missing, the new one is added to a complete shift.
  const shift = (lacking.length > 0 ? lacking : near).find(({ punches }) => {
    const { after, before } = gapIn(punches, type) ?? { after: punches[0]! };
    return at > after.at && at < (before?.at ?? after.at + longestShift);
  });
  if (!shift) return decline(who, texts.order);
  if (!isOpenFor(who, shift.day)) decline(who, lockedDayText);
  const before = shift.punches;
  const after = gapIn(before, type)?.after ?? before[0]!;
  const chosen = (id: string | undefined, usual: number) => (id === undefined ? usual : Number(id));
  book.addForgottenPunch(person, shift, {
    at,
    type,
    source: punchSources.EMPLOYEE_STAGE,
    LaborLevelDetailID: chosen(missing.LaborLevelDetailID, after.LaborLevelDetailID),
    JobCostingDetailID: chosen(missing.JobCostingDetailID, after.JobCostingDetailID),
    LaborDistributionDetailID: chosen(
      missing.LaborDistributionDetailID,
      after.LaborDistributionDetailID,
    ),
    ...(missing.EmployeeNote && { note: missing.EmployeeNote }),
  });
  return () => {
    shift.punches = before;
  };
}

const minuteOf = (at: number) => Math.floor(at / 60_000);

/**
 * Adds a transfer to a past shift. The work after it, up to the next transfer, is booked on the new
 * unit.
 */
export function transferAfterwards(transfer: NewPunch, who: RequestContext): undefined {
  const { book } = who;
  const person = ownPersonOf(who);
  const { EmployeeNote: note } = transfer;
  const where = workDetailsOf(transfer);
  const at = Date.parse(transfer.PostShiftTransactionDatetime!);
  const day = dayOf(at, book.company.zone);
  const shift = [day, addDays(day, -1)]
    .flatMap((one) => book.shiftsOf(person, one))
    .find(
      ({ punches }) =>
        punches.at(-1)!.type === CLOCK_OUT && punches[0]!.at < at && at < punches.at(-1)!.at,
    );
  const last = shift?.punches.findLast((punch) => punch.at <= at);
  if (!shift || !last || last.type === BEGIN_MEAL) return decline(who, texts.order);
  if (!isOpenFor(who, shift.day)) decline(who, lockedDayText);
  // A transfer in the same minute is replaced, as the employee is correcting it.
  shift.punches = shift.punches.filter(
    (punch) => punch.type !== TRANSFER || minuteOf(punch.at) !== minuteOf(at),
  );
  const next =
    shift.punches.find((punch) => punch.at > at && punch.type === TRANSFER)?.at ??
    Number.POSITIVE_INFINITY;
  shift.punches = shift.punches.map((punch) =>
    punch.at > at && punch.at < next ? { ...punch, ...where } : punch,
  );
  book.addForgottenPunch(person, shift, {
    ...where,
    at,
    type: TRANSFER,
    source: punchSources.EMPLOYEE_STAGE,
    ...(note && { note }),
  });
  return undefined;
}

const { CLOCK_OUT, BEGIN_MEAL, END_MEAL, TRANSFER } = punchTypes;

/** Returns the punches between which one of this type is missing. */
function gapIn(
  punches: readonly Punch[],
  type: PunchType,
): { after: Punch; before?: Punch } | undefined {
  const last = punches.at(-1)!;
  if (type === CLOCK_OUT) return last.type === CLOCK_OUT ? undefined : { after: last };
  const meal = punches.findIndex(
    (punch, index) =>
      punch.type === BEGIN_MEAL && punches[index + 1] && punches[index + 1]!.type !== END_MEAL,
  );
  return type === END_MEAL && meal >= 0
    ? { after: punches[meal]!, before: punches[meal + 1]! }
    : undefined;
}
