import { leaveAnswer, stringType } from '@vandrel/framework/analytics';
import type { LeaveCause } from '@vandrel/framework/drawer-base';
import { applicantFacts, at, causeOf, counted, hiringEvents, tag, unsaved, yesOrNo } from '../../analytics/rule';
import type { Choice } from '../opened/individuals-field';
import { type Subject, stageFacts, subjectFacts } from '../opened/subject';

const since = '20220209';
const notes = `${at.candidate}: Notes`;
const drawer = 'Candidate Details';

/** What adding and editing have in common is one row. `added` and `changed` count its two definitions. */
const step = (isEdit: boolean, name: string, added: string, changed: string) => ({
  action: `${isEdit ? 'Edit' : 'Add'} Note: ${name}`,
  '05': tag(isEdit ? changed : added, since),
  32: `${notes}: ${isEdit ? 'Edit Note' : 'Add Notes'}`,
  200: `${isEdit ? 'Edit' : 'Add'} Note`,
});
const individuals = (count: number) => counted(count, 'Individuals');
const choosing = (isEdit: boolean) => `${notes}: ${isEdit ? 'Edit Note' : 'Add Notes'}: Select Individual`;
const isSearched = (search: string) => `Search / Filter Present: ${yesOrNo(search !== '')}`;

function chosen(isEdit: boolean, subject: Subject, choice: Choice, isApplied: boolean) {
  return {
    ...step(isEdit, 'Selections', isApplied ? '0042' : '0041', isApplied ? '0055' : '0054'),
    label: `Select Individual: ${isApplied ? 'Apply' : 'Cancel'}`,
    ...stageFacts(subject),
    32: choosing(isEdit),
    34: 'Button',
    92: `${notes}: ${isEdit ? 'Edit Note' : 'Add Notes'}`,
    93: individuals(choice.before),
    98: individuals(choice.now),
    99: individuals(choice.available),
    122: isSearched(choice.search),
    170: isApplied ? 'Select' : 'Cancel',
  };
}

const reply = (name: string, counter: string) => ({
  action: `Reply to Note: ${name}`,
  '05': tag(counter, '20220705'),
  32: notes,
  70: unsaved(),
  200: 'Reply to Note',
});

/** What is done with the notes on one candidate. */
export const noteEvents = hiringEvents({
  begin: (isEdit: boolean, subject: Subject, count: number) => ({
    ...step(isEdit, 'Initiate', '0038', '0051'),
    ...subjectFacts(subject),
    32: notes,
    34: 'Button',
    92: `${notes}: ${isEdit ? 'Edit Note' : 'Add Notes'}`,
    93: counted(count, 'Notes'),
    107: drawer,
  }),
  title: (isEdit: boolean, subject: Subject) => ({
    ...step(isEdit, 'Selections', '0039', '0052'),
    label: isEdit ? 'Change Title' : 'Add Title',
    ...stageFacts(subject),
    34: 'Text Field',
    75: subject.job.type,
  }),
  openReaders: (isEdit: boolean, subject: Subject, count: number) => ({
    ...step(isEdit, 'Selections', '0040', '0053'),
    label: 'Select Individual: Initiate',
    ...stageFacts(subject),
    34: 'Link',
    92: choosing(isEdit),
    93: individuals(count),
    170: 'Select Individuals',
  }),
  searchReaders: (isEdit: boolean, subject: Subject, displayed: number, available: number, search: string) => ({
    ...step(isEdit, 'Selections', '0043', '0056'),
    label: 'Select Individual: Search',
    ...stageFacts(subject),
    32: choosing(isEdit),
    34: 'Button',
    65: 'Live Search',
    92: `${notes}: ${isEdit ? 'Edit Note' : 'Add Notes'}`,
    93: individuals(displayed),
    99: individuals(available),
    122: isSearched(search),
    127: stringType(search),
    170: 'Search',
  }),
  applyReaders: (isEdit: boolean, subject: Subject, choice: Choice) => chosen(isEdit, subject, choice, true),
  keepReaders: (isEdit: boolean, subject: Subject, choice: Choice) => chosen(isEdit, subject, choice, false),
  removeReader: (isEdit: boolean, subject: Subject, count: number) => ({
    ...step(isEdit, 'Selections', '0044', '0057'),
    label: 'Remove Individual',
    ...stageFacts(subject),
    34: 'Pill',
    93: individuals(count),
    170: 'X',
  }),
  /** How long it is and how many read it, never what it says. */
  save: (isEdit: boolean, subject: Subject, length: number, readers: number) => ({
    ...step(isEdit, 'Save', '0046', '0059'),
    ...applicantFacts(subject.applicantId),
    34: 'Button',
    91: counted(length, 'Characters'),
    92: notes,
    [isEdit ? 93 : 99]: isEdit && readers === 0 ? 'Private' : individuals(readers),
    127: sharing(readers),
    170: 'Save',
  }),
  cancel: (isEdit: boolean, subject: Subject, length: number, readers: number) => ({
    ...step(isEdit, 'Cancel', '0045', '0058'),
    ...stageFacts(subject),
    34: 'Button',
    75: subject.job.type,
    91: counted(length, 'Characters'),
    92: notes,
    93: individuals(readers),
    127: sharing(readers),
    170: 'Cancel',
  }),
  ask: (isEdit: boolean, cause?: LeaveCause) => ({
    ...step(isEdit, 'Dirty Prompt Displayed', '0047', '0060'),
    label: 'Dirty Prompt Displayed',
    70: unsaved(),
    170: causeOf(cause),
  }),
  answer: (isEdit: boolean, stays: boolean) => ({
    ...step(isEdit, 'Dirty Prompt Selection', stays ? '0049' : '0048', stays ? '0062' : '0061'),
    ...leaveAnswer(stays),
    70: unsaved(),
    92: isEdit && !stays ? `${at.candidate}: Note` : undefined,
  }),

  showMore: (subject: Subject, displayed: number, all: number, now: number) => ({
    action: 'Load More',
    label: `${now} Notes Displayed`,
    '05': tag('0064.6', since),
    32: notes,
    ...subjectFacts(subject),
    34: 'Button',
    93: counted(displayed, 'Notes'),
    99: counted(all, 'Notes'),
    170: 'Load More',
  }),
  reply: (subject: Subject, length: number) => ({
    action: 'Reply to Note: Reply',
    '05': tag('0064', since),
    32: notes,
    ...applicantFacts(subject.applicantId),
    34: 'Text Field',
    91: length,
    200: 'Reply to Note',
  }),
  askAboutReply: (cause?: LeaveCause) => ({
    ...reply('Dirty Prompt Displayed', '0064.1'),
    label: 'Dirty Prompt Displayed',
    34: 'Text Field',
    170: causeOf(cause),
  }),
  answerAboutReply: (stays: boolean) => ({
    ...reply('Dirty Prompt Selection', stays ? '0064.3' : '0064.2'),
    ...leaveAnswer(stays),
    92: stays ? undefined : at.candidate,
  }),
});

const sharing = (readers: number) => (readers > 0 ? 'Shared With Others' : 'Private');
