import { mapKeys, mapValues, pickBy, sumBy } from 'es-toolkit';
import { serviceStatusCodes, terminalStatuses } from '../../src/codes/codes';
import type { HubOperations, TimeClockTerminal, TimeTotals } from '../../src/operations/hub';
import type { Seconds, TimePreference } from '../../src/records/records';
import type { TimeBook } from '../book';
import {
  type RequestContext,
  refuse,
  requestedRange,
  successEnvelope,
  type TimeHandlers,
} from '../handlers';
import { payPeriodOn } from '../settings';
import { storedPerBook } from '../stored-per-book';
import { dayTotalsOf, type PeopleDayTotals } from '../time-cards/hours';
import { dayIn } from '../wall-clock';
import { bookForAdmin, canSeePay, visiblePeople } from './administrators';

/** What each administrator has chosen to see on the overview. */
const overviewChoices = storedPerBook((): Partial<TimePreference> => ({}));
/** The preferences for the format of times, durations and units. */
const formatPreferences: readonly string[] = [
  'TimeFormatType',
  'TimeDurationType',
  'DisplayedOrgUnit',
  'LLDetailDisplayType',
];
export const overviewChoicesOf = ({ book, user }: RequestContext): Partial<TimePreference> =>
  overviewChoices(book, user.guid);

const requestedDayTotals = (
  context: RequestContext,
  { fromDate, toDate }: { fromDate: string; toDate: string },
): PeopleDayTotals[] =>
  dayTotalsOf(visiblePeople(context), context.book, ...requestedRange(context, fromDate, toDate));

const totalsByMember = {
  totalActualSeconds: ({ regular, overtime }) => regular + overtime,
  totalScheduledSeconds: ({ scheduled }) => scheduled,
  totalUnscheduledSeconds: ({ unscheduled }) => unscheduled,
  totalTimeOffSeconds: ({ timeOff }) => timeOff,
  totalOvertimeSeconds: ({ overtime }) => overtime,
  totalRegularSeconds: ({ regular }) => regular,
} satisfies Record<keyof TimeTotals, (day: PeopleDayTotals) => Seconds>;

/** The response by day uses other names for the same totals. */
const namesByDay: Readonly<Record<keyof TimeTotals, string>> = {
  totalActualSeconds: 'worked',
  totalScheduledSeconds: 'planned',
  totalUnscheduledSeconds: 'unplanned',
  totalTimeOffSeconds: 'away',
  totalOvertimeSeconds: 'beyond',
  totalRegularSeconds: 'usual',
};

const minute = 60_000;
/**
 * How many minutes ago a time clock has last contacted the service. For most clocks, it is a few
 * minutes.
 */
function minutesSinceContact(id: number): number {
  if (id % 5 === 2) return 19 * 60;
  return id % 5 === 4 ? 40 : id % 4;
}
const limitsOf = storedPerBook(() => ({ idleSeconds: 15 * 60, offlineSeconds: 60 * 60 }));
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
    const minutes = minutesSinceContact(terminalID);
    const lastCommunicationDateTime = new Date(now - minutes * minute).toISOString();
    return {
      terminalID,
      description: laborLevels.nameWithParentOf(unit),
      statusID: statusAfter(minutes, book),
      lastCommunicationDateTime,
    };
  });
}

export const hubHandlers: TimeHandlers<HubOperations> = {
  'ADMIN.HUB.GET_TIME_TOTALS': (range, context) => {
    const days = requestedDayTotals(context, range);
    return mapValues(totalsByMember, (totalOf) => sumBy(days, totalOf));
  },
  'ADMIN.HUB.GET_TIME_TOTALS_BY_DAY': (range, context) => {
    const days = requestedDayTotals(context, range);
    const totals = mapValues(totalsByMember, (totalOf) => days.map(totalOf));
    return {
      ...mapKeys(totals, (_, name) => namesByDay[name]),
      ...(canSeePay(context) && { totalEarnings: days.map(({ cents }) => cents / 100) }),
    };
  },
  'ADMIN.HUB.GET_TIME_CLOCK_DETAILS': (_, context) => ({ value: clocksOf(bookForAdmin(context)) }),
  UPDATEHUBTERMINALSTATUSSETTING: ({ idleSeconds, offlineSeconds }, context) => {
    if (!(idleSeconds > 0 && offlineSeconds > idleSeconds))
      refuse(serviceStatusCodes.INVALID_REQUEST);
    Object.assign(limitsOf(bookForAdmin(context)), { idleSeconds, offlineSeconds });
    return successEnvelope;
  },
  'ADMIN.TIMETRACK.TIMECARD.GET_TIMECARD_PAY_PERIOD_DATE_RANGE': ({ ReferenceDate }, context) =>
    payPeriodOn(dayIn(ReferenceDate), bookForAdmin(context)),

  'EMPLOYEE.USER_PREFERENCE.UPDATE_USER_PREFERENCE': ({ UserPreference }, context) => {
    const choices = pickBy(
      UserPreference,
      (_, name) => name.startsWith('QuonTimeAdminShow') || formatPreferences.includes(name),
    );
    return Object.assign(overviewChoicesOf(context), choices) as TimePreference;
  },
};
