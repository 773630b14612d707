import type { Sort } from '@vandrel/framework/list';
import {
  capitalizeStatus,
  codeInWords,
  countText,
  definitionId,
  hiringAnalytics,
  jobDimensions,
  pageNames,
  searchPresenceText,
  sortOrderText,
  subProducts,
} from '../analytics/hiring-analytics';
import type { TrackedJob } from '../posting/job-analytics';

/** The order is the same as that of the tabs. */
export const tabPageNames = {
  candidates: pageNames.candidates,
  details: pageNames.details,
  promote: pageNames.promote,
} as const;
export type JobTab = keyof typeof tabPageNames;
const labels: Readonly<Record<JobTab, string>> = {
  candidates: 'Candidates',
  details: 'Job Details',
  promote: 'Promote',
};
const listOf: Readonly<Record<JobTab, string>> = {
  candidates: 'Candidates List',
  details: 'Job Details',
  promote: 'Promote Details',
};
const counters: Readonly<Record<JobTab, string>> = {
  candidates: '1939',
  details: '1940',
  promote: '9999',
};

export interface CandidatesShown {
  rowCount: number;
  total: number;
  sort: Sort | undefined;
  search: string;
}

const since = '20210728';
const candidates = (count: number) => countText(count, 'Candidates');
/** What each record about the list of candidates contains. */
export const candidateListDimensions = ({ rowCount, total, sort, search }: CandidatesShown) => ({
  shown: candidates(rowCount),
  total: candidates(total),
  inside: listOf.candidates,
  108: sortOrderText(sort),
  searchPresence: searchPresenceText(search !== ''),
});
/**
 * What all records about job boards have in common. They always name the job's details as the
 * place, even if the user is on another tab.
 */
const ofBoards = (counter: number, selectedCount: number) => ({
  '05': definitionId(`1937.${counter}`, '20220318', 'HRC'),
  area: subProducts.hiringAndHr,
  where: pageNames.details,
  shown: countText(selectedCount, 'Job Boards'),
  inside: 'Job Details',
});
const labelOf = (isOn: boolean, board: string, step: string) =>
  `${isOn ? 'Post to' : 'Unpublish From'} ${board}: ${step}`;

export const jobViewAnalytics = hiringAnalytics({
  explainStatus: (tooltipText: string, selectedCount: number) => ({
    ...ofBoards(1, selectedCount),
    action: 'Open Tooltip',
    label: 'Job Board Post Status',
    control: 'Info Icon',
    detail: tooltipText,
    controlText: 'Info',
  }),
  openApplicants: (count: number, selectedCount: number, linkText: string) => ({
    ...ofBoards(2, selectedCount),
    action: 'Sub Navigation',
    label: 'Candidates',
    control: 'Link',
    leadsTo: pageNames.candidates,
    total: candidates(count),
    controlText: linkText,
  }),
  askToSwitch: (isOn: boolean, board: string, selectedCount: number) => ({
    ...ofBoards(isOn ? 3 : 6, selectedCount),
    action: 'Change Board Status',
    label: labelOf(isOn, board, 'Initiate'),
    control: 'Toggle',
    leadsTo: pageNames.boardQuestion,
  }),
  /**
   * `answer` is the button that the user pressed. It is missing if they closed the question by its
   * "X".
   */
  switchBoard: (isOn: boolean, board: string, selectedCount: number, answer = 'X') => {
    const isConfirmed = answer === 'Continue';
    const counters = isOn ? { cancel: 4, confirm: 5 } : { cancel: 7, confirm: 8 };
    return {
      ...ofBoards(isConfirmed ? counters.confirm : counters.cancel, selectedCount),
      action: 'Change Board Status',
      label: labelOf(isOn, board, isConfirmed ? 'Confirm' : 'Cancel'),
      where: pageNames.boardQuestion,
      control: answer === 'X' ? 'X' : 'Button',
      leadsTo: pageNames.details,
      inside: isOn
        ? 'Post to Channel Confirmation Prompt'
        : 'Remove From Channel Confirmation Prompt',
      controlText: answer,
    };
  },
  openPosting: ({ id, title, type }: TrackedJob, selectedCount: number) => ({
    ...ofBoards(9, selectedCount),
    action: 'View Job Posting',
    label: codeInWords(type),
    control: 'Button',
    leadsTo: pageNames.publicPosting,
    detail: title,
    recordId: id,
    controlText: 'View',
    source: 'Job Postings Details',
  }),
  leave: (tab: JobTab, { id, type, status }: TrackedJob, count: number) => ({
    action: 'Sub Navigation',
    label: 'Return to Hiring Dashboard',
    '05': definitionId('1938', since),
    where: tab === 'promote' ? undefined : tabPageNames[tab],
    control: 'Link',
    subject: codeInWords(type),
    leadsTo: pageNames.dashboard,
    inside: tab === 'promote' ? undefined : listOf[tab],
    detail: candidates(count),
    status: capitalizeStatus(status),
    recordId: id,
  }),
  changeTab: (from: JobTab, to: JobTab, job: TrackedJob, shown: CandidatesShown) => {
    const { detail: title, ...facts } = jobDimensions(job);
    return {
      action: 'Sub Navigation',
      label: labels[to],
      '05': definitionId(counters[from], since),
      where: tabPageNames[from],
      ...facts,
      leadsTo: tabPageNames[to],
      inside: listOf[from],
      ...(from === 'candidates' ? candidateListDimensions(shown) : { detail: title }),
    };
  },
});
