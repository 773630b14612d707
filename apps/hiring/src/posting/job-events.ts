import { outcome } from '@vandrel/framework/analytics';
import { at, capital, hiringEvents, jobFacts, modeOf, originOf, tag, words } from '../analytics/rule';
import type { JobRow } from '../records';

export type ToldJob = Pick<JobRow, 'id' | 'title' | 'type' | 'status'>;
/** Where the menu of a job is opened: in the list, or in one of the job's tabs. */
export type MenuPlace = (typeof at)['dashboard' | 'candidates' | 'details' | 'promote'];

const fromMenu = { inside: 'Job Details', 185: 'Job Details Options Menu' };
const deletion = (step: 'Initiate' | 'Cancel' | 'Confirm', job: ToldJob, place: MenuPlace) => ({
  action: `Delete Job Posting: ${step}`,
  label: words(job.type) ?? '',
  where: place,
  ...jobFacts(job),
});

/** What is done with a whole job, wherever its menu stands. */
export const jobEvents = hiringEvents({
  /** Also for a copy, which is made from the menu of a job. */
  write: (place: MenuPlace, isCopy: boolean) => ({
    action: modeOf(false).action('Initiate'),
    label: 'Open Job Posting Wizard',
    '05': tag('1845'),
    where: place,
    control: 'Button',
    leadsTo: at.adding.all,
    ...(isCopy ? fromMenu : { inside: 'Job Postings List', 185: 'Hiring Dashboard' }),
    154: originOf(isCopy),
    controlText: isCopy ? 'Duplicate' : 'Add New',
    workflow: modeOf(false).workflow,
  }),
  /** The user has been told that something has failed. */
  fail: (place: MenuPlace, summary: string, message: string) => ({
    action: 'Error Displayed',
    label: summary,
    '05': tag('1987', '20210728'),
    where: place,
    message,
  }),
  openMenu: (job: ToldJob, place: MenuPlace, isDesktop: boolean) => ({
    action: 'Invoke Options Menu',
    label: 'Open Job Posting Options Menu',
    '05': tag('1960', '20210728'),
    where: place,
    control: isDesktop ? 'Button' : 'Kebab',
    inside: 'Job Details',
    ...jobFacts(job),
  }),
  choose: (what: 'Edit' | 'Duplicate' | 'Close', job: ToldJob & Pick<JobRow, 'managers'>, place: MenuPlace, isDone?: boolean) => ({
    action: modeOf(true).action(what === 'Edit' ? 'Initiate' : what),
    label: words(job.type),
    '05': tag({ Edit: '1961', Duplicate: '1962', Close: '1963' }[what], '20210728'),
    where: place,
    outcome: isDone === undefined ? undefined : outcome(isDone),
    control: 'Sub Menu Item',
    ...jobFacts(job),
    leadsTo: what === 'Edit' ? at.editing.details : undefined,
    shown: `${job.managers?.length ?? 0} Managers`,
    ...fromMenu,
    controlText: what,
  }),
  askToDelete: (job: ToldJob, place: MenuPlace) => ({
    ...deletion('Initiate', job, place),
    '05': tag('1960.1', '20220404'),
    control: 'Sub Menu Item',
    ...fromMenu,
    controlText: 'Delete',
  }),
  keep: (job: ToldJob, place: MenuPlace, isByButton: boolean, said: string) => ({
    ...deletion('Cancel', job, place),
    '05': tag('1960.2', '20220404'),
    control: isByButton ? 'Button' : 'X',
    message: said,
    controlText: isByButton ? 'Cancel' : 'X',
  }),
  remove: (job: ToldJob, place: MenuPlace, isDone: boolean, said: string) => ({
    ...deletion('Confirm', job, place),
    '05': tag('1960.3', '20220404'),
    outcome: capital(outcome(isDone)),
    control: 'Button',
    message: said,
    75: words(job.type) ?? '',
    controlText: 'Delete',
  }),
});
