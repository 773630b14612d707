import type { Sort } from '@vandrel/framework/list';
import { at, capital, counted, hiringEvents, jobFacts, orderOf, sought, subProducts, tag, words } from '../analytics/rule';
import type { ToldJob } from '../posting/job-events';

/** In this order they stand in the job's view. */
export const tabPlaces = { candidates: at.candidates, details: at.details, promote: at.promote } as const;
export type JobTab = keyof typeof tabPlaces;
const labels: Readonly<Record<JobTab, string>> = { candidates: 'Candidates', details: 'Job Details', promote: 'Promote' };
const listOf: Readonly<Record<JobTab, string>> = { candidates: 'Candidates List', details: 'Job Details', promote: 'Promote Details' };
const counters: Readonly<Record<JobTab, string>> = { candidates: '1939', details: '1940', promote: '9999' };

/** What somebody sees of the candidates. */
export interface CandidatesShown {
  rows: number;
  all: number;
  sort: Sort | undefined;
  search: string;
}

const since = '20210728';
const candidates = (count: number) => counted(count, 'Candidates');
/** What somebody sees of the candidates, in each report of their list. */
export const listContext = ({ rows, all, sort, search }: CandidatesShown) => ({
  shown: candidates(rows),
  total: candidates(all),
  inside: listOf.candidates,
  108: orderOf(sort),
  122: sought(search !== ''),
});
/** Of the job's boards. They are reported as a part of its details, wherever they stand. */
const ofBoards = (counter: number, selected: number) => ({
  '05': tag(`1937.${counter}`, '20220318', 'HRC'),
  area: subProducts.hiringAndHr,
  where: at.details,
  shown: counted(selected, 'Job Boards'),
  inside: 'Job Details',
});
const labelOf = (isOn: boolean, board: string, step: string) => `${isOn ? 'Post to' : 'Unpublish From'} ${board}: ${step}`;

export const viewEvents = hiringEvents({
  explainStatus: (said: string, selected: number) => ({
    ...ofBoards(1, selected),
    action: 'Open Tooltip',
    label: 'Job Board Post Status',
    control: 'Info Icon',
    127: said,
    controlText: 'Info',
  }),
  openApplicants: (count: number, selected: number, said: string) => ({
    ...ofBoards(2, selected),
    action: 'Sub Navigation',
    label: 'Candidates',
    control: 'Link',
    leadsTo: at.candidates,
    total: candidates(count),
    controlText: said,
  }),
  askToSwitch: (isOn: boolean, board: string, selected: number) => ({
    ...ofBoards(isOn ? 3 : 6, selected),
    action: 'Change Board Status',
    label: labelOf(isOn, board, 'Initiate'),
    control: 'Toggle',
    leadsTo: at.boardQuestion,
  }),
  /** How somebody has answered; closed by its cross, it has no answer. */
  switchBoard: (isOn: boolean, board: string, selected: number, answer = 'X') => ({
    ...ofBoards((isOn ? 4 : 7) + (answer === 'Continue' ? 1 : 0), selected),
    action: 'Change Board Status',
    label: labelOf(isOn, board, answer === 'Continue' ? 'Confirm' : 'Cancel'),
    where: at.boardQuestion,
    control: answer === 'X' ? 'X' : 'Button',
    leadsTo: at.details,
    inside: isOn ? 'Post to Channel Confirmation Prompt' : 'Remove From Channel Confirmation Prompt',
    controlText: answer,
  }),
  openPosting: ({ id, title, type }: ToldJob, selected: number) => ({
    ...ofBoards(9, selected),
    action: 'View Job Posting',
    label: words(type),
    control: 'Button',
    leadsTo: at.publicPosting,
    127: title,
    152: id,
    controlText: 'View',
    185: 'Job Postings Details',
  }),
  leave: (tab: JobTab, { id, type, status }: ToldJob, count: number) => ({
    action: 'Sub Navigation',
    label: 'Return to Hiring Dashboard',
    '05': tag('1938', since),
    where: tab === 'promote' ? undefined : tabPlaces[tab],
    control: 'Link',
    75: words(type),
    leadsTo: at.dashboard,
    inside: tab === 'promote' ? undefined : listOf[tab],
    127: candidates(count),
    status: capital(status),
    152: id,
  }),
  changeTab: (from: JobTab, to: JobTab, job: ToldJob, shown: CandidatesShown) => {
    const { 127: title, ...facts } = jobFacts(job);
    return {
      action: 'Sub Navigation',
      label: labels[to],
      '05': tag(counters[from], since),
      where: tabPlaces[from],
      ...facts,
      leadsTo: tabPlaces[to],
      inside: listOf[from],
      ...(from === 'candidates' ? listContext(shown) : { 127: title }),
    };
  },
});
