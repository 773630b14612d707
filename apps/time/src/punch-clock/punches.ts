import { parseServiceTime } from '@vandrel/core/day';
import { type PunchType, punchTypes, type StatusType, statusTypes } from '@vandrel/time/codes';
import type { EmployeeStatus, PunchPrompt, TimePreference } from '@vandrel/time/records';
import type { Key } from './texts/en';

interface PunchKind {
  text: Key;
  autoId: string;
  leadsTo: StatusType;
  /** The company's questions that are asked with it. */
  questions: keyof PunchPrompt;
  /** Whether people say where they work: never, always, or where the company has set this. */
  asksWorkDetails: boolean | keyof TimePreference;
}

const { WORKING, OUT, ABSENT, AT_MEAL, ON_BREAK } = statusTypes;

/** What people do at the clock. */
const kinds = {
  [punchTypes.CLOCK_IN]: {
    text: 'app.time.punch.clockIn',
    autoId: 'punchClock.clockIn',
    leadsTo: WORKING,
    questions: 'PromptOnClockInEnabled',
    asksWorkDetails: 'ClockInLLPromptEnabled',
  },
  [punchTypes.CLOCK_OUT]: {
    text: 'app.time.punch.clockOut',
    autoId: 'punchClock.clockOut',
    leadsTo: OUT,
    questions: 'PromptOnClockOutEnabled',
    asksWorkDetails: false,
  },
  [punchTypes.BEGIN_MEAL]: {
    text: 'app.time.punch.beginMeal',
    autoId: 'punchClock.beginMeal',
    leadsTo: AT_MEAL,
    questions: 'PromptOnBeginMealEnabled',
    asksWorkDetails: 'StartMealLLPromptEnabled',
  },
  [punchTypes.END_MEAL]: {
    text: 'app.time.punch.endMeal',
    autoId: 'punchClock.endMeal',
    leadsTo: WORKING,
    questions: 'PromptOnEndMealEnabled',
    asksWorkDetails: 'EndMealLLPromptEnabled',
  },
  [punchTypes.BEGIN_BREAK]: {
    text: 'app.time.punch.beginBreak',
    autoId: 'punchClock.beginBreak',
    leadsTo: ON_BREAK,
    questions: 'PromptOnBeginBreakEnabled',
    asksWorkDetails: 'StartBreakLLPromptEnabled',
  },
  [punchTypes.END_BREAK]: {
    text: 'app.time.punch.endBreak',
    autoId: 'punchClock.endBreak',
    leadsTo: WORKING,
    questions: 'PromptOnEndBreakEnabled',
    asksWorkDetails: 'EndBreakLLPromptEnabled',
  },
  [punchTypes.TRANSFER]: {
    text: 'app.time.punch.transfer',
    autoId: 'punchClock.transfer',
    leadsTo: WORKING,
    questions: 'PromptOnTransferEnabled',
    asksWorkDetails: true,
  },
  [punchTypes.CALLBACK]: {
    text: 'app.time.punch.callback',
    autoId: 'punchClock.callback',
    leadsTo: WORKING,
    questions: 'PromptOnClockInEnabled',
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

interface Standing {
  text?: Key;
  /** Of the box that shows it. */
  color: string;
  /** Each in its own place, whichever is likely next: a thumb finds it without looking. */
  punches: readonly OwnPunch[];
  /** Seldom needed. */
  more: readonly OwnPunch[];
}

const away = { color: 'whitebox', punches: [punchTypes.CLOCK_IN], more: [punchTypes.CALLBACK] } as const;

/** Where people stand, and what they can do from there. */
const standings: Readonly<Partial<Record<number, Standing>>> = {
  [ABSENT]: { ...away, text: 'app.time.punch.status.absent' },
  [OUT]: { ...away, text: 'app.time.punch.status.out' },
  [WORKING]: {
    text: 'app.time.punch.status.working',
    color: 'bluebox',
    punches: [punchTypes.BEGIN_MEAL, punchTypes.CLOCK_OUT],
    more: [punchTypes.BEGIN_BREAK],
  },
  [AT_MEAL]: { text: 'app.time.punch.status.atMeal', color: 'lunchcolorbox', punches: [punchTypes.END_MEAL], more: [] },
  [ON_BREAK]: { text: 'app.time.punch.status.onBreak', color: 'breakcolorbox', punches: [punchTypes.END_BREAK], more: [] },
};

/** Whoever knows no more can still begin and end their work. */
const unknown: Standing = {
  color: 'whitebox',
  punches: [punchTypes.CLOCK_IN, punchTypes.CLOCK_OUT],
  more: [punchTypes.BEGIN_MEAL, punchTypes.END_MEAL, punchTypes.BEGIN_BREAK, punchTypes.END_BREAK],
};
export const standingOf = (status?: StatusType): Standing => (status !== undefined && standings[status]) || unknown;
export const isOfferedAt = (status: StatusType | undefined, type: OwnPunch): boolean => {
  const { punches, more } = standingOf(status);
  return [...punches, ...more].includes(type);
};

/** A service may need a moment until it tells the latest punch everywhere: what was `seen` counts until then. */
export function latestOf(seen: EmployeeStatus, now = seen): EmployeeStatus {
  const [before, last] = [seen, now].map(({ TransactionUTCDateTime: at }) => parseServiceTime(at ?? ''));
  return last! < before! ? seen : now;
}
