import { sumBy } from 'es-toolkit';
import type {
  AdminShift,
  ApprovalOfLevels,
  TimeCardDay,
} from '../../src/admin-time-card/admin-time-card';
import {
  approvalRoles,
  jobCostingLevel,
  laborDistributionLevel,
  payTypes,
  punchTypes,
  unassigned,
} from '../../src/codes/codes';
import type { WallClock, WorkDetails } from '../../src/records/records';
import type { Punch, TimeBook } from '../book';
import type { RequestContext } from '../handlers';
import { answersIn } from '../punches/punching';
import { isClosed, isLocked } from '../settings';
import { enteredDaysOff } from '../time-off/entered-days-off';
import { midnightWallClock } from '../wall-clock';
import { managerApprovalOf, ownApprovedEntryIds } from './approvals';
import {
  entriesHashOf,
  exceptionsOf,
  isRunning,
  ownApprovals,
  type PersonTimeCard,
  paidTimeOffSecondsOf,
} from './cards';
import { forecastEntriesOn } from './forecasts';
import { modifierRecordsOf } from './modifiers';
import { whyNotEditable } from './open-days';
import { differentialsOf } from './shift-differentials';
import {
  absence,
  bookedPunchOf,
  type CardEntry,
  entriesOf,
  isIncompleteStretch,
  type WorkedDay,
  workName,
} from './worked-stretches';

const { MANAGER1, MANAGER2, ADMIN } = approvalRoles;
const { START_NON_WORK, END_NON_WORK, CLOCK_IN, CLOCK_OUT } = punchTypes;
const overtimeName = { en: 'Overtime', es: 'Horas extra' } as const;

/** Returns the units by level, then job costing and labor distribution if they are used. */
export function levelsOf(place: WorkDetails, { laborLevels }: TimeBook): AdminShift['LaborLevels'] {
  const units = laborLevels
    .pathTo(place.LaborLevelDetailID)
    .map(({ LLDetailID, level, DetailName }) => ({
      LLDetailID,
      OrdinalPosition: level,
      IsUnassigned: false,
      DetailName,
    }));
  const others = [
    [jobCostingLevel, place.JobCostingDetailID],
    [laborDistributionLevel, place.LaborDistributionDetailID],
  ] as const;
  return [
    ...units,
    ...others.map(([OrdinalPosition, id]) => ({
      LLDetailID: id > 0 ? id : unassigned,
      OrdinalPosition,
      IsUnassigned: id <= 0,
      DetailName: laborLevels.nameOf(OrdinalPosition, id),
    })),
  ];
}

function managerApprovalRecord({
  isApproved,
  role = ADMIN,
  by,
}: ReturnType<typeof managerApprovalOf>): ApprovalOfLevels {
  const approvalBy = (level: number): 1 | -1 => (isApproved && role === level ? 1 : -1);
  const nameFor = (level: number) => (role === level && by) || null;
  return {
    // One approval is enough, so the other levels are -1. 0 means that nobody has approved.
    MgrApproved: isApproved ? approvalBy(MANAGER1) : 0,
    MgrApprovedBy: nameFor(MANAGER1),
    Mgr2Approved: approvalBy(MANAGER2),
    Mgr2ApprovedBy: nameFor(MANAGER2),
    AdminApproved: approvalBy(ADMIN),
    AdminApprovedBy: nameFor(ADMIN),
  };
}

function shiftRecord(
  entry: CardEntry,
  day: WorkedDay,
  card: PersonTimeCard,
  context: RequestContext,
): AdminShift {
  const { book, language } = context;
  const { person, timeUser } = card;
  const { worked, off, missed } = entry;
  const { start, end, isRunning = false } = worked?.stretch ?? {};
  const managerApproval = managerApprovalOf(person, book, day, entry, timeUser);
  const isApprovedByPerson =
    isLocked(day.day, timeUser) || ownApprovedEntryIds(person, book).has(entry.id);
  const exceptions = exceptionsOf(person, [day], book, language).map(
    ({ ExceptionType, ExceptionMessage, IsAcknowledged }) => ({
      ExceptionPolicyRuleID: ExceptionType,
      ExceptionMessage,
      IsAcknowledged,
      AcknowledgedBy: 0,
    }),
  );
  const enteredDayOff = enteredDaysOff(book).get(entry.id);
  const lacksPunch = worked !== undefined && isIncompleteStretch(worked.stretch);
  const place = worked
    ? bookedPunchOf(worked.stretch)
    : (enteredDayOff?.workDetails ?? book.laborLevels.defaultPlaceOf(person));
  const { seconds } = worked ?? off ?? absence;
  const overtime = worked?.overtime ?? 0;
  const unpaid = off?.type === payTypes.UNPAID ? seconds : 0;
  const timeOfPunch = (punch: Punch | undefined) => punch && book.wallClock(punch.at);
  const startTime = timeOfPunch(start) ?? off?.start ?? missed?.start;
  const endTime = timeOfPunch(end) ?? off?.end ?? missed?.end;
  const toFullMinute = (at: WallClock | undefined) => (at ? `${at.slice(0, 16)}:00` : null);
  const expectedShifts = worked ? book.roster.expectedShifts(person, day.day) : [];
  const plannedShift = expectedShifts.find((shift) => !startTime || shift.end > startTime);
  return {
    TimeSlicePostID: entry.id,
    TimeSlicePreIDIn: entry.punchIds[0],
    TimeSlicePreIDOut: entry.punchIds[1],
    ApplyToDate: midnightWallClock(day.day),
    HashCode: entriesHashOf([entry], day, card),
    IsWorkType: worked !== undefined,
    PayTypeId: worked ? -1 : (off ?? absence).type,
    TypeName: (worked ? workName : (off ?? absence).name)[language],
    RoundedDateTimeIn: toFullMinute(startTime),
    RoundedDateTimeOut: toFullMinute(endTime),
    ...(startTime && { ShiftActualDateTimeIn: startTime }),
    ...(endTime && { ShiftActualDateTimeOut: endTime }),
    ...(plannedShift &&
      start?.type === CLOCK_IN && { ShiftScheduledDateTimeIn: plannedShift.start }),
    ...(plannedShift && end?.type === CLOCK_OUT && { ShiftScheduledDateTimeOut: plannedShift.end }),
    ...(worked && !plannedShift && { ScheduledInNone: true, ScheduledOutNone: true }),
    PunchTypeIn: worked ? (start?.type ?? CLOCK_IN) : START_NON_WORK,
    PunchTypeOut: worked ? (end?.type ?? CLOCK_OUT) : END_NON_WORK,
    DurationSecs: seconds,
    RegularSecs: seconds - overtime - unpaid,
    UnpaidSecs: unpaid,
    OvertimeDetails: overtime > 0 ? [{ OTName: overtimeName[language], OTSecs: overtime }] : [],
    LaborLevels: levelsOf(place, book),
    Notes: {
      ...(start?.note && { EmployeeNoteIn: start.note }),
      ...(end?.note && { EmployeeNoteOut: end.note }),
      ...(start?.managerNote && { ManagerNoteIn: start.managerNote }),
      ...(end?.managerNote && { ManagerNoteOut: end.managerNote }),
      ...(enteredDayOff?.note && {
        [enteredDayOff.isOwn ? 'EmployeeNoteIn' : 'ManagerNoteIn']: enteredDayOff.note,
      }),
      ...(start?.answers && { PunchPromptDataIn: answersIn(language, start.answers) }),
      ...(end?.answers && { PunchPromptDataOut: answersIn(language, end.answers) }),
    },
    IsApproved: managerApproval.isApproved,
    IsEditable: whyNotEditable(context, day.day, timeUser) === undefined,
    EmployeeApprovalStatus: isApprovedByPerson,
    EmployeeApprovalOutStatus: isApprovedByPerson,
    ManagerApprovals: [managerApprovalRecord(managerApproval)],
    HasMissingPunchShiftInType: worked !== undefined && !start,
    HasMissingPunchShiftOutType: worked !== undefined && !end && !isRunning,
    ExceptionsIn: missed || (lacksPunch && !start) ? exceptions : [],
    ExceptionsOut: lacksPunch && start ? exceptions : [],
    ...(worked && {
      Modifiers: modifierRecordsOf(context, entry.id),
      ShiftDifferentialDetails: differentialsOf(context, entry.id, day.day),
    }),
    IsForecastedEntry: false,
    IsPremiumType: false,
    IsBankedCompTime: false,
    IsCallBackFromSystem: false,
  };
}

function managerStatusOf(day: WorkedDay, shifts: readonly AdminShift[]) {
  // If the employee is still working, the day can't be approved yet.
  if (isRunning(day)) return 'NO_STATUS';
  return shifts.every((shift) => shift.IsApproved) ? 'APPROVED' : 'PENDING_REVIEW';
}
function employeeStatusOf(day: WorkedDay, card: PersonTimeCard, shifts: readonly AdminShift[]) {
  const { hasApproved, hasUnapproved } = ownApprovals({ ...card, days: [day] });
  if (hasApproved && !hasUnapproved) return 'APPROVED';
  return shifts.some((shift) => shift.EmployeeApprovalStatus) ? 'PARTLY_APPROVED' : 'NOT_APPROVED';
}

export function dayRecord(
  day: WorkedDay,
  card: PersonTimeCard,
  context: RequestContext,
): TimeCardDay {
  const { book } = context;
  const { person, timeUser } = card;
  const entries = entriesOf(day, person, book);
  const shifts = entries.map((entry) => shiftRecord(entry, day, card, context));
  const forecastEntries = entries.length === 0 ? forecastEntriesOn(person, day.day, book) : [];
  return {
    ApplyToDate: midnightWallClock(day.day),
    HashCode: entriesHashOf(entries, day, card),
    UserId: book.nameOf(person).UserID,
    MissingPunchCount: day.worked.filter(({ stretch }) => isIncompleteStretch(stretch)).length,
    ...(entries.length > 0 && {
      EmployeeApprovalStatus: employeeStatusOf(day, card, shifts),
      ManagerApprovalStatus: managerStatusOf(day, shifts),
    }),
    IsTimeCardClosed: isClosed(day.day, timeUser),
    IsTimeCardLocked: isLocked(day.day, timeUser),
    PaidSecs: sumBy(day.worked, ({ seconds }) => seconds) + paidTimeOffSecondsOf(day),
    TimeCardShiftDetails: shifts,
    ...(forecastEntries.length > 0 && {
      ForecastedSecs: sumBy(forecastEntries, ({ worked }) => worked!.seconds),
      TimeCardForecastedShiftDetails: forecastEntries.map((entry) => ({
        ...shiftRecord(entry, day, card, context),
        IsForecastedEntry: true,
      })),
    }),
  };
}
