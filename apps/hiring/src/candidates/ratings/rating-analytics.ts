import { characterTypeOf, leaveAnswerDimensions } from '@vandrel/framework/analytics';
import type { LeaveCause } from '@vandrel/framework/drawer-base';
import {
  countText,
  definitionId,
  type EditingCounters,
  hiringAnalytics,
  leaveCauseText,
  pageNames,
  type ShownRows,
  searchPresenceText,
  unsavedQuestionText,
  yesOrNo,
} from '../../analytics/hiring-analytics';
import type { SearchCounts } from '../opened/individual-search';
import { type CandidateSubject, subjectDimensions } from '../opened/subject';

const first = '20220217';
const second = '20220408';
const rating = `${pageNames.candidate}: Rating`;
const details = `${rating}: Rating Details`;
const drawer = 'Candidate Details Drawer';
const task = 'Tasks: Tasks Stage: Hiring Task: Candidate Details';

const step = (isEdit: boolean, name: string, counters: EditingCounters) => ({
  action: `${isEdit ? 'Edit' : 'Add'} Rating: ${name}`,
  '05': isEdit ? definitionId(counters.editing, second) : definitionId(counters.adding, first),
  where: details,
  workflow: isEdit ? 'Edit Candidate Rating' : 'Rate Candidate',
});
const question = (
  isEdit: boolean,
  { isFromTask }: CandidateSubject,
  name: string,
  counters: EditingCounters,
) => ({
  ...step(isEdit, name, counters),
  where: isFromTask ? `${task}: Rating Details` : details,
  message: unsavedQuestionText(),
  source: isFromTask ? 'Tasks Grid' : drawer,
});

const asking = `${pageNames.candidate}: Ratings: Select Individuals`;
const request = (name: string, counter: string) => ({
  action: `Edit Feedback Request: ${name}`,
  '05': definitionId(counter, first),
  where: asking,
  source: drawer,
  workflow: 'Rate Candidate',
});
const individualsText = (count: number) => countText(count, 'Individuals');

/** The numbers of colleagues. */
interface SentFeedbackRequest {
  chosen: number;
  askedBefore: number;
  available: number;
}

export const ratingAnalytics = hiringAnalytics({
  begin: (isEdit: boolean, subject: CandidateSubject, count: number) => {
    const common = {
      ...step(isEdit, 'Initiate', { adding: '0068', editing: '0145' }),
      ...subjectDimensions(subject),
      control: 'Button',
    };
    const shown = `${count} Ratings Displayed`;
    if (isEdit) {
      return {
        ...common,
        where: rating,
        leadsTo: `${rating}: Edit Rating`,
        shown,
        inside: 'Candidate Details',
      };
    }
    if (subject.isFromTask) {
      return {
        ...common,
        '05': definitionId('0084', first),
        area: 'Hiring, Tasks',
        where: task,
        leadsTo: `${task}: Rating Details`,
        controlText: 'Rate',
        source: 'Tasks Grid',
      };
    }
    return {
      ...common,
      where: rating,
      leadsTo: details,
      shown,
      controlText: 'Rate',
      source: drawer,
    };
  },
  pick: (isEdit: boolean, subject: CandidateSubject, stars: number) => ({
    ...step(isEdit, 'Selections', { adding: '0069', editing: '0146' }),
    label: 'Star Rating',
    ...subjectDimensions(subject),
    control: 'Star',
    controlText: countText(stars, 'Stars'),
    source: drawer,
  }),
  save: (isEdit: boolean, subject: CandidateSubject, stars: number, hasComment: boolean) => ({
    ...step(isEdit, 'Save', { adding: '0071', editing: '0148' }),
    label: countText(stars, 'Stars'),
    ...subjectDimensions(subject),
    control: 'Button',
    leadsTo: rating,
    controlText: 'Save',
    option: `Note included: ${yesOrNo(hasComment)}`,
    source: drawer,
  }),
  cancel: (isEdit: boolean, subject: CandidateSubject) => ({
    ...step(isEdit, 'Cancel', { adding: '0070', editing: '0147' }),
    ...subjectDimensions(subject),
    control: 'Button',
    leadsTo: rating,
    controlText: 'Cancel',
    source: drawer,
  }),
  ask: (isEdit: boolean, subject: CandidateSubject, cause?: LeaveCause) => ({
    ...question(isEdit, subject, 'Dirty Prompt Displayed', { adding: '0072', editing: '0149' }),
    label: 'Dirty Prompt Displayed',
    controlText: leaveCauseText(cause),
  }),
  answer: (isEdit: boolean, subject: CandidateSubject, stays: boolean) => ({
    ...question(
      isEdit,
      subject,
      'Dirty Prompt Selection',
      stays ? { adding: '0074', editing: '0151' } : { adding: '0073', editing: '0150' },
    ),
    ...leaveAnswerDimensions(stays),
    ...(!stays && { leadsTo: subject.isFromTask ? task : rating }),
  }),
  showMore: (subject: CandidateSubject, { countBefore, currentCount, total }: ShownRows) => ({
    action: 'Load More',
    label: `${currentCount} Ratings Displayed`,
    '05': definitionId('0064.7', '20220209'),
    where: rating,
    ...subjectDimensions(subject),
    control: 'Button',
    shown: countText(countBefore, 'Ratings'),
    total: countText(total, 'Ratings'),
    controlText: 'Load More',
  }),

  openRequest: (subject: CandidateSubject, linkText: string) => ({
    ...request('Initiate', '0076'),
    ...subjectDimensions(subject),
    where: `${pageNames.candidate}: Ratings`,
    control: 'Link',
    leadsTo: asking,
    controlText: linkText,
  }),
  searchColleagues: (
    { job }: CandidateSubject,
    { displayed, available, search }: SearchCounts,
  ) => ({
    ...request('Selections', '0078'),
    label: 'Search Individuals List',
    65: 'Live Search',
    subject: job.type,
    shown: individualsText(displayed),
    total: individualsText(available),
    searchPresence: searchPresenceText(search !== ''),
    detail: characterTypeOf(search),
  }),
  cancelRequest: ({ displayed, available, search }: SearchCounts) => ({
    ...request('Cancel', '0079'),
    control: 'Button',
    leadsTo: `${pageNames.candidate}: Ratings`,
    shown: individualsText(displayed),
    total: individualsText(available),
    searchPresence: searchPresenceText(search !== ''),
    controlText: 'Cancel',
  }),
  sendRequest: ({ chosen, askedBefore, available }: SentFeedbackRequest) => ({
    ...request('Save', '0080'),
    label: 'Send Feedback Requests',
    control: 'Button',
    chosen,
    leadsTo: `${pageNames.candidate}: Ratings`,
    shown: individualsText(askedBefore),
    total: individualsText(available),
    controlText: 'Save',
  }),
  /** The drawer shows who was already asked. */
  showRequests: ({ job }: CandidateSubject, notice: string) => ({
    action: 'Send Feedback Request: Dialog Show',
    label: 'Send Feedback Request',
    '05': definitionId('0081', '20220215'),
    where: `${pageNames.candidate}: Ratings`,
    subject: job.type,
    detail: notice,
    source: drawer,
    workflow: 'Rate Candidate',
  }),
});
