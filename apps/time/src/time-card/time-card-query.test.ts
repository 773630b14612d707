import { dateNavigation, defaultRanges } from '@vandrel/time/codes';
import type { PayrollPolicy } from '@vandrel/time/records';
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
const first: TimeCardRangeRequest = { navigation: CURRENT, view: undefined, from: undefined };

test.each<
  [
    what: string,
    asked: TimeCardRangeRequest,
    usual: 0 | 1 | 2 | 3 | null,
    known: PayrollPolicy | undefined,
    day: string,
    way: number,
    range: number,
  ]
>([
  ['the card opens with this week', first, CURRENT_WEEK, policy, today, CURRENT, CURRENT_WEEK],
  ['… also where the company has set nothing', first, null, policy, today, CURRENT, CURRENT_WEEK],
  ['… with last week', first, PREVIOUS_WEEK, policy, monday, PREVIOUS, PREVIOUS_WEEK],
  [
    '… with the last pay period',
    first,
    PREVIOUS_PAY_PERIOD,
    policy,
    firstOfPeriod,
    PREVIOUS,
    PREVIOUS_PAY_PERIOD,
  ],
  [
    '… for a day',
    { ...first, from: { start: monday, end: monday } },
    PREVIOUS_PAY_PERIOD,
    policy,
    monday,
    CURRENT,
    CURRENT_PAY_PERIOD,
  ],
  [
    'somebody turns to weeks',
    { ...first, view: 'week' },
    PREVIOUS_PAY_PERIOD,
    policy,
    today,
    CURRENT,
    CURRENT_WEEK,
  ],
  [
    'nobody knows when periods begin',
    first,
    PREVIOUS_PAY_PERIOD,
    undefined,
    today,
    CURRENT,
    CURRENT_PAY_PERIOD,
  ],
])('%s', (_what, asked, TimeCardDefaultPeriodType, known, day, way, range) => {
  const query = queryOf(asked, { PreferenceID: 1, TimeCardDefaultPeriodType }, known, today);
  expect(query.StartDate.slice(0, 10)).toEqual(day);
  expect(query.DateNavigation).toEqual(way);
  expect(query.DefaultPeriodType).toEqual(range);
});
