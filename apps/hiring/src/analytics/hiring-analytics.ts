import { type Analytics, analytics, type Dimensions } from '@vandrel/framework/analytics';
import type { Sort } from '@vandrel/framework/list';
import { translator } from '@vandrel/framework/locale';
import { countBy, startCase } from 'es-toolkit';

export const category = 'Hiring';
export const subProducts = { hiringAndHr: 'Hiring, Human Resources' } as const;
export const unknownText = 'Unknown';

const textOf = translator();

type Rows = Parameters<typeof analytics>[1];

/**
 * Creates the analytics methods of hiring from a table. Each entry contains what the method
 * reports. Each screen has its own table, built from the constants below.
 *
 *     export const listEvents = hiringAnalytics({
 *       sort: (column: string) => ({ action: 'Sort Job Postings', label: column, '05': tag('1928', '20210728'), where: at.dashboard }),
 *     });
 */
export const hiringAnalytics = <const R extends Rows>(rows: R): Analytics<R> =>
  analytics({ category, area: category }, rows);

const version = '20210202';
/** Returns the ID of an event's definition in the reports. */
export const definitionId = (counter: string, since = version, product = 'HIR') =>
  `${product}:${counter}:${since}`;

/** The counters of two event definitions: one for adding a record, and one for editing it. */
export interface EditingCounters {
  adding: string;
  editing: string;
}
/** How many rows are shown before and after the user loads more, and how many there are. */
export interface ShownRows {
  countBefore: number;
  currentCount: number;
  total: number;
}

/** Returns the pages below another one, as the reports name them. */
const pagesBelow = <const Names extends Record<string, string>>(path: string, names: Names) =>
  Object.fromEntries(
    Object.entries(names).map(([name, text]) => [name, `${path}: ${text}`]),
  ) as Record<keyof Names, string>;

const dashboard = 'Hiring: Dashboard';
const job = `${dashboard}: Job Posting Details`;
const fromHr = 'Human Resources: Hiring: Job List';
export const wizardStepNames = {
  details: 'Job Details',
  workflow: 'Workflow and Managers',
  boards: 'Boards',
  review: 'Review',
} as const;
/** The pages of hiring, as the reports name them. */
export const pageNames = {
  dashboard,
  preferences: `${dashboard}: Preferences`,
  job,
  candidates: `${job}: Candidates`,
  candidate: `${job}: Candidates: Candidate Details`,
  details: `${job}: Job Details`,
  boardQuestion: `${job}: Job Details: Confirmation Prompt`,
  promote: `${job}: Promote`,
  publicPosting: 'Hiring: Job Posting',
  fromHr,
  fromHrPreferences: `${fromHr}: Preferences`,
  task: 'Tasks: Tasks Stage: Hiring Task',
  adding: {
    all: `${dashboard}: Add Job Posting`,
    ...pagesBelow(`${dashboard}: Add Job Posting`, wizardStepNames),
  },
  editing: {
    all: `${dashboard}: Edit Job Posting`,
    ...pagesBelow(`${dashboard}: Edit Job Posting`, wizardStepNames),
  },
} as const;

/** What analytics records have in common when a posting is added. */
export const addingDimensions = {
  pages: pageNames.adding,
  workflow: 'Create Job Posting',
  action: (step: string) => `Add Job Posting: ${step}`,
};
/** What analytics records have in common when a posting is edited. */
export const editingDimensions = {
  pages: pageNames.editing,
  workflow: 'Manage Job Posting',
  action: (step: string) => `Edit Job Posting: ${step}`,
};
export const postingDimensionsOf = (isEdit: boolean) =>
  isEdit ? editingDimensions : addingDimensions;

export const originOf = (isCopy: boolean) =>
  isCopy ? 'Duplicate Existing Job Posting' : 'Add New Job Posting';

export const yesOrNo = (flag: boolean | undefined) => (flag ? 'Yes' : 'No');
/** Returns a text like "3 Candidates". */
export const countText = (count: number | undefined, things: string) => `${count ?? 0} ${things}`;
/** Turns a code like "FULL_TIME" into "Full Time". */
export const codeInWords = (code: string | undefined) => code && startCase(code.toLowerCase());
export const capitalizeStatus = (status: string | undefined) =>
  status && status.charAt(0).toUpperCase() + status.slice(1).toLowerCase();

export const sortOrderText = (sort: Sort | undefined) =>
  sort ? `${sort.by}: ${sort.direction === 'asc' ? 'Ascending' : 'Descending'}` : 'None';
export const searchPresenceText = (isSearched: boolean | undefined) =>
  `Search / Filter Present: ${yesOrNo(isSearched)}`;

const causes: Record<string, string> = {
  cancel: 'Cancel',
  closeButton: 'X',
  back: 'Back Arrow',
  overlay: 'Negative Space',
};
/** How the user tried to leave, as the reports name it. */
export const leaveCauseText = (cause = ''): string => causes[cause] ?? unknownText;
/** The kind of control with which the user tried to leave. */
export const leaveControlText = (cause?: string): string =>
  cause === 'cancel' ? 'Button' : leaveCauseText(cause);
export const unsavedQuestionText = () => textOf('qel.core.unsaved.text');

/**
 * Removes the query from an address, because it can contain a sign-in token. That must not get into
 * reports.
 */
export function addressOnly(address: string): string {
  const { origin, pathname } = new URL(address, location.href);
  return origin + pathname;
}

interface DescribedJob {
  id?: string;
  title?: string;
  type?: string;
  status?: string;
}
export const jobDimensions = ({ id, title, type, status }: DescribedJob): Dimensions => ({
  subject: codeInWords(type),
  detail: title,
  status: capitalizeStatus(status),
  recordId: id,
});

export const applicantDimensions = (applicantId: string): Dimensions => ({
  77: 'Applicant ID',
  person: applicantId,
});
export const resumePresenceText = (hasResume: boolean | undefined) =>
  `Resume: ${yesOrNo(hasResume)}`;
interface Attachments {
  hasResume?: boolean;
  hasCoverLetter?: boolean;
}
export const attachmentsText = ({ hasResume, hasCoverLetter }: Attachments) =>
  `${resumePresenceText(hasResume)}, Cover Letter: ${yesOrNo(hasCoverLetter)}`;

/** The reports expect the boards in this order. */
const boards = { INDEED: 'Indeed', ZIPRECRUITER: 'ZipRecruiter', LINKEDIN: 'LinkedIn' };
export const boardToggles = (selected: readonly string[]) =>
  Object.entries(boards)
    .map(([id, name]) => `${name}: ${selected.includes(id) ? 'Enabled' : 'Disabled'}`)
    .join(', ');

export function jobCountsText(jobs: readonly { status: string }[]): string {
  const { ACTIVE = 0, DRAFT = 0, CLOSED = 0 } = countBy(jobs, ({ status }) => status);
  return `${ACTIVE} Active Jobs, ${DRAFT} Draft Jobs, ${CLOSED} Closed Jobs`;
}
