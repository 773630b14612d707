import type { Day } from '@vandrel/core/day';
import { analytics, type Dimensions } from '@vandrel/framework/analytics';
import { employmentStatuses } from '@vandrel/time/codes';
import type { TimePerson } from '@vandrel/time/records';
import type { ScheduleFilterRequest, ScheduleView } from '@vandrel/time/schedule';
import { upperFirst } from 'es-toolkit';

const area = 'Time & Attendance';
const schedules = `${area}: Schedules`;
const dateFlyout = `${schedules}: Date Selector Flyout`;
const filterFlyout = 'Add Schedules Filter';
const tag = (event: number) => `TAA:0${event}:20220223`;

export interface ShownSchedule {
  search: string;
  /** The number of employees on this page. */
  people: number;
  filter: ScheduleFilterRequest;
  view: ScheduleView;
  pageSize: number;
  /** Counted from 1. */
  page: number;
  pages: number;
}

const viewNames: Record<ScheduleView, string> = {
  MOBILE_VIEW: 'Mobile View',
  WEEK_VIEW: 'Week View',
  DAY_VIEW: 'Day View',
};
const pageOf = ({ page, pages }: Pick<ShownSchedule, 'page' | 'pages'>) =>
  `Page ${page} of ${pages}`;

/** Returns the kinds of active filters, by their names in the firm's statistics. */
const filterKinds = (filter: ScheduleFilterRequest): string[] => unsortedKinds(filter).sort();

export function unsortedKinds(filter: ScheduleFilterRequest): string[] {
  const kinds: Record<string, boolean> = {
    templates: filter.SelectedTemplateIDs.length > 0,
    'employement status': filter.SelectedEmploymentStatuses.some(
      (status) => status !== employmentStatuses.ACTIVE,
    ),
    organizations: filter.SelectedOrganizationIDs.length > 0,
    'custom filter': (filter.SelectedCustomFilter ?? 0) !== 0,
  };
  const data = filter.SelectedCheckBoxItems?.checkBoxItems ?? [];
  return [...data, ...Object.keys(kinds).filter((kind) => kinds[kind])];
}

const relativeDayName = (day: Day, before: Day) => {
  if (day === before) return 'Current';
  return day > before ? 'Future' : 'Past';
};

/** `none` is the text that is sent if no filter is active. */
export function shownDimensions(
  { search, people, filter, view, pageSize, ...pages }: ShownSchedule,
  none?: string,
): Dimensions {
  const kinds = filterKinds(filter);
  const isLimited = search !== '' || kinds.length > 0;
  return {
    where: schedules,
    shown: `${people} Employees`,
    searchPresence: `Search / Filter Present: ${isLimited ? 'Yes' : 'No'}`,
    previousFilters: kinds.length > 0 || none === undefined ? kinds : none,
    159: kinds.length,
    view: viewNames[view],
    180: pageSize,
    192: pageOf(pages),
  };
}

export interface ScheduleNotice {
  status: string;
  content: string;
  secondLineContent?: string;
  linkText?: string;
  user?: TimePerson;
}
const noticeAction = ({ status }: ScheduleNotice, done: string) =>
  `${upperFirst(status.toLowerCase())} ${done}`;
const aboutNotice = ({ content, secondLineContent = '' }: ScheduleNotice) => ({
  label: content,
  where: schedules,
  noticeText: `${content} ${secondLineContent}`,
});
const dontShowAgain = "Don't Show Again: N/A";

export const scheduleAnalytics = analytics(
  { category: area, area, inside: 'Schedules' },
  {
    openTab: {
      action: 'Schedules Navigation',
      label: 'Schedules',
      eventId: tag(617),
      where: schedules,
      leadsTo: schedules,
      inside: undefined,
    },
    show: ({ view, pageSize, ...pages }: ShownSchedule) => ({
      action: 'Display Schedules Calendar',
      category: 'Asset Load',
      label: 'Schedules Calendar',
      eventId: tag(618),
      where: schedules,
      view: viewNames[view],
      180: pageSize,
      192: pageOf(pages),
    }),
    search: (shown: ShownSchedule) => ({
      ...shownDimensions(shown),
      action: 'Search Employee List',
      label: shown.search,
      eventId: tag(619),
      control: 'Search Box',
    }),
    resize: (shown: ShownSchedule) => ({
      ...shownDimensions(shown),
      action: 'Change Pagination Limit',
      label: `Display ${shown.pageSize} Employees Per Page`,
      eventId: tag(620),
    }),
    /** `shown` has the employees of the previous page, but the number of the new one. */
    turnPage: (action: string, isJump: boolean, shown: ShownSchedule) => ({
      ...shownDimensions(shown, 'N/A'),
      action,
      label: pageOf(shown),
      eventId: tag(isJump ? 622 : 621),
      control: 'Arrow',
    }),
    turnHours: (action: string, shown: ShownSchedule) => ({
      ...shownDimensions(shown, 'N/A'),
      action,
      label: '',
      eventId: tag(623),
      control: 'Arrow',
      shown: undefined,
    }),
    openFilters: (shown: ShownSchedule) => ({
      ...shownDimensions(shown, 'None'),
      action: 'Invoke Filter Flyout',
      label: 'Invoke Filter Flyout',
      eventId: tag(625),
      control: 'Link',
      detail: 'Filter Details',
      controlText: 'Filters',
      workflow: filterFlyout,
    }),
    cancelFilters: (filter: ScheduleFilterRequest) => {
      const kinds = filterKinds(filter);
      return {
        action: 'Cancel Filter Flyout',
        eventId: tag(626),
        where: schedules,
        control: 'X',
        shown: `${kinds.length} Filters`,
        total: '7 Filters',
        detail: 'Filter Details',
        previousFilters: kinds.length > 0 ? kinds : 'None',
        workflow: filterFlyout,
      };
    },
    turn: (direction: 'Next' | 'Previous', day: Day, shown: ShownSchedule) => ({
      ...shownDimensions(shown, 'None'),
      action: direction,
      label: viewNames[shown.view],
      eventId: tag(629),
      control: 'Arrow',
      workflow: day,
    }),
    openDates: (day: Day, shown: ShownSchedule) => ({
      ...shownDimensions(shown, 'None'),
      action: 'Date Selector: Initiate',
      label: 'Invoke Date Selector Flyout',
      eventId: tag(631),
      control: 'Calendar',
      leadsTo: dateFlyout,
      workflow: day,
    }),
    chooseDate: (before: Day, day: Day) => ({
      action: 'Date Selector: Save',
      label: 'Select Day',
      eventId: tag(632),
      where: dateFlyout,
      control: 'Calendar',
      detail: relativeDayName(day, before),
      workflow: day,
    }),
    cancelDates: (day: Day) => ({
      action: 'Date Selector: Cancel',
      eventId: tag(633),
      where: dateFlyout,
      leadsTo: schedules,
      workflow: day,
    }),
    showNotice: (notice: ScheduleNotice) => ({
      ...aboutNotice(notice),
      action: noticeAction(notice, 'Displayed'),
      eventId: tag(635),
    }),
    closeNotice: (notice: ScheduleNotice) => ({
      ...aboutNotice(notice),
      action: noticeAction(notice, 'Dismissed'),
      eventId: tag(636),
      control: 'X',
      option: dontShowAgain,
    }),
    followNotice: (notice: ScheduleNotice) => ({
      action: noticeAction(notice, 'Navigation'),
      label: notice.content,
      eventId: tag(637),
      where: schedules,
      control: 'Link',
      leadsTo: `${notice.user?.LastName}, ${notice.user?.FirstName} ${notice.user?.UserID}`,
      controlText: notice.linkText,
      option: dontShowAgain,
    }),
    turnNotice: (notice: ScheduleNotice, arrow: string) => ({
      action: noticeAction(notice, 'Navigation'),
      label: notice.content,
      eventId: tag(638),
      where: schedules,
      control: 'Arrow',
      controlText: arrow,
      option: dontShowAgain,
    }),
  },
);
