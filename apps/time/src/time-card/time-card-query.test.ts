import { dateNavigation, defaultRanges } from '@vandrel/time/codes';
import { expect, test } from 'vitest';
import { queryOf, type TimeCardRangeRequest } from './time-card-query';

const { PREVIOUS, CURRENT } = dateNavigation;
const { CURRENT_WEEK, CURRENT_PAY_PERIOD, PREVIOUS_WEEK, PREVIOUS_PAY_PERIOD } = defaultRanges;
const today = '2026-12-17';
const monday = '2026-12-14';
const firstOfPeriod = '2026-12-07';
const policy = {
  StartDateTime: `${firstOfPeriod}T00:00:00`,
  EndDateTime: '2026-12-20T00:00:00',
  WorkWeekStartDay: 1,
};
const opening: TimeCardRangeRequest = { navigation: CURRENT, view: undefined, from: undefined };

interface Case {
  what: string;
  /** The user's choice. By default, the card was just opened. */
  request?: Partial<TimeCardRangeRequest>;
  /** The range that the company shows first. */
  companySetting: 0 | 1 | 2 | 3 | null;
  isPolicyKnown?: boolean;
  day: string;
  navigation: number;
  range: number;
}

test.each<Case>([
  {
    what: 'opens with this week',
    companySetting: CURRENT_WEEK,
    day: today,
    navigation: CURRENT,
    range: CURRENT_WEEK,
  },
  {
    what: 'opens with this week if the company has no setting',
    companySetting: null,
    day: today,
    navigation: CURRENT,
    range: CURRENT_WEEK,
  },
  {
    what: 'opens with last week',
    companySetting: PREVIOUS_WEEK,
    day: monday,
    navigation: PREVIOUS,
    range: PREVIOUS_WEEK,
  },
  {
    what: 'opens with the last pay period',
    companySetting: PREVIOUS_PAY_PERIOD,
    day: firstOfPeriod,
    navigation: PREVIOUS,
    range: PREVIOUS_PAY_PERIOD,
  },
  {
    what: 'opens with the pay period of a requested day',
    request: { from: { start: monday, end: monday } },
    companySetting: PREVIOUS_PAY_PERIOD,
    day: monday,
    navigation: CURRENT,
    range: CURRENT_PAY_PERIOD,
  },
  {
    what: 'shows this week after the user has chosen weeks',
    request: { view: 'week' },
    companySetting: PREVIOUS_PAY_PERIOD,
    day: today,
    navigation: CURRENT,
    range: CURRENT_WEEK,
  },
  {
    what: 'opens with this pay period if its first day is unknown',
    companySetting: PREVIOUS_PAY_PERIOD,
    isPolicyKnown: false,
    day: today,
    navigation: CURRENT,
    range: CURRENT_PAY_PERIOD,
  },
])(
  'The time card $what',
  ({ request, companySetting, isPolicyKnown = true, day, navigation, range }) => {
    const query = queryOf(
      { ...opening, ...request },
      { PreferenceID: 1, TimeCardDefaultPeriodType: companySetting },
      isPolicyKnown ? policy : undefined,
      today,
    );
    expect(query.StartDate.slice(0, 10)).toBe(day);
    expect(query.DateNavigation).toBe(navigation);
    expect(query.DefaultPeriodType).toBe(range);
  },
);
