import { characterTypeOf, leaveAnswerDimensions } from '@vandrel/framework/analytics';
import type { LeaveCause } from '@vandrel/framework/drawer-base';
import {
  countText,
  definitionId,
  hiringAnalytics,
  leaveCauseText,
  pageNames,
  unsavedQuestionText,
  yesOrNo,
} from '../../analytics/hiring-analytics';
import type { SelectionCounts } from '../opened/individuals-field';
import { type CandidateSubject, subjectDimensions } from '../opened/subject';

const first = '20220217';
const second = '20220408';
const rating = `${pageNames.candidate}: Rating`;
const details = `${rating}: Rating Details`;
const drawer = 'Candidate Details Drawer';
const task = 'Tasks: Tasks Stage: Hiring Task: Candidate Details';

const step = (isEdit: boolean, name: string, added: string, changed: string) => ({
  action: `${isEdit ? 'Edit' : 'Add'} Rating: ${name}`,
  '05': isEdit ? definitionId(changed, second) : definitionId(added, first),
  where: details,
  workflow: isEdit ? 'Edit Candidate Rating' : 'Rate Candidate',
});
const question = (
  isEdit: boolean,
  { isFromTask }: CandidateSubject,
  name: string,
  added: string,
  changed: string,
) => ({
  ...step(isEdit, name, added, changed),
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
const individuals = (count: number) => countText(count, 'Individuals');
const isSearched = (search: string) => `Search / Filter Present: ${yesOrNo(search !== '')}`;

export const ratingAnalytics = hiringAnalytics({
  begin: (isEdit: boolean, subject: CandidateSubject, count: number) => {
    const facts = { ...subjectDimensions(subject), shown: `${count} Ratings Displayed` };
    if (isEdit) {
      return {
        ...step(true, 'Initiate', '', '0145'),
        ...facts,
        where: rating,
        control: 'Button',
        leadsTo: `${rating}: Edit Rating`,
        inside: 'Candidate Details',
      };
    }
    const added = {
      ...step(false, 'Initiate', '0068', ''),
      ...facts,
      where: rating,
      control: 'Button',
      leadsTo: details,
      controlText: 'Rate',
      source: drawer,
    };
    if (!subject.isFromTask) return added;
    const { shown: _count, ...others } = added;
    return {
      ...others,
      '05': definitionId('0084', first),
      area: 'Hiring, Tasks',
      where: task,
      leadsTo: `${task}: Rating Details`,
      source: 'Tasks Grid',
    };
  },
  pick: (isEdit: boolean, subject: CandidateSubject, stars: number) => ({
    ...step(isEdit, 'Selections', '0069', '0146'),
    label: 'Star Rating',
    ...subjectDimensions(subject),
    control: 'Star',
    controlText: countText(stars, 'Stars'),
    source: drawer,
  }),
  save: (isEdit: boolean, subject: CandidateSubject, stars: number, hasComment: boolean) => ({
    ...step(isEdit, 'Save', '0071', '0148'),
    label: countText(stars, 'Stars'),
    ...subjectDimensions(subject),
    control: 'Button',
    leadsTo: rating,
    controlText: 'Save',
    option: `Note included: ${yesOrNo(hasComment)}`,
    source: drawer,
  }),
  cancel: (isEdit: boolean, subject: CandidateSubject) => ({
    ...step(isEdit, 'Cancel', '0070', '0147'),
    ...subjectDimensions(subject),
    control: 'Button',
    leadsTo: rating,
    controlText: 'Cancel',
    source: drawer,
  }),
  ask: (isEdit: boolean, subject: CandidateSubject, cause?: LeaveCause) => ({
    ...question(isEdit, subject, 'Dirty Prompt Displayed', '0072', '0149'),
    label: 'Dirty Prompt Displayed',
    controlText: leaveCauseText(cause),
  }),
  answer: (isEdit: boolean, subject: CandidateSubject, stays: boolean) => ({
    ...question(
      isEdit,
      subject,
      'Dirty Prompt Selection',
      stays ? '0074' : '0073',
      stays ? '0151' : '0150',
    ),
    ...leaveAnswerDimensions(stays),
    ...(!stays && { leadsTo: subject.isFromTask ? task : rating }),
  }),
  showMore: (subject: CandidateSubject, displayed: number, all: number, now: number) => ({
    action: 'Load More',
    label: `${now} Ratings Displayed`,
    '05': definitionId('0064.7', '20220209'),
    where: rating,
    ...subjectDimensions(subject),
    control: 'Button',
    shown: countText(displayed, 'Ratings'),
    total: countText(all, 'Ratings'),
    controlText: 'Load More',
  }),

  openRequest: (subject: CandidateSubject, words: string) => ({
    ...request('Initiate', '0076'),
    ...subjectDimensions(subject),
    where: `${pageNames.candidate}: Ratings`,
    control: 'Link',
    leadsTo: asking,
    controlText: words,
  }),
  searchColleagues: (
    { job }: CandidateSubject,
    displayed: number,
    available: number,
    search: string,
  ) => ({
    ...request('Selections', '0078'),
    label: 'Search Individuals List',
    65: 'Live Search',
    subject: job.type,
    shown: individuals(displayed),
    total: individuals(available),
    searchPresence: isSearched(search),
    detail: characterTypeOf(search),
  }),
  cancelRequest: ({
    displayed,
    available,
    search,
  }: Pick<SelectionCounts, 'displayed' | 'available' | 'search'>) => ({
    ...request('Cancel', '0079'),
    control: 'Button',
    leadsTo: `${pageNames.candidate}: Ratings`,
    shown: individuals(displayed),
    total: individuals(available),
    searchPresence: isSearched(search),
    controlText: 'Cancel',
  }),
  sendRequest: (chosen: number, before: number, available: number) => ({
    ...request('Save', '0080'),
    label: 'Send Feedback Requests',
    control: 'Button',
    chosen,
    leadsTo: `${pageNames.candidate}: Ratings`,
    shown: individuals(before),
    total: individuals(available),
    controlText: 'Save',
  }),
  /** The drawer shows who was already asked. */
  showRequests: ({ job }: CandidateSubject, said: string) => ({
    action: 'Send Feedback Request: Dialog Show',
    label: 'Send Feedback Request',
    '05': definitionId('0081', '20220215'),
    where: `${pageNames.candidate}: Ratings`,
    subject: job.type,
    detail: said,
    source: drawer,
    workflow: 'Rate Candidate',
  }),
});
