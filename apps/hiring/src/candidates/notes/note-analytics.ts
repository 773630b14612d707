import { characterTypeOf, leaveAnswerDimensions } from '@vandrel/framework/analytics';
import type { LeaveCause } from '@vandrel/framework/drawer-base';
import {
  applicantDimensions,
  countText,
  definitionId,
  hiringAnalytics,
  leaveCauseText,
  pageNames,
  unsavedQuestionText,
  yesOrNo,
} from '../../analytics/hiring-analytics';
import type { SelectionCounts } from '../opened/individuals-field';
import { type CandidateSubject, stageDimensions, subjectDimensions } from '../opened/subject';

const since = '20220209';
const notes = `${pageNames.candidate}: Notes`;
const drawer = 'Candidate Details';

/**
 * What adding and editing a note have in common. `added` and `changed` are the counters of their
 * definitions.
 */
const step = (isEdit: boolean, name: string, added: string, changed: string) => ({
  action: `${isEdit ? 'Edit' : 'Add'} Note: ${name}`,
  '05': definitionId(isEdit ? changed : added, since),
  where: `${notes}: ${isEdit ? 'Edit Note' : 'Add Notes'}`,
  workflow: `${isEdit ? 'Edit' : 'Add'} Note`,
});
const individuals = (count: number) => countText(count, 'Individuals');
const choosing = (isEdit: boolean) =>
  `${notes}: ${isEdit ? 'Edit Note' : 'Add Notes'}: Select Individual`;
const isSearched = (search: string) => `Search / Filter Present: ${yesOrNo(search !== '')}`;

function chosen(
  isEdit: boolean,
  subject: CandidateSubject,
  choice: SelectionCounts,
  isApplied: boolean,
) {
  return {
    ...step(isEdit, 'Selections', isApplied ? '0042' : '0041', isApplied ? '0055' : '0054'),
    label: `Select Individual: ${isApplied ? 'Apply' : 'Cancel'}`,
    ...stageDimensions(subject),
    where: choosing(isEdit),
    control: 'Button',
    leadsTo: `${notes}: ${isEdit ? 'Edit Note' : 'Add Notes'}`,
    shown: individuals(choice.before),
    98: individuals(choice.now),
    total: individuals(choice.available),
    searchPresence: isSearched(choice.search),
    controlText: isApplied ? 'Select' : 'Cancel',
  };
}

const reply = (name: string, counter: string) => ({
  action: `Reply to Note: ${name}`,
  '05': definitionId(counter, '20220705'),
  where: notes,
  message: unsavedQuestionText(),
  workflow: 'Reply to Note',
});

export const noteAnalytics = hiringAnalytics({
  begin: (isEdit: boolean, subject: CandidateSubject, count: number) => ({
    ...step(isEdit, 'Initiate', '0038', '0051'),
    ...subjectDimensions(subject),
    where: notes,
    control: 'Button',
    leadsTo: `${notes}: ${isEdit ? 'Edit Note' : 'Add Notes'}`,
    shown: countText(count, 'Notes'),
    inside: drawer,
  }),
  title: (isEdit: boolean, subject: CandidateSubject) => ({
    ...step(isEdit, 'Selections', '0039', '0052'),
    label: isEdit ? 'Change Title' : 'Add Title',
    ...stageDimensions(subject),
    control: 'Text Field',
    subject: subject.job.type,
  }),
  openReaders: (isEdit: boolean, subject: CandidateSubject, count: number) => ({
    ...step(isEdit, 'Selections', '0040', '0053'),
    label: 'Select Individual: Initiate',
    ...stageDimensions(subject),
    control: 'Link',
    leadsTo: choosing(isEdit),
    shown: individuals(count),
    controlText: 'Select Individuals',
  }),
  searchReaders: (
    isEdit: boolean,
    subject: CandidateSubject,
    displayed: number,
    available: number,
    search: string,
  ) => ({
    ...step(isEdit, 'Selections', '0043', '0056'),
    label: 'Select Individual: Search',
    ...stageDimensions(subject),
    where: choosing(isEdit),
    control: 'Button',
    65: 'Live Search',
    leadsTo: `${notes}: ${isEdit ? 'Edit Note' : 'Add Notes'}`,
    shown: individuals(displayed),
    total: individuals(available),
    searchPresence: isSearched(search),
    detail: characterTypeOf(search),
    controlText: 'Search',
  }),
  applyReaders: (isEdit: boolean, subject: CandidateSubject, choice: SelectionCounts) =>
    chosen(isEdit, subject, choice, true),
  keepReaders: (isEdit: boolean, subject: CandidateSubject, choice: SelectionCounts) =>
    chosen(isEdit, subject, choice, false),
  removeReader: (isEdit: boolean, subject: CandidateSubject, count: number) => ({
    ...step(isEdit, 'Selections', '0044', '0057'),
    label: 'Remove Individual',
    ...stageDimensions(subject),
    control: 'Pill',
    shown: individuals(count),
    controlText: 'X',
  }),
  /** Reports only the length of the note and the number of readers, never the text. */
  save: (isEdit: boolean, subject: CandidateSubject, length: number, readers: number) => ({
    ...step(isEdit, 'Save', '0046', '0059'),
    ...applicantDimensions(subject.applicantId),
    control: 'Button',
    91: countText(length, 'Characters'),
    leadsTo: notes,
    [isEdit ? 'shown' : 'total']: isEdit && readers === 0 ? 'Private' : individuals(readers),
    detail: sharing(readers),
    controlText: 'Save',
  }),
  cancel: (isEdit: boolean, subject: CandidateSubject, length: number, readers: number) => ({
    ...step(isEdit, 'Cancel', '0045', '0058'),
    ...stageDimensions(subject),
    control: 'Button',
    subject: subject.job.type,
    91: countText(length, 'Characters'),
    leadsTo: notes,
    shown: individuals(readers),
    detail: sharing(readers),
    controlText: 'Cancel',
  }),
  ask: (isEdit: boolean, cause?: LeaveCause) => ({
    ...step(isEdit, 'Dirty Prompt Displayed', '0047', '0060'),
    label: 'Dirty Prompt Displayed',
    message: unsavedQuestionText(),
    controlText: leaveCauseText(cause),
  }),
  answer: (isEdit: boolean, stays: boolean) => ({
    ...step(isEdit, 'Dirty Prompt Selection', stays ? '0049' : '0048', stays ? '0062' : '0061'),
    ...leaveAnswerDimensions(stays),
    message: unsavedQuestionText(),
    leadsTo: isEdit && !stays ? `${pageNames.candidate}: Note` : undefined,
  }),

  showMore: (subject: CandidateSubject, displayed: number, all: number, now: number) => ({
    action: 'Load More',
    label: `${now} Notes Displayed`,
    '05': definitionId('0064.6', since),
    where: notes,
    ...subjectDimensions(subject),
    control: 'Button',
    shown: countText(displayed, 'Notes'),
    total: countText(all, 'Notes'),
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
