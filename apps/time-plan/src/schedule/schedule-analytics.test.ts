import type { ScheduleFilterRequest } from '@vandrel/time/schedule';
import { expect, test } from 'vitest';
import { shownDimensions } from './schedule-analytics';

const nothing: ScheduleFilterRequest = {
  SelectedTemplateIDs: [],
  SelectedEmploymentStatuses: [1],
  SelectedOrganizationIDs: [],
};

interface Case {
  what: string;
  filter?: Partial<ScheduleFilterRequest>;
  search?: string;
  none?: string;
  kinds: unknown;
  count: number;
  isLimited: 'Yes' | 'No';
}
test.each<Case>([
  { what: 'no filter', kinds: [], count: 0, isLimited: 'No' },
  { what: 'only a search', search: 'an', none: 'None', kinds: 'None', count: 0, isLimited: 'Yes' },
  {
    what: 'two filters',
    filter: { SelectedEmploymentStatuses: [1, 4], SelectedCustomFilter: 3 },
    none: 'N/A',
    kinds: ['custom filter', 'employement status'],
    count: 2,
    isLimited: 'Yes',
  },
])('Analytics describes a schedule with $what', (expected) => {
  const { filter, search = '', none } = expected;
  const shownSchedule = {
    search,
    people: 12,
    filter: { ...nothing, ...filter },
    view: 'MOBILE_VIEW',
    pageSize: 25,
    page: 2,
    pages: 3,
  } as const;
  expect(shownDimensions(shownSchedule, none)).toEqual({
    where: 'Time & Attendance: Schedules',
    shown: '12 Employees',
    searchPresence: `Search / Filter Present: ${expected.isLimited}`,
    previousFilters: expected.kinds,
    159: expected.count,
    view: 'Mobile View',
    180: 25,
    192: 'Page 2 of 3',
  });
});
