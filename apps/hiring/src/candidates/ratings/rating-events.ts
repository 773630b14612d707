import { leaveAnswer, stringType } from '@vandrel/framework/analytics';
import type { LeaveCause } from '@vandrel/framework/drawer-base';
import { at, causeOf, counted, hiringEvents, tag, unsaved, yesOrNo } from '../../analytics/rule';
import type { Choice } from '../opened/individuals-field';
import { type Subject, subjectFacts } from '../opened/subject';

const first = '20220217';
const second = '20220408';
const rating = `${at.candidate}: Rating`;
const details = `${rating}: Rating Details`;
const drawer = 'Candidate Details Drawer';
const task = 'Tasks: Tasks Stage: Hiring Task: Candidate Details';

const step = (isEdit: boolean, name: string, added: string, changed: string) => ({
  action: `${isEdit ? 'Edit' : 'Add'} Rating: ${name}`,
  '05': isEdit ? tag(changed, second) : tag(added, first),
  where: details,
  workflow: isEdit ? 'Edit Candidate Rating' : 'Rate Candidate',
});
const question = (isEdit: boolean, { isFromTask }: Subject, name: string, added: string, changed: string) => ({
  ...step(isEdit, name, added, changed),
  where: isFromTask ? `${task}: Rating Details` : details,
  message: unsaved(),
  185: isFromTask ? 'Tasks Grid' : drawer,
});

const asking = `${at.candidate}: Ratings: Select Individuals`;
const request = (name: string, counter: string) => ({
  action: `Edit Feedback Request: ${name}`,
  '05': tag(counter, first),
  where: asking,
  185: drawer,
  workflow: 'Rate Candidate',
});
const individuals = (count: number) => counted(count, 'Individuals');
const isSearched = (search: string) => `Search / Filter Present: ${yesOrNo(search !== '')}`;

/** What colleagues think of somebody, and who is asked for it. */
export const ratingEvents = hiringEvents({
  begin: (isEdit: boolean, subject: Subject, count: number) => {
    const facts = { ...subjectFacts(subject), shown: `${count} Ratings Displayed` };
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
      185: drawer,
    };
    if (!subject.isFromTask) return added;
    const { 93: _count, ...others } = added;
    return {
      ...others,
      '05': tag('0084', first),
      area: 'Hiring, Tasks',
      where: task,
      leadsTo: `${task}: Rating Details`,
      185: 'Tasks Grid',
    };
  },
  pick: (isEdit: boolean, subject: Subject, stars: number) => ({
    ...step(isEdit, 'Selections', '0069', '0146'),
    label: 'Star Rating',
    ...subjectFacts(subject),
    control: 'Star',
    controlText: counted(stars, 'Stars'),
    185: drawer,
  }),
  save: (isEdit: boolean, subject: Subject, stars: number, hasComment: boolean) => ({
    ...step(isEdit, 'Save', '0071', '0148'),
    label: counted(stars, 'Stars'),
    ...subjectFacts(subject),
    control: 'Button',
    leadsTo: rating,
    controlText: 'Save',
    172: `Note included: ${yesOrNo(hasComment)}`,
    185: drawer,
  }),
  cancel: (isEdit: boolean, subject: Subject) => ({
    ...step(isEdit, 'Cancel', '0070', '0147'),
    ...subjectFacts(subject),
    control: 'Button',
    leadsTo: rating,
    controlText: 'Cancel',
    185: drawer,
  }),
  ask: (isEdit: boolean, subject: Subject, cause?: LeaveCause) => ({
    ...question(isEdit, subject, 'Dirty Prompt Displayed', '0072', '0149'),
    label: 'Dirty Prompt Displayed',
    controlText: causeOf(cause),
  }),
  answer: (isEdit: boolean, subject: Subject, stays: boolean) => ({
    ...question(isEdit, subject, 'Dirty Prompt Selection', stays ? '0074' : '0073', stays ? '0151' : '0150'),
    ...leaveAnswer(stays),
    ...(!stays && { leadsTo: subject.isFromTask ? task : rating }),
  }),
  showMore: (subject: Subject, displayed: number, all: number, now: number) => ({
    action: 'Load More',
    label: `${now} Ratings Displayed`,
    '05': tag('0064.7', '20220209'),
    where: rating,
    ...subjectFacts(subject),
    control: 'Button',
    shown: counted(displayed, 'Ratings'),
    total: counted(all, 'Ratings'),
    controlText: 'Load More',
  }),

  openRequest: (subject: Subject, words: string) => ({
    ...request('Initiate', '0076'),
    ...subjectFacts(subject),
    where: `${at.candidate}: Ratings`,
    control: 'Link',
    leadsTo: asking,
    controlText: words,
  }),
  searchColleagues: ({ job }: Subject, displayed: number, available: number, search: string) => ({
    ...request('Selections', '0078'),
    label: 'Search Individuals List',
    65: 'Live Search',
    75: job.type,
    shown: individuals(displayed),
    total: individuals(available),
    122: isSearched(search),
    127: stringType(search),
  }),
  cancelRequest: ({ displayed, available, search }: Pick<Choice, 'displayed' | 'available' | 'search'>) => ({
    ...request('Cancel', '0079'),
    control: 'Button',
    leadsTo: `${at.candidate}: Ratings`,
    shown: individuals(displayed),
    total: individuals(available),
    122: isSearched(search),
    controlText: 'Cancel',
  }),
  sendRequest: (chosen: number, before: number, available: number) => ({
    ...request('Save', '0080'),
    label: 'Send Feedback Requests',
    control: 'Button',
    chosen,
    leadsTo: `${at.candidate}: Ratings`,
    shown: individuals(before),
    total: individuals(available),
    controlText: 'Save',
  }),
  /** Somebody reads who has been asked already. */
  showRequests: ({ job }: Subject, said: string) => ({
    action: 'Send Feedback Request: Dialog Show',
    label: 'Send Feedback Request',
    '05': tag('0081', '20220215'),
    where: `${at.candidate}: Ratings`,
    75: job.type,
    127: said,
    185: drawer,
    workflow: 'Rate Candidate',
  }),
});
