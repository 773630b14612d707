import type { ScheduleFilterRequest } from '@vandrel/time/schedule';
import { expect, test } from 'vitest';
import { shownDimensions } from './schedule-analytics';

const nothing: ScheduleFilterRequest = {
  SelectedTemplateIDs: [],
  SelectedEmploymentStatuses: [1],
  SelectedOrganizationIDs: [],
};

test.each<
  [
    about: string,
    filter: Partial<ScheduleFilterRequest>,
    search: string,
    none: string | undefined,
    kinds: unknown,
    count: number,
    is: string,
  ]
>([
  ['only people who work there', {}, '', undefined, [], 0, 'No'],
  ['the same, searched', {}, 'an', 'None', 'None', 0, 'Yes'],
  [
    'others, too',
    { SelectedEmploymentStatuses: [1, 4], SelectedCustomFilter: 3 },
    '',
    'N/A',
    ['custom filter', 'employement status'],
    2,
    'Yes',
  ],
])('Analytics describes the schedule filters: %s', (_, filter, search, none, kinds, count, is) => {
  const shown = {
    search,
    people: 12,
    filter: { ...nothing, ...filter },
    view: 'MOBILE_VIEW',
    pageSize: 25,
    page: 2,
    pages: 3,
  } as const;
  expect(shownDimensions(shown, none)).toEqual({
    where: 'Time & Attendance: Schedules',
    shown: '12 Employees',
    searchPresence: `Search / Filter Present: ${is}`,
    previousFilters: kinds,
    159: count,
    view: 'Mobile View',
    180: 25,
    192: 'Page 2 of 3',
  });
});
