import { outcome } from '@vandrel/framework/analytics';
import { at, capital, hiringEvents, jobFacts, modeOf, originOf, tag, words } from '../analytics/rule';
import type { JobRow } from '../records';

export type ToldJob = Pick<JobRow, 'id' | 'title' | 'type' | 'status'>;
/** Where the menu of a job is opened: in the list, or in one of the job's tabs. */
export type MenuPlace = (typeof at)['dashboard' | 'candidates' | 'details' | 'promote'];

const fromMenu = { 107: 'Job Details', 185: 'Job Details Options Menu' };
const deletion = (step: 'Initiate' | 'Cancel' | 'Confirm', job: ToldJob, place: MenuPlace) => ({
  action: `Delete Job Posting: ${step}`,
  label: words(job.type) ?? '',
  32: place,
  ...jobFacts(job),
});

/** What is done with a whole job, wherever its menu stands. */
export const jobEvents = hiringEvents({
  /** Also for a copy, which is made from the menu of a job. */
  write: (place: MenuPlace, isCopy: boolean) => ({
    action: modeOf(false).action('Initiate'),
    label: 'Open Job Posting Wizard',
    '05': tag('1845'),
    32: place,
    34: 'Button',
    92: at.adding.all,
    ...(isCopy ? fromMenu : { 107: 'Job Postings List', 185: 'Hiring Dashboard' }),
    154: originOf(isCopy),
    170: isCopy ? 'Duplicate' : 'Add New',
    200: modeOf(false).workflow,
  }),
  /** The user has been told that something has failed. */
  fail: (place: MenuPlace, summary: string, message: string) => ({
    action: 'Error Displayed',
    label: summary,
    '05': tag('1987', '20210728'),
    32: place,
    70: message,
  }),
  openMenu: (job: ToldJob, place: MenuPlace, isDesktop: boolean) => ({
    action: 'Invoke Options Menu',
    label: 'Open Job Posting Options Menu',
    '05': tag('1960', '20210728'),
    32: place,
    34: isDesktop ? 'Button' : 'Kebab',
    107: 'Job Details',
    ...jobFacts(job),
  }),
  choose: (what: 'Edit' | 'Duplicate' | 'Close', job: ToldJob & Pick<JobRow, 'managers'>, place: MenuPlace, isDone?: boolean) => ({
    action: modeOf(true).action(what === 'Edit' ? 'Initiate' : what),
    label: words(job.type),
    '05': tag({ Edit: '1961', Duplicate: '1962', Close: '1963' }[what], '20210728'),
    32: place,
    33: isDone === undefined ? undefined : outcome(isDone),
    34: 'Sub Menu Item',
    ...jobFacts(job),
    92: what === 'Edit' ? at.editing.details : undefined,
    93: `${job.managers?.length ?? 0} Managers`,
    ...fromMenu,
    170: what,
  }),
  askToDelete: (job: ToldJob, place: MenuPlace) => ({
    ...deletion('Initiate', job, place),
    '05': tag('1960.1', '20220404'),
    34: 'Sub Menu Item',
    ...fromMenu,
    170: 'Delete',
  }),
  keep: (job: ToldJob, place: MenuPlace, isByButton: boolean, said: string) => ({
    ...deletion('Cancel', job, place),
    '05': tag('1960.2', '20220404'),
    34: isByButton ? 'Button' : 'X',
    70: said,
    170: isByButton ? 'Cancel' : 'X',
  }),
  remove: (job: ToldJob, place: MenuPlace, isDone: boolean, said: string) => ({
    ...deletion('Confirm', job, place),
    '05': tag('1960.3', '20220404'),
    33: capital(outcome(isDone)),
    34: 'Button',
    70: said,
    75: words(job.type) ?? '',
    170: 'Delete',
  }),
});
