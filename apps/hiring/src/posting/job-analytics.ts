import { outcome } from '@vandrel/framework/analytics';
import {
  addingDimensions,
  capitalizeStatus,
  codeInWords,
  definitionId,
  editingDimensions,
  hiringAnalytics,
  jobDimensions,
  originOf,
  pageNames,
} from '../analytics/hiring-analytics';
import type { JobRow } from '../records';

export type TrackedJob = Pick<JobRow, 'id' | 'title' | 'type' | 'status'>;
/** The page on which the menu of a job was opened. */
export type MenuPlace = (typeof pageNames)['dashboard' | 'candidates' | 'details' | 'promote'];

const fromMenu = { inside: 'Job Details', source: 'Job Details Options Menu' };
const deletion = (step: 'Initiate' | 'Cancel' | 'Confirm', job: TrackedJob, place: MenuPlace) => ({
  action: `Delete Job Posting: ${step}`,
  label: codeInWords(job.type) ?? '',
  where: place,
  ...jobDimensions(job),
});

export const jobAnalytics = hiringAnalytics({
  /** The wizard opens for a new job, or for the copy of a job. */
  openWizard: (place: MenuPlace, { isCopy = false } = {}) => ({
    action: addingDimensions.action('Initiate'),
    label: 'Open Job Posting Wizard',
    '05': definitionId('1845'),
    where: place,
    control: 'Button',
    leadsTo: pageNames.adding.all,
    ...(isCopy ? fromMenu : { inside: 'Job Postings List', source: 'Hiring Dashboard' }),
    summary: originOf(isCopy),
    controlText: isCopy ? 'Duplicate' : 'Add New',
    workflow: addingDimensions.workflow,
  }),
  /** An error is shown to the user. */
  showError: (place: MenuPlace, summary: string, message: string) => ({
    action: 'Error Displayed',
    label: summary,
    '05': definitionId('1987', '20210728'),
    where: place,
    message,
  }),
  openMenu: (job: TrackedJob, place: MenuPlace, isDesktop: boolean) => ({
    action: 'Invoke Options Menu',
    label: 'Open Job Posting Options Menu',
    '05': definitionId('1960', '20210728'),
    where: place,
    control: isDesktop ? 'Button' : 'Kebab',
    inside: 'Job Details',
    ...jobDimensions(job),
  }),
  choose: (
    what: 'Edit' | 'Duplicate' | 'Close',
    job: TrackedJob & Pick<JobRow, 'managers'>,
    place: MenuPlace,
    isDone?: boolean,
  ) => ({
    action: editingDimensions.action(what === 'Edit' ? 'Initiate' : what),
    label: codeInWords(job.type),
    '05': definitionId({ Edit: '1961', Duplicate: '1962', Close: '1963' }[what], '20210728'),
    where: place,
    outcome: isDone === undefined ? undefined : outcome(isDone),
    control: 'Sub Menu Item',
    ...jobDimensions(job),
    leadsTo: what === 'Edit' ? pageNames.editing.details : undefined,
    shown: `${job.managers?.length ?? 0} Managers`,
    ...fromMenu,
    controlText: what,
  }),
  askToDelete: (job: TrackedJob, place: MenuPlace) => ({
    ...deletion('Initiate', job, place),
    '05': definitionId('1960.1', '20220404'),
    control: 'Sub Menu Item',
    ...fromMenu,
    controlText: 'Delete',
  }),
  cancelDelete: (job: TrackedJob, place: MenuPlace, isByButton: boolean, question: string) => ({
    ...deletion('Cancel', job, place),
    '05': definitionId('1960.2', '20220404'),
    control: isByButton ? 'Button' : 'X',
    message: question,
    controlText: isByButton ? 'Cancel' : 'X',
  }),
  remove: (job: TrackedJob, place: MenuPlace, isDone: boolean, question: string) => ({
    ...deletion('Confirm', job, place),
    '05': definitionId('1960.3', '20220404'),
    outcome: capitalizeStatus(outcome(isDone)),
    control: 'Button',
    message: question,
    subject: codeInWords(job.type) ?? '',
    controlText: 'Delete',
  }),
});
