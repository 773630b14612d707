import { type Day, daysBetween, today } from '@vandrel/core/day';
import { analytics, outcome } from '@vandrel/framework/analytics';
import { ValidationError } from '@vandrel/framework/errors';
import {
  type DateNavigation,
  dateNavigation,
  type PunchType,
  punchTypes,
} from '@vandrel/time/codes';
import {
  type DayState,
  hasMissingPunch,
  type TimeCardRange,
  type TimeCardShift,
} from '@vandrel/time/time-cards';

export interface ShownRange {
  range: TimeCardRange;
  view: 'week' | 'period';
}

export const analyticsAreas = {
  overview: 'Time & Attendance: Overview',
  card: 'Time & Attendance: Overview: Time Card',
  day: 'Time & Attendance: Overview: Time Card: Time Card Details',
  mend: 'Time & Attendance: Overview: Time Card: Edit Time Card Details',
};

/** The question about unsaved changes, as analytics gets it. */
export const leavePromptText =
  "Are you sure you want to navigate away from here? If you do, you'll lose your unsaved changes.";

export const periodNameOf = ({ view = 'week' }: Partial<Pick<ShownRange, 'view'>>): string =>
  view === 'week' ? 'Week' : 'Pay Period';
export function relativeRangeName({
  range: { start, end },
}: {
  range: Pick<TimeCardRange, 'start' | 'end'>;
}): string {
  const day = today();
  if (end < day) return 'Previous';
  return start > day ? 'Next' : 'Current';
}
/** Returns the number of days from today. It is negative for past days. */
const distanceOf = (day: Day): number => daysBetween(today(), day);

/** Returns zeros if the range couldn't be loaded. */
function counts({ range, view }: Partial<ShownRange>) {
  const days = range?.days ?? [];
  const count = (state: DayState) => days.filter((day) => day.state === state).length;
  const entries = days.filter(({ shifts }) => shifts.length > 0).length;
  return {
    shown: `${entries} Dates with Entries`,
    total: `${range ? daysBetween(range.start, range.end) + 1 : 0} Dates Available`,
    summary: `${entries} Dates with Entries, ${count('approved')} Dates Approved, ${count('unapproved')} Dates Unapproved, ${count('error')} Dates with Errors`,
    view: `${periodNameOf({ view })} View`,
  };
}
const results = ['Fail', 'Success', 'Success with Errors'] as const;

export interface ApprovalButtonFacts {
  isApproved: boolean;
  disabled: boolean;
  isAllowed: boolean;
}
function stateOf(
  shifts: readonly TimeCardShift[],
  isApproved: boolean,
): readonly [label: string, word: string] {
  if (shifts.some(hasMissingPunch)) return ['Time Card with Errors', 'Error'];
  return shifts.length > 0 && isApproved
    ? ['Approved Time Card', 'Approved']
    : ['Unapproved Time Card', 'Unapproved'];
}
function looksOf({ isAllowed, disabled }: ApprovalButtonFacts, word: string) {
  const isVisible = isAllowed && word !== 'Error';
  return {
    status: `Approve Day Button: ${isVisible ? 'Visible' : 'Hidden'}`,
    option: `Approve Day Button: ${isVisible && !disabled ? 'Actionable' : 'Not Actionable'}`,
  };
}
const exits: Partial<Record<string, string>> = {
  approved: 'Approved Time Card',
  unapproved: 'Unapproved Time Card',
  error: 'Time Card with Errors',
};

const punches: Partial<
  Record<PunchType, readonly [name: string, direction: string, category: string]>
> = {
  [punchTypes.CLOCK_IN]: ['Clock In', 'Punch In', 'Work'],
  [punchTypes.CLOCK_OUT]: ['Clock Out', 'Punch Out', 'Work'],
  [punchTypes.BEGIN_MEAL]: ['Begin Meal', 'Punch Out', 'Meal'],
  [punchTypes.END_MEAL]: ['End Meal', 'Punch In', 'Meal'],
  [punchTypes.BEGIN_BREAK]: ['Begin Break', 'Punch Out', 'Break'],
  [punchTypes.END_BREAK]: ['End Break', 'Punch In', 'Break'],
  [punchTypes.TRANSFER]: ['Transfer', 'Unknown', 'Transfer'],
  [punchTypes.CALLBACK]: ['Callback', 'Unknown', 'Callback'],
};
/** Throws for types that employees can't punch. Then no event is sent. */
function punchOf(type: PunchType) {
  const found = punches[type];
  if (!found)
    throw new ValidationError(
      `Invalid transaction type passed to TimeCardTracker.getPunchTypeCategory: ${type}.`,
    );
  return found;
}

export const timeCardAnalytics = analytics(
  { category: 'Time & Attendance', area: 'Time Card' },
  {
    show: (result: 'Success' | 'Fail', sight: Partial<ShownRange> & { approval?: unknown }) => ({
      action: 'Asset Displayed',
      label: 'Time Card',
      where: analyticsAreas.overview,
      outcome: result,
      status: sight.approval ? 'Visible' : 'Hidden',
      ...counts(sight),
    }),
    turn: (direction: DateNavigation, sight: ShownRange) => {
      const way = direction === dateNavigation.PREVIOUS ? 'Previous' : 'Next';
      const label = `${sight.range.start} - ${sight.range.end}`;
      return {
        action: `${way} ${periodNameOf(sight)}`,
        label,
        where: analyticsAreas.overview,
        control: `${way} Arrow`,
        ...counts(sight),
      };
    },
    changeView: (sight: ShownRange) => ({
      action: 'Change Time Card View',
      label: `Display ${periodNameOf(sight)}`,
      where: analyticsAreas.overview,
      control: 'Toggle',
      ...counts(sight),
    }),
    turnToToday: (sight: ShownRange) => ({
      action: 'Navigate to Current Date',
      label: `From ${relativeRangeName(sight)} ${periodNameOf(sight)}`,
      where: analyticsAreas.overview,
      control: 'Toggle',
      controlText: 'Current',
      ...counts(sight),
    }),
    approveAll: (sight: ShownRange, result: 0 | 1 | 2) => ({
      action: 'Approve Time Card Details',
      label: 'Approve All',
      where: analyticsAreas.card,
      outcome: results[result],
      control: 'Button',
      controlText: 'Approve All',
      ...counts(sight),
    }),
    openDay: (shifts: readonly TimeCardShift[], button: ApprovalButtonFacts) => {
      const [label, word] = stateOf(shifts, button.isApproved);
      return {
        action: 'View Time Card Details',
        label,
        where: analyticsAreas.card,
        control: 'Launch Card',
        leadsTo: analyticsAreas.day,
        shown: `${shifts.length} Shifts Displayed`,
        detail: word,
        ...looksOf(button, word),
      };
    },
    showNotice: (
      shifts: readonly TimeCardShift[],
      [kind, detail, more]: readonly [kind: 'Error' | 'Warning', detail: string, more: string],
      button: ApprovalButtonFacts,
    ) => {
      const [, word] = stateOf(shifts, button.isApproved);
      return {
        action: 'View Time Card Details: Error Displayed',
        label: kind,
        where: analyticsAreas.day,
        message: `${kind} ${detail}`,
        78: more,
        shown: shifts.length,
        detail: word,
        ...looksOf(button, word),
      };
    },
    savePunch: (shifts: readonly TimeCardShift[], type: PunchType, day: Day) => {
      const [name, direction, category] = punchOf(type);
      return {
        action: 'Add Missing Time Card Punch: Save',
        label: category,
        where: analyticsAreas.mend,
        control: 'Button',
        36: name,
        timeSpan: distanceOf(day),
        subject: direction,
        shown: shifts.length,
        controlText: 'Save',
      };
    },
    cancelPunch: (shifts: readonly TimeCardShift[], type: PunchType) => {
      const [name, direction, category] = punchOf(type);
      return {
        action: 'Add Missing Time Card Punch: Cancel',
        label: category,
        where: analyticsAreas.mend,
        control: 'Button',
        36: name,
        subject: direction,
        shown: shifts.length,
        controlText: 'Cancel',
      };
    },
    approveDay: (
      shifts: readonly TimeCardShift[],
      isApproval: boolean,
      isDone: boolean,
      day: Day,
    ) => ({
      action: isApproval ? 'Approve Time Card Details' : 'Unapprove Time Card Details',
      label: isApproval ? 'Approve Day' : 'Unapprove Day',
      where: analyticsAreas.day,
      outcome: outcome(isDone),
      timeSpan: distanceOf(day),
      shown: shifts.length,
      detail: isApproval ? 'Unapproved Time Card' : 'Approved Time Card',
      status: 'Approve Day Button Visible',
      controlText: isApproval ? 'Approve Day' : 'Approved',
      option: 'Approve Day Button Actionable',
    }),
    leaveDay: (shifts: readonly TimeCardShift[], state: string | undefined) => ({
      action: 'Sub-Navigation',
      label: 'Exit',
      where: state === 'error' ? analyticsAreas.mend : analyticsAreas.day,
      leadsTo: analyticsAreas.overview,
      shown: shifts.length,
      detail: exits[state ?? ''] ?? '',
    }),
  },
);
