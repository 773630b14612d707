import { characterTypeOf, leaveAnswerDimensions } from '@vandrel/framework/analytics';
import type { LeaveCause } from '@vandrel/framework/drawer-base';
import {
  applicantDimensions,
  countText,
  definitionId,
  type EditingCounters,
  hiringAnalytics,
  leaveCauseText,
  pageNames,
  type ShownRows,
  searchPresenceText,
  unsavedQuestionText,
} from '../../analytics/hiring-analytics';
import type { SearchCounts } from '../opened/individual-search';
import type { SelectionCounts } from '../opened/individuals-field';
import { type CandidateSubject, stageDimensions, subjectDimensions } from '../opened/subject';

const since = '20220209';
const notes = `${pageNames.candidate}: Notes`;
const drawer = 'Candidate Details';

/** What adding and editing a note have in common. */
const step = (isEdit: boolean, name: string, counters: EditingCounters) => ({
  action: `${isEdit ? 'Edit' : 'Add'} Note: ${name}`,
  '05': definitionId(isEdit ? counters.editing : counters.adding, since),
  where: `${notes}: ${isEdit ? 'Edit Note' : 'Add Notes'}`,
  workflow: `${isEdit ? 'Edit' : 'Add'} Note`,
});
const individualsText = (count: number) => countText(count, 'Individuals');
const readersPage = (isEdit: boolean) =>
  `${notes}: ${isEdit ? 'Edit Note' : 'Add Notes'}: Select Individual`;

/** What records have in common when the user closes the list of readers. */
const readersChoice = (isEdit: boolean, subject: CandidateSubject, counts: SelectionCounts) => ({
  ...stageDimensions(subject),
  where: readersPage(isEdit),
  control: 'Button',
  leadsTo: `${notes}: ${isEdit ? 'Edit Note' : 'Add Notes'}`,
  shown: individualsText(counts.countBefore),
  98: individualsText(counts.currentCount),
  total: individualsText(counts.available),
  searchPresence: searchPresenceText(counts.search !== ''),
});

const reply = (name: string, counter: string) => ({
  action: `Reply to Note: ${name}`,
  '05': definitionId(counter, '20220705'),
  where: notes,
  message: unsavedQuestionText(),
  workflow: 'Reply to Note',
});

export const noteAnalytics = hiringAnalytics({
  begin: (isEdit: boolean, subject: CandidateSubject, count: number) => ({
    ...step(isEdit, 'Initiate', { adding: '0038', editing: '0051' }),
    ...subjectDimensions(subject),
    where: notes,
    control: 'Button',
    leadsTo: `${notes}: ${isEdit ? 'Edit Note' : 'Add Notes'}`,
    shown: countText(count, 'Notes'),
    inside: drawer,
  }),
  title: (isEdit: boolean, subject: CandidateSubject) => ({
    ...step(isEdit, 'Selections', { adding: '0039', editing: '0052' }),
    label: isEdit ? 'Change Title' : 'Add Title',
    ...stageDimensions(subject),
    control: 'Text Field',
    subject: subject.job.type,
  }),
  openReaders: (isEdit: boolean, subject: CandidateSubject, count: number) => ({
    ...step(isEdit, 'Selections', { adding: '0040', editing: '0053' }),
    label: 'Select Individual: Initiate',
    ...stageDimensions(subject),
    control: 'Link',
    leadsTo: readersPage(isEdit),
    shown: individualsText(count),
    controlText: 'Select Individuals',
  }),
  searchReaders: (
    isEdit: boolean,
    subject: CandidateSubject,
    { displayed, available, search }: SearchCounts,
  ) => ({
    ...step(isEdit, 'Selections', { adding: '0043', editing: '0056' }),
    label: 'Select Individual: Search',
    ...stageDimensions(subject),
    where: readersPage(isEdit),
    control: 'Button',
    65: 'Live Search',
    leadsTo: `${notes}: ${isEdit ? 'Edit Note' : 'Add Notes'}`,
    shown: individualsText(displayed),
    total: individualsText(available),
    searchPresence: searchPresenceText(search !== ''),
    detail: characterTypeOf(search),
    controlText: 'Search',
  }),
  applyReaders: (isEdit: boolean, subject: CandidateSubject, counts: SelectionCounts) => ({
    ...step(isEdit, 'Selections', { adding: '0042', editing: '0055' }),
    ...readersChoice(isEdit, subject, counts),
    label: 'Select Individual: Apply',
    controlText: 'Select',
  }),
  cancelReaders: (isEdit: boolean, subject: CandidateSubject, counts: SelectionCounts) => ({
    ...step(isEdit, 'Selections', { adding: '0041', editing: '0054' }),
    ...readersChoice(isEdit, subject, counts),
    label: 'Select Individual: Cancel',
    controlText: 'Cancel',
  }),
  removeReader: (isEdit: boolean, subject: CandidateSubject, count: number) => ({
    ...step(isEdit, 'Selections', { adding: '0044', editing: '0057' }),
    label: 'Remove Individual',
    ...stageDimensions(subject),
    control: 'Pill',
    shown: individualsText(count),
    controlText: 'X',
  }),
  /** Reports only the length of the note and the number of readers, never the text. */
  save: (isEdit: boolean, subject: CandidateSubject, length: number, readers: number) => ({
    ...step(isEdit, 'Save', { adding: '0046', editing: '0059' }),
    ...applicantDimensions(subject.applicantId),
    control: 'Button',
    91: countText(length, 'Characters'),
    leadsTo: notes,
    [isEdit ? 'shown' : 'total']: isEdit && readers === 0 ? 'Private' : individualsText(readers),
    detail: sharing(readers),
    controlText: 'Save',
  }),
  cancel: (isEdit: boolean, subject: CandidateSubject, length: number, readers: number) => ({
    ...step(isEdit, 'Cancel', { adding: '0045', editing: '0058' }),
    ...stageDimensions(subject),
    control: 'Button',
    subject: subject.job.type,
    91: countText(length, 'Characters'),
    leadsTo: notes,
    shown: individualsText(readers),
    detail: sharing(readers),
    controlText: 'Cancel',
  }),
  ask: (isEdit: boolean, cause?: LeaveCause) => ({
    ...step(isEdit, 'Dirty Prompt Displayed', { adding: '0047', editing: '0060' }),
    label: 'Dirty Prompt Displayed',
    message: unsavedQuestionText(),
    controlText: leaveCauseText(cause),
  }),
  answer: (isEdit: boolean, stays: boolean) => ({
    ...step(
      isEdit,
      'Dirty Prompt Selection',
      stays ? { adding: '0049', editing: '0062' } : { adding: '0048', editing: '0061' },
    ),
    ...leaveAnswerDimensions(stays),
    message: unsavedQuestionText(),
    leadsTo: isEdit && !stays ? `${pageNames.candidate}: Note` : undefined,
  }),

  showMore: (subject: CandidateSubject, { countBefore, currentCount, total }: ShownRows) => ({
    action: 'Load More',
    label: `${currentCount} Notes Displayed`,
    '05': definitionId('0064.6', since),
    where: notes,
    ...subjectDimensions(subject),
    control: 'Button',
    shown: countText(countBefore, 'Notes'),
    total: countText(total, 'Notes'),
    controlText: 'Load More',
  }),
  reply: (subject: CandidateSubject, length: number) => ({
    action: 'Reply to Note: Reply',
    '05': definitionId('0064', since),
    where: notes,
    ...applicantDimensions(subject.applicantId),
    control: 'Text Field',
    91: length,
    workflow: 'Reply to Note',
  }),
  askAboutReply: (cause?: LeaveCause) => ({
    ...reply('Dirty Prompt Displayed', '0064.1'),
    label: 'Dirty Prompt Displayed',
    control: 'Text Field',
    controlText: leaveCauseText(cause),
  }),
  answerAboutReply: (stays: boolean) => ({
    ...reply('Dirty Prompt Selection', stays ? '0064.3' : '0064.2'),
    ...leaveAnswerDimensions(stays),
    leadsTo: stays ? undefined : pageNames.candidate,
  }),
});

const sharing = (readers: number) => (readers > 0 ? 'Shared With Others' : 'Private');
