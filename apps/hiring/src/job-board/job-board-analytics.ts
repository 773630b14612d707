import { analytics, characterTypeOf, outcome } from '@vandrel/framework/analytics';
import type { RemoteOperationError } from '@vandrel/framework/errors';
import { candidateStatuses, jobStatuses } from './codes';
import type { JobBoardCandidate, PostedJob } from './records';

const category = 'Human Resources';
const dashboard = `${category}: Dashboard`;
const common = { category, area: category };

/** The names of the lists in the reports. */
export const listNames = {
  view: 'Job Postings',
  drawer: 'Job Postings Drawer',
  candidates: 'Candidates Drawer',
} as const;
const addDrawer = `${dashboard}: Add Job Posting Drawer`;
const workflow = { workflow: 'Create Job Posting' };

/** What the user sees in a list, and how they opened it. */
export interface ListShown<Row> {
  breadCrumb: string;
  /** The number of rows without a search or filter. */
  total: number;
  rows: readonly Row[];
  sortedOn: string;
  direction: 'asc' | 'desc';
  search: string;
  filters: readonly string[];
}

/** An option of a filter that the user has just selected or deselected. */
export interface SelectedOption {
  value: string;
  isSelected: boolean;
  /** The number of options that are selected now. */
  count: number;
}

const countOf = (rows: readonly { status?: string }[], status: string) =>
  rows.filter((row) => row.status === status).length;
const directions = { asc: 'Ascending', desc: 'Descending' };
const sortOf = ({ sortedOn, direction }: ListShown<unknown>, between: string) =>
  `${sortedOn}${between}${directions[direction]}`;
const listed = (shown: ListShown<unknown>, word: string, filters: string) => ({
  where: `${dashboard}: ${shown.breadCrumb}`,
  shown: `${shown.rows.length} ${word}`,
  total: `${shown.total} ${word}`,
  108: sortOf(shown, ': '),
  searchPresence: `Search / Filter Present: ${shown.search || filters ? 'Yes' : 'No'}`,
  previousFilters: [shown.search, filters].filter(Boolean).join(', '),
});
const { active, paused, closed } = jobStatuses;
const jobsListed = (shown: ListShown<PostedJob>) => ({
  ...listed(shown, 'Jobs', shown.filters.join(',')),
  summary: `${countOf(shown.rows, active)} Active Jobs, ${countOf(shown.rows, paused)} Paused Jobs, ${countOf(shown.rows, closed)} Closed Jobs`,
});
const { hired, contacting, reviewed, new: unread, rejected } = candidateStatuses;
const criteriaOf = ({ filters }: ListShown<JobBoardCandidate>) =>
  filters
    .map((status) => (status === unread ? 'AwaitingReview' : status))
    .sort()
    .join(',');
const candidatesListed = (shown: ListShown<JobBoardCandidate>) => ({
  ...listed(shown, 'Candidates', criteriaOf(shown)),
  summary: [hired, contacting, reviewed, unread, rejected]
    .map((status) => `${countOf(shown.rows, status)} ${status}`)
    .join(', '),
});

const applied = ({ breadCrumb }: ListShown<unknown>, filters: string) => ({
  label: filters,
  where: `${dashboard}: ${breadCrumb}: Filter Options`,
  control: 'Button',
  leadsTo: `${dashboard}: ${breadCrumb}`,
  controlText: 'Apply',
});
const opened = { label: 'Invoke Filter Options Flyout' };
const cancelled = ({ breadCrumb }: ListShown<unknown>) => ({
  label: 'Close Filter Options Flyout',
  where: `${dashboard}: ${breadCrumb}: Filter Options`,
  control: 'X',
});
const selected = ({ value, isSelected, count }: SelectedOption) => ({
  label: `${isSelected ? 'Select' : 'Deselect'} ${value}`,
  chosen: `${count} Criteria Selected`,
});

interface PostingError {
  id: string;
  text: string;
}
export interface PostedReport {
  hasSalary: boolean;
  isPosted: boolean;
  errors: readonly PostingError[];
  title: string;
  applyMethod: string;
  isResumeRequired: boolean;
  stage: string | undefined;
}

export const jobBoardAnalytics = analytics(common, {
  loadTile: (isOffered: boolean) => ({
    action: 'Tile Load',
    label: 'Post a Job',
    where: dashboard,
    outcome: outcome(isOffered),
    inside: 'Indeed Tile',
  }),
  add: {
    action: 'Add Job Posting: Initiate',
    label: 'Open Post a Job Drawer',
    where: dashboard,
    leadsTo: 'Human Resources: Add Job Posting Drawer',
    inside: 'Indeed Tile',
    source: 'HR Stage Tile',
    ...workflow,
  },
  openJobs: (activeJobsCount: string, splitTileText: string) => ({
    action: 'Tile Navigation',
    label: 'Open Job Postings Drawer',
    where: dashboard,
    control: 'Tile',
    53: `${activeJobsCount} Job Postings`,
    leadsTo: `${dashboard}: Job Postings Drawer`,
    inside: 'Indeed Tile',
    controlText: splitTileText,
  }),
  manageFromTile: (url: string) => ({
    action: 'Tile Navigation',
    label: `${category}: Open Indeed`,
    where: `${category}: ${dashboard}: Indeed Tile`,
    control: 'Tile',
    leadsTo: url,
    inside: 'Indeed Tile',
    status: true,
    controlText: 'Manage on Indeed',
    source: 'HR Stage Tile',
  }),
  manageFromPosted: (url: string) => ({
    action: 'Open Indeed',
    label: 'Manage Job Postings in Indeed',
    where: `${addDrawer}: Confirmation`,
    control: 'Button',
    leadsTo: url,
    controlText: 'Sponsor Job',
    source: 'Post a Job Confirmation',
    ...workflow,
  }),

  addFromList: (shown: ListShown<PostedJob>) => ({
    ...jobsListed(shown),
    action: 'Add Job Posting: Initiate',
    label: 'Open Post a Job Drawer',
    control: 'Button',
    leadsTo: 'Human Resources: Add Job Posting Drawer',
    inside: 'Header',
    controlText: 'Post a New Job',
    source: 'Job Postings Drawer',
    ...workflow,
  }),
  sort: (shown: ListShown<PostedJob>) => ({
    ...jobsListed(shown),
    action: 'Sort Job Postings',
    label: sortOf(shown, ':'),
  }),
  openFilters: (shown: ListShown<PostedJob>) => ({
    ...jobsListed(shown),
    ...opened,
    action: 'Filter Job Postings: Initiate',
  }),
  cancelFilters: (shown: ListShown<PostedJob>) => ({
    ...jobsListed(shown),
    ...cancelled(shown),
    action: 'Filter Job Postings: Cancel',
  }),
  chooseFilter: (shown: ListShown<PostedJob>, option: SelectedOption) => ({
    ...jobsListed(shown),
    ...selected(option),
    action: 'Filter Job Postings: Selections',
  }),
  applyFilters: (shown: ListShown<PostedJob>) => ({
    ...jobsListed(shown),
    ...applied(shown, shown.filters.join(',')),
    action: 'Filter Job Postings: Apply',
  }),
  search: (shown: ListShown<PostedJob>) => ({
    ...jobsListed(shown),
    action: 'Search Job Postings List',
    label: characterTypeOf(shown.search),
    65: shown.rows.length,
  }),
  clearSearch: (shown: ListShown<PostedJob>) => ({
    ...jobsListed(shown),
    action: 'Clear Job Postings List Search',
    label: '',
    searchPresence: 'Search / Filter Present: Yes',
  }),
  closeJobs: (shown: ListShown<PostedJob>, closedBy: string) => ({
    ...jobsListed(shown),
    action: 'Sub-Navigation',
    label: 'Close Job Postings Drawer',
    control: closedBy,
  }),
  leaveJobs: (shown: ListShown<PostedJob>) => ({
    ...jobsListed(shown),
    action: 'Sub-Navigation',
    label: 'Return to Human Resources Stage',
    control: 'back',
  }),
  openCandidates: (shown: ListShown<PostedJob>, job: PostedJob, candidates: number) => ({
    ...jobsListed(shown),
    action: 'View Candidates List',
    label: 'Open Candidates Drawer',
    control: 'Launch Card',
    53: `${candidates} Candidates`,
    timeSpan: `${Math.floor((Date.now() - (job.dateTicks ?? Date.now())) / 86_400_000)} Days`,
    leadsTo: `${dashboard}: Candidates Drawer`,
    detail: job.title,
    status: shown.filters.join(','),
    summary: `${countOf(shown.rows, active)} Active, ${countOf(shown.rows, paused)} Paused, ${countOf(shown.rows, closed)} Closed, `,
    controlText: job.title,
  }),
  sortCandidates: (shown: ListShown<JobBoardCandidate>) => ({
    ...candidatesListed(shown),
    action: 'Sort Candidates',
    label: sortOf(shown, ':'),
  }),
  openCandidateFilters: (shown: ListShown<JobBoardCandidate>) => ({
    ...candidatesListed(shown),
    ...opened,
    action: 'Filter Candidates: Initiate',
  }),
  cancelCandidateFilters: (shown: ListShown<JobBoardCandidate>) => ({
    ...candidatesListed(shown),
    ...cancelled(shown),
    action: 'Filter Candidates: Cancel',
  }),
  chooseCandidateFilter: (shown: ListShown<JobBoardCandidate>, option: SelectedOption) => ({
    ...candidatesListed(shown),
    ...selected(option),
    action: 'Filter Candidates: Selections',
  }),
  applyCandidateFilters: (shown: ListShown<JobBoardCandidate>) => ({
    ...candidatesListed(shown),
    ...applied(shown, criteriaOf(shown)),
    action: 'Filter Candidates: Apply',
  }),
  searchCandidates: (shown: ListShown<JobBoardCandidate>) => ({
    ...candidatesListed(shown),
    action: 'Search Candidates List',
    label: characterTypeOf(shown.search),
    65: `${shown.rows.length} Candidates`,
  }),
  clearCandidateSearch: (shown: ListShown<JobBoardCandidate>) => ({
    ...candidatesListed(shown),
    action: 'Clear Candidates List Search',
    label: '',
  }),
  closeCandidates: (shown: ListShown<JobBoardCandidate>, closedBy: string) => ({
    ...candidatesListed(shown),
    action: 'Sub-Navigation',
    label: 'Close Candidates Drawer',
    control: closedBy,
  }),
  backToJobs: (shown: ListShown<JobBoardCandidate>, jobs: number) => ({
    ...candidatesListed(shown),
    action: 'Sub-Navigation',
    label: 'Back to Job Postings',
    control: 'back',
    53: `${jobs} Jobs`,
    leadsTo: `${dashboard}: Job Postings Drawer`,
  }),

  save: ({ errors, ...job }: PostedReport) => ({
    action: 'Add Job Posting: Save',
    label: job.hasSalary ? 'Salary Information Included' : 'Salary Information Not Included',
    metric16: errors.length,
    where: addDrawer,
    outcome: outcome(job.isPosted),
    control: 'Button',
    78: errors.length,
    79: 0,
    89: errors.length,
    90: errors.map(({ id }) => id).join(','),
    91: job.title,
    leadsTo: `${addDrawer}: Confirmation`,
    124: job.applyMethod,
    detail: job.isResumeRequired ? 'Resume Required' : 'Resume Not Required',
    controlText: 'Post Job',
    source: job.stage,
    ...workflow,
  }),
  showError: (
    { id, text }: PostingError,
    count: number,
    { name, causedBy }: RemoteOperationError,
  ) => ({
    action: 'Add Job Posting: Save: Error Displayed',
    label: id,
    value: 1,
    metric16: 1,
    where: addDrawer,
    outcome: 'Fail',
    40: name,
    62: causedBy?.status,
    message: text,
    78: count,
    79: 0,
    89: count,
    90: name,
  }),
  cancel: (closedBy: string, stage: string | undefined) => ({
    action: 'Add Job Posting: Cancel',
    label: 'Close Post a Job Drawer',
    where: addDrawer,
    control: closedBy,
    controlText: closedBy,
    source: stage,
    ...workflow,
  }),
  asked: (closedBy: string) => ({
    action: 'Add Job Posting: Dirty Prompt Displayed',
    label: 'Dirty Prompt Displayed',
    where: addDrawer,
    control: closedBy,
    ...workflow,
  }),
  answered: (stays: boolean) => ({
    action: 'Add Job Posting: Dirty Prompt Selection',
    label: stays ? 'Continue Editing' : 'Abandon Editing',
    where: addDrawer,
    control: 'Button',
    message:
      "Are you sure you want to navigate away from here? If you do, you'll lose your unsaved changes.",
    controlText: stays ? 'Continue' : 'Abandon',
    ...workflow,
  }),
});

export interface SponsorshipShown {
  /** The text that the page shows. */
  text: string;
  plan: string;
  hasEndDate: boolean;
}
const place = `${addDrawer}: Sponsor Job`;
const adding = 'Add Job Posting';
const selections = `${adding}: Selections`;
const tag = (counter: number) => ({ '05': `HRC:${counter}:20220321` });
const notice = (text: string, stage: string | undefined) => ({
  label: 'Sponsor Job Summary',
  where: addDrawer,
  noticeText: text,
  source: stage,
});
const endDate = (has: boolean) => `End Date: ${has ? 'Yes' : 'No'}`;
const initiate = (isEdit: boolean) => `${isEdit ? 'Edit' : 'Add'} Sponsored Job: Initiate`;

/** Actions with the sponsorship of a job that isn't posted yet. */
export const sponsorshipAnalytics = analytics(
  { ...common, ...workflow },
  {
    noticeShown: (text: string, stage: string | undefined) => ({
      ...notice(text, stage),
      ...tag(1101),
      action: `${adding}: Notification Displayed`,
    }),
    noticeDismissed: (text: string, stage: string | undefined) => ({
      ...notice(text, stage),
      ...tag(1102),
      action: `${adding}: Notification Dismissed`,
      control: 'Close',
    }),
    clicked: (isEdit: boolean, stage: string | undefined) => ({
      ...tag(isEdit ? 1106 : 1103),
      action: selections,
      label: initiate(isEdit),
      where: addDrawer,
      control: 'Button',
      leadsTo: place,
      controlText: isEdit ? 'Edit' : 'Sponsor Job',
      source: stage,
    }),
    cancelled: (isEdit: boolean, way: 'Close' | 'Overlay') => ({
      ...tag(isEdit ? 1107 : 1104),
      action: selections,
      label: `${isEdit ? 'Edit' : 'Add'} Sponsored Job: Cancel`,
      where: place,
      control: way,
      leadsTo: addDrawer,
      controlText: way,
    }),
    saved: (isEdit: boolean, { text, plan, hasEndDate }: SponsorshipShown) => ({
      ...tag(isEdit ? 1108 : 1105),
      action: selections,
      label: `${isEdit ? 'Edit' : 'Add'} Sponsored Job: Save`,
      where: place,
      outcome: 'Success',
      control: 'Button',
      91: text,
      leadsTo: addDrawer,
      status: endDate(hasEndDate),
      controlText: 'Save',
      frequency: plan,
    }),
    removing: ({ plan, hasEndDate }: SponsorshipShown, stage: string | undefined) => ({
      ...tag(1109),
      action: selections,
      label: 'Remove Job Sponsorship: Initiate',
      where: addDrawer,
      control: 'Close',
      status: endDate(hasEndDate),
      source: stage,
      frequency: plan,
    }),
    kept: (way: 'Cancel' | 'Close') => ({
      ...tag(1110),
      action: selections,
      label: 'Remove Job Sponsorship: Cancel',
      where: place,
      control: way,
      controlText: way,
    }),
    removed: ({ plan, hasEndDate }: SponsorshipShown) => ({
      ...tag(1111),
      action: selections,
      label: 'Remove Job Sponsorship: Confirm',
      where: place,
      outcome: 'Success',
      control: 'Button',
      status: endDate(hasEndDate),
      controlText: 'Remove',
      frequency: plan,
    }),
  },
);

const timing = (name: string) => ({ variable: name, area: 'HR Center' });
const counted = 'Active Jobs Tile Load';
const loaded = 'Job Postings Load';
const sorted = 'Job Postings Sort';
/** The HR Center sets this mark. */
const begun = 'HR Dashboard Initialized';
const drawn = `${begun} --> Indeed Tile Loaded`;
/** Measures how long users wait for job postings. */
export const jobTimings = analytics(
  { category, label: 'Performance' },
  {
    endTile: {
      mark: 'Indeed Tile Loaded',
      measure: drawn,
      since: begun,
      ...timing(drawn),
      eventId: 'HRC: M: 26',
      where: dashboard,
    },
    beginCount: { start: counted },
    endCount: { stop: counted, ...timing(counted) },
    beginList: { start: loaded },
    endList: { stop: loaded, ...timing(loaded) },
    beginSort: { start: sorted },
    endSort: { stop: sorted, ...timing(sorted) },
  },
);
