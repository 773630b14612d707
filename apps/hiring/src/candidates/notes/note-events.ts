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
  where: `${notes}: ${isEdit ? 'Edit Note' : 'Add Notes'}`,
  workflow: `${isEdit ? 'Edit' : 'Add'} Note`,
});
const individuals = (count: number) => counted(count, 'Individuals');
const choosing = (isEdit: boolean) => `${notes}: ${isEdit ? 'Edit Note' : 'Add Notes'}: Select Individual`;
const isSearched = (search: string) => `Search / Filter Present: ${yesOrNo(search !== '')}`;

function chosen(isEdit: boolean, subject: Subject, choice: Choice, isApplied: boolean) {
  return {
    ...step(isEdit, 'Selections', isApplied ? '0042' : '0041', isApplied ? '0055' : '0054'),
    label: `Select Individual: ${isApplied ? 'Apply' : 'Cancel'}`,
    ...stageFacts(subject),
    where: choosing(isEdit),
    control: 'Button',
    leadsTo: `${notes}: ${isEdit ? 'Edit Note' : 'Add Notes'}`,
    shown: individuals(choice.before),
    98: individuals(choice.now),
    total: individuals(choice.available),
    122: isSearched(choice.search),
    controlText: isApplied ? 'Select' : 'Cancel',
  };
}

const reply = (name: string, counter: string) => ({
  action: `Reply to Note: ${name}`,
  '05': tag(counter, '20220705'),
  where: notes,
  message: unsaved(),
  workflow: 'Reply to Note',
});

/** What is done with the notes on one candidate. */
export const noteEvents = hiringEvents({
  begin: (isEdit: boolean, subject: Subject, count: number) => ({
    ...step(isEdit, 'Initiate', '0038', '0051'),
    ...subjectFacts(subject),
    where: notes,
    control: 'Button',
    leadsTo: `${notes}: ${isEdit ? 'Edit Note' : 'Add Notes'}`,
    shown: counted(count, 'Notes'),
    inside: drawer,
  }),
  title: (isEdit: boolean, subject: Subject) => ({
    ...step(isEdit, 'Selections', '0039', '0052'),
    label: isEdit ? 'Change Title' : 'Add Title',
    ...stageFacts(subject),
    control: 'Text Field',
    75: subject.job.type,
  }),
  openReaders: (isEdit: boolean, subject: Subject, count: number) => ({
    ...step(isEdit, 'Selections', '0040', '0053'),
    label: 'Select Individual: Initiate',
    ...stageFacts(subject),
    control: 'Link',
    leadsTo: choosing(isEdit),
    shown: individuals(count),
    controlText: 'Select Individuals',
  }),
  searchReaders: (isEdit: boolean, subject: Subject, displayed: number, available: number, search: string) => ({
    ...step(isEdit, 'Selections', '0043', '0056'),
    label: 'Select Individual: Search',
    ...stageFacts(subject),
    where: choosing(isEdit),
    control: 'Button',
    65: 'Live Search',
    leadsTo: `${notes}: ${isEdit ? 'Edit Note' : 'Add Notes'}`,
    shown: individuals(displayed),
    total: individuals(available),
    122: isSearched(search),
    127: stringType(search),
    controlText: 'Search',
  }),
  applyReaders: (isEdit: boolean, subject: Subject, choice: Choice) => chosen(isEdit, subject, choice, true),
  keepReaders: (isEdit: boolean, subject: Subject, choice: Choice) => chosen(isEdit, subject, choice, false),
  removeReader: (isEdit: boolean, subject: Subject, count: number) => ({
    ...step(isEdit, 'Selections', '0044', '0057'),
    label: 'Remove Individual',
    ...stageFacts(subject),
    control: 'Pill',
    shown: individuals(count),
    controlText: 'X',
  }),
  /** How long it is and how many read it, never what it says. */
  save: (isEdit: boolean, subject: Subject, length: number, readers: number) => ({
    ...step(isEdit, 'Save', '0046', '0059'),
    ...applicantFacts(subject.applicantId),
    control: 'Button',
    91: counted(length, 'Characters'),
    leadsTo: notes,
    [isEdit ? 'shown' : 'total']: isEdit && readers === 0 ? 'Private' : individuals(readers),
    127: sharing(readers),
    controlText: 'Save',
  }),
  cancel: (isEdit: boolean, subject: Subject, length: number, readers: number) => ({
    ...step(isEdit, 'Cancel', '0045', '0058'),
    ...stageFacts(subject),
    control: 'Button',
    75: subject.job.type,
    91: counted(length, 'Characters'),
    leadsTo: notes,
    shown: individuals(readers),
    127: sharing(readers),
    controlText: 'Cancel',
  }),
  ask: (isEdit: boolean, cause?: LeaveCause) => ({
    ...step(isEdit, 'Dirty Prompt Displayed', '0047', '0060'),
    label: 'Dirty Prompt Displayed',
    message: unsaved(),
    controlText: causeOf(cause),
  }),
  answer: (isEdit: boolean, stays: boolean) => ({
    ...step(isEdit, 'Dirty Prompt Selection', stays ? '0049' : '0048', stays ? '0062' : '0061'),
    ...leaveAnswer(stays),
    message: unsaved(),
    leadsTo: isEdit && !stays ? `${at.candidate}: Note` : undefined,
  }),

  showMore: (subject: Subject, displayed: number, all: number, now: number) => ({
    action: 'Load More',
    label: `${now} Notes Displayed`,
    '05': tag('0064.6', since),
    where: notes,
    ...subjectFacts(subject),
    control: 'Button',
    shown: counted(displayed, 'Notes'),
    total: counted(all, 'Notes'),
    controlText: 'Load More',
  }),
  reply: (subject: Subject, length: number) => ({
    action: 'Reply to Note: Reply',
    '05': tag('0064', since),
    where: notes,
    ...applicantFacts(subject.applicantId),
    control: 'Text Field',
    91: length,
    workflow: 'Reply to Note',
  }),
  askAboutReply: (cause?: LeaveCause) => ({
    ...reply('Dirty Prompt Displayed', '0064.1'),
    label: 'Dirty Prompt Displayed',
    control: 'Text Field',
    controlText: causeOf(cause),
  }),
  answerAboutReply: (stays: boolean) => ({
    ...reply('Dirty Prompt Selection', stays ? '0064.3' : '0064.2'),
    ...leaveAnswer(stays),
    leadsTo: stays ? undefined : at.candidate,
  }),
});

const sharing = (readers: number) => (readers > 0 ? 'Shared With Others' : 'Private');
