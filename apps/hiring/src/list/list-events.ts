import { stringType } from '@vandrel/framework/analytics';
import type { Sort } from '@vandrel/framework/list';
import { at, counted, hiringEvents, jobFacts, jobsByStatus, orderOf, sought, tag, unknown } from '../analytics/rule';
import type { JobRow } from '../records';

/** What somebody sees of the jobs. */
export interface JobsShown {
  rows: readonly JobRow[];
  /** After search and filters, on all pages. */
  found: number;
  all: number;
  sort: Sort | undefined;
  search: string;
  /** What they are filtered by, in words. */
  criteria: readonly string[];
}

const jobs = (count: number) => counted(count, 'Jobs');
const context = ({ rows, all, sort, search, criteria }: JobsShown) => ({
  where: at.dashboard,
  shown: jobs(rows.length),
  total: jobs(all),
  inside: 'Job Postings List',
  108: orderOf(sort),
  122: sought(search !== ''),
  136: criteria.join(', '),
  154: jobsByStatus(rows),
});
const since = '20210728';

export const listEvents = hiringEvents({
  sort: (shown: JobsShown, before: Sort | undefined) => ({
    action: 'Sort Job Postings',
    label: orderOf(shown.sort),
    '05': tag('1928', since),
    ...context({ ...shown, sort: before }),
  }),
  search: (shown: JobsShown) => ({
    action: 'Search Job Postings List',
    label: stringType(shown.search),
    '05': tag('1929', since),
    ...context(shown),
    65: jobs(shown.found),
  }),
  clearSearch: (shown: JobsShown) => ({
    action: 'Clear Job Postings List Search',
    '05': tag('1930', since),
    ...context(shown),
    122: sought(true),
  }),
  openFilters: (shown: JobsShown) => ({
    action: 'Filter Job Postings: Initiate',
    label: 'Invoke Filter Options Flyout',
    '05': tag('1931', since),
    ...context(shown),
  }),
  cancelFilters: (shown: JobsShown) => ({
    action: 'Filter Job Postings: Cancel',
    label: 'Close Filter Options Flyout',
    '05': tag('1933', since),
    ...context(shown),
  }),
  applyFilters: (shown: JobsShown) => ({
    action: 'Filter Job Postings: Apply',
    label: shown.criteria.join(', '),
    '05': tag('1934', since),
    ...context(shown),
    control: 'Button',
    chosen: counted(shown.criteria.length, 'Criteria Selected'),
    controlText: 'Apply',
  }),
  explainStatus: (said: string, shown: JobsShown) => ({
    action: 'Open Tooltip',
    label: 'Job Post Status',
    '05': tag('1936', since),
    where: at.dashboard,
    control: 'Info Icon',
    shown: jobs(shown.rows.length),
    inside: 'Job Postings List',
    127: said,
    controlText: 'Info',
  }),
  openPreferences: (shown: JobsShown) => ({
    action: 'Preferences: Open',
    '05': tag('2029', '20211227'),
    where: at.dashboard,
    control: 'Button',
    leadsTo: at.preferences,
    shown: jobs(shown.rows.length),
    total: jobs(shown.all),
    inside: 'Job Postings List',
    154: jobsByStatus(shown.rows),
    controlText: 'Preferences',
  }),
  open: (job: JobRow, shown: JobsShown) => ({
    action: 'View Job Posting Details',
    label: counted(job.candidateCount?.total, 'Candidates'),
    '05': tag('1937', since),
    ...context(shown),
    ...jobFacts(job),
    leadsTo: at.candidates,
    inside: 'Hiring Dashboard',
    185: 'Hiring Dashboard',
  }),
  leave: (shown: JobsShown | undefined) => ({
    action: 'Sub Navigation',
    label: 'Return to Human Resources Stage',
    '05': tag('1921', since),
    ...(shown ? context(shown) : { shown: unknown, total: unknown, 108: unknown, 122: unknown, 136: unknown, 154: unknown }),
    where: at.fromHr,
    control: 'Link',
    inside: 'Job Postings List',
  }),
});
