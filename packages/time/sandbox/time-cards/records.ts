import { sumBy } from 'es-toolkit';
import type { AdminShift, TimeCardDay } from '../../src/admin-time-card/admin-time-card';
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
import { may } from '../people/rights';
import { answersIn } from '../punches/punching';
import { isOpen, isShut } from '../settings';
import { enteredDaysOff } from '../time-off/entered-days-off';
import { midnight } from '../wall-clock';
import { managerApprovalOf, ownApprovedEntryIds } from './approvals';
import {
  entriesHashOf,
  exceptionsOf,
  ownApprovals,
  type PersonTimeCard,
  secondsOff,
} from './cards';
import { forecastOn } from './forecasts';
import { modifiersOf } from './modifiers';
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

function shiftRecord(
  entry: CardEntry,
  day: WorkedDay,
  card: PersonTimeCard,
  who: RequestContext,
): AdminShift {
  const { book, language } = who;
  const { person, locks } = card;
  const { worked, off, missed } = entry;
  const { start, end, isRunning = false } = worked?.stretch ?? {};
  const judgement = managerApprovalOf(person, book, day, entry, locks);
  const { role = ADMIN } = judgement;
  const isApprovedByPerson =
    !isOpen(day.day, locks) || ownApprovedEntryIds(person, book).has(entry.id);
  const exception = exceptionsOf(person, [day], book, language).map(
    ({ ExceptionType, ExceptionMessage, IsAcknowledged }) => ({
      ExceptionPolicyRuleID: ExceptionType,
      ExceptionMessage,
      IsAcknowledged,
      AcknowledgedBy: 0,
    }),
  );
  const typed = enteredDaysOff(book).get(entry.id);
  const isLacking = worked !== undefined && isIncompleteStretch(worked.stretch);
  const seconds = (worked ?? off ?? absence).seconds;
  const overtime = worked?.overtime ?? 0;
  const unpaid = off?.type === payTypes.UNPAID ? seconds : 0;
  const time = (punch: Punch | undefined, else_: WallClock | undefined) =>
    punch ? book.wallClock(punch.at) : else_;
  const begin = time(start, off?.start ?? missed?.start);
  const over = time(end, off?.end ?? missed?.end);
  const rounded = (at: WallClock | undefined) => (at ? `${at.slice(0, 16)}:00` : null);
  const planned =
    worked && book.roster.expected(person, day.day).find((shift) => !begin || shift.end > begin);
  return {
    TimeSlicePostID: entry.id,
    TimeSlicePreIDIn: entry.punchIds[0],
    TimeSlicePreIDOut: entry.punchIds[1],
    ApplyToDate: midnight(day.day),
    HashCode: entriesHashOf([entry], day, card),
    IsWorkType: worked !== undefined,
    PayTypeId: worked ? -1 : (off ?? absence).type,
    TypeName: (worked ? workName : (off ?? absence).name)[language],
    RoundedDateTimeIn: rounded(begin),
    RoundedDateTimeOut: rounded(over),
    ...(begin && { ShiftActualDateTimeIn: begin }),
    ...(over && { ShiftActualDateTimeOut: over }),
    ...(planned && start?.type === CLOCK_IN && { ShiftScheduledDateTimeIn: planned.start }),
    ...(planned && end?.type === CLOCK_OUT && { ShiftScheduledDateTimeOut: planned.end }),
    ...(worked && !planned && { ScheduledInNone: true, ScheduledOutNone: true }),
    PunchTypeIn: worked ? (start?.type ?? CLOCK_IN) : START_NON_WORK,
    PunchTypeOut: worked ? (end?.type ?? CLOCK_OUT) : END_NON_WORK,
    DurationSecs: seconds,
    RegularSecs: seconds - overtime - unpaid,
    UnpaidSecs: unpaid,
    OvertimeDetails: overtime > 0 ? [{ OTName: overtimeName[language], OTSecs: overtime }] : [],
    LaborLevels: levelsOf(
      worked ? bookedPunchOf(worked.stretch) : (typed?.where ?? book.laborLevels.usualFor(person)),
      book,
    ),
    Notes: {
      ...(start?.note && { EmployeeNoteIn: start.note }),
      ...(end?.note && { EmployeeNoteOut: end.note }),
      ...(start?.managerNote && { ManagerNoteIn: start.managerNote }),
      ...(end?.managerNote && { ManagerNoteOut: end.managerNote }),
      ...(typed?.note && { [typed.isOwn ? 'EmployeeNoteIn' : 'ManagerNoteIn']: typed.note }),
      ...(start?.answers && { PunchPromptDataIn: answersIn(language, start.answers) }),
      ...(end?.answers && { PunchPromptDataOut: answersIn(language, end.answers) }),
    },
    IsApproved: judgement.isApproved,
    IsEditable: !isShut(day.day, locks, may(who, 'CANEDITLOCKEDTIMECARDS', 'edit')),
    EmployeeApprovalStatus: isApprovedByPerson,
    EmployeeApprovalOutStatus: isApprovedByPerson,
    ManagerApprovals: [
      {
        // One approval is enough, so the other levels are -1.
        MgrApproved: !judgement.isApproved ? 0 : role === MANAGER1 ? 1 : -1,
        MgrApprovedBy: (role === MANAGER1 && judgement.by) || null,
        Mgr2Approved: judgement.isApproved && role === MANAGER2 ? 1 : -1,
        Mgr2ApprovedBy: (role === MANAGER2 && judgement.by) || null,
        AdminApproved: judgement.isApproved && role === ADMIN ? 1 : -1,
        AdminApprovedBy: (role === ADMIN && judgement.by) || null,
      },
    ],
    HasMissingPunchShiftInType: worked !== undefined && !start,
    HasMissingPunchShiftOutType: worked !== undefined && !end && !isRunning,
    ExceptionsIn: missed || (isLacking && !start) ? exception : [],
    ExceptionsOut: isLacking && start ? exception : [],
    ...(worked && {
      Modifiers: modifiersOf(who, entry.id),
      ShiftDifferentialDetails: differentialsOf(who, entry.id, day.day),
    }),
    IsForecastedEntry: false,
    IsPremiumType: false,
    IsBankedCompTime: false,
    IsCallBackFromSystem: false,
  };
}

const isRunning = ({ worked }: WorkedDay) => worked.some(({ stretch }) => stretch.isRunning);

export function dayRecord(day: WorkedDay, card: PersonTimeCard, who: RequestContext): TimeCardDay {
  const { book } = who;
  const { person, locks } = card;
  const entries = entriesOf(day, person, book);
  const shifts = entries.map((entry) => shiftRecord(entry, day, card, who));
  const isLocked = isShut(day.day, locks, false);
  const isClosed = isShut(day.day, locks, true);
  const { some, missing } = ownApprovals({ ...card, days: [day] });
  const own = shifts.filter((one) => one.EmployeeApprovalStatus).length;
  const forecast = entries.length === 0 ? forecastOn(person, day.day, book) : [];
  return {
    ApplyToDate: midnight(day.day),
    HashCode: entriesHashOf(entries, day, card),
    UserId: book.nameOf(person).UserID,
    MissingPunchCount: day.worked.filter(({ stretch }) => isIncompleteStretch(stretch)).length,
    ...(entries.length > 0 && {
      EmployeeApprovalStatus:
        some && !missing ? 'APPROVED' : own > 0 ? 'PARTLY_APPROVED' : 'NOT_APPROVED',
      // If the employee is still working, the day can't be approved yet.
      ManagerApprovalStatus: isRunning(day)
        ? 'NO_STATUS'
        : shifts.every((one) => one.IsApproved)
          ? 'APPROVED'
          : 'PENDING_REVIEW',
    }),
    IsTimeCardClosed: isClosed,
    IsTimeCardLocked: isLocked,
    PaidSecs:
      sumBy(day.worked, ({ seconds }) => seconds) +
      secondsOff(day) -
      secondsOff(day, payTypes.UNPAID),
    TimeCardShiftDetails: shifts,
    ...(forecast.length > 0 && {
      ForecastedSecs: sumBy(forecast, ({ worked }) => worked!.seconds),
      TimeCardForecastedShiftDetails: forecast.map((entry) => ({
        ...shiftRecord(entry, day, card, who),
        IsForecastedEntry: true,
      })),
    }),
  };
}
