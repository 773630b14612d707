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
  type Localized,
  type RequestContext,
  refuseBecause,
  requestedRange,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import { nameOfUser, visiblePeople, visiblePerson } from '../people/administrators';
import { mustHaveRight } from '../people/rights';
import { userIdIn, userIdOf } from '../schedules/usual';
import { storedPerBook } from '../stored-per-book';
import { dayIn, midnightWallClock, minutesBetween } from '../wall-clock';
import { acknowledgedExceptionIds, exceptionIdOf, exceptionTexts, exceptionTypes } from './cards';
import { mustBeEditable } from './open-days';
import { hasMissingPunch, type WorkedDay, workedDaysBetween } from './worked-stretches';

const section = 'TIMECARD';
const texts = {
  gone: { en: 'These points no longer exist.', es: 'Estos puntos ya no existen.' },
  rule: {
    en: 'Choose a rule group that’s in effect on that day.',
    es: 'Elija un grupo de reglas vigente ese día.',
  },
  points: { en: 'Enter a number of points up to 99.', es: 'Ingrese un número de puntos hasta 99.' },
} as const;
const lateText = { en: 'Late in', es: 'Llegada tarde' } as const;
const systemName = { en: 'Attendance rules', es: 'Reglas de asistencia' } as const;

/** How long points count, in days. */
const daysCounted = 91;
const mostPoints = 99;
/** There is a meeting on Wednesdays. It is the only day on which being one minute late counts. */
const meetingDay = 3;
/** In days. Older exceptions don't have to be reviewed any more. */
const daysToReview = 7;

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
  rules.filter(({ age = daysCounted }) => day >= addDays(today, -age));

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
  pointsBefore: Points | null;
  pointsAfter: Points;
}
/** Points that users have added, changed or deleted. All others follow from the time card. */
const storedPointsOf = storedPerBook(() => ({
  enteredPoints: new Map<number, Points>(),
  deletedIds: new Set<number>(),
  changes: [] as Change[],
  acknowledgements: new Map<number, boolean>(),
}));

/** The ids of points for late arrivals and for perfect attendance begin here. */
const firstIdForLate = 1_000_000_000_000;
const firstIdForPerfect = 2 * firstIdForLate;

/** An employee without a planned shift can't be late. */
function isLate(person: Person, { day }: WorkedDay, book: TimeBook): boolean {
  if (weekdayOf(day) !== meetingDay) return false;
  const [plannedShift] = book.roster.expectedShifts(person, day);
  const firstPunch = book.shiftsOf(person, day)[0]?.punches[0];
  return (
    plannedShift !== undefined &&
    firstPunch?.type === punchTypes.CLOCK_IN &&
    minutesBetween(plannedShift.start, book.wallClock(firstPunch.at)) > 0
  );
}

/** Returns the points that follow from an employee's time card and the company's rules. */
function pointsFromTimeCard(person: Person, book: TimeBook): Points[] {
  const from = addDays(book.today, -daysCounted);
  const to = addDays(book.today, -1);
  const usual = { source: 'EXCEPTION', isExcused: false, note: '' } as const;
  const days = workedDaysBetween(person, book, from, to);
  const points: Points[] = [];
  for (const day of days) {
    const id = exceptionIdOf(person, day.day);
    const ofDay = { ...usual, id, day: day.day, rule: attendance };
    if (day.isMissed)
      points.push({ ...ofDay, points: 1, exception: exceptionTexts[exceptionTypes.ABSENT] });
    if (hasMissingPunch(day)) {
      const exception = exceptionTexts[exceptionTypes.CLOCK_OUT_MISSING];
      points.push({ ...ofDay, points: 0.5, exception });
    }
    if (isLate(person, day, book)) {
      const lateArrival = { id: firstIdForLate + id, rule: punctuality, exception: lateText };
      points.push({ ...ofDay, ...lateArrival, points: 0.5 });
    }
  }
  // An employee who wasn't absent for a whole month loses a point, even if they were late.
  const monthStarts = daysFrom(from, book.today).filter((day) => day.endsWith('-01'));
  const perfectAttendance = monthStarts.slice(1).flatMap((day, index): Points[] => {
    const isInMonth = (one: { day: Day }) => monthStarts[index]! <= one.day && one.day < day;
    const wasAbsent = points.some((one) => isInMonth(one) && one.rule === attendance);
    const hasWorked = days.some((one) => isInMonth(one) && one.worked.length > 0);
    if (wasAbsent || !hasWorked) return [];
    const id = firstIdForPerfect + exceptionIdOf(person, day);
    return [{ ...usual, id, day, source: 'PERFECT_ATTENDANCE', rule: attendance, points: -1 }];
  });
  return [...points, ...perfectAttendance];
}

function pointsOf(person: Person, book: TimeBook): Points[] {
  const { enteredPoints, deletedIds } = storedPointsOf(book, person.weid);
  const calculatedPoints = pointsFromTimeCard(person, book).filter(
    ({ id }) => !enteredPoints.has(id),
  );
  return sortBy(
    [...calculatedPoints, ...enteredPoints.values()].filter(({ id }) => !deletedIds.has(id)),
    ['day', 'id'],
  );
}
export const enteredPointsOf = (
  person: Person,
  book: TimeBook,
  days: readonly Day[],
  rule?: number,
) => {
  const { enteredPoints, deletedIds } = storedPointsOf(book, person.weid);
  const isMeant = (one: Points) =>
    one.source === 'MANUAL_ENTRY' && days.includes(one.day) && (!rule || one.rule.id === rule);
  return [...enteredPoints.values()].filter((one) => isMeant(one) && !deletedIds.has(one.id));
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

const countedPoints = ({ points, isExcused }: Points) => (isExcused ? 0 : points);

function recordOf(
  one: Points,
  person: Person,
  { book, language }: RequestContext,
): PointsTrackingRecord {
  const isSeen =
    storedPointsOf(book, person.weid).acknowledgements.get(one.id) ??
    (acknowledgedExceptionIds(book).has(one.id) || daysBetween(one.day, book.today) > daysToReview);
  const exception = one.exception && {
    TimeSlicePostExceptionDetailID: one.id,
    IsAcknowledged: isSeen,
    ExceptionMessage: one.exception[language],
  };
  return {
    PointsTrackingDataID: one.id,
    PointsTrackingDetailID: one.id,
    IsNotificationRecord: false,
    ApplyToDate: midnightWallClock(one.day),
    Points: countedPoints(one),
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
  allPoints: readonly Points[],
  person: Person,
  context: RequestContext,
): PointsTrackingRecord[] {
  let sum = 0;
  return allPoints.flatMap((one) => {
    const sumBefore = sum;
    sum += countedPoints(one);
    const record = recordOf(one, person, context);
    const reachedLimit = limits.findLast(([limit]) => sumBefore < limit && sum >= limit);
    const notice = reachedLimit && {
      ...record,
      IsNotificationRecord: true,
      Points: sum,
      Note: reachedLimit[1][context.language],
      Exceptions: [],
    };
    return notice ? [record, notice] : [record];
  });
}

const auditOf = (one: Points, language: RequestContext['language']): PointsAuditData => ({
  PointsSource: one.source,
  ApplyToDate: midnightWallClock(one.day),
  RuleName: one.rule.name[language],
  Points: countedPoints(one),
  Note: one.note,
  ...sandboxOnly({ IsExcused: one.isExcused }),
});

/** Finds points by their id. Some requests don't contain the employee. */
function findPoints(id: number, context: RequestContext) {
  const { book } = context;
  const userId = userIdIn(id % firstIdForLate);
  for (const person of visiblePeople(context)) {
    if (userIdOf(person) !== userId && !storedPointsOf(book, person.weid).enteredPoints.has(id))
      continue;
    const points = pointsOf(person, book).find((one) => one.id === id);
    if (!points) continue;
    mustBeEditable(context, person, [points.day]);
    return { person, points };
  }
  return refuseBecause(context, texts.gone);
}
function savePoints(
  context: RequestContext,
  person: Person,
  pointsBefore: Points | null,
  pointsAfter: Points,
) {
  const { enteredPoints, changes } = storedPointsOf(context.book, person.weid);
  enteredPoints.set(pointsAfter.id, pointsAfter);
  changes.push({
    id: context.book.newId(),
    at: context.book.now,
    by: nameOfUser(context.user),
    pointsBefore,
    pointsAfter,
  });
  return successEnvelope;
}

export const pointsHandlers: TimeHandlers<PointsOperations> = {
  'ADMIN.TIMECARD.GET_POINTS': ({ UserID, FromDate, ToDate }, context) => {
    mustHaveRight(context, section, 'view');
    const person = visiblePerson(context, UserID);
    const [from, to] = requestedRange(context, FromDate, ToDate);
    return {
      PointsTrackingDataList: withNotices(pointsOf(person, context.book), person, context).filter(
        ({ ApplyToDate }) => from <= dayIn(ApplyToDate!) && dayIn(ApplyToDate!) <= to,
      ),
    };
  },
  'ADMIN.TIMECARD.GET_POINTS_HISTORY': ({ UserID, PointsTrackingDataID: id }, context) => {
    mustHaveRight(context, section, 'view');
    const { book, language } = context;
    const person = visiblePerson(context, UserID);
    const currentPoints =
      pointsOf(person, book).find((one) => one.id === id) ?? refuseBecause(context, texts.gone);
    const changes = storedPointsOf(book, person.weid).changes.filter(
      ({ pointsAfter }) => pointsAfter.id === id,
    );
    const firstVersion = changes[0] ? changes[0].pointsBefore : currentPoints;
    const entries = changes.map(
      ({ id: AuditTrailID, at, by, pointsBefore, pointsAfter }): PointsTrackingAuditEntry => ({
        AuditTrailID,
        ActionType: pointsBefore ? 'UPDATE' : 'INSERT',
        ActionDate: `${book.wallClock(at)}Z`,
        ActionByName: by,
        AuditData: {
          ...sandboxOnly({ DataBeforeAction: pointsBefore && auditOf(pointsBefore, language) }),
          DataAfterAction: auditOf(pointsAfter, language),
        },
      }),
    );
    if (firstVersion)
      entries.unshift({
        AuditTrailID: id,
        ActionType: 'INSERT',
        // The rules are applied on the next day.
        ActionDate: `${addDays(firstVersion.day, 1)}T08:00:00Z`,
        ActionByName: systemName[language],
        AuditData: { DataAfterAction: auditOf(firstVersion, language) },
      });
    return { PointsTrackingHistory: entries.reverse() };
  },
  GET_POINTSTRACKING_RULE_FOR_USER: ({ ApplyToDate, UserID }, context) => {
    visiblePerson(context, UserID);
    return {
      PointsTrackingRuleList: rulesOn(dayIn(ApplyToDate), context.book).map(({ id, name }) => ({
        PointsTrackingRuleID: id,
        PointsTrackingRuleGroupName: name[context.language],
      })),
    };
  },

  ADD_UPDATE_POINTS: (
    { PointsTrackingDataID: id, Points: typed, UserID, ApplyToDate, Note, PointsTrackingRuleID },
    context,
  ) => {
    mustHaveRight(context, section, 'edit');
    const { book } = context;
    const person = visiblePerson(context, UserID);
    const storedPoints = id ? findPoints(id, context).points : null;
    const value = Number(typed);
    if (!(Math.abs(value) <= mostPoints)) refuseBecause(context, texts.points);
    if (storedPoints && storedPoints.source !== 'MANUAL_ENTRY')
      return savePoints(context, person, storedPoints, {
        ...storedPoints,
        points: value,
        note: Note,
      });
    const day = dayIn(ApplyToDate);
    mustBeEditable(context, person, [day]);
    const rule =
      rulesOn(day, book).find((one) => one.id === Number(PointsTrackingRuleID)) ??
      refuseBecause(context, texts.rule);
    const isExcused = storedPoints?.isExcused ?? false;
    const newPoints = {
      id: id || book.newId(),
      day,
      source: 'MANUAL_ENTRY',
      rule,
      points: value,
      isExcused,
      note: Note,
    } as const;
    return savePoints(context, person, storedPoints, newPoints);
  },
  EXCUSE_UNEXCUSE_POINTS: ({ PointsTrackingDataID, IsExcused, Note }, context) => {
    mustHaveRight(context, section, 'edit');
    const { person, points } = findPoints(PointsTrackingDataID, context);
    return savePoints(context, person, points, { ...points, isExcused: IsExcused, note: Note });
  },
  DELETE_POINTS: ({ PointsTrackingDataID }, context) => {
    mustHaveRight(context, section, 'edit');
    const { person, points } = findPoints(PointsTrackingDataID, context);
    storedPointsOf(context.book, person.weid).deletedIds.add(points.id);
    return successEnvelope;
  },
  UPDATE_EXCEPTION_ACKNOWLEDGEMENT: (
    { UserID, IsAcknowledge, TimeSlicePostExceptionDetailIDs: ids },
    context,
  ) => {
    mustHaveRight(context, section, 'edit');
    const { book } = context;
    const person = visiblePerson(context, UserID);
    const points = ids.map((id) => findPoints(id, context).points);
    for (const { id } of points) {
      storedPointsOf(book, person.weid).acknowledgements.set(id, IsAcknowledge);
      // This also finishes the task of the exception, or opens it again.
      if (IsAcknowledge) acknowledgedExceptionIds(book).add(id);
      else acknowledgedExceptionIds(book).delete(id);
    }
    return successEnvelope;
  },
};
