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
  RecordedShift,
} from '../../src/missing-punches/missing-punches';
import type { TimeBook } from '../book';
import { Refusal, type RequestContext } from '../handlers';
import { oncePerBook } from '../once-per-book';
import { personFor } from '../people/administrators';
import { workDetailsOf } from '../people/labor-levels';
import { mustHave } from '../people/rights';
import { userIdOf } from '../schedules/usual';
import { isShut, timeUserOf } from '../settings';
import { adminTimeCardHandlers } from '../time-cards/admin';
import { hasMissingPunch, workedDaysOf } from '../time-cards/worked-stretches';
import { midnight } from '../wall-clock';

const byManager = {
  TimeSlicePreId: 0,
  SupervisorApprovedIn: true,
  EmployeeApprovedIn: false,
} as const;
const { CLOCK_OUT, BEGIN_MEAL, END_MEAL } = punchTypes;
/** The punches that employees have sent and that managers haven't reviewed yet. */
const sent = oncePerBook(() => new Map<string, EmployeeMissingPunches['punches']>());

/**
 * True if the employee has already sent the missing punch, so that the portal doesn't ask again.
 */
export const hasSent = (book: TimeBook, insightId: string): boolean => sent(book).has(insightId);

const idOf = ({ weid }: Person, day: Day) => `${weid}-${day}`;
/**
 * Returns the punch that an employee has sent for a missing one. It must be of this type, and later
 * than `since`.
 */
export const sentPunchFor = (person: Person, day: Day, book: TimeBook, type: number, since = '') =>
  sent(book)
    .get(idOf(person, day))
    ?.find((one) => Number(one.TransactionType) === type && one.TransactionLocalDateTime > since);
const whoAsks = ({ user, book, language, toJson }: SandboxRequest<'time'>): RequestContext => ({
  book,
  user,
  person: book.personOf(user.guid),
  source: punchSources.UNKNOWN,
  language,
  toJson: toJson,
});
function daysOf(person: Person, book: TimeBook, canEditLocked: boolean): Day[] {
  const locks = timeUserOf(person, book);
  return workedDaysOf(person, book, addDays(book.today, -60), book.today)
    .filter((day) => hasMissingPunch(day) && !isShut(day.day, locks, canEditLocked))
    .map(({ day }) => day);
}
/**
 * Returns the employee and the day of an insight. Managers can open those of their employees, other
 * users only their own.
 */
function found(asked: SandboxRequest<'time'>, insightId: string) {
  const { book, user } = asked;
  const who = whoAsks(asked);
  const person = book.people.find(({ weid }) => insightId.startsWith(`${weid}-`));
  if (person && person !== who.person) personFor(who, userIdOf(person));
  const day = person && insightId.slice(person.weid.length + 1);
  return person && day
    ? { who, person, day, isOwn: book.personOf(user.guid) === person }
    : undefined;
}

const cardOn = (who: RequestContext, person: Person, day: Day) => {
  const range = { UserID: userIdOf(person), FromDate: midnight(day), ToDate: midnight(day) };
  return adminTimeCardHandlers['ADMIN.TIMECARD.GET_TIMECARD'](range, who, {}).TimeCard!.Days![0]!;
};

function recorded(entries: readonly AdminShift[]): RecordedShift[] {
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
      MissingPunchTypeIn: one.HasMissingPunchShiftInType ? END_MEAL - 1 : 0,
      MissingPunchTypeOut: one.HasMissingPunchShiftOutType ? CLOCK_OUT - 1 : 0,
    };
    const next = work[index + 1];
    if (!next || one.PunchTypeOut !== BEGIN_MEAL) return [row];
    const meal = {
      ...row,
      PayTypeID: payTypes.MEAL,
      PayTypeName: 'Meal',
      MissingPunchTypeIn: 0,
      MissingPunchTypeOut: 0,
    };
    return [
      row,
      {
        ...meal,
        RoundedDateTimeIn: row.RoundedDateTimeOut,
        RoundedDateTimeOut: next.RoundedDateTimeIn ?? '',
      },
    ];
  });
}

export function workerInsights(asked: SandboxRequest<'time'>): { content: MissingPunchInsight[] } {
  try {
    const { book, parameters } = asked;
    const who = whoAsks(asked);
    const person = personFor(who, Number(parameters['userId']));
    return {
      content: daysOf(person, book, true).map((date) => ({ insightId: idOf(person, date), date })),
    };
  } catch (refusal) {
    if (refusal instanceof Refusal) return refuseRequest(403);
    throw refusal;
  }
}

export function missingPunchDay(asked: SandboxRequest<'time'>): MissingPunchDay {
  const { book, world, parameters, company } = asked;
  const insightId = parameters['insightId'] ?? '';
  const meant = found(asked, insightId);
  if (!meant) return refuseRequest(404);
  const { person, day: date } = meant;
  // Reads the time card with an administrator's permissions, as employees may see their own day,
  // too.
  const reader = { ...meant.who, user: world.users.find(({ kind }) => kind === 'admin')! };
  const { TimeCardShiftDetails, ApplyToDate } = cardOn(reader, person, date);
  const planned = book.roster.expected(person, date).at(-1);
  const remembered = sent(book).get(insightId) ?? [];
  return {
    insightId,
    date,
    clientData: { tellruntimecaid: company.caid.replace(/^A/, 'T') },
    dayData: {
      MissingPunches: remembered.map((one) => ({
        ...one,
        TransactionType: Number(one.TransactionType),
      })),
      timeCard: { TimeCardShifts: recorded(TimeCardShiftDetails as AdminShift[]), ApplyToDate },
      tellrunUserId: userIdOf(person),
    },
    predictions: planned
      ? [
          {
            datetime: planned.end,
            punchType: 'work',
            punchInOut: 'out',
            reasoning: [
              {
                header: 'Hover Prediction',
                details:
                  asked.language === 'es'
                    ? 'Sugerido según el horario.'
                    : 'Suggested from the schedule.',
              },
            ],
          },
        ]
      : [],
    providerName: `${person.firstName} ${person.lastName}`,
  };
}

/** The punches have to be reviewed by a manager. */
export function keepEmployeePunches(asked: SandboxRequest<'time'>): {
  pendingAdminReview: boolean;
} {
  const { insightId, punches }: EmployeeMissingPunches = asked.body;
  const meant = found(asked, insightId);
  if (!meant?.isOwn) return refuseRequest(404);
  sent(asked.book).set(insightId, punches);
  return { pendingAdminReview: true };
}

export function saveManagerPunches(asked: SandboxRequest<'time'>): object {
  const { insightId, punches }: ManagerMissingPunches = asked.body;
  try {
    const meant = found(asked, insightId);
    if (!meant) return refuseRequest(404);
    const { who, person, day } = meant;
    mustHave(who, 'TIMECARD', 'edit');
    const save = adminTimeCardHandlers['ADMIN.TIMECARD.SAVE_WORK_PUNCHES'];
    for (const { EmployeeNote: _, ...punch } of punches) {
      const entries = cardOn(who, person, day).TimeCardShiftDetails!.filter(
        ({ IsWorkType }) => IsWorkType,
      );
      const entry = entries.find((one) => one.HasMissingPunchShiftOutType) ?? entries.at(-1);
      if (!entry) return refuseRequest(404);
      const added: WorkPunchChange = {
        ...punch,
        TransactionType: punch.TransactionType as WorkPunchChange['TransactionType'],
        ...byManager,
      };
      const known: WorkPunchChange = {
        ...added,
        ...workDetailsOf({
          LaborLevelDetailID: 0,
          JobCostingDetailID: 0,
          LaborDistributionDetailID: 0,
        }),
        TimeSlicePreId: entry.TimeSlicePreIDIn,
        TransactionType: entry.PunchTypeIn,
        MgrNote: entry.Notes!.ManagerNoteIn ?? '',
        TransactionLocalDateTime: entry.ShiftActualDateTimeIn ?? entry.RoundedDateTimeIn!,
      };
      save({ UserID: userIdOf(person), Kind: 'Edit', Punches: [known, added] }, who, {});
    }
    sent(asked.book).delete(insightId);
    return {};
  } catch (refusal) {
    if (!(refusal instanceof Refusal)) throw refusal;
    return refuseRequest(422, [
      { messageId: `${refusal.StatusCode}`, messageText: refusal.Value, messageStatus: 'ERROR' },
    ]);
  }
}
