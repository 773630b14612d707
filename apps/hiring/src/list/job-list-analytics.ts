import { characterTypeOf } from '@vandrel/framework/analytics';
import type { Sort } from '@vandrel/framework/list';
import {
  countText,
  definitionId,
  hiringAnalytics,
  jobCountsText,
  jobDimensions,
  pageNames,
  searchPresenceText,
  sortOrderText,
} from '../analytics/hiring-analytics';
import type { JobRow } from '../records';

export interface JobsShown {
  rows: readonly JobRow[];
  /** The number of jobs on all pages after search and filters. */
  found: number;
  total: number;
  sort: Sort | undefined;
  search: string;
  /** The active filters, as texts. */
  criteria: readonly string[];
}

const jobs = (count: number) => countText(count, 'Jobs');
const context = ({ rows, total, sort, search, criteria }: JobsShown) => ({
  where: pageNames.dashboard,
  shown: jobs(rows.length),
  total: jobs(total),
  inside: 'Job Postings List',
  108: sortOrderText(sort),
  searchPresence: searchPresenceText(search !== ''),
  previousFilters: criteria.join(', '),
  summary: jobCountsText(rows),
});
const since = '20210728';

export const jobListAnalytics = hiringAnalytics({
  sort: (shown: JobsShown, sortBefore: Sort | undefined) => ({
    action: 'Sort Job Postings',
    label: sortOrderText(shown.sort),
    '05': definitionId('1928', since),
    ...context({ ...shown, sort: sortBefore }),
  }),
  search: (shown: JobsShown) => ({
    action: 'Search Job Postings List',
    label: characterTypeOf(shown.search),
    '05': definitionId('1929', since),
    ...context(shown),
    65: jobs(shown.found),
  }),
  clearSearch: (shown: JobsShown) => ({
    action: 'Clear Job Postings List Search',
    '05': definitionId('1930', since),
    ...context(shown),
    searchPresence: searchPresenceText(true),
  }),
  openFilters: (shown: JobsShown) => ({
    action: 'Filter Job Postings: Initiate',
    label: 'Invoke Filter Options Flyout',
    '05': definitionId('1931', since),
    ...context(shown),
  }),
  cancelFilters: (shown: JobsShown) => ({
    action: 'Filter Job Postings: Cancel',
    label: 'Close Filter Options Flyout',
    '05': definitionId('1933', since),
    ...context(shown),
  }),
  applyFilters: (shown: JobsShown) => ({
    action: 'Filter Job Postings: Apply',
    label: shown.criteria.join(', '),
    '05': definitionId('1934', since),
    ...context(shown),
    control: 'Button',
    chosen: countText(shown.criteria.length, 'Criteria Selected'),
    controlText: 'Apply',
  }),
  explainStatus: (tooltipText: string, shown: JobsShown) => ({
    action: 'Open Tooltip',
    label: 'Job Post Status',
    '05': definitionId('1936', since),
    where: pageNames.dashboard,
    control: 'Info Icon',
    shown: jobs(shown.rows.length),
    inside: 'Job Postings List',
    detail: tooltipText,
    controlText: 'Info',
  }),
  openPreferences: (shown: JobsShown) => ({
    action: 'Preferences: Open',
    '05': definitionId('2029', '20211227'),
    where: pageNames.dashboard,
    control: 'Button',
    leadsTo: pageNames.preferences,
    shown: jobs(shown.rows.length),
    total: jobs(shown.total),
    inside: 'Job Postings List',
    summary: jobCountsText(shown.rows),
    controlText: 'Preferences',
  }),
  open: (job: JobRow, shown: JobsShown) => ({
    action: 'View Job Posting Details',
    label: countText(job.candidateCount?.total, 'Candidates'),
    '05': definitionId('1937', since),
    ...context(shown),
    ...jobDimensions(job),
    leadsTo: pageNames.candidates,
    inside: 'Hiring Dashboard',
    source: 'Hiring Dashboard',
  }),
  leave: (shown: JobsShown) => ({
    action: 'Sub Navigation',
    label: 'Return to Human Resources Stage',
    '05': definitionId('1921', since),
    ...context(shown),
    where: pageNames.fromHr,
    control: 'Link',
    inside: 'Job Postings List',
  }),
});
