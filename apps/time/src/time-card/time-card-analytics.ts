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

export interface ApprovalButtonFacts {
  isApproved: boolean;
  disabled: boolean;
  isAllowed: boolean;
}
function stateOf(shifts: readonly TimeCardShift[], isApproved: boolean) {
  if (shifts.some(hasMissingPunch)) return 'Error';
  return shifts.length > 0 && isApproved ? 'Approved' : 'Unapproved';
}
type State = ReturnType<typeof stateOf>;
const stateLabels: Record<State, string> = {
  Approved: 'Approved Time Card',
  Unapproved: 'Unapproved Time Card',
  Error: 'Time Card with Errors',
};
function approvalButtonDimensions({ isAllowed, disabled }: ApprovalButtonFacts, state: State) {
  const isVisible = isAllowed && state !== 'Error';
  return {
    status: `Approve Day Button: ${isVisible ? 'Visible' : 'Hidden'}`,
    option: `Approve Day Button: ${isVisible && !disabled ? 'Actionable' : 'Not Actionable'}`,
  };
}
const dayStateLabels: Partial<Record<string, string>> = {
  approved: stateLabels.Approved,
  unapproved: stateLabels.Unapproved,
  error: stateLabels.Error,
};

const punches: Partial<Record<PunchType, { name: string; direction: string; category: string }>> = {
  [punchTypes.CLOCK_IN]: { name: 'Clock In', direction: 'Punch In', category: 'Work' },
  [punchTypes.CLOCK_OUT]: { name: 'Clock Out', direction: 'Punch Out', category: 'Work' },
  [punchTypes.BEGIN_MEAL]: { name: 'Begin Meal', direction: 'Punch Out', category: 'Meal' },
  [punchTypes.END_MEAL]: { name: 'End Meal', direction: 'Punch In', category: 'Meal' },
  [punchTypes.BEGIN_BREAK]: { name: 'Begin Break', direction: 'Punch Out', category: 'Break' },
  [punchTypes.END_BREAK]: { name: 'End Break', direction: 'Punch In', category: 'Break' },
  [punchTypes.TRANSFER]: { name: 'Transfer', direction: 'Unknown', category: 'Transfer' },
  [punchTypes.CALLBACK]: { name: 'Callback', direction: 'Unknown', category: 'Callback' },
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
    show: (
      result: 'Success' | 'Fail',
      shownRange: Partial<ShownRange> & { approval?: unknown },
    ) => ({
      action: 'Asset Displayed',
      label: 'Time Card',
      where: analyticsAreas.overview,
      outcome: result,
      status: shownRange.approval ? 'Visible' : 'Hidden',
      ...counts(shownRange),
    }),
    turn: (direction: DateNavigation, shownRange: ShownRange) => {
      const way = direction === dateNavigation.PREVIOUS ? 'Previous' : 'Next';
      const label = `${shownRange.range.start} - ${shownRange.range.end}`;
      return {
        action: `${way} ${periodNameOf(shownRange)}`,
        label,
        where: analyticsAreas.overview,
        control: `${way} Arrow`,
        ...counts(shownRange),
      };
    },
    changeView: (shownRange: ShownRange) => ({
      action: 'Change Time Card View',
      label: `Display ${periodNameOf(shownRange)}`,
      where: analyticsAreas.overview,
      control: 'Toggle',
      ...counts(shownRange),
    }),
    turnToToday: (shownRange: ShownRange) => ({
      action: 'Navigate to Current Date',
      label: `From ${relativeRangeName(shownRange)} ${periodNameOf(shownRange)}`,
      where: analyticsAreas.overview,
      control: 'Toggle',
      controlText: 'Current',
      ...counts(shownRange),
    }),
    approveAll: (shownRange: ShownRange, result: 'Fail' | 'Success' | 'Success with Errors') => ({
      action: 'Approve Time Card Details',
      label: 'Approve All',
      where: analyticsAreas.card,
      outcome: result,
      control: 'Button',
      controlText: 'Approve All',
      ...counts(shownRange),
    }),
    openDay: (shifts: readonly TimeCardShift[], button: ApprovalButtonFacts) => {
      const state = stateOf(shifts, button.isApproved);
      return {
        action: 'View Time Card Details',
        label: stateLabels[state],
        where: analyticsAreas.card,
        control: 'Launch Card',
        leadsTo: analyticsAreas.day,
        shown: `${shifts.length} Shifts Displayed`,
        detail: state,
        ...approvalButtonDimensions(button, state),
      };
    },
    showError: (shifts: readonly TimeCardShift[], error: Error, button: ApprovalButtonFacts) => {
      const state = stateOf(shifts, button.isApproved);
      return {
        action: 'View Time Card Details: Error Displayed',
        label: 'Error',
        where: analyticsAreas.day,
        message: `Error ${error.name}`,
        78: error.message,
        shown: shifts.length,
        detail: state,
        ...approvalButtonDimensions(button, state),
      };
    },
    savePunch: (shifts: readonly TimeCardShift[], type: PunchType, day: Day) => {
      const { name, direction, category } = punchOf(type);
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
      const { name, direction, category } = punchOf(type);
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
      detail: dayStateLabels[state ?? ''] ?? '',
    }),
  },
);
