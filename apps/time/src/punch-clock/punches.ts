import { parseServiceTime } from '@vandrel/core/day';
import { type PunchType, punchTypes, type StatusType, statusTypes } from '@vandrel/time/codes';
import type { EmployeeStatus, PunchPrompt, TimePreference } from '@vandrel/time/records';
import type { Key } from './texts/en';

interface PunchKind {
  text: Key;
  autoId: string;
  leadsTo: StatusType;
  /** The field of `PunchPrompt` that says whether a question is asked at this punch. */
  questionField: keyof PunchPrompt;
  /**
   * Whether employees choose their work details: never, always, or depending on a company setting.
   */
  asksWorkDetails: boolean | keyof TimePreference;
}

const { WORKING, OUT, ABSENT, AT_MEAL, ON_BREAK } = statusTypes;

const kinds = {
  [punchTypes.CLOCK_IN]: {
    text: 'app.time.punch.clockIn',
    autoId: 'punchClock.clockIn',
    leadsTo: WORKING,
    questionField: 'PromptOnClockInEnabled',
    asksWorkDetails: 'ClockInLLPromptEnabled',
  },
  [punchTypes.CLOCK_OUT]: {
    text: 'app.time.punch.clockOut',
    autoId: 'punchClock.clockOut',
    leadsTo: OUT,
    questionField: 'PromptOnClockOutEnabled',
    asksWorkDetails: false,
  },
  [punchTypes.BEGIN_MEAL]: {
    text: 'app.time.punch.beginMeal',
    autoId: 'punchClock.beginMeal',
    leadsTo: AT_MEAL,
    questionField: 'PromptOnBeginMealEnabled',
    asksWorkDetails: 'StartMealLLPromptEnabled',
  },
  [punchTypes.END_MEAL]: {
    text: 'app.time.punch.endMeal',
    autoId: 'punchClock.endMeal',
    leadsTo: WORKING,
    questionField: 'PromptOnEndMealEnabled',
    asksWorkDetails: 'EndMealLLPromptEnabled',
  },
  [punchTypes.BEGIN_BREAK]: {
    text: 'app.time.punch.beginBreak',
    autoId: 'punchClock.beginBreak',
    leadsTo: ON_BREAK,
    questionField: 'PromptOnBeginBreakEnabled',
    asksWorkDetails: 'StartBreakLLPromptEnabled',
  },
  [punchTypes.END_BREAK]: {
    text: 'app.time.punch.endBreak',
    autoId: 'punchClock.endBreak',
    leadsTo: WORKING,
    questionField: 'PromptOnEndBreakEnabled',
    asksWorkDetails: 'EndBreakLLPromptEnabled',
  },
  [punchTypes.TRANSFER]: {
    text: 'app.time.punch.transfer',
    autoId: 'punchClock.transfer',
    leadsTo: WORKING,
    questionField: 'PromptOnTransferEnabled',
    asksWorkDetails: true,
  },
  [punchTypes.CALLBACK]: {
    text: 'app.time.punch.callback',
    autoId: 'punchClock.callback',
    leadsTo: WORKING,
    questionField: 'PromptOnClockInEnabled',
    asksWorkDetails: 'ClockInLLPromptEnabled',
  },
} as const satisfies Partial<Record<PunchType, PunchKind>>;

export type OwnPunch = keyof typeof kinds;
export const kindOf = (type: OwnPunch): PunchKind => kinds[type];

export function asksWorkDetails(type: OwnPunch, preference: TimePreference): boolean {
  const { asksWorkDetails: asks } = kindOf(type);
  if (typeof asks === 'boolean') return asks;
  return Boolean(preference.PunchLLPromptEnabled) && preference[asks] === true;
}

interface ClockStatus {
  text?: Key;
  color: string;
  /** Each punch has a fixed position, so that users find it without looking. */
  punches: readonly OwnPunch[];
  /** Punches that are rarely needed. */
  otherPunches: readonly OwnPunch[];
}

const away = {
  color: 'whitebox',
  punches: [punchTypes.CLOCK_IN],
  otherPunches: [punchTypes.CALLBACK],
} as const;

/** The statuses of an employee, with the possible punches. */
const clockStatuses: Readonly<Partial<Record<number, ClockStatus>>> = {
  [ABSENT]: { ...away, text: 'app.time.punch.status.absent' },
  [OUT]: { ...away, text: 'app.time.punch.status.out' },
  [WORKING]: {
    text: 'app.time.punch.status.working',
    color: 'bluebox',
    punches: [punchTypes.BEGIN_MEAL, punchTypes.CLOCK_OUT],
    otherPunches: [punchTypes.BEGIN_BREAK],
  },
  [AT_MEAL]: {
    text: 'app.time.punch.status.atMeal',
    color: 'lunchcolorbox',
    punches: [punchTypes.END_MEAL],
    otherPunches: [],
  },
  [ON_BREAK]: {
    text: 'app.time.punch.status.onBreak',
    color: 'breakcolorbox',
    punches: [punchTypes.END_BREAK],
    otherPunches: [],
  },
};

/** For unknown statuses, employees can still clock in and out. */
const unknown: ClockStatus = {
  color: 'whitebox',
  punches: [punchTypes.CLOCK_IN, punchTypes.CLOCK_OUT],
  otherPunches: [
    punchTypes.BEGIN_MEAL,
    punchTypes.END_MEAL,
    punchTypes.BEGIN_BREAK,
    punchTypes.END_BREAK,
  ],
};
export const clockStatusOf = (status?: StatusType): ClockStatus =>
  (status !== undefined && clockStatuses[status]) || unknown;
export const isOfferedAt = (status: StatusType | undefined, type: OwnPunch): boolean => {
  const { punches, otherPunches } = clockStatusOf(status);
  return [...punches, ...otherPunches].includes(type);
};

/**
 * Returns the later status. The service can take a moment to return the latest punch, so
 * `seenStatus` counts until then.
 */
export function latestOf(seenStatus: EmployeeStatus, currentStatus = seenStatus): EmployeeStatus {
  const punchTimeOf = ({ TransactionUTCDateTime }: EmployeeStatus) =>
    parseServiceTime(TransactionUTCDateTime ?? '');
  return punchTimeOf(currentStatus) < punchTimeOf(seenStatus) ? seenStatus : currentStatus;
}
