import type { Day } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import type { WorkPunchChange } from '../../src/admin-time-card/admin-time-card';
import { compTimeStatuses, jobCostingLevel, laborDistributionLevel } from '../../src/codes/codes';
import type { MendedPunch, ShiftToMend, TaskOperations } from '../../src/tasks/tasks';
import type { TimeBook } from '../book';
import { decline, type RequestContext, successEnvelope, type TimeHandlers } from '../handlers';
import { personFor } from '../people/administrators';
import { unitOf } from '../people/labor-levels';
import { mustHave } from '../people/rights';
import { sentPunchFor } from '../punches/missing-punches';
import { dayOfId, shiftMinutes } from '../schedules/usual';
import { acknowledgedExceptionIds, exceptionIdOf, exceptionTexts } from '../time-cards/cards';
import { CardChange } from '../time-cards/change';
import { missedDays } from '../time-cards/hours';
import { timeCardShiftsBetween } from '../time-cards/worked-stretches';
import { addCompTimeToBalance, compTimeRequests, overtimeOf } from '../time-off/comp-time';
import { after, dayIn, midnight } from '../wall-clock';
import { adjustmentTaskHandlers } from './adjustments';
import { mustBeOwnCompany, nameAndNumberOf, refuseAsDecided } from './answers';
import { actionItemsFor, approvalTasksFor } from './list';
import { shiftTaskHandlers } from './shifts';
import { timeOffTaskHandlers } from './time-off';

const hour = 3600;
const { REQUESTED, APPROVED, DENIED } = compTimeStatuses;
const paidOvertime = {
  en: 'This overtime has already been paid.',
  es: 'Estas horas extra ya se pagaron.',
};
const future = { en: 'This time is in the future.', es: 'Esta hora todavía no ha llegado.' };

/** Returns the planned end of the shift. If there is none, it is half a usual shift later. */
function suggestedEnd(person: Person, { roster }: TimeBook, day: Day, start: string): string {
  const planned = roster.expected(person, day).find(({ end }) => end > start);
  return planned?.end ?? after(start, shiftMinutes / 2);
}
const hasGap = (shift: ShiftToMend) =>
  shift.MissingPunchTypeIn! > 0 || shift.MissingPunchTypeOut! > 0;

function shiftsToMend(person: Person, { book, language }: RequestContext, day: Day): ShiftToMend[] {
  const { laborLevels } = book;
  const worked = timeCardShiftsBetween(person, book, day, day, language).filter(
    ({ IsWorkType }) => IsWorkType,
  );
  return worked.map((one, index) => {
    const unit = unitOf(one);
    const before = worked[index - 1]?.RoundedDateTimeOut;
    const [sentIn, sentOut] = [one.MissingPunchTypeIn, one.MissingPunchTypeOut].map((missing) =>
      missing > 0
        ? sentPunchFor(person, day, book, missing + 1, one.RoundedDateTimeIn || before)
        : undefined,
    );
    return {
      ApplyToDate: one.ApplyToDate,
      MissingPunchTypeIn: one.MissingPunchTypeIn,
      MissingPunchTypeOut: one.MissingPunchTypeOut,
      ...(one.MissingPunchTypeIn > 0 && before && { SuggestedDateTimeIn: after(before, 30) }),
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
  'ADMIN.TASKS.GET_APPROVAL_TASK_LIST_FOR_USER': ({ take }, who) => {
    const asked = approvalTasksFor(who);
    return { taskList: asked.slice(0, take), totalCount: asked.length };
  },
  'ADMIN.TASKS.GET_ACTION_ITEM_TASK_LIST_FOR_USER': ({ take }, who) => {
    const items = actionItemsFor(who);
    return { taskList: items.slice(0, take), totalCount: items.length };
  },

  ...timeOffTaskHandlers,
  ...shiftTaskHandlers,
  ...adjustmentTaskHandlers,
  'ADMIN.TIMETRACK.COMPTIMEREQUEST.GET_COMP_TIME_REQUESTS': (
    { requestId, userId, customerId },
    who,
  ) => {
    mustBeOwnCompany(who, customerId);
    const person = personFor(who, userId);
    const request =
      compTimeRequests(who.book).find(
        (one) => one.CompTimeRequestID === requestId && one.weid === person.weid,
      ) ?? refuseAsDecided();
    return {
      ...successEnvelope,
      ...nameAndNumberOf(person),
      RequestStatus: request.StatusType,
      RequestedHours: request.SecsToConvert! / hour,
      TotalOvertime: overtimeOf(person, who.book, request.from, request.to) / hour,
      EmployeeNote: '',
      StartDate: midnight(request.from),
      SubmittedOn: request.submitted,
    };
  },
  'ADMIN.TIMETRACK.COMPTIMEREQUEST.PROCESS_COMP_TIME_APPROVAL': (
    { compTimeRequestId, userId, isApprove },
    who,
  ) => {
    mustHave(who, 'TIMEOFF_REQUEST', 'edit');
    const person = personFor(who, userId);
    const request = compTimeRequests(who.book).find(
      (one) => one.CompTimeRequestID === compTimeRequestId && one.weid === person.weid,
    );
    if (request?.StatusType !== REQUESTED) return refuseAsDecided();
    const { company, world } = who.book;
    if (
      isApprove &&
      world.book('payroll', company)?.hasPaidOvertime(person, request.from, request.to)
    )
      decline(who, paidOvertime);
    const status = isApprove ? APPROVED : DENIED;
    Object.assign(request, { StatusType: status, ProcessingStatusType: status });
    if (isApprove) addCompTimeToBalance(person, request, who.book);
    return successEnvelope;
  },

  'ADMIN.TASKS.GET_MISSING_PUNCHES': ({ UserID, ApplyToDate, customerId }, who) => {
    mustBeOwnCompany(who, customerId);
    const Shifts = shiftsToMend(personFor(who, UserID), who, dayIn(ApplyToDate));
    return Shifts.some(hasGap) ? { ...successEnvelope, Shifts } : refuseAsDecided();
  },
  'ADMIN.TASKS.ADD_MISSING_PUNCHES': ({ UserID, ApplyToDate, Punches }, who) => {
    mustHave(who, 'TIMECARD', 'edit');
    const { book } = who;
    const person = personFor(who, UserID);
    const shifts = shiftsToMend(person, who, dayIn(ApplyToDate));
    const shift = shifts.find(hasGap) ?? shifts.at(-1) ?? refuseAsDecided();
    if (Punches.some((punch) => book.roster.instant(punch.TransactionLocalDateTime) > book.now))
      decline(who, future);
    const change = new CardChange(who, person);
    for (const punch of Punches) change.putPunches([punchFrom(punch, shift)]);
    return change.save();
  },

  'ADMIN.TIMETRACK.TIMECARD.GET_TIMECARD_EXCEPTION': (
    { UserId, ExceptionDetailID, customerId },
    who,
  ) => {
    mustBeOwnCompany(who, customerId);
    const { book, language } = who;
    const person = personFor(who, UserId);
    mustBeOpen(person, ExceptionDetailID, book);
    return {
      ...successEnvelope,
      FirstName: person.firstName,
      LastName: person.lastName,
      EmpIdentifier: person.employeeNumber,
      ExceptionName: exceptionTexts[1][language],
      ExceptionPunchTime:
        book.roster.expected(person, dayOfId(ExceptionDetailID))[0]?.start ?? null,
      ExceptionMessage: exceptionTexts[1][language],
      ExceptionPolicyRuleType: 1,
    };
  },
  'ADMIN.TIMETRACK.TIMECARD.ACKNOWLEDGE_TIMECARD_EXCEPTION': (
    { userId, ExceptionDetailID },
    who,
  ) => {
    mustHave(who, 'TIMECARD', 'edit');
    mustBeOpen(personFor(who, userId), ExceptionDetailID, who.book);
    acknowledgedExceptionIds(who.book).add(ExceptionDetailID);
    return successEnvelope;
  },
};

/** Refuses the request unless the employee missed this day, and nobody has reviewed it yet. */
function mustBeOpen(person: Person, id: number, book: TimeBook): void {
  const day = dayOfId(id);
  const isMissed =
    exceptionIdOf(person, day) === id && missedDays([person], book, day, day).length > 0;
  if (!isMissed || acknowledgedExceptionIds(book).has(id)) refuseAsDecided();
}
