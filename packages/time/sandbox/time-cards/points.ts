import { addDays, type Day, daysBetween, daysFrom, weekdayOf } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import { sortBy } from 'es-toolkit';
import { punchTypes } from '../../src/codes/codes';
import type {
  PointsAuditData,
  PointsOperations,
  PointsSource,
  PointsTrackingAuditEntry,
  PointsTrackingRecord,
} from '../../src/points/points';
import type { TimeBook } from '../book';
import {
  decline,
  type Localized,
  type RequestContext,
  rangeAsked,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import { oncePerBook } from '../once-per-book';
import { nameOfUser, peopleFor, personFor } from '../people/administrators';
import { mustHave } from '../people/rights';
import { userIdIn, userIdOf } from '../schedules/usual';
import { dayIn, midnight, minutesBetween } from '../wall-clock';
import { acknowledgedExceptionIds, exceptionIdOf, exceptionTexts } from './cards';
import { mustBeOpen } from './open-days';
import { hasMissingPunch, type WorkedDay, workedDaysOf } from './worked-stretches';

const section = 'TIMECARD';
const texts = {
  gone: { en: 'These points no longer exist.', es: 'Estos puntos ya no existen.' },
  rule: {
    en: 'Choose a rule group that’s in effect on that day.',
    es: 'Elija un grupo de reglas vigente ese día.',
  },
  points: { en: 'Enter a number of points up to 99.', es: 'Ingrese un número de puntos hasta 99.' },
} as const;
const late = { en: 'Late in', es: 'Llegada tarde' } as const;
const system = { en: 'Attendance rules', es: 'Reglas de asistencia' } as const;

/** How long points count, in days. */
const reach = 91;
const mostPoints = 99;
/** There is a meeting on Wednesdays. It is the only day on which being one minute late counts. */
const meetingDay = 3;
/** In days. Older exceptions don't have to be reviewed any more. */
const timeToForget = 7;

interface Rule {
  id: number;
  name: Localized;
  /** How many days ago the rule took effect. */
  age?: number;
}
const attendance: Rule = { id: 1, name: { en: 'Attendance', es: 'Asistencia' } };
const punctuality: Rule = { id: 2, name: { en: 'Punctuality', es: 'Puntualidad' } };
const conduct: Rule = { id: 3, name: { en: 'Conduct', es: 'Conducta' }, age: 10 };
const rules = [attendance, punctuality, conduct];
const rulesOn = (day: Day, { today }: TimeBook) =>
  rules.filter(({ age = reach }) => day >= addDays(today, -age));

/** The consequences of reaching a number of points. */
const limits: readonly [points: number, text: Localized][] = [
  [4, { en: 'Verbal warning', es: 'Advertencia verbal' }],
  [8, { en: 'Written warning', es: 'Advertencia por escrito' }],
];

interface Points {
  id: number;
  day: Day;
  source: PointsSource;
  rule: Rule;
  points: number;
  isExcused: boolean;
  note: string;
  exception?: Localized;
}
interface Change {
  id: number;
  at: number;
  by: string;
  before: Points | null;
  after: Points;
}
/** Points that users have added, changed or deleted. All others follow from the time card. */
const keptFor = oncePerBook(() => ({
  own: new Map<number, Points>(),
  deleted: new Set<number>(),
  changes: [] as Change[],
  seen: new Map<number, boolean>(),
}));

const firstOfLate = 1_000_000_000_000;
const firstOfPerfect = 2 * firstOfLate;

/** An employee without a planned shift can't be late. */
function isLate(person: Person, { day }: WorkedDay, book: TimeBook): boolean {
  if (weekdayOf(day) !== meetingDay) return false;
  const [planned] = book.roster.expected(person, day);
  const came = book.shiftsOf(person, day)[0]?.punches[0];
  return (
    planned !== undefined &&
    came?.type === punchTypes.CLOCK_IN &&
    minutesBetween(planned.start, book.wallClock(came.at)) > 0
  );
}

/** Returns the points that follow from an employee's time card and the company's rules. */
function foundBy(person: Person, book: TimeBook): Points[] {
  const from = addDays(book.today, -reach);
  const to = addDays(book.today, -1);
  const usual = { source: 'EXCEPTION', isExcused: false, note: '' } as const;
  const days = workedDaysOf(person, book, from, to);
  const found = days.flatMap((day): Points[] => {
    const id = exceptionIdOf(person, day.day);
    const of = { ...usual, day: day.day };
    return [
      ...(day.isMissed
        ? [{ ...of, id, rule: attendance, points: 1, exception: exceptionTexts[1] }]
        : []),
      ...(hasMissingPunch(day)
        ? [{ ...of, id, rule: attendance, points: 0.5, exception: exceptionTexts[2] }]
        : []),
      ...(isLate(person, day, book)
        ? [{ ...of, id: firstOfLate + id, rule: punctuality, points: 0.5, exception: late }]
        : []),
    ];
  });
  // An employee who wasn't absent for a whole month loses a point, even if they were late.
  const firsts = daysFrom(from, book.today).filter((day) => day.endsWith('-01'));
  const perfect = firsts.slice(1).flatMap((day, index): Points[] => {
    const isIn = (one: { day: Day }) => firsts[index]! <= one.day && one.day < day;
    if (
      found.some((one) => isIn(one) && one.rule === attendance) ||
      !days.some((one) => isIn(one) && one.worked.length > 0)
    )
      return [];
    const id = firstOfPerfect + exceptionIdOf(person, day);
    return [{ ...usual, id, day, source: 'PERFECT_ATTENDANCE', rule: attendance, points: -1 }];
  });
  return [...found, ...perfect];
}

function pointsOf(person: Person, book: TimeBook): Points[] {
  const { own, deleted } = keptFor(book, person.weid);
  const found = foundBy(person, book).filter(({ id }) => !own.has(id));
  return sortBy(
    [...found, ...own.values()].filter(({ id }) => !deleted.has(id)),
    ['day', 'id'],
  );
}
export const enteredPointsOf = (
  person: Person,
  book: TimeBook,
  days: readonly Day[],
  rule?: number,
) => {
  const { own, deleted } = keptFor(book, person.weid);
  const isMeant = (one: Points) =>
    one.source === 'MANUAL_ENTRY' && days.includes(one.day) && (!rule || one.rule.id === rule);
  return [...own.values()].filter((one) => isMeant(one) && !deleted.has(one.id));
};
export const canHavePoints = (
  value: number,
  rule: number | undefined,
  day: Day,
  book: TimeBook,
): boolean => Math.abs(value) <= mostPoints && rulesOn(day, book).some(({ id }) => id === rule);
export const ruleGroups = ({ language }: RequestContext) =>
  rules.map(({ id, name }) => ({
    PointsTrackingRuleID: id,
    PointsTrackingRuleGroupName: name[language],
  }));

const counted = ({ points, isExcused }: Points) => (isExcused ? 0 : points);

function recordOf(
  one: Points,
  person: Person,
  { book, language }: RequestContext,
): PointsTrackingRecord {
  const isSeen =
    keptFor(book, person.weid).seen.get(one.id) ??
    (acknowledgedExceptionIds(book).has(one.id) || daysBetween(one.day, book.today) > timeToForget);
  const exception = one.exception && {
    TimeSlicePostExceptionDetailID: one.id,
    IsAcknowledged: isSeen,
    ExceptionMessage: one.exception[language],
  };
  return {
    PointsTrackingDataID: one.id,
    PointsTrackingDetailID: one.id,
    IsNotificationRecord: false,
    ApplyToDate: midnight(one.day),
    Points: counted(one),
    ActualPoints: one.points,
    ExcusedPoints: 0,
    IsExcused: one.isExcused,
    Note: one.note,
    PointsSource: one.source,
    RuleName: one.rule.name[language],
    Exceptions: exception ? [exception] : [],
  };
}

/** Adds the notifications about limits that were reached. */
function withNotices(
  all: readonly Points[],
  person: Person,
  who: RequestContext,
): PointsTrackingRecord[] {
  let sum = 0;
  return all.flatMap((one) => {
    const before = sum;
    sum += counted(one);
    const record = recordOf(one, person, who);
    const reached = limits.findLast(([limit]) => before < limit && sum >= limit);
    const notice = reached && {
      ...record,
      IsNotificationRecord: true,
      Points: sum,
      Note: reached[1][who.language],
      Exceptions: [],
    };
    return notice ? [record, notice] : [record];
  });
}

const auditOf = (one: Points, language: RequestContext['language']): PointsAuditData => ({
  PointsSource: one.source,
  ApplyToDate: midnight(one.day),
  RuleName: one.rule.name[language],
  Points: counted(one),
  Note: one.note,
  ...sandboxOnly({ IsExcused: one.isExcused }),
});

/** Finds points by their id. Some requests don't contain the employee. */
function find(id: number, who: RequestContext) {
  const { book } = who;
  const userId = userIdIn(id % firstOfLate);
  for (const person of peopleFor(who)) {
    if (userIdOf(person) !== userId && !keptFor(book, person.weid).own.has(id)) continue;
    const found = pointsOf(person, book).find((one) => one.id === id);
    if (!found) continue;
    mustBeOpen(who, person, [found.day]);
    return { person, found };
  }
  return decline(who, texts.gone);
}
function keep(who: RequestContext, person: Person, before: Points | null, after: Points) {
  const { own, changes } = keptFor(who.book, person.weid);
  own.set(after.id, after);
  changes.push({ id: who.book.newId(), at: who.book.now, by: nameOfUser(who.user), before, after });
  return successEnvelope;
}

export const pointsHandlers: TimeHandlers<PointsOperations> = {
  'ADMIN.TIMECARD.GET_POINTS': ({ UserID, FromDate, ToDate }, who) => {
    mustHave(who, section, 'view');
    const person = personFor(who, UserID);
    const [from, to] = rangeAsked(who, FromDate, ToDate);
    return {
      PointsTrackingDataList: withNotices(pointsOf(person, who.book), person, who).filter(
        ({ ApplyToDate }) => from <= dayIn(ApplyToDate!) && dayIn(ApplyToDate!) <= to,
      ),
    };
  },
  'ADMIN.TIMECARD.GET_POINTS_HISTORY': ({ UserID, PointsTrackingDataID: id }, who) => {
    mustHave(who, section, 'view');
    const { book, language } = who;
    const person = personFor(who, UserID);
    const now = pointsOf(person, book).find((one) => one.id === id) ?? decline(who, texts.gone);
    const changes = keptFor(book, person.weid).changes.filter(({ after }) => after.id === id);
    const first = changes[0] ? changes[0].before : now;
    const entries = changes.map(
      ({ id: AuditTrailID, at, by, before, after }): PointsTrackingAuditEntry => ({
        AuditTrailID,
        ActionType: before ? 'UPDATE' : 'INSERT',
        ActionDate: `${book.wallClock(at)}Z`,
        ActionByName: by,
        AuditData: {
          ...sandboxOnly({ DataBeforeAction: before && auditOf(before, language) }),
          DataAfterAction: auditOf(after, language),
        },
      }),
    );
    if (first)
      entries.unshift({
        AuditTrailID: id,
        ActionType: 'INSERT',
        // The rules are applied on the next day.
        ActionDate: `${addDays(first.day, 1)}T08:00:00Z`,
        ActionByName: system[language],
        AuditData: { DataAfterAction: auditOf(first, language) },
      });
    return { PointsTrackingHistory: entries.reverse() };
  },
  GET_POINTSTRACKING_RULE_FOR_USER: ({ ApplyToDate, UserID }, who) => ({
    PointsTrackingRuleList:
      personFor(who, UserID) &&
      rulesOn(dayIn(ApplyToDate), who.book).map(({ id, name }) => ({
        PointsTrackingRuleID: id,
        PointsTrackingRuleGroupName: name[who.language],
      })),
  }),

  ADD_UPDATE_POINTS: (
    { PointsTrackingDataID: id, Points: typed, UserID, ApplyToDate, Note, PointsTrackingRuleID },
    who,
  ) => {
    mustHave(who, section, 'edit');
    const { book } = who;
    const person = personFor(who, UserID);
    const before = id ? find(id, who).found : null;
    const value = Number(typed);
    if (!(Math.abs(value) <= mostPoints)) decline(who, texts.points);
    if (before && before.source !== 'MANUAL_ENTRY')
      return keep(who, person, before, { ...before, points: value, note: Note });
    const day = dayIn(ApplyToDate);
    mustBeOpen(who, person, [day]);
    const rule =
      rulesOn(day, book).find((one) => one.id === Number(PointsTrackingRuleID)) ??
      decline(who, texts.rule);
    const isExcused = before?.isExcused ?? false;
    const entered = {
      id: id || book.newId(),
      day,
      source: 'MANUAL_ENTRY',
      rule,
      points: value,
      isExcused,
      note: Note,
    } as const;
    return keep(who, person, before, entered);
  },
  EXCUSE_UNEXCUSE_POINTS: ({ PointsTrackingDataID, IsExcused, Note }, who) => {
    mustHave(who, section, 'edit');
    const { person, found } = find(PointsTrackingDataID, who);
    return keep(who, person, found, { ...found, isExcused: IsExcused, note: Note });
  },
  DELETE_POINTS: ({ PointsTrackingDataID }, who) => {
    mustHave(who, section, 'edit');
    const { person, found } = find(PointsTrackingDataID, who);
    keptFor(who.book, person.weid).deleted.add(found.id);
    return successEnvelope;
  },
  UPDATE_EXCEPTION_ACKNOWLEDGEMENT: (
    { UserID, IsAcknowledge, TimeSlicePostExceptionDetailIDs: ids },
    who,
  ) => {
    mustHave(who, section, 'edit');
    const { book } = who;
    const person = personFor(who, UserID);
    const found = ids.map((id) => find(id, who).found);
    for (const { id } of found) {
      keptFor(book, person.weid).seen.set(id, IsAcknowledge);
      // This also finishes the task of the exception, or opens it again.
      if (IsAcknowledge) acknowledgedExceptionIds(book).add(id);
      else acknowledgedExceptionIds(book).delete(id);
    }
    return successEnvelope;
  },
};
