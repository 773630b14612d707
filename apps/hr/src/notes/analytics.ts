import { type Day, today } from '@vandrel/core/day';
import {
  analytics,
  characterTypeOf,
  type Dimensions,
  leaveAnswerDimensions,
  outcome,
} from '@vandrel/framework/analytics';
import { userInfo } from '@vandrel/framework/user';
import { compact } from 'es-toolkit';
import { category, hrDimensions } from '../analytics/areas';
import type { Note } from '../data/notes';
import { isOwn, type NoteFilter, type NoteSubject } from './notes-service';

/** The place where administrators read notes. */
const people = 'People: People List: People Drawer: 1:1 Log';
const own = 'Human Resources: 1:1 Log';
const baseOf = (subject: NoteSubject) => (isOwn(subject) ? own : people);

const whom = (subject: NoteSubject) => (isOwn(subject) ? userInfo().guid : subject.ssoGuid);
const whomByKind = (subject: NoteSubject) => ({
  77: whom(subject) ? 'SSO GUID' : '',
  person: whom(subject) ?? '',
});

/** Tells whether the days of a filter are in the past, today or in the future. */
export function dateKind(
  { from, to }: Pick<NoteFilter, 'from' | 'to'>,
  now: Day = today(),
): string {
  const days = compact([from, to]).sort();
  const first = days[0];
  const last = days.at(-1);
  if (!first || !last) return 'None';
  const isPast = first < now;
  const isFuture = last > now;
  const isCurrent = first === now || last === now;
  if (isCurrent && isFuture) return 'Current and Future Dates';
  if (isCurrent && isPast) return 'Current and Past Dates';
  if (isCurrent) return 'Current Date Only';
  if (isFuture && isPast) return 'Past and Future Dates';
  return isFuture ? 'Future Dates Only' : 'Past Dates Only';
}

export function filterCriteria({ from, to, tags }: NoteFilter): string {
  const days = from && to && (from === to ? 'Single Date' : 'Multi Date');
  return compact([...tags.toSorted(), days]).join(', ') || 'None';
}

const yesNo = (is: boolean) => (is ? 'Yes' : 'No');
const present = (filter: NoteFilter) =>
  `Search / Filter Present: ${yesNo(filterCriteria(filter) !== 'None')}`;
const filtered = (filter: NoteFilter) => ({
  searchPresence: present(filter),
  previousFilters: filterCriteria(filter),
});
const filteredByDay = (filter: NoteFilter) => ({ ...filtered(filter), detail: dateKind(filter) });

type Shown = Pick<Note, 'hasAccess' | 'tags' | 'subjectWEId'>;
export const isShared = ({
  hasAccess,
  subjectWEId,
}: Pick<Note, 'hasAccess' | 'subjectWEId'>): boolean =>
  hasAccess.some(({ weid }) => weid === subjectWEId);
const shared = (note: Shown) => `Share with Employee: ${yesNo(isShared(note))}`;
const counts = ({ tags, hasAccess }: Shown) =>
  `${tags.length} Tags, ${hasAccess.length} People Shared With`;
const countsWithReplies = (note: Note) => `${counts(note)}, ${note.replyCount} Replies`;
const tagsText = ({ tags }: Shown) => tags.join(', ');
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
const ofNote = (shown: ListShown, note: Note) => ({
  where: people,
  ...sizes(shown),
  ...filtered(shown.filter),
  detail: shared(note),
});

export const noteListAnalytics = analytics(hrDimensions, {
  show: (subject: NoteSubject, notes: readonly Note[], filter: NoteFilter) => {
    const withTags = notes.filter(({ tags }) => tags.length > 0).length;
    const withMeeting = notes.filter(({ meetingUrl }) => meetingUrl).length;
    const withEmployee = isOwn(subject)
      ? ''
      : `, ${notes.filter(isShared).length} Logs Shared with Employee`;
    return {
      action: 'Drawer Displayed',
      label: '1:1 Log',
      where: baseOf(subject),
      shown: logs(notes.length),
      total: logs(notes.length),
      ...filteredByDay(filter),
      summary: `${logs(notes.length)}, ${withTags} Logs with Tags${withEmployee}, ${withMeeting} Logs with Meeting Link`,
      person: whom(subject),
    };
  },
  openFilters: (shown: ListShown) => ({
    action: 'Filter 1:1 Logs: Initiate',
    label: 'Invoke 1:1 Logs Filter Flyout',
    where: baseOf(shown.subject),
    control: 'Button',
    77: 'SSO GUID',
    ...sizes(shown),
    ...filteredByDay(shown.filter),
    person: whom(shown.subject),
    controlText: 'Filter',
  }),
  cancelFilters: ({ subject, filter }: ListShown) => ({
    action: 'Filter 1:1 Logs: Cancel',
    where: baseOf(subject),
    control: 'Button',
    77: 'SSO GUID',
    ...filteredByDay(filter),
    person: whom(subject),
    controlText: 'X',
  }),
  /** `shown` is the list before the new filter. */
  applyFilters: (shown: ListShown, filter: NoteFilter) => ({
    action: 'Filter 1:1 Logs: Apply',
    label: filterCriteria(filter),
    where: baseOf(shown.subject),
    control: 'Button',
    77: 'SSO GUID',
    ...sizes(shown),
    searchPresence: present(filter),
    detail: dateKind(filter),
    previousFilters: filterCriteria(shown.filter),
    person: whom(shown.subject),
    controlText: 'Apply',
  }),
  clearFilters: ({ subject, filter }: ListShown) => ({
    action: 'Filter 1:1 Logs: Selections',
    label: 'Invoke Remove All Filters',
    where: baseOf(subject),
    control: 'Link',
    77: 'SSO GUID',
    inside: 'Main',
    ...filteredByDay(filter),
    person: whom(subject),
    controlText: 'Reset',
  }),
  add: ({ subject, filter, displayed }: ListShown) => ({
    action: 'Add 1:1 Log: Initiate',
    label: isOwn(subject) ? 'Open New Log' : '1:1 Log',
    where: baseOf(subject),
    control: 'Button',
    shown: logs(displayed),
    total: logs(displayed),
    person: whom(subject),
    controlText: 'Add Note',
    ...(!isOwn(subject) && filteredByDay(filter)),
  }),
  close: ({ subject, displayed }: ListShown, closeDrawerAction: string) => ({
    action: 'Sub-Navigation',
    label: 'Exit 1:1 Log',
    where: baseOf(subject),
    control: closeDrawerAction,
    shown: displayed,
    person: whom(subject),
  }),

  edit: (shown: ListShown, note: Note) => ({
    action: 'Edit 1:1 Log: Initiate',
    label: '1:1 Log',
    ...ofNote(shown, note),
    leadsTo: `${people}: Edit Log`,
    status: meetingLink(note.meetingUrl),
    summary: counts(note),
    person: whom(shown.subject),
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
    person: whom(subject),
  }),
  askToDelete: (shown: ListShown, note: Note) => ({
    action: '1:1 Log Overflow - Delete: Initiate',
    label: '1:1 Log',
    ...ofNote(shown, note),
    summary: countsWithReplies(note),
    controlText: 'Delete',
  }),
  keep: (shown: ListShown, note: Note) => ({
    action: '1:1 Log Overflow - Delete: Cancel',
    label: '1:1 Log',
    ...ofNote(shown, note),
    summary: counts(note),
    person: whom(shown.subject),
    controlText: 'Cancel',
  }),
  remove: (shown: ListShown, note: Note) => ({
    action: 'Delete 1:1 Log: Confirm',
    label: 'Delete Note Confirmation',
    ...ofNote(shown, note),
    summary: counts(note),
    person: whom(shown.subject),
    controlText: 'Delete',
  }),
  print: (subject: NoteSubject) => ({
    action: 'Download File(s)',
    label: '1:1 Log',
    where: baseOf(subject),
    fileFormat: 'HTML',
    ...whomByKind(subject),
    controlText: 'Print',
  }),
  fold: (subject: NoteSubject, note: Note, isViewMore: boolean) => ({
    action: `${isViewMore ? 'Expand' : 'Collapse'} 1:1 Log`,
    // The spaces are needed, because the reports search for exactly this text.
    where: isOwn(subject) ? ` ${own}` : `${people} `,
    control: 'Link',
    ...age(note),
    detail: shared(note),
    summary: `${isOwn(subject) ? '' : `${note.tags.length} Tags, `}${note.hasAccess.length} People Shared With`,
    person: whom(subject),
    controlText: isViewMore ? 'View More' : 'View Less',
    ...(!isOwn(subject) && { selection: tagsText(note) }),
  }),
  openMeeting: (subject: NoteSubject, { meetingUrl }: Note, isAmongReplies: boolean) => ({
    action: 'Go to Meeting Website',
    label: 'Human Resources: Open Meeting Site',
    where: isAmongReplies ? `${baseOf(subject)}: Reply` : baseOf(subject),
    control: 'Link',
    leadsTo: meetingUrl,
    inside: 'Meeting Link',
    person: whom(subject),
  }),
  openReplies: (subject: NoteSubject, note: Note, linkText: string, isWhole: boolean) => ({
    action: 'Replies: Initiate',
    label: '1:1 Log',
    where: baseOf(subject),
    control: 'Link',
    ...age(note),
    leadsTo: `${baseOf(subject)}: Reply`,
    total: `${note.replyCount} Replies`,
    detail: shared(note),
    summary: counts(note),
    person: whom(subject),
    controlText: linkText,
    option: isWhole ? 'Full Note' : 'Abbreviated Note',
    selection: tagsText(note),
  }),
});

const meetingLink = (url: string) => `Meeting Link ${url ? 'Included' : 'Not Included'}`;

export interface FormShown {
  subject: NoteSubject;
  isEdit: boolean;
}
const verbOf = ({ isEdit }: FormShown) => (isEdit ? 'Edit' : 'Add');
const formOf = ({ isEdit }: FormShown) => (isEdit ? 'Edit Log' : 'New Log');
const selections = (form: FormShown) => ({
  action: `${verbOf(form)} 1:1 Log: Selections`,
  person: whom(form.subject),
});
const amongAdmins = (form: FormShown) => ({
  ...selections(form),
  where: `${people}: ${formOf(form)}`,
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
const shapeOf = (
  subject: NoteSubject,
  { note, isSharedWithWorker, hasAttachments, isDone }: NoteFacts,
) => ({
  outcome: outcome(isDone),
  control: 'Button',
  103: `${note.text.length} Characters in Note`,
  detail: `Shared with Employee: ${yesNo(isSharedWithWorker)}`,
  status: meetingLink(note.meetingUrl),
  person: whom(subject),
  controlText: 'Save',
  option: `Attachment: ${yesNo(hasAttachments)}`,
});

const unsaved =
  "Are you sure you want to navigate away from here? If you do, you'll lose your unsaved changes.";
export type NoteFormMode = 'Add' | 'Edit' | 'Reply';
const placeOf = (subject: NoteSubject, written: NoteFormMode) =>
  `${baseOf(subject)}: ${written}${written === 'Reply' ? '' : ' Log'}`;
const prompted = (subject: NoteSubject, written: NoteFormMode) => ({
  where: placeOf(subject, written),
  message: unsaved,
});
const writing = (written: NoteFormMode) => `${written}${written === 'Reply' ? ' to' : ''} 1:1 Log`;

export const noteFormAnalytics = analytics(hrDimensions, {
  tickTag: (form: FormShown, tagName: string, isAddTag: boolean) => ({
    ...selections(form),
    label: isAddTag ? 'Add Tag' : 'Remove Tag',
    where: `${people}: ${formOf(form)}`,
    control: 'Tag Pill',
    ...(isAddTag && { chosen: 1 }),
    inside: '1:1 Log Tags',
    detail: tagName,
  }),
  shareWithEmployee: (form: FormShown, isSharedNow: boolean) => ({
    ...selections(form),
    label: isSharedNow ? 'Share with Employee' : 'Do Not Share with Employee',
    where: `${people}: ${formOf(form)}`,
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
  searchPeople: (form: FormShown, total: number, displayed: number, searchValue: string) => ({
    ...amongAdmins(form),
    label: 'Share with Others: Search Person List',
    shown: persons(displayed),
    total: persons(total),
    searchPresence: 'Search / Filter Present: Yes',
    detail: characterTypeOf(searchValue),
  }),
  cancelPeople: (form: FormShown, displayed: number, searchValue: string) => ({
    ...amongAdmins(form),
    label: 'Share with Others: Close Person List',
    control: 'Button',
    shown: persons(displayed),
    searchPresence: `Search / Filter Present: ${yesNo(searchValue !== '')}`,
    ...(searchValue && { detail: characterTypeOf(searchValue) }),
    controlText: 'Cancel',
  }),
  saveNew: (subject: NoteSubject, shape: NoteFacts) => ({
    action: 'Add 1:1 Log: Save',
    label: 'Save New Log',
    ...shapeOf(subject, shape),
    where: `${baseOf(subject)}: New Log`,
    leadsTo: baseOf(subject),
    ...(!isOwn(subject) && {
      // The space at the end is needed by the reports. The text for a change has none.
      summary: `${shape.note.tags.length} Tags, ${shape.totalPeopleSharedWith} People Shared With `,
      selection: shape.note.tags.join(', '),
    }),
  }),
  save: (subject: NoteSubject, shape: NoteFacts) => ({
    action: 'Edit 1:1 Log: Save',
    label: 'Save Updates to Log',
    ...shapeOf(subject, shape),
    where: `${people}: Edit Log`,
    leadsTo: people,
    summary: `${shape.note.tags.length} Tags, ${shape.totalPeopleSharedWith} People Shared With`,
    selection: shape.note.tags.join(', '),
  }),
  changeMeeting: (form: FormShown, change: 'Add' | 'Remove' | 'Change') => ({
    ...selections(form),
    label: `${change} Meeting Link`,
    where: `${people}: ${formOf(form)}`,
    inside: 'Meeting Link',
  }),
  cancel: (form: FormShown, closeDrawerAction: string) => ({
    action: `${verbOf(form)} 1:1 Log: Cancel`,
    label: form.isEdit ? 'Cancel Updates to Log' : 'Cancel New Log',
    where: `${baseOf(form.subject)}: ${formOf(form)}`,
    control: closeDrawerAction === 'Cancel' ? 'Button' : closeDrawerAction,
    leadsTo: baseOf(form.subject),
    person: whom(form.subject),
    controlText: closeDrawerAction,
  }),
  asked: (subject: NoteSubject, written: NoteFormMode, dirtyPromptTrigger: string) => ({
    action: `${writing(written)}: Dirty Prompt Displayed`,
    label: 'Dirty Prompt Displayed',
    ...prompted(subject, written),
    controlText: dirtyPromptTrigger,
  }),
  answered: (subject: NoteSubject, written: NoteFormMode, stays: boolean) => ({
    action: `${writing(written)}: Dirty Prompt Selection`,
    ...prompted(subject, written),
    ...leaveAnswerDimensions(stays),
  }),
  askAboutReader: {
    action: 'Add 1:1 Log: Selections',
    label: 'Confirmation Prompt Displayed',
    where: `${own}: New Log`,
    inside: 'Unable to Make Changes Once Saved Prompt',
  },
  backToForm: {
    action: 'Add 1:1 Log: Selections',
    label: 'Return to Add Log from Confirmation Prompt',
    where: `${own}: New Log: Confirmation Prompt`,
    control: 'Button',
    inside: 'Unable to Make Changes Once Saved Prompt',
    controlText: 'Cancel',
  },
  openScheduler: (form: FormShown, address: string) => ({
    ...selections(form),
    label: 'Human Resources: Open Cronofy Site',
    where: `${baseOf(form.subject)}: ${formOf(form)}`,
    control: 'Button',
    leadsTo: address,
    inside: 'Scheduler Card',
    controlText: 'Create Meeting',
  }),
  download: (subject: NoteSubject, written: NoteFormMode, fileExtension: string) => ({
    action: 'Download File(s)',
    label: '1:1 Log',
    where: placeOf(subject, written),
    control: 'Link',
    fileFormat: fileExtension,
    ...whomByKind(subject),
  }),
});

const fileAction = (form: FormShown): Dimensions & { action: string } => ({
  ...selections(form),
  ...whomByKind(form.subject),
});
const fileForm = (form: FormShown) =>
  `${baseOf(form.subject)}: ${form.isEdit ? 'Edit Log' : 'Add Log'}`;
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
  remove: (form: FormShown, isAddEditDrawer: boolean, fileExtension: string) => ({
    ...fileAction(form),
    label: isAddEditDrawer ? 'Remove Uploaded File' : 'Add File: Remove Uploaded File',
    where: isAddEditDrawer ? fileForm(form) : fileDrawer(form),
    control: 'X',
    fileFormat: fileExtension,
  }),
});

const answered = (subject: NoteSubject, note: Note, displayed: number) => ({
  ...age(note),
  shown: `${displayed} Replies Displayed`,
  total: `${note.replies?.length ?? 0} Replies`,
  detail: shared(note),
  person: whom(subject),
});

export const replyAnalytics = analytics(hrDimensions, {
  showEarlier: (subject: NoteSubject, note: Note, displayed: number, viewMoreText: string) => ({
    action: 'Replies - View More: Initiate',
    label: '1:1 Log',
    where: `${baseOf(subject)}: Reply`,
    control: 'Link',
    ...answered(subject, note, displayed),
    summary: counts(note),
    controlText: viewMoreText,
    selection: tagsText(note),
  }),
  send: (subject: NoteSubject, note: Note, displayed: number, characters: number) => ({
    action: 'Replies: Submit',
    label: '1:1 Log',
    where: `${baseOf(subject)}: Replies`,
    control: 'Arrow',
    ...answered(subject, note, displayed),
    103: `${characters} Characters in Reply`,
    selection: tagsText(note),
  }),
  cancel: (subject: NoteSubject, note: Note, displayed: number) => ({
    action: 'Reply to 1:1 Log: Cancel',
    where: `${baseOf(subject)}: Reply`,
    ...answered(subject, note, displayed),
    ...(!isOwn(subject) && { summary: `${note.tags.length} Tags`, selection: tagsText(note) }),
  }),
});

const newLog = {
  label: 'Open New Log',
  where: 'Dashboard',
  control: 'Link',
  leadsTo: `${own}: New Log`,
  controlText: 'Add',
  source: 'Conversations Employee Dashboard Tile',
};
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
    leadsTo: `${own}: View Log`,
    shown: logs(total),
    summary: `${note.hasAccess.length} People Shared With`,
  }),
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
    return [
      { ...record, category: 'People', '05': 'PPL:2199:20201228' },
      { ...record, category, '05': 'PPL:2200:20201228' },
    ];
  },
});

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
const dashboardOr = (subject: NoteSubject) => (isOwn(subject) ? 'Dashboard: 1:1 Log' : people);

/** Measures how long users wait for notes. Failed requests aren't measured. */
export const noteTimings = analytics(
  { category, label: 'Performance' },
  {
    beginList: { mark: listLoading },
    endList: (subject: NoteSubject, notes: readonly Note[], filter: NoteFilter) => ({
      ...timed('Log List Loading --> Log List Loaded', listLoading, 'Log List Loaded'),
      where: dashboardOr(subject),
      shown: notes.length,
      total: notes.length,
      searchPresence: present(filter),
    }),
    beginNew: { mark: creating },
    endNew: (subject: NoteSubject, hasAttachments: boolean) => {
      const measure = `New Note Drawer --> Successful Save Toast${hasAttachments ? ' with Document' : ''}`;
      return {
        measure,
        since: creating,
        mark: 'Create Log Created',
        label: measure,
        variable: 'Performance',
        where: baseOf(subject),
      };
    },
    beginForm: { mark: adding },
    endForm: (subject: NoteSubject, administrators: number) => ({
      ...timed('Add Note Button --> New Note Drawer', adding, 'Add Note Button Complete'),
      title: category,
      where: baseOf(subject),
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
