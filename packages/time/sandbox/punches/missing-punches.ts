import { addDays, type Day } from '@vandrel/core/day';
import { refuse as refuseRequest, type SandboxRequest } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import type { AdminShift, WorkPunchChange } from '../../src/admin-time-card/admin-time-card';
import { lastOrganizationLevel, payTypes, punchSources, punchTypes } from '../../src/codes/codes';
import type { MissingPunchInsight } from '../../src/insights/insights';
import type {
  EmployeeMissingPunches,
  ManagerMissingPunches,
  MissingPunchDay,
  PredictedPunch,
  RecordedShift,
} from '../../src/missing-punches/missing-punches';
import type { TimeBook } from '../book';
import { Refusal, type RequestContext } from '../handlers';
import { visiblePerson } from '../people/administrators';
import { mustHaveRight } from '../people/rights';
import { type PlannedShift, usualWorkDetails } from '../schedules/planned-shift';
import { userIdOf } from '../schedules/usual';
import { isClosed, timeUserOf } from '../settings';
import { storedPerBook } from '../stored-per-book';
import { adminTimeCardHandlers } from '../time-cards/admin';
import {
  hasMissingPunch,
  missingPunchCode,
  workedDaysBetween,
} from '../time-cards/worked-stretches';
import { midnightWallClock } from '../wall-clock';

const byManager = {
  TimeSlicePreId: 0,
  SupervisorApprovedIn: true,
  EmployeeApprovedIn: false,
} as const;
const { CLOCK_OUT, BEGIN_MEAL, END_MEAL } = punchTypes;
/** The punches that employees have sent and that managers haven't reviewed yet. */
const sentPunches = storedPerBook(() => new Map<string, EmployeeMissingPunches['punches']>());

/**
 * True if the employee has already sent the missing punch, so that the portal doesn't ask again.
 */
export const hasSent = (book: TimeBook, insightId: string): boolean =>
  sentPunches(book).has(insightId);

const idOf = ({ weid }: Person, day: Day) => `${weid}-${day}`;
/**
 * Returns the punch that an employee has sent for a missing one. It must be of this type, and later
 * than `since`.
 */
export function sentPunchFor(person: Person, day: Day, book: TimeBook, type: number, since = '') {
  const punches = sentPunches(book).get(idOf(person, day)) ?? [];
  return punches.find(
    (one) => Number(one.TransactionType) === type && one.TransactionLocalDateTime > since,
  );
}
const contextOf = ({ user, book, language, toJson }: SandboxRequest<'time'>): RequestContext => ({
  book,
  user,
  person: book.personOf(user.guid),
  source: punchSources.UNKNOWN,
  language,
  toJson,
});
/** Returns the days on which a manager can still add a missing punch. */
function daysWithMissingPunch(person: Person, book: TimeBook): Day[] {
  const timeUser = timeUserOf(person, book);
  return workedDaysBetween(person, book, addDays(book.today, -60), book.today)
    .filter((day) => hasMissingPunch(day) && !isClosed(day.day, timeUser))
    .map(({ day }) => day);
}
/**
 * Returns the employee and the day of an insight. Managers can open those of their employees, other
 * users only their own.
 */
function personAndDayOf(request: SandboxRequest<'time'>, insightId: string) {
  const { book } = request;
  const context = contextOf(request);
  const person = book.people.find(({ weid }) => insightId.startsWith(`${weid}-`));
  if (!person) return undefined;
  const isOwn = person === context.person;
  // Refuses employees whom the user may not see.
  if (!isOwn) visiblePerson(context, userIdOf(person));
  const day = insightId.slice(person.weid.length + 1);
  return day ? { context, person, day, isOwn } : undefined;
}

const timeCardDay = (context: RequestContext, person: Person, day: Day) => {
  const params = {
    UserID: userIdOf(person),
    FromDate: midnightWallClock(day),
    ToDate: midnightWallClock(day),
  };
  const getTimeCard = adminTimeCardHandlers['ADMIN.TIMECARD.GET_TIMECARD'];
  return getTimeCard(params, context, {}).TimeCard!.Days![0]!;
};

function recordedShifts(entries: readonly AdminShift[]): RecordedShift[] {
  const work = entries.filter(({ IsWorkType }) => IsWorkType);
  return work.flatMap((one, index): RecordedShift[] => {
    const {
      RoundedDateTimeIn,
      RoundedDateTimeOut,
      TimeSlicePreIDIn,
      TimeSlicePreIDOut,
      LaborLevels,
    } = one;
    const units = LaborLevels!.filter(
      ({ OrdinalPosition: level, IsUnassigned }) =>
        !IsUnassigned && level! <= lastOrganizationLevel,
    );
    const row = {
      ...Object.fromEntries(
        units.map(({ OrdinalPosition: level, LLDetailID }) => [`LLDetailID${level}`, LLDetailID]),
      ),
      PayTypeID: -1,
      PayTypeName: one.TypeName,
      TimeSlicePreIDIn,
      TimeSlicePreIDOut,
      RoundedDateTimeIn: RoundedDateTimeIn ?? '',
      RoundedDateTimeOut: RoundedDateTimeOut ?? '',
      MissingPunchTypeIn: one.HasMissingPunchShiftInType ? missingPunchCode(END_MEAL) : 0,
      MissingPunchTypeOut: one.HasMissingPunchShiftOutType ? missingPunchCode(CLOCK_OUT) : 0,
    };
    const nextEntry = work[index + 1];
    if (!nextEntry || one.PunchTypeOut !== BEGIN_MEAL) return [row];
    const meal = {
      ...row,
      PayTypeID: payTypes.MEAL,
      PayTypeName: 'Meal',
      MissingPunchTypeIn: 0,
      MissingPunchTypeOut: 0,
      RoundedDateTimeIn: row.RoundedDateTimeOut,
      RoundedDateTimeOut: nextEntry.RoundedDateTimeIn ?? '',
    };
    return [row, meal];
  });
}

export function workerInsights(asked: SandboxRequest<'time'>): { content: MissingPunchInsight[] } {
  try {
    const { book, parameters } = asked;
    const context = contextOf(asked);
    const person = visiblePerson(context, Number(parameters['userId']));
    return {
      content: daysWithMissingPunch(person, book).map((date) => ({
        insightId: idOf(person, date),
        date,
      })),
    };
  } catch (refusal) {
    if (refusal instanceof Refusal) return refuseRequest(403);
    throw refusal;
  }
}

function predictionOf({ end }: PlannedShift, language: 'en' | 'es'): PredictedPunch {
  const details = { en: 'Suggested from the schedule.', es: 'Sugerido según el horario.' }[
    language
  ];
  return {
    datetime: end,
    punchType: 'work',
    punchInOut: 'out',
    reasoning: [{ header: 'Hover Prediction', details }],
  };
}

export function missingPunchDay(asked: SandboxRequest<'time'>): MissingPunchDay {
  const { book, world, parameters, company } = asked;
  const insightId = parameters['insightId'] ?? '';
  const personAndDay = personAndDayOf(asked, insightId);
  if (!personAndDay) return refuseRequest(404);
  const { person, day: date, context } = personAndDay;
  // Reads the time card with an administrator's permissions, as employees may see their own day,
  // too.
  const administrator = world.users.find(({ kind }) => kind === 'admin')!;
  const { TimeCardShiftDetails, ApplyToDate } = timeCardDay(
    { ...context, user: administrator },
    person,
    date,
  );
  const plannedShift = book.roster.expectedShifts(person, date).at(-1);
  const punches = sentPunches(book).get(insightId) ?? [];
  return {
    insightId,
    date,
    clientData: { tellruntimecaid: company.caid.replace(/^A/, 'T') },
    dayData: {
      MissingPunches: punches.map((one) => ({
        ...one,
        TransactionType: Number(one.TransactionType),
      })),
      timeCard: {
        TimeCardShifts: recordedShifts(TimeCardShiftDetails as AdminShift[]),
        ApplyToDate,
      },
      tellrunUserId: userIdOf(person),
    },
    predictions: plannedShift ? [predictionOf(plannedShift, asked.language)] : [],
    providerName: `${person.firstName} ${person.lastName}`,
  };
}

/** The punches have to be reviewed by a manager. */
export function keepEmployeePunches(asked: SandboxRequest<'time'>): {
  pendingAdminReview: boolean;
} {
  const { insightId, punches }: EmployeeMissingPunches = asked.body;
  const personAndDay = personAndDayOf(asked, insightId);
  if (!personAndDay?.isOwn) return refuseRequest(404);
  sentPunches(asked.book).set(insightId, punches);
  return { pendingAdminReview: true };
}

export function saveManagerPunches(asked: SandboxRequest<'time'>): object {
  const { insightId, punches }: ManagerMissingPunches = asked.body;
  try {
    const personAndDay = personAndDayOf(asked, insightId);
    if (!personAndDay) return refuseRequest(404);
    const { context, person, day } = personAndDay;
    mustHaveRight(context, 'TIMECARD', 'edit');
    const save = adminTimeCardHandlers['ADMIN.TIMECARD.SAVE_WORK_PUNCHES'];
    for (const { EmployeeNote: _, ...punch } of punches) {
      const { TimeCardShiftDetails } = timeCardDay(context, person, day);
      const entries = TimeCardShiftDetails!.filter(({ IsWorkType }) => IsWorkType);
      const entry = entries.find((one) => one.HasMissingPunchShiftOutType) ?? entries.at(-1);
      if (!entry) return refuseRequest(404);
      const newPunch: WorkPunchChange = {
        ...punch,
        TransactionType: punch.TransactionType as WorkPunchChange['TransactionType'],
        ...byManager,
      };
      const knownPunch: WorkPunchChange = {
        ...newPunch,
        ...usualWorkDetails,
        TimeSlicePreId: entry.TimeSlicePreIDIn,
        TransactionType: entry.PunchTypeIn,
        MgrNote: entry.Notes!.ManagerNoteIn ?? '',
        TransactionLocalDateTime: entry.ShiftActualDateTimeIn ?? entry.RoundedDateTimeIn!,
      };
      save(
        { UserID: userIdOf(person), Kind: 'Edit', Punches: [knownPunch, newPunch] },
        context,
        {},
      );
    }
    sentPunches(asked.book).delete(insightId);
    return {};
  } catch (refusal) {
    if (!(refusal instanceof Refusal)) throw refusal;
    return refuseRequest(422, {
      messages: [
        { messageId: `${refusal.StatusCode}`, messageText: refusal.Value, messageStatus: 'ERROR' },
      ],
    });
  }
}
