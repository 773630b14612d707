import { mapValues, sumBy } from 'es-toolkit';
import { statusCodes, terminalStatuses } from '../../src/codes/codes';
import type { HubOperations, TimeClockTerminal, TimeTotals } from '../../src/operations/hub';
import type { Seconds, TimePreference } from '../../src/records/records';
import type { TimeBook } from '../book';
import {
  type RequestContext,
  rangeAsked,
  refuse,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import { oncePerBook } from '../once-per-book';
import { payPeriodOn } from '../settings';
import { dayTotalsOf, type PeopleDayTotals } from '../time-cards/hours';
import { dayIn } from '../wall-clock';
import { bookForAdmin, canSeePay, peopleFor } from './administrators';

/** What each administrator has chosen to see on the overview. */
const chosen = oncePerBook((): Partial<TimePreference> => ({}));
/** The preferences for the format of times, durations and units. */
const displayed = ['TimeFormatType', 'TimeDurationType', 'DisplayedOrgUnit', 'LLDetailDisplayType'];
export const chosenFigures = ({ book, user }: RequestContext): Partial<TimePreference> =>
  chosen(book, user.guid);

const daysAsked = (
  who: RequestContext,
  { fromDate, toDate }: { fromDate: string; toDate: string },
): PeopleDayTotals[] => dayTotalsOf(peopleFor(who), who.book, ...rangeAsked(who, fromDate, toDate));

const members = {
  totalActualSeconds: ({ regular, overtime }) => regular + overtime,
  totalScheduledSeconds: ({ scheduled }) => scheduled,
  totalUnscheduledSeconds: ({ unscheduled }) => unscheduled,
  totalTimeOffSeconds: ({ timeOff }) => timeOff,
  totalOvertimeSeconds: ({ overtime }) => overtime,
  totalRegularSeconds: ({ regular }) => regular,
} satisfies Record<keyof TimeTotals, (day: PeopleDayTotals) => Seconds>;

/** The response by day uses other names for the same totals, in the same order. */
const namesByDay = ['worked', 'planned', 'unplanned', 'away', 'beyond', 'usual'];

const minute = 60_000;
/**
 * How many minutes ago a time clock has last contacted the service. For most clocks, it is a few
 * minutes.
 */
const silence = (id: number) => ({ 2: 19 * 60, 4: 40 })[id % 5] ?? id % 4;
const limitsOf = oncePerBook(() => ({ idleSeconds: 15 * 60, offlineSeconds: 60 * 60 }));
function statusAfter(minutes: number, book: TimeBook) {
  const { idleSeconds, offlineSeconds } = limitsOf(book);
  if (minutes * 60 >= offlineSeconds) return terminalStatuses.OFFLINE;
  return minutes * 60 >= idleSeconds ? terminalStatuses.IDLE : terminalStatuses.ONLINE;
}
const mostClocks = 40;

/** One time clock in each department. Large companies have them in some departments only. */
function clocksOf(book: TimeBook): TimeClockTerminal[] {
  const { laborLevels, now } = book;
  const { units } = laborLevels;
  const departments = units
    .filter((unit) => unit.level === 3 || (units.length > mostClocks && unit.level > 3))
    .slice(0, mostClocks);
  return departments.map((unit) => {
    const { LLDetailID: terminalID } = unit;
    const silent = silence(terminalID);
    const lastCommunicationDateTime = new Date(now - silent * minute).toISOString();
    return {
      terminalID,
      description: laborLevels.placeOf(unit),
      statusID: statusAfter(silent, book),
      lastCommunicationDateTime,
    };
  });
}

export const hubHandlers: TimeHandlers<HubOperations> = {
  'ADMIN.HUB.GET_TIME_TOTALS': (range, who) => {
    const days = daysAsked(who, range);
    return mapValues(members, (of) => sumBy(days, of));
  },
  'ADMIN.HUB.GET_TIME_TOTALS_BY_DAY': (range, who) => {
    const days = daysAsked(who, range);
    const kinds = Object.values(members).map(
      (of, index) => [namesByDay[index], days.map(of)] as const,
    );
    return {
      ...Object.fromEntries(kinds),
      ...(canSeePay(who) && { totalEarnings: days.map(({ cents }) => cents / 100) }),
    };
  },
  'ADMIN.HUB.GET_TIME_CLOCK_DETAILS': (_, who) => ({ value: clocksOf(bookForAdmin(who)) }),
  UPDATEHUBTERMINALSTATUSSETTING: ({ idleSeconds, offlineSeconds }, who) => {
    if (!(idleSeconds > 0 && offlineSeconds > idleSeconds)) refuse(statusCodes.INVALID_REQUEST);
    Object.assign(limitsOf(bookForAdmin(who)), { idleSeconds, offlineSeconds });
    return successEnvelope;
  },
  'ADMIN.TIMETRACK.TIMECARD.GET_TIMECARD_PAY_PERIOD_DATE_RANGE': ({ ReferenceDate }, who) =>
    payPeriodOn(dayIn(ReferenceDate), bookForAdmin(who)),

  'EMPLOYEE.USER_PREFERENCE.UPDATE_USER_PREFERENCE': ({ UserPreference }, who) => {
    const own = Object.entries(UserPreference).filter(
      ([name]) => name.startsWith('QuonTimeAdminShow') || displayed.includes(name),
    );
    return Object.assign(chosenFigures(who), Object.fromEntries(own)) as TimePreference;
  },
};
