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

/** What somebody sees of the schedule when they do something. */
export interface Shown {
  search: string;
  /** On the page. */
  people: number;
  filter: ScheduleFilterRequest;
  view: ScheduleView;
  pageSize: number;
  /** From 1. */
  page: number;
  pages: number;
}

const viewOf = (view: ScheduleView) => `${view === 'MOBILE_VIEW' ? 'Mobile' : view === 'WEEK_VIEW' ? 'Week' : 'Day'} View`;
const pageOf = ({ page, pages }: Pick<Shown, 'page' | 'pages'>) => `Page ${page} of ${pages}`;

/** The kinds of filters that narrow the people now, by the names that the statistics know. */
const filterKinds = (filter: ScheduleFilterRequest): string[] => unsortedKinds(filter).sort();

export function unsortedKinds(filter: ScheduleFilterRequest): string[] {
  const kinds: Record<string, boolean> = {
    templates: filter.SelectedTemplateIDs.length > 0,
    'employement status': filter.SelectedEmploymentStatuses.some((status) => status !== employmentStatuses.ACTIVE),
    organizations: filter.SelectedOrganizationIDs.length > 0,
    'custom filter': (filter.SelectedCustomFilter ?? 0) !== 0,
  };
  const data = filter.SelectedCheckBoxItems?.checkBoxItems ?? [];
  return [...data, ...Object.keys(kinds).filter((kind) => kinds[kind])];
}

/** `none`: what stands in place of the filters when there are none. */
export function shownDimensions({ search, people, filter, view, pageSize, ...pages }: Shown, none?: string): Dimensions {
  const kinds = filterKinds(filter);
  return {
    32: schedules,
    93: `${people} Employees`,
    122: `Search / Filter Present: ${search !== '' || kinds.length > 0 ? 'Yes' : 'No'}`,
    136: kinds.length > 0 || none === undefined ? kinds : none,
    159: kinds.length,
    168: viewOf(view),
    180: pageSize,
    192: pageOf(pages),
  };
}

/** What is said above the schedule. */
export interface Notice {
  status: string;
  content: string;
  secondLineContent?: string;
  linkText?: string;
  user?: TimePerson;
}
const noticeAction = ({ status }: Notice, done: string) => `${upperFirst(status.toLowerCase())} ${done}`;
const aboutNotice = ({ content, secondLineContent = '' }: Notice) => ({
  label: content,
  32: schedules,
  106: `${content} ${secondLineContent}`,
});
const dontShowAgain = "Don't Show Again: N/A";

export const scheduleAnalytics = analytics(
  { category: area, 31: area, 107: 'Schedules' },
  {
    openTab: {
      action: 'Schedules Navigation',
      label: 'Schedules',
      5: tag(617),
      32: schedules,
      92: schedules,
      107: undefined,
    },
    show: ({ view, pageSize, ...pages }: Shown) => ({
      action: 'Display Schedules Calendar',
      category: 'Asset Load',
      label: 'Schedules Calendar',
      5: tag(618),
      32: schedules,
      168: viewOf(view),
      180: pageSize,
      192: pageOf(pages),
    }),
    search: (shown: Shown) => ({
      ...shownDimensions(shown),
      action: 'Search Employee List',
      label: shown.search,
      5: tag(619),
      34: 'Search Box',
    }),
    resize: (shown: Shown) => ({
      ...shownDimensions(shown),
      action: 'Change Pagination Limit',
      label: `Display ${shown.pageSize} Employees Per Page`,
      5: tag(620),
    }),
    /** `shown` has the people of the page that was left, and the number of the new one. */
    turnPage: (action: string, isJump: boolean, shown: Shown) => ({
      ...shownDimensions(shown, 'N/A'),
      action,
      label: pageOf(shown),
      5: tag(isJump ? 622 : 621),
      34: 'Arrow',
    }),
    turnHours: (action: string, shown: Shown) => ({
      ...shownDimensions(shown, 'N/A'),
      action,
      label: '',
      5: tag(623),
      34: 'Arrow',
      93: undefined,
    }),
    openFilters: (shown: Shown) => ({
      ...shownDimensions(shown, 'None'),
      action: 'Invoke Filter Flyout',
      label: 'Invoke Filter Flyout',
      5: tag(625),
      34: 'Link',
      127: 'Filter Details',
      170: 'Filters',
      200: filterFlyout,
    }),
    cancelFilters: (filter: ScheduleFilterRequest) => {
      const kinds = filterKinds(filter);
      return {
        action: 'Cancel Filter Flyout',
        5: tag(626),
        32: schedules,
        34: 'X',
        93: `${kinds.length} Filters`,
        99: '7 Filters',
        127: 'Filter Details',
        136: kinds.length > 0 ? kinds : 'None',
        200: filterFlyout,
      };
    },
    turn: (direction: 'Next' | 'Previous', day: Day, shown: Shown) => ({
      ...shownDimensions(shown, 'None'),
      action: direction,
      label: viewOf(shown.view),
      5: tag(629),
      34: 'Arrow',
      200: day,
    }),
    openDates: (day: Day, shown: Shown) => ({
      ...shownDimensions(shown, 'None'),
      action: 'Date Selector: Initiate',
      label: 'Invoke Date Selector Flyout',
      5: tag(631),
      34: 'Calendar',
      92: dateFlyout,
      200: day,
    }),
    chooseDate: (before: Day, day: Day) => ({
      action: 'Date Selector: Save',
      label: 'Select Day',
      5: tag(632),
      32: dateFlyout,
      34: 'Calendar',
      127: day === before ? 'Current' : day > before ? 'Future' : 'Past',
      200: day,
    }),
    cancelDates: (day: Day) => ({ action: 'Date Selector: Cancel', 5: tag(633), 32: dateFlyout, 92: schedules, 200: day }),
    showNotice: (notice: Notice) => ({ ...aboutNotice(notice), action: noticeAction(notice, 'Displayed'), 5: tag(635) }),
    closeNotice: (notice: Notice) => ({
      ...aboutNotice(notice),
      action: noticeAction(notice, 'Dismissed'),
      5: tag(636),
      34: 'X',
      172: dontShowAgain,
    }),
    followNotice: (notice: Notice) => ({
      action: noticeAction(notice, 'Navigation'),
      label: notice.content,
      5: tag(637),
      32: schedules,
      34: 'Link',
      92: `${notice.user?.LastName}, ${notice.user?.FirstName} ${notice.user?.UserID}`,
      170: notice.linkText,
      172: dontShowAgain,
    }),
    turnNotice: (notice: Notice, arrow: string) => ({
      action: noticeAction(notice, 'Navigation'),
      label: notice.content,
      5: tag(638),
      32: schedules,
      34: 'Arrow',
      170: arrow,
      172: dontShowAgain,
    }),
  },
);
