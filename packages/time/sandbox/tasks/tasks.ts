import type { Day } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import type { WorkPunchChange } from '../../src/admin-time-card/admin-time-card';
import { compTimeStatuses, jobCostingLevel, laborDistributionLevel } from '../../src/codes/codes';
import type { MendedPunch, ShiftToMend, TaskOperations } from '../../src/tasks/tasks';
import type { TimeBook } from '../book';
import {
  type RequestContext,
  refuseBecause,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import { visiblePerson } from '../people/administrators';
import { unitIdOf } from '../people/labor-levels';
import { mustHaveRight } from '../people/rights';
import { sentPunchFor } from '../punches/missing-punches';
import { dayOfId, shiftMinutes } from '../schedules/usual';
import {
  acknowledgedExceptionIds,
  exceptionIdOf,
  exceptionTexts,
  exceptionTypes,
} from '../time-cards/cards';
import { CardChange } from '../time-cards/change';
import { missedDays } from '../time-cards/hours';
import { timeCardShiftsBetween } from '../time-cards/worked-stretches';
import { addCompTimeToBalance, compTimeRequests, overtimeBetween } from '../time-off/comp-time';
import { addMinutes, dayIn, midnightWallClock } from '../wall-clock';
import { adjustmentTaskHandlers } from './adjustments';
import { mustBeOwnCompany, nameAndNumberOf, refuseAsDecided } from './answers';
import { actionItemsFor, approvalTasksFor } from './list';
import { shiftTaskHandlers } from './shifts';
import { timeOffTaskHandlers } from './time-off';

const hour = 3600;
const { REQUESTED, APPROVED, DENIED } = compTimeStatuses;
const alreadyPaidText = {
  en: 'This overtime has already been paid.',
  es: 'Estas horas extra ya se pagaron.',
};
const futureText = { en: 'This time is in the future.', es: 'Esta hora todavía no ha llegado.' };

/** Returns the planned end of the shift. If there is none, it is half a usual shift later. */
function suggestedEnd(person: Person, { roster }: TimeBook, day: Day, start: string): string {
  const plannedShift = roster.expectedShifts(person, day).find(({ end }) => end > start);
  return plannedShift?.end ?? addMinutes(start, shiftMinutes / 2);
}
const lacksPunch = (shift: ShiftToMend) =>
  shift.MissingPunchTypeIn! > 0 || shift.MissingPunchTypeOut! > 0;

function shiftsToCorrect(
  person: Person,
  { book, language }: RequestContext,
  day: Day,
): ShiftToMend[] {
  const { laborLevels } = book;
  const shifts = timeCardShiftsBetween(person, book, day, day, language);
  const workShifts = shifts.filter(({ IsWorkType }) => IsWorkType);
  return workShifts.map((one, index) => {
    const unit = unitIdOf(one);
    const previousEnd = workShifts[index - 1]?.RoundedDateTimeOut;
    /** Returns the punch that the employee has sent. The code of a missing punch is its type - 1. */
    const sentFor = (missingPunchCode: number) =>
      missingPunchCode > 0
        ? sentPunchFor(
            person,
            day,
            book,
            missingPunchCode + 1,
            one.RoundedDateTimeIn || previousEnd,
          )
        : undefined;
    const sentIn = sentFor(one.MissingPunchTypeIn);
    const sentOut = sentFor(one.MissingPunchTypeOut);
    return {
      ApplyToDate: one.ApplyToDate,
      MissingPunchTypeIn: one.MissingPunchTypeIn,
      MissingPunchTypeOut: one.MissingPunchTypeOut,
      ...(one.MissingPunchTypeIn > 0 &&
        previousEnd && { SuggestedDateTimeIn: addMinutes(previousEnd, 30) }),
      ...(one.MissingPunchTypeOut > 0 && {
        SuggestedDateTimeOut: suggestedEnd(person, book, day, one.RoundedDateTimeIn),
      }),
      ...(sentIn && {
        SuggestedDateTimeIn: sentIn.TransactionLocalDateTime,
        ...sandboxOnly({ EmployeeNoteIn: sentIn.EmployeeNote }),
      }),
      ...(sentOut && {
        SuggestedDateTimeOut: sentOut.TransactionLocalDateTime,
        ...sandboxOnly({ EmployeeNoteOut: sentOut.EmployeeNote }),
      }),
      RoundedDateTimeIn: one.RoundedDateTimeIn || null,
      RoundedDateTimeOut: one.RoundedDateTimeOut || null,
      OrgUnitHierarchyDisplay: laborLevels.fullNameOf(unit),
      LLDetailID: unit,
      JCDetailID: one.JCDetailID,
      LDDetailID: one.LDDetailID,
      JobName: laborLevels.nameOf(jobCostingLevel, one.JCDetailID),
      LaborAssignmentName: laborLevels.nameOf(laborDistributionLevel, one.LDDetailID),
    };
  });
}

/** The punch is booked like the rest of the shift, unless the user chooses something else. */
const punchFrom = (
  punch: MendedPunch,
  { LLDetailID, JCDetailID, LDDetailID }: ShiftToMend,
): WorkPunchChange => ({
  TimeSlicePreId: 0,
  PunchSource: 0,
  LocationCoordinates: '',
  SupervisorApprovedIn: true,
  EmployeeApprovedIn: false,
  ...punch,
  LaborLevelDetailID: punch.LaborLevelDetailID || LLDetailID,
  JobCostingDetailID: punch.JobCostingDetailID || JCDetailID,
  LaborDistributionDetailID: punch.LaborDistributionDetailID || LDDetailID,
});

/**
 * The tasks of administrators. They aren't stored, but follow from what employees do. A task
 * disappears when it is decided.
 */
export const taskHandlers: TimeHandlers<TaskOperations> = {
  'ADMIN.TASKS.GET_APPROVAL_TASK_LIST_FOR_USER': ({ take }, context) => {
    const tasks = approvalTasksFor(context);
    return { taskList: tasks.slice(0, take), totalCount: tasks.length };
  },
  'ADMIN.TASKS.GET_ACTION_ITEM_TASK_LIST_FOR_USER': ({ take }, context) => {
    const items = actionItemsFor(context);
    return { taskList: items.slice(0, take), totalCount: items.length };
  },

  ...timeOffTaskHandlers,
  ...shiftTaskHandlers,
  ...adjustmentTaskHandlers,
  'ADMIN.TIMETRACK.COMPTIMEREQUEST.GET_COMP_TIME_REQUESTS': (
    { requestId, userId, customerId },
    context,
  ) => {
    mustBeOwnCompany(context, customerId);
    const person = visiblePerson(context, userId);
    const request =
      compTimeRequests(context.book).find(
        (one) => one.CompTimeRequestID === requestId && one.weid === person.weid,
      ) ?? refuseAsDecided();
    return {
      ...successEnvelope,
      ...nameAndNumberOf(person),
      RequestStatus: request.StatusType,
      RequestedHours: request.SecsToConvert! / hour,
      TotalOvertime: overtimeBetween(person, context.book, request.from, request.to) / hour,
      EmployeeNote: '',
      StartDate: midnightWallClock(request.from),
      SubmittedOn: request.submitted,
    };
  },
  'ADMIN.TIMETRACK.COMPTIMEREQUEST.PROCESS_COMP_TIME_APPROVAL': (
    { compTimeRequestId, userId, isApprove },
    context,
  ) => {
    mustHaveRight(context, 'TIMEOFF_REQUEST', 'edit');
    const person = visiblePerson(context, userId);
    const request = compTimeRequests(context.book).find(
      (one) => one.CompTimeRequestID === compTimeRequestId && one.weid === person.weid,
    );
    if (request?.StatusType !== REQUESTED) return refuseAsDecided();
    const { company, world } = context.book;
    const payroll = world.book('payroll', company);
    if (isApprove && payroll?.hasPaidOvertime(person, request.from, request.to))
      refuseBecause(context, alreadyPaidText);
    const status = isApprove ? APPROVED : DENIED;
    Object.assign(request, { StatusType: status, ProcessingStatusType: status });
    if (isApprove) addCompTimeToBalance(person, request, context.book);
    return successEnvelope;
  },

  'ADMIN.TASKS.GET_MISSING_PUNCHES': ({ UserID, ApplyToDate, customerId }, context) => {
    mustBeOwnCompany(context, customerId);
    const Shifts = shiftsToCorrect(visiblePerson(context, UserID), context, dayIn(ApplyToDate));
    return Shifts.some(lacksPunch) ? { ...successEnvelope, Shifts } : refuseAsDecided();
  },
  'ADMIN.TASKS.ADD_MISSING_PUNCHES': ({ UserID, ApplyToDate, Punches }, context) => {
    mustHaveRight(context, 'TIMECARD', 'edit');
    const { book } = context;
    const person = visiblePerson(context, UserID);
    const shifts = shiftsToCorrect(person, context, dayIn(ApplyToDate));
    const shift = shifts.find(lacksPunch) ?? shifts.at(-1) ?? refuseAsDecided();
    if (Punches.some((punch) => book.roster.instant(punch.TransactionLocalDateTime) > book.now))
      refuseBecause(context, futureText);
    const change = new CardChange(context, person);
    for (const punch of Punches) change.putPunches([punchFrom(punch, shift)]);
    return change.save();
  },

  'ADMIN.TIMETRACK.TIMECARD.GET_TIMECARD_EXCEPTION': (
    { UserId, ExceptionDetailID, customerId },
    context,
  ) => {
    mustBeOwnCompany(context, customerId);
    const { book, language } = context;
    const person = visiblePerson(context, UserId);
    mustNeedReview(person, ExceptionDetailID, book);
    return {
      ...successEnvelope,
      FirstName: person.firstName,
      LastName: person.lastName,
      EmpIdentifier: person.employeeNumber,
      ExceptionName: exceptionTexts[exceptionTypes.ABSENT][language],
      ExceptionPunchTime:
        book.roster.expectedShifts(person, dayOfId(ExceptionDetailID))[0]?.start ?? null,
      ExceptionMessage: exceptionTexts[exceptionTypes.ABSENT][language],
      ExceptionPolicyRuleType: exceptionTypes.ABSENT,
    };
  },
  'ADMIN.TIMETRACK.TIMECARD.ACKNOWLEDGE_TIMECARD_EXCEPTION': (
    { userId, ExceptionDetailID },
    context,
  ) => {
    mustHaveRight(context, 'TIMECARD', 'edit');
    mustNeedReview(visiblePerson(context, userId), ExceptionDetailID, context.book);
    acknowledgedExceptionIds(context.book).add(ExceptionDetailID);
    return successEnvelope;
  },
};

/** Refuses the request unless the employee missed this day, and nobody has reviewed it yet. */
function mustNeedReview(person: Person, id: number, book: TimeBook): void {
  const day = dayOfId(id);
  const isMissed =
    exceptionIdOf(person, day) === id && missedDays([person], book, day, day).length > 0;
  if (!isMissed || acknowledgedExceptionIds(book).has(id)) refuseAsDecided();
}
