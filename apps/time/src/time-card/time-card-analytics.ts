import { type Day, daysBetween, today } from '@vandrel/core/day';
import { analytics, outcome } from '@vandrel/framework/analytics';
import { ValidationError } from '@vandrel/framework/errors';
import { type DateNavigation, dateNavigation, type PunchType, punchTypes } from '@vandrel/time/codes';
import { type DayState, missesPunch, type TimeCardShift, type TimeRange } from '@vandrel/time/time-cards';

/** What was in sight when something happened. */
export interface Sight {
  range: TimeRange;
  view: 'week' | 'period';
}

export const areas = {
  overview: 'Time & Attendance: Overview',
  card: 'Time & Attendance: Overview: Time Card',
  day: 'Time & Attendance: Overview: Time Card: Time Card Details',
  mend: 'Time & Attendance: Overview: Time Card: Edit Time Card Details',
};

/** What somebody is asked who leaves unsaved work. */
export const prompt = "Are you sure you want to navigate away from here? If you do, you'll lose your unsaved changes.";

export const periodOf = ({ view = 'week' }: Partial<Pick<Sight, 'view'>>): string => (view === 'week' ? 'Week' : 'Pay Period');
export function offsetOf({ range: { start, end } }: { range: Pick<TimeRange, 'start' | 'end'> }): string {
  const day = today();
  if (end < day) return 'Previous';
  return start > day ? 'Next' : 'Current';
}
/** Days from today; before it they are below 0. */
const distanceOf = (day: Day): number => daysBetween(today(), day);

/** Nothing is in sight where a range could not be read. */
function counts({ range, view }: Partial<Sight>) {
  const days = range?.days ?? [];
  const count = (state: DayState) => days.filter((day) => day.state === state).length;
  const entries = days.filter(({ shifts }) => shifts.length > 0).length;
  return {
    93: `${entries} Dates with Entries`,
    99: `${range ? daysBetween(range.start, range.end) + 1 : 0} Dates Available`,
    154: `${entries} Dates with Entries, ${count('approved')} Dates Approved, ${count('unapproved')} Dates Unapproved, ${count('error')} Dates with Errors`,
    168: `${periodOf({ view })} View`,
  };
}
const results = ['Fail', 'Success', 'Success with Errors'] as const;

/** Of the button that approves a day. */
export interface DayButton {
  isApproved: boolean;
  disabled: boolean;
  isAllowed: boolean;
}
function stateOf(shifts: readonly TimeCardShift[], isApproved: boolean): readonly [label: string, word: string] {
  if (shifts.some(missesPunch)) return ['Time Card with Errors', 'Error'];
  return shifts.length > 0 && isApproved ? ['Approved Time Card', 'Approved'] : ['Unapproved Time Card', 'Unapproved'];
}
function looksOf({ isAllowed, disabled }: DayButton, word: string) {
  const isVisible = isAllowed && word !== 'Error';
  return {
    147: `Approve Day Button: ${isVisible ? 'Visible' : 'Hidden'}`,
    172: `Approve Day Button: ${isVisible && !disabled ? 'Actionable' : 'Not Actionable'}`,
  };
}
const exits: Partial<Record<string, string>> = {
  approved: 'Approved Time Card',
  unapproved: 'Unapproved Time Card',
  error: 'Time Card with Errors',
};

const punches: Partial<Record<PunchType, readonly [name: string, direction: string, category: string]>> = {
  [punchTypes.CLOCK_IN]: ['Clock In', 'Punch In', 'Work'],
  [punchTypes.CLOCK_OUT]: ['Clock Out', 'Punch Out', 'Work'],
  [punchTypes.BEGIN_MEAL]: ['Begin Meal', 'Punch Out', 'Meal'],
  [punchTypes.END_MEAL]: ['End Meal', 'Punch In', 'Meal'],
  [punchTypes.BEGIN_BREAK]: ['Begin Break', 'Punch Out', 'Break'],
  [punchTypes.END_BREAK]: ['End Break', 'Punch In', 'Break'],
  [punchTypes.TRANSFER]: ['Transfer', 'Unknown', 'Transfer'],
  [punchTypes.CALLBACK]: ['Callback', 'Unknown', 'Callback'],
};
/** Throws for what is no punch of a person: then nothing is reported. */
function punchOf(type: PunchType) {
  const found = punches[type];
  if (!found) throw new ValidationError(`Invalid transaction type passed to TimeCardTracker.getPunchTypeCategory: ${type}.`);
  return found;
}

export const timeCardAnalytics = analytics(
  { category: 'Time & Attendance', 31: 'Time Card' },
  {
    show: (result: 'Success' | 'Fail', sight: Partial<Sight> & { approval?: unknown }) => ({
      action: 'Asset Displayed',
      label: 'Time Card',
      32: areas.overview,
      33: result,
      147: sight.approval ? 'Visible' : 'Hidden',
      ...counts(sight),
    }),
    turn: (direction: DateNavigation, sight: Sight) => {
      const way = direction === dateNavigation.PREVIOUS ? 'Previous' : 'Next';
      const label = `${sight.range.start} - ${sight.range.end}`;
      return { action: `${way} ${periodOf(sight)}`, label, 32: areas.overview, 34: `${way} Arrow`, ...counts(sight) };
    },
    changeView: (sight: Sight) => ({
      action: 'Change Time Card View',
      label: `Display ${periodOf(sight)}`,
      32: areas.overview,
      34: 'Toggle',
      ...counts(sight),
    }),
    turnToToday: (sight: Sight) => ({
      action: 'Navigate to Current Date',
      label: `From ${offsetOf(sight)} ${periodOf(sight)}`,
      32: areas.overview,
      34: 'Toggle',
      170: 'Current',
      ...counts(sight),
    }),
    approveAll: (sight: Sight, result: 0 | 1 | 2) => ({
      action: 'Approve Time Card Details',
      label: 'Approve All',
      32: areas.card,
      33: results[result],
      34: 'Button',
      170: 'Approve All',
      ...counts(sight),
    }),
    openDay: (shifts: readonly TimeCardShift[], button: DayButton) => {
      const [label, word] = stateOf(shifts, button.isApproved);
      return {
        action: 'View Time Card Details',
        label,
        32: areas.card,
        34: 'Launch Card',
        92: areas.day,
        93: `${shifts.length} Shifts Displayed`,
        127: word,
        ...looksOf(button, word),
      };
    },
    showNotice: (
      shifts: readonly TimeCardShift[],
      [kind, detail, more]: readonly [kind: 'Error' | 'Warning', detail: string, more: string],
      button: DayButton,
    ) => {
      const [, word] = stateOf(shifts, button.isApproved);
      return {
        action: 'View Time Card Details: Error Displayed',
        label: kind,
        32: areas.day,
        70: `${kind} ${detail}`,
        78: more,
        93: shifts.length,
        127: word,
        ...looksOf(button, word),
      };
    },
    savePunch: (shifts: readonly TimeCardShift[], type: PunchType, day: Day) => {
      const [name, direction, category] = punchOf(type);
      return {
        action: 'Add Missing Time Card Punch: Save',
        label: category,
        32: areas.mend,
        34: 'Button',
        36: name,
        68: distanceOf(day),
        75: direction,
        93: shifts.length,
        170: 'Save',
      };
    },
    cancelPunch: (shifts: readonly TimeCardShift[], type: PunchType) => {
      const [name, direction, category] = punchOf(type);
      return {
        action: 'Add Missing Time Card Punch: Cancel',
        label: category,
        32: areas.mend,
        34: 'Button',
        36: name,
        75: direction,
        93: shifts.length,
        170: 'Cancel',
      };
    },
    approveDay: (shifts: readonly TimeCardShift[], isApproval: boolean, isDone: boolean, day: Day) => ({
      action: isApproval ? 'Approve Time Card Details' : 'Unapprove Time Card Details',
      label: isApproval ? 'Approve Day' : 'Unapprove Day',
      32: areas.day,
      33: outcome(isDone),
      68: distanceOf(day),
      93: shifts.length,
      127: isApproval ? 'Unapproved Time Card' : 'Approved Time Card',
      147: 'Approve Day Button Visible',
      170: isApproval ? 'Approve Day' : 'Approved',
      172: 'Approve Day Button Actionable',
    }),
    leaveDay: (shifts: readonly TimeCardShift[], state: string | undefined) => ({
      action: 'Sub-Navigation',
      label: 'Exit',
      32: state === 'error' ? areas.mend : areas.day,
      92: areas.overview,
      93: shifts.length,
      127: exits[state ?? ''] ?? '',
    }),
  },
);
