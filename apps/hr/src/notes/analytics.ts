/*
 * Turns what users do with 1:1 logs into the dimension records that the reports read. Small
 * helpers word the filter, the counts, the sharing and the page path, and the builders passed to
 * analytics spread these pieces into one object for an event. A later property replaces an earlier
 * one of the same name, so the order of spreads matters. Many paths and texts depend on whether
 * the subject is the user. The timing records at the end come in pairs: a begin record sets a
 * mark, and the matching end record names it in `since`.
 */
import { type Day, today } from '@vandrel/core/day';
import {
  analytics,
  characterTypeOf,
  type Dimensions,
  leaveAnswerDimensions,
  outcome,
} from '@vandrel/framework/analytics';
import type { DrawerLeave } from '@vandrel/framework/drawer-base';
import { userInfo } from '@vandrel/framework/user';
import { compact } from 'es-toolkit';
import { category, hrDimensions } from '../analytics/areas';
import type { Note } from '../data/notes';
import { isOwn, type NoteFilter, type NoteSubject } from './notes-service';

/** The places where administrators and employees read notes, as the reports name them. */
const administratorPath = 'People: People List: People Drawer: 1:1 Log';
const ownPath = 'Human Resources: 1:1 Log';
const logPathOf = (subject: NoteSubject) => (isOwn(subject) ? ownPath : administratorPath);

const guidOf = (subject: NoteSubject) => (isOwn(subject) ? userInfo().guid : subject.ssoGuid);
/**
 * Puts the kind of id beside the id itself. Without a guid both entries become empty strings, so
 * the record names no kind of id without an id.
 */
const personDimensions = (subject: NoteSubject) => ({
  77: guidOf(subject) ? 'SSO GUID' : '',
  person: guidOf(subject) ?? '',
});

/** Tells whether the days of a filter are in the past, today or in the future. */
export function dateKind(
  { from, to }: Pick<NoteFilter, 'from' | 'to'>,
  now: Day = today(),
): string {
  // compact drops an empty `from` or `to`. Days are ISO texts such as 2026-03-05, so sorting them
  // as strings puts them in calendar order, and reversed input gives the same answer.
  const days = compact([from, to]).sort();
  const first = days[0];
  // With just one day set, first and last are the same, so an open range is judged by that day
  // alone: from 2026-03-05 with no end gives 'Current Date Only' on that day.
  const last = days.at(-1);
  if (!first || !last) return 'None';
  const isPast = first < now;
  const isFuture = last > now;
  // Compares the two ends, not the days between. From 2026-03-04 to 2026-03-06 on 2026-03-05 this
  // is false, and the result is 'Past and Future Dates'.
  const isCurrent = first === now || last === now;
  // The combined cases must come before the single one: for a range from today to tomorrow
  // isCurrent is true as well, so testing it alone first would report 'Current Date Only'.
  if (isCurrent && isFuture) return 'Current and Future Dates';
  if (isCurrent && isPast) return 'Current and Past Dates';
  if (isCurrent) return 'Current Date Only';
  if (isFuture && isPast) return 'Past and Future Dates';
  return isFuture ? 'Future Dates Only' : 'Past Dates Only';
}

export function filterCriteria({ from, to, tags }: NoteFilter): string {
  // An empty string when either day is missing, which compact then drops. A filter with a lone day
  // and no tags therefore yields 'None'.
  const days = from && to && (from === to ? 'Single Date' : 'Multi Date');
  // toSorted returns a copy, so the filter's own tags keep their order. The tags Training and
  // Career with two equal days give 'Career, Training, Single Date'.
  return compact([...tags.toSorted(), days]).join(', ') || 'None';
}

const yesNo = (is: boolean) => (is ? 'Yes' : 'No');
/**
 * Depends on the exact word 'None' from filterCriteria. Changing it there alone would turn every
 * answer into 'Yes'.
 */
const present = (filter: NoteFilter) =>
  `Search / Filter Present: ${yesNo(filterCriteria(filter) !== 'None')}`;
const filtered = (filter: NoteFilter) => ({
  searchPresence: present(filter),
  previousFilters: filterCriteria(filter),
});
const filteredByDay = (filter: NoteFilter) => ({ ...filtered(filter), detail: dateKind(filter) });

type Shown = Pick<Note, 'hasAccess' | 'tags' | 'subjectWEId'>;
/**
 * True if the access list holds the subject's own WEId; an empty list gives false. It is also
 * passed straight to `filter` where shared logs are counted.
 */
export const isShared = ({
  hasAccess,
  subjectWEId,
}: Pick<Note, 'hasAccess' | 'subjectWEId'>): boolean =>
  hasAccess.some(({ weid }) => weid === subjectWEId);
const shared = (note: Shown) => `Share with Employee: ${yesNo(isShared(note))}`;
/**
 * hasAccess is counted whole, so a subject who can read the note is among the people: one tag and
 * three entries give '1 Tags, 3 People Shared With'.
 */
const counts = ({ tags, hasAccess }: Shown) =>
  `${tags.length} Tags, ${hasAccess.length} People Shared With`;
const countsWithReplies = (note: Note) => `${counts(note)}, ${note.replyCount} Replies`;
const tagsText = ({ tags }: Shown) => tags.join(', ');
/**
 * Counts full 24-hour periods, not calendar days: a note created 36 hours ago gives floor(1.5) =
 * 1.
 */
const daysSince = ({ createdDate }: Pick<Note, 'createdDate'>) =>
  Math.floor((Date.now() - Date.parse(createdDate ?? '')) / 86_400_000);
const age = (note: Note) => ({ timeSpan: `${daysSince(note)} Day Since Log Added` });
const logs = (count: number) => `${count} Logs`;

/** The list that the user sees. `total` is the number of notes without a filter. */
export interface ListShown {
  subject: NoteSubject;
  filter: NoteFilter;
  displayed: number;
  total: number;
}
const sizes = ({ displayed, total }: ListShown) => ({ shown: logs(displayed), total: logs(total) });
/**
 * Shared by events on a single note in an administrator's list. The path is fixed, so isOwn isn't
 * consulted for it. Callers put their own `summary` after the spread.
 */
const noteDimensions = (shown: ListShown, note: Note) => ({
  where: administratorPath,
  ...sizes(shown),
  ...filtered(shown.filter),
  detail: shared(note),
});

export const noteListAnalytics = analytics(hrDimensions, {
  // The length of `notes` fills both `shown` and `total`. The summary for another person's list
  // might read '5 Logs, 2 Logs with Tags, 1 Logs Shared with Employee, 3 Logs with Meeting Link'.
  show: (subject: NoteSubject, notes: readonly Note[], filter: NoteFilter) => {
    const withTags = notes.filter(({ tags }) => tags.length > 0).length;
    const withMeeting = notes.filter(({ meetingUrl }) => meetingUrl).length;
    // Left out for the user's own list. The text brings its own leading comma, so the summary
    // stays well formed either way.
    const withEmployee = isOwn(subject)
      ? ''
      : `, ${notes.filter(isShared).length} Logs Shared with Employee`;
    return {
      action: 'Drawer Displayed',
      label: '1:1 Log',
      where: logPathOf(subject),
      shown: logs(notes.length),
      total: logs(notes.length),
      ...filteredByDay(filter),
      summary: `${logs(notes.length)}, ${withTags} Logs with Tags${withEmployee}, ${withMeeting} Logs with Meeting Link`,
      person: guidOf(subject),
    };
  },
  openFilters: (shown: ListShown) => ({
    action: 'Filter 1:1 Logs: Initiate',
    label: 'Invoke 1:1 Logs Filter Flyout',
    where: logPathOf(shown.subject),
    control: 'Button',
    77: 'SSO GUID',
    ...sizes(shown),
    ...filteredByDay(shown.filter),
    person: guidOf(shown.subject),
    controlText: 'Filter',
  }),
  cancelFilters: ({ subject, filter }: ListShown) => ({
    action: 'Filter 1:1 Logs: Cancel',
    where: logPathOf(subject),
    control: 'Button',
    77: 'SSO GUID',
    ...filteredByDay(filter),
    person: guidOf(subject),
    controlText: 'X',
  }),
  /** `shown` is the list before the new filter. */
  applyFilters: (shown: ListShown, filter: NoteFilter) => ({
    action: 'Filter 1:1 Logs: Apply',
    label: filterCriteria(filter),
    where: logPathOf(shown.subject),
    control: 'Button',
    77: 'SSO GUID',
    ...sizes(shown),
    searchPresence: present(filter),
    detail: dateKind(filter),
    previousFilters: filterCriteria(shown.filter),
    person: guidOf(shown.subject),
    controlText: 'Apply',
  }),
  clearFilters: ({ subject, filter }: ListShown) => ({
    action: 'Filter 1:1 Logs: Selections',
    label: 'Invoke Remove All Filters',
    where: logPathOf(subject),
    control: 'Link',
    77: 'SSO GUID',
    inside: 'Main',
    ...filteredByDay(filter),
    person: guidOf(subject),
    controlText: 'Reset',
  }),
  // Spreading `false` adds nothing, so the record for the user's own list carries no filter
  // dimensions. For another person's list the criteria and the kind of dates are added.
  add: ({ subject, filter, displayed }: ListShown) => ({
    action: 'Add 1:1 Log: Initiate',
    label: isOwn(subject) ? 'Open New Log' : '1:1 Log',
    where: logPathOf(subject),
    control: 'Button',
    shown: logs(displayed),
    total: logs(displayed),
    person: guidOf(subject),
    controlText: 'Add Note',
    ...(!isOwn(subject) && filteredByDay(filter)),
  }),
  close: ({ subject, displayed }: ListShown, closeDrawerAction: string) => ({
    action: 'Sub-Navigation',
    label: 'Exit 1:1 Log',
    where: logPathOf(subject),
    control: closeDrawerAction,
    shown: displayed,
    person: guidOf(subject),
  }),

  edit: (shown: ListShown, note: Note) => ({
    action: 'Edit 1:1 Log: Initiate',
    label: '1:1 Log',
    ...noteDimensions(shown, note),
    leadsTo: `${administratorPath}: Edit Log`,
    status: meetingLink(note.meetingUrl),
    summary: counts(note),
    person: guidOf(shown.subject),
    controlText: 'Edit',
  }),
  openMenu: ({ subject, filter, total }: ListShown, note: Note) => ({
    action: '1:1 Log Overflow: Initiate',
    label: '1:1 Log',
    control: 'Kabob',
    shown: logs(total),
    total: logs(total),
    ...filtered(filter),
    detail: shared(note),
    summary: countsWithReplies(note),
    person: guidOf(subject),
  }),
  // First step of deleting; keep or remove then reports the answer. The summary includes the
  // replies here and in openMenu, but not in those two.
  askToDelete: (shown: ListShown, note: Note) => ({
    action: '1:1 Log Overflow - Delete: Initiate',
    label: '1:1 Log',
    ...noteDimensions(shown, note),
    summary: countsWithReplies(note),
    controlText: 'Delete',
  }),
  keep: (shown: ListShown, note: Note) => ({
    action: '1:1 Log Overflow - Delete: Cancel',
    label: '1:1 Log',
    ...noteDimensions(shown, note),
    summary: counts(note),
    person: guidOf(shown.subject),
    controlText: 'Cancel',
  }),
  remove: (shown: ListShown, note: Note) => ({
    action: 'Delete 1:1 Log: Confirm',
    label: 'Delete Note Confirmation',
    ...noteDimensions(shown, note),
    summary: counts(note),
    person: guidOf(shown.subject),
    controlText: 'Delete',
  }),
  print: (subject: NoteSubject) => ({
    action: 'Download File(s)',
    label: '1:1 Log',
    where: logPathOf(subject),
    fileFormat: 'HTML',
    ...personDimensions(subject),
    controlText: 'Print',
  }),
  // isViewMore is true when the text is being expanded, and sets both the action and the link
  // text. For the user's own logs the tag count and the tag names are left out.
  fold: (subject: NoteSubject, note: Note, isViewMore: boolean) => ({
    action: `${isViewMore ? 'Expand' : 'Collapse'} 1:1 Log`,
    // The spaces are needed, because the reports search for exactly this text.
    where: isOwn(subject) ? ` ${ownPath}` : `${administratorPath} `,
    control: 'Link',
    ...age(note),
    detail: shared(note),
    summary: `${isOwn(subject) ? '' : `${note.tags.length} Tags, `}${note.hasAccess.length} People Shared With`,
    person: guidOf(subject),
    controlText: isViewMore ? 'View More' : 'View Less',
    ...(!isOwn(subject) && { selection: tagsText(note) }),
  }),
  openMeeting: (subject: NoteSubject, { meetingUrl }: Note, isAmongReplies: boolean) => ({
    action: 'Go to Meeting Website',
    label: 'Human Resources: Open Meeting Site',
    where: isAmongReplies ? `${logPathOf(subject)}: Reply` : logPathOf(subject),
    control: 'Link',
    leadsTo: meetingUrl,
    inside: 'Meeting Link',
    person: guidOf(subject),
  }),
  // The total comes from note.replyCount and not from the note.replies array, so this works before
  // the replies themselves are there.
  openReplies: (subject: NoteSubject, note: Note, linkText: string, isWhole: boolean) => ({
    action: 'Replies: Initiate',
    label: '1:1 Log',
    where: logPathOf(subject),
    control: 'Link',
    ...age(note),
    leadsTo: `${logPathOf(subject)}: Reply`,
    total: `${note.replyCount} Replies`,
    detail: shared(note),
    summary: counts(note),
    person: guidOf(subject),
    controlText: linkText,
    option: isWhole ? 'Full Note' : 'Abbreviated Note',
    selection: tagsText(note),
  }),
});

/**
 * An empty address counts as no link. This const must be initialised before
 * noteListAnalytics.edit, declared above it, is run; a call while the module is still loading
 * would throw.
 */
const meetingLink = (url: string) => `Meeting Link ${url ? 'Included' : 'Not Included'}`;

export interface FormShown {
  subject: NoteSubject;
  isEdit: boolean;
}
/**
 * A new log is 'Add' in actions but 'New Log' in paths, so the results of verbOf and formOf aren't
 * interchangeable.
 */
const verbOf = ({ isEdit }: FormShown) => (isEdit ? 'Edit' : 'Add');
const formOf = ({ isEdit }: FormShown) => (isEdit ? 'Edit Log' : 'New Log');
/**
 * The base of events inside the form, with an action such as 'Edit 1:1 Log: Selections'. Builders
 * spread it first, so they can add or replace entries.
 */
const selections = (form: FormShown) => ({
  action: `${verbOf(form)} 1:1 Log: Selections`,
  person: guidOf(form.subject),
});
const amongAdmins = (form: FormShown) => ({
  ...selections(form),
  where: `${administratorPath}: ${formOf(form)}`,
  inside: '1:1 Log Visibility',
});
const persons = (count: number) => `${count} Persons`;

export interface NoteFacts {
  note: Pick<Note, 'text' | 'meetingUrl' | 'tags'>;
  isSharedWithWorker: boolean;
  hasAttachments: boolean;
  totalPeopleSharedWith: number;
  isDone: boolean;
}
/**
 * The part common to saving a new and a changed log. totalPeopleSharedWith isn't read here: the
 * callers put it in their summaries, whose texts differ by a trailing space.
 */
const saveDimensionsOf = (
  subject: NoteSubject,
  { note, isSharedWithWorker, hasAttachments, isDone }: NoteFacts,
) => ({
  outcome: outcome(isDone),
  control: 'Button',
  103: `${note.text.length} Characters in Note`,
  detail: `Shared with Employee: ${yesNo(isSharedWithWorker)}`,
  status: meetingLink(note.meetingUrl),
  person: guidOf(subject),
  controlText: 'Save',
  option: `Attachment: ${yesNo(hasAttachments)}`,
});

const unsaved =
  "Are you sure you want to navigate away from here? If you do, you'll lose your unsaved changes.";
/** Returns how the user closed the drawer, in the words of the reports. */
export function closeDrawerActionOf({ cause, all }: Pick<DrawerLeave, 'cause' | 'all'>): string {
  // Cancel is tested first, so it wins even when `all` is true. Another cause gives 'Close' with
  // `all` and 'Unknown' without it.
  if (cause === 'cancel') return 'Cancel';
  return all ? 'Close' : 'Unknown';
}
export type NoteFormMode = 'Add' | 'Edit' | 'Reply';
/**
 * A reply gets no ' Log' at the end: the user's own notes give 'Human Resources: 1:1 Log: Edit
 * Log' for Edit, but 'Human Resources: 1:1 Log: Reply' for Reply.
 */
const formPathOf = (subject: NoteSubject, mode: NoteFormMode) =>
  `${logPathOf(subject)}: ${mode}${mode === 'Reply' ? '' : ' Log'}`;
const promptDimensions = (subject: NoteSubject, mode: NoteFormMode) => ({
  where: formPathOf(subject, mode),
  message: unsaved,
});
const formActionOf = (mode: NoteFormMode) => `${mode}${mode === 'Reply' ? ' to' : ''} 1:1 Log`;

export const noteFormAnalytics = analytics(hrDimensions, {
  // `chosen` is set when a tag is added. For a removal the key is absent rather than 0.
  tickTag: (form: FormShown, tagName: string, isAddTag: boolean) => ({
    ...selections(form),
    label: isAddTag ? 'Add Tag' : 'Remove Tag',
    where: `${administratorPath}: ${formOf(form)}`,
    control: 'Tag Pill',
    ...(isAddTag && { chosen: 1 }),
    inside: '1:1 Log Tags',
    detail: tagName,
  }),
  shareWithEmployee: (form: FormShown, isSharedNow: boolean) => ({
    ...selections(form),
    label: isSharedNow ? 'Share with Employee' : 'Do Not Share with Employee',
    where: `${administratorPath}: ${formOf(form)}`,
    control: 'Bubble',
    inside: '1:1 Visibility',
    detail: `Share with Employee: ${yesNo(isSharedNow)}`,
  }),
  openPeople: (form: FormShown) => ({
    ...amongAdmins(form),
    label: 'Share with Others: Initiate',
    control: 'Link',
    controlText: 'Select Admins',
  }),
  choosePeople: (form: FormShown, count: number) => ({
    ...amongAdmins(form),
    label: 'Share with Others: Select Persons',
    control: 'Window Checkbox',
    chosen: persons(count),
    controlText: 'Select',
  }),
  // `total` comes before `displayed`, and both are plain numbers, so swapped arguments would
  // compile and report wrong counts. Presence is fixed to 'Yes', so call this for a search value
  // that isn't empty.
  searchPeople: (form: FormShown, total: number, displayed: number, searchValue: string) => ({
    ...amongAdmins(form),
    label: 'Share with Others: Search Person List',
    shown: persons(displayed),
    total: persons(total),
    searchPresence: 'Search / Filter Present: Yes',
    detail: characterTypeOf(searchValue),
  }),
  // Unlike searchPeople, this can be called with an empty search: presence is then 'No' and no
  // `detail` is added, as there are no characters to classify.
  cancelPeople: (form: FormShown, displayed: number, searchValue: string) => ({
    ...amongAdmins(form),
    label: 'Share with Others: Close Person List',
    control: 'Button',
    shown: persons(displayed),
    searchPresence: `Search / Filter Present: ${yesNo(searchValue !== '')}`,
    ...(searchValue && { detail: characterTypeOf(searchValue) }),
    controlText: 'Cancel',
  }),
  saveNew: (subject: NoteSubject, facts: NoteFacts) => ({
    action: 'Add 1:1 Log: Save',
    label: 'Save New Log',
    ...saveDimensionsOf(subject, facts),
    where: `${logPathOf(subject)}: New Log`,
    leadsTo: logPathOf(subject),
    ...(!isOwn(subject) && {
      // The space at the end is needed by the reports. The text for a change has none.
      summary: `${facts.note.tags.length} Tags, ${facts.totalPeopleSharedWith} People Shared With `,
      selection: facts.note.tags.join(', '),
    }),
  }),
  save: (subject: NoteSubject, facts: NoteFacts) => ({
    action: 'Edit 1:1 Log: Save',
    label: 'Save Updates to Log',
    ...saveDimensionsOf(subject, facts),
    where: `${administratorPath}: Edit Log`,
    leadsTo: administratorPath,
    summary: `${facts.note.tags.length} Tags, ${facts.totalPeopleSharedWith} People Shared With`,
    selection: facts.note.tags.join(', '),
  }),
  changeMeeting: (form: FormShown, change: 'Add' | 'Remove' | 'Change') => ({
    ...selections(form),
    label: `${change} Meeting Link`,
    where: `${administratorPath}: ${formOf(form)}`,
    inside: 'Meeting Link',
  }),
  // A cancel is reported as control 'Button' with the text 'Cancel'. Another way of closing, such
  // as 'Close', fills both `control` and `controlText`.
  cancel: (form: FormShown, closeDrawerAction: string) => ({
    action: `${verbOf(form)} 1:1 Log: Cancel`,
    label: form.isEdit ? 'Cancel Updates to Log' : 'Cancel New Log',
    where: `${logPathOf(form.subject)}: ${formOf(form)}`,
    control: closeDrawerAction === 'Cancel' ? 'Button' : closeDrawerAction,
    leadsTo: logPathOf(form.subject),
    person: guidOf(form.subject),
    controlText: closeDrawerAction,
  }),
  asked: (subject: NoteSubject, mode: NoteFormMode, dirtyPromptTrigger: string) => ({
    action: `${formActionOf(mode)}: Dirty Prompt Displayed`,
    label: 'Dirty Prompt Displayed',
    ...promptDimensions(subject, mode),
    controlText: dirtyPromptTrigger,
  }),
  answered: (subject: NoteSubject, mode: NoteFormMode, stays: boolean) => ({
    action: `${formActionOf(mode)}: Dirty Prompt Selection`,
    ...promptDimensions(subject, mode),
    ...leaveAnswerDimensions(stays),
  }),
  askAboutReader: {
    action: 'Add 1:1 Log: Selections',
    label: 'Confirmation Prompt Displayed',
    where: `${ownPath}: New Log`,
    inside: 'Unable to Make Changes Once Saved Prompt',
  },
  backToForm: {
    action: 'Add 1:1 Log: Selections',
    label: 'Return to Add Log from Confirmation Prompt',
    where: `${ownPath}: New Log: Confirmation Prompt`,
    control: 'Button',
    inside: 'Unable to Make Changes Once Saved Prompt',
    controlText: 'Cancel',
  },
  openScheduler: (form: FormShown, address: string) => ({
    ...selections(form),
    label: 'Human Resources: Open Cronofy Site',
    where: `${logPathOf(form.subject)}: ${formOf(form)}`,
    control: 'Button',
    leadsTo: address,
    inside: 'Scheduler Card',
    controlText: 'Create Meeting',
  }),
  download: (subject: NoteSubject, mode: NoteFormMode, fileExtension: string) => ({
    action: 'Download File(s)',
    label: '1:1 Log',
    where: formPathOf(subject, mode),
    control: 'Link',
    fileFormat: fileExtension,
    ...personDimensions(subject),
  }),
});

/**
 * personDimensions must come after selections: both set `person`, and the later one turns a
 * missing guid into an empty string.
 */
const fileAction = (form: FormShown): Dimensions & { action: string } => ({
  ...selections(form),
  ...personDimensions(form.subject),
});
/**
 * A new log is 'Add Log' here but 'New Log' in formOf, so don't swap one helper for the other: the
 * reported paths would change.
 */
const fileForm = (form: FormShown) =>
  `${logPathOf(form.subject)}: ${form.isEdit ? 'Edit Log' : 'Add Log'}`;
/**
 * Nests under the path of the form, for example 'Human Resources: 1:1 Log: Edit Log: Add
 * Document'. Cancelling or saving leads from here back to fileForm.
 */
const fileDrawer = (form: FormShown) => `${fileForm(form)}: Add Document`;

export const noteFileAnalytics = analytics(hrDimensions, {
  add: (form: FormShown) => ({
    ...fileAction(form),
    label: 'Add File: Initiate',
    where: fileDrawer(form),
    control: 'Button',
    leadsTo: fileDrawer(form),
    controlText: 'Add Document',
  }),
  browse: (form: FormShown) => ({
    ...fileAction(form),
    label: 'Add File: Browse for File',
    where: fileDrawer(form),
  }),
  cancel: (form: FormShown) => ({
    ...fileAction(form),
    label: 'Add File: Cancel',
    where: fileDrawer(form),
    control: 'Button',
    leadsTo: fileForm(form),
    controlText: 'Cancel',
  }),
  save: (form: FormShown, fileExtension: string) => ({
    ...fileAction(form),
    label: 'Add File: Save',
    where: fileDrawer(form),
    control: 'Button',
    fileFormat: fileExtension,
    leadsTo: fileForm(form),
    controlText: 'Add',
  }),
  removeInForm: (form: FormShown, fileExtension: string) => ({
    ...fileAction(form),
    label: 'Remove Uploaded File',
    where: fileForm(form),
    control: 'X',
    fileFormat: fileExtension,
  }),
  removeInDrawer: (form: FormShown, fileExtension: string) => ({
    ...fileAction(form),
    label: 'Add File: Remove Uploaded File',
    where: fileDrawer(form),
    control: 'X',
    fileFormat: fileExtension,
  }),
});

/**
 * The total counts the replies array, with 0 when it is missing, and not note.replyCount as
 * openReplies does. With 12 replies in the array and 3 on screen, the record has '3 Replies
 * Displayed' and '12 Replies'.
 */
const repliesDimensions = (subject: NoteSubject, note: Note, displayed: number) => ({
  ...age(note),
  shown: `${displayed} Replies Displayed`,
  total: `${note.replies?.length ?? 0} Replies`,
  detail: shared(note),
  person: guidOf(subject),
});

export const replyAnalytics = analytics(hrDimensions, {
  showEarlier: (subject: NoteSubject, note: Note, displayed: number, viewMoreText: string) => ({
    action: 'Replies - View More: Initiate',
    label: '1:1 Log',
    where: `${logPathOf(subject)}: Reply`,
    control: 'Link',
    ...repliesDimensions(subject, note, displayed),
    summary: counts(note),
    controlText: viewMoreText,
    selection: tagsText(note),
  }),
  // Takes the length of the reply and not its text, so what the user wrote stays out of the
  // record.
  send: (subject: NoteSubject, note: Note, displayed: number, characters: number) => ({
    action: 'Replies: Submit',
    label: '1:1 Log',
    where: `${logPathOf(subject)}: Replies`,
    control: 'Arrow',
    ...repliesDimensions(subject, note, displayed),
    103: `${characters} Characters in Reply`,
    selection: tagsText(note),
  }),
  cancel: (subject: NoteSubject, note: Note, displayed: number) => ({
    action: 'Reply to 1:1 Log: Cancel',
    where: `${logPathOf(subject)}: Reply`,
    ...repliesDimensions(subject, note, displayed),
    ...(!isOwn(subject) && { summary: `${note.tags.length} Tags`, selection: tagsText(note) }),
  }),
});

/**
 * Lacks an `action`, which noteTileAnalytics.add supplies for each of its two records.
 */
const newLog = {
  label: 'Open New Log',
  where: 'Dashboard',
  control: 'Link',
  leadsTo: `${ownPath}: New Log`,
  controlText: 'Add',
  source: 'Conversations Employee Dashboard Tile',
};
/**
 * 'WEID' says that `person` will hold a WEID here, and not a guid as in personDimensions.
 */
const fromDashboard = {
  action: "View Person's 1:1 Logs",
  label: 'Opened From Talent Dashboard',
  area: 'People, Talent Dashboard',
  where: 'Company Directory: Company Directory Stage: Talent Dashboard',
  77: 'WEID',
  leadsTo: 'People: People List: Overview Drawer: Log',
  inside: 'Talent Dashboard Conversations Card',
  source: 'Talent Dashboard',
};

export const noteTileAnalytics = analytics(hrDimensions, {
  openNote: (total: number, note: Note) => ({
    action: 'Tile Navigation',
    label: '1:1 Log: View Individual Log',
    where: 'Dashboard',
    control: 'Card',
    timeSpan: `${daysSince(note)} Days`,
    leadsTo: `${ownPath}: View Log`,
    shown: logs(total),
    summary: `${note.hasAccess.length} People Shared With`,
  }),
  // Yields two records for one click, alike except for `action`.
  add: (total: number) =>
    ['Tile Navigation', 'Add 1:1 Log Initiate'].map((action) => ({
      ...newLog,
      action,
      shown: logs(total),
      person: userInfo().guid,
    })),
  openNotes: (
    worker: { statusType?: string; workerType?: string },
    weid: string,
    footerLabel: string,
  ) => {
    const record = {
      ...fromDashboard,
      73: worker.statusType,
      person: weid,
      controlText: footerLabel,
      employmentType: worker.workerType,
    };
    // Both records carry the same facts and differ in `category` and '05'. These two values belong
    // together, so change them as a pair.
    return [
      { ...record, category: 'People', '05': 'PPL:2199:20201228' },
      { ...record, category, '05': 'PPL:2200:20201228' },
    ];
  },
});

/**
 * These constants name the start marks. Each is used twice, as `mark` in a begin record and as
 * `since` in its end record. If the two differed, the end record would refer to a mark that was
 * never set.
 */
const listLoading = 'Log List Loading';
const creating = 'Create Log Click';
const adding = 'Add Note Button Click';
const editing = 'Edit Note Drawer Save Click';
const replying = 'Loading Replies Initialized';
const tileLoading = 'Loading Conversations Initialized';
const timed = (measure: string, since: string, mark: string) => ({
  measure,
  since,
  mark,
  variable: measure,
});
const dashboardOr = (subject: NoteSubject) =>
  isOwn(subject) ? 'Dashboard: 1:1 Log' : administratorPath;

/** Measures how long users wait for notes. Failed requests aren't measured. */
export const noteTimings = analytics(
  { category, label: 'Performance' },
  {
    beginList: { mark: listLoading },
    // Needs beginList first, because `since` refers to its mark. The sizes are bare numbers here,
    // while endTile reports a text such as '4 Logs'.
    endList: (subject: NoteSubject, notes: readonly Note[], filter: NoteFilter) => ({
      ...timed('Log List Loading --> Log List Loaded', listLoading, 'Log List Loaded'),
      where: dashboardOr(subject),
      shown: notes.length,
      total: notes.length,
      searchPresence: present(filter),
    }),
    beginNew: { mark: creating },
    // Doesn't use timed, because the measure name goes into `label` here and `variable` is the
    // fixed word 'Performance', whereas timed repeats the measure name in `variable`.
    endNew: (subject: NoteSubject, hasAttachments: boolean) => {
      // Saves with a file get a measure of their own, ending in ' with Document', so their times
      // aren't mixed with those of saves without one.
      const measure = `New Note Drawer --> Successful Save Toast${hasAttachments ? ' with Document' : ''}`;
      return {
        measure,
        since: creating,
        mark: 'Create Log Created',
        label: measure,
        variable: 'Performance',
        where: logPathOf(subject),
      };
    },
    beginForm: { mark: adding },
    endForm: (subject: NoteSubject, administrators: number) => ({
      ...timed('Add Note Button --> New Note Drawer', adding, 'Add Note Button Complete'),
      title: category,
      where: logPathOf(subject),
      shown: administrators,
    }),
    beginSave: { mark: editing },
    endSave: {
      ...timed(
        'Edit Note Drawer --> Successful Save Toast',
        editing,
        'Edit Note Drawer Save Complete',
      ),
      title: category,
    },
    beginReplies: { mark: replying },
    endReplies: (subject: NoteSubject, repliesCount: number) => ({
      ...timed(
        'Reply Drawer Initiated --> Reply Drawer Loaded',
        replying,
        'Loading Replies Loaded',
      ),
      title: category,
      where: dashboardOr(subject),
      shown: repliesCount,
    }),
    beginTile: { mark: tileLoading },
    endTile: (count: number) => ({
      ...timed(
        'Employee Dashboard Initialized --> Conversations Card Loaded',
        tileLoading,
        'Loading Conversations Loaded',
      ),
      shown: logs(count),
    }),
  },
);
