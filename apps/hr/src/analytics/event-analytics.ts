import { analytics, outcome } from '@vandrel/framework/analytics';
import { calendar, category, type EventFormMode, hrDimensions } from './areas';

/** The names of the event types that the user chose to see. */
type Applied = readonly string[];
export interface MonthShown {
  month: number;
  year: number;
  filters: Applied;
}

function relativeDateOf(daysFromToday: number): string {
  if (daysFromToday === 0) return 'Current Date';
  return daysFromToday > 0 ? 'Future Date' : 'Past Date';
}
const filtered = (filters: Applied) => ({
  searchPresence: filters.length > 0 ? 'YES' : 'NO',
  previousFilters: filters,
  159: `${filters.length} Filters Applied`,
});
const monthShown = ({ month, year, filters }: MonthShown) => ({
  where: calendar,
  detail: `${month}, ${year}`,
  ...filtered(filters),
});
const details = `${calendar}:Date Details`;

export const calendarAnalytics = analytics(hrDimensions, {
  next: (shown: MonthShown) => ({
    action: 'Next',
    label: 'Month',
    control: 'Right Arrow',
    ...monthShown(shown),
  }),
  previous: (shown: MonthShown) => ({
    action: 'Previous',
    label: 'Month',
    control: 'Left Arrow',
    ...monthShown(shown),
  }),
  today: (shown: MonthShown) => ({
    action: 'Navigate to Current Date',
    label: 'Today',
    control: 'Link',
    controlText: 'Today',
    ...monthShown(shown),
  }),
  openDateSelector: {
    action: 'Date Selector',
    label: 'Month',
    where: calendar,
    control: 'Date Selector',
  },
  shown: (
    filters: Applied,
    date: Date,
    counts: {
      all: number;
      Birthday: number;
      NextRaise: number;
      Anniversary: number;
      Custom: number;
    },
  ) => ({
    action: 'Calendar Displayed',
    label: 'HR Calendar',
    where: calendar,
    detail: date.toDateString(),
    previousFilters: filters,
    summary:
      `${counts.all} Events Loaded, ${counts.Birthday} Birthdays, ${counts.NextRaise} Next Raises, ` +
      `${counts.Anniversary} Anniversaries, ${counts.Custom} Custom Events`,
    159: `${filters.length} Filters applied`,
  }),
  openFilters: (filters: Applied) => ({
    action: 'Filter Calendar: Initiate',
    label: 'Invoke Filter Options List',
    where: calendar,
    leadsTo: `${calendar}:Filter Options`,
    ...filtered(filters),
    159: filters.length,
  }),
  applyFilters: (filters: Applied) => ({
    action: 'Filter Calendar: Apply',
    label: filters,
    where: `${calendar}:Filter Options`,
    control: 'Button',
    leadsTo: calendar,
    shown: '3 Filter Options displayed',
    98: `${filters.length}Filter Options Displayed, selected`,
    inside: 'Flyout',
    searchPresence: filters.length > 0 ? 'Yes' : 'No',
    previousFilters: filters,
    159: `${filters.length} Filters Applied`,
    controlText: 'Apply',
  }),
  openEvent: (days: number, filters: Applied) => ({
    action: 'View Date Details',
    label: relativeDateOf(days),
    where: calendar,
    timeSpan: days,
    detail: relativeDateOf(days),
    previousFilters: filters,
    159: `${filters.length} Filters Applied`,
  }),
  foldEvent: (title: string, size: number, days: number) => ({
    action: `Expand/ Collapse ${title}`,
    label: title,
    where: details,
    timeSpan: `${days}Days from current date`,
    shown: `${size} of events Displayed`,
    total: `${size} of events Available`,
    detail: relativeDateOf(days),
  }),
  openPerson: (isPay: boolean, days: number, workerType?: string, workerEnterpriseId?: string) => ({
    action: 'View Employee Details',
    category: isPay ? 'People' : category,
    label: isPay ? 'Open People Drawer from Human Resources' : 'Open People Drawer in People',
    where: details,
    control: isPay ? 'Button' : 'Link',
    timeSpan: `${days} Days from current Date`,
    leadsTo: `${calendar}: Date Details: People Drawer`,
    detail: relativeDateOf(days),
    person: workerEnterpriseId,
    controlText: isPay ? 'Go to Compensation' : 'Employee Name',
    employmentType: workerType,
  }),
  editEvent: (days: number, isCompanyWide: boolean, invitees: number) => ({
    action: 'View Custom Event',
    label: relativeDateOf(days),
    where: `${calendar}: Date Details: `,
    timeSpan: `${days} Days Until Event`,
    subject: audienceOf(isCompanyWide),
    detail: 'Shared with Directly',
    summary: `${invitees} Total Invitees`,
  }),
});

const audienceOf = (isCompanyWide: boolean) =>
  isCompanyWide ? 'Company Wide Event' : 'Non-Company Wide Event';

/** What analytics gets about a custom event when it is saved or deleted. */
export interface EventFacts {
  fieldsChanged: readonly string[];
  daysUntilEvent: number;
  isCompanyWide: boolean;
  hasDescription: boolean;
  invitees: number;
}

const pathOf = (label: EventFormMode) => `${calendar}: Date Details: ${label} Custom Event`;
const selection = (label: EventFormMode, words: string) => ({
  action: `${label} Custom Event: Selections`,
  label: words,
  workflow: `${label} Custom Event`,
});
const inWindow = {
  inside: 'Individuals Selection Window',
  searchPresence: 'Search/Filter Present: Yes',
};
const eventDimensionsOf = ({
  daysUntilEvent,
  isCompanyWide,
  hasDescription,
  invitees,
}: EventFacts) => ({
  timeSpan: `${daysUntilEvent} Days Until Event`,
  subject: audienceOf(isCompanyWide),
  detail: `Description Included: ${hasDescription}`,
  summary: `${invitees} Total Invitees`,
});
// The two spaces are needed, because the reports search for exactly this text.
const workflow = (label: EventFormMode) => ({ workflow: `${label} Custom  Event` });
const oneEvent = `${calendar}: Date Details: Custom Event`;

export const eventAnalytics = analytics(hrDimensions, {
  begin: (place: string, detail: string) => ({
    action: 'Add Custom Event: Initiate',
    label: 'Open Add Event Drawer',
    where: `${category}: ${place}`,
    control: 'Button',
    leadsTo: `${category}: ${place}: Add Custom Event`,
    inside: detail,
    controlText: '+ Add Event',
  }),
  invite: (label: EventFormMode) => ({
    ...selection(label, 'Add Individual(s): Initiate'),
    where: pathOf(label),
    control: 'Link',
    leadsTo: `${pathOf(label)}: Add Individuals`,
    inside: `${label} Custom Event Drawer`,
    controlText: '+ Add Individuals',
  }),
  applyPeople: (label: EventFormMode, count: number, selectedList?: 'All' | 'Individual') => ({
    ...selection(label, `Add Individual(s): Select ${selectedList} Persons`),
    ...inWindow,
    where: `${pathOf(label)}: Add Individuals`,
    control: 'button',
    chosen: count,
    leadsTo: pathOf(label),
    controlText: 'Apply',
  }),
  searchPeople: (label: EventFormMode, count: number, totalCount: number) => ({
    ...selection(label, 'Add Individual(s): Search Person List'),
    ...inWindow,
    where: `${pathOf(label)}: Add Individuals`,
    65: `${count} Persons`,
    shown: `${count} Persons`,
    95: `${totalCount} Persons`,
    detail: 'Alphanumeric',
  }),
  cancelPeople: (label: EventFormMode, count: number) => ({
    ...selection(label, 'Add Individual(s): Close Person List'),
    ...inWindow,
    where: `${pathOf(label)}: Add Individuals`,
    control: 'Button',
    chosen: count,
    leadsTo: pathOf(label),
    controlText: 'Cancel',
  }),
  removeInvitees: (label: EventFormMode, count: number, origin: string) => {
    const isPill = origin === 'Person Pill';
    return {
      ...selection(label, `Remove Person(s): ${count > 1 ? 'All' : 'Individual'}Persons`),
      where: `${pathOf(label)}: Add Individuals`,
      control: origin,
      65: count,
      inside: isPill ? `${label} Custom Event Drawer` : 'Individuals Selection Window',
      searchPresence: `Search/Filter Present: ${isPill ? 'No' : 'Yes'}`,
      controlText: isPill ? 'X' : 'Deselect',
    };
  },
  inviteEverybody: (label: EventFormMode, isChecked: boolean) => ({
    ...selection(label, `${isChecked ? 'Select' : 'Deselect'} Company-Wide Event`),
    where: pathOf(label),
    control: 'Checkbox',
    subject: isChecked,
  }),
  save: (label: EventFormMode, action: string, isDone: boolean, facts: EventFacts) => ({
    action: `${label} Custom Event: Save`,
    label: `Custom Event ${action}`,
    where: pathOf(label),
    outcome: outcome(isDone),
    control: 'Button',
    62: facts.fieldsChanged,
    ...eventDimensionsOf(facts),
    103: `${facts.fieldsChanged.length} Fields Changed`,
    ...workflow(label),
  }),
  openCalendar: (label: EventFormMode) => ({
    action: `${label} Custom Event: Cancel`,
    label: '',
    where: pathOf(label),
    outcome: 'Success',
    control: 'Negative Space',
    ...workflow(label),
  }),
  askToLeave: (label: EventFormMode) => ({
    action: `${label} Custom Event: Dirty Prompt Displayed`,
    label: 'Dirty Prompt Displayed',
    where: pathOf(label),
    control: 'Negative Space',
    message:
      "Are you sure you want to navigate away from here? If you do, you'll lose your unsaved changes.",
    ...workflow(label),
  }),
  askToDelete: (facts: EventFacts) => ({
    action: 'Delete Custom Event: Initiate',
    label: 'Display Delete Confirmation',
    where: oneEvent,
    control: 'Button',
    ...eventDimensionsOf(facts),
    controlText: 'Delete',
    ...workflow('Edit'),
  }),
  confirmDelete: ({ daysUntilEvent, isCompanyWide }: EventFacts) => ({
    action: 'Delete Custom Event: Confirm',
    label: 'Custom Event Deleted',
    where: `${oneEvent}: Delet Confirmation`,
    control: 'Button',
    timeSpan: `${daysUntilEvent} Days Until Event`,
    subject: audienceOf(isCompanyWide),
    inside: 'Delete Confirmation Prompt',
    controlText: 'Delete',
    ...workflow('Edit'),
  }),
  cancelDelete: (trigger: 'Cancel' | 'X') => ({
    action: 'Delete Custom Event: Cancel',
    label: trigger,
    where: oneEvent,
    control: trigger === 'Cancel' ? 'Button' : 'X',
    inside: 'Delete Confirmation Prompt',
    controlText: trigger,
    ...workflow('Edit'),
  }),
});

const management = 'HRC Calendar Custom Event Management Started';
const calendarBegun = 'HRC Fallout Calendar Initialized';

export const eventTimings = analytics(
  { category, label: 'Performance' },
  {
    begin: { mark: calendarBegun },
    end: {
      mark: 'HRC Fallout Calendar Loaded',
      measure: 'HRC Calendar Initialized --> HRC Fallout Calendar Loaded',
      since: calendarBegun,
      variable: 'HRC Calendar Initialized --> HRC Fallout Calendar Loaded',
      area: 'HR Center',
    },
    beginDeletion: { mark: management },
    endDeletion: (eventId: number) => ({
      mark: 'HRC Calendar Custom Event Management Complete',
      measure: 'HRC Custom Event Management Init --> HRC Custom Management Completed',
      since: management,
      variable: 'HRC Custom Event Management Init --> HRC Custom Management Completed',
      eventId: `${eventId}--> DELETED`,
    }),
  },
);
