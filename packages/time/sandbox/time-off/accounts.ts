import { addDays, type Day, yearOf } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { sortBy } from 'es-toolkit';
import { payTypes } from '../../src/codes/codes';
import { bakery, userIdOf } from '../schedules/usual';
import { storedPerBook } from '../stored-per-book';
import { type AccrualRules, type LedgerLine, policies, type TimeOffPolicy } from './ledger';

const hour = 3600;
const { VACATION, PERSONAL } = payTypes;

/** An assigned policy. It is valid until the next one takes effect. */
export interface PolicyAssignment {
  policy: TimeOffPolicy;
  from: Day;
}
export interface StoredAdjustment extends LedgerLine {
  id: number;
  type: number;
  note: string;
}
export interface AccrualPause {
  id: number;
  type: number;
  from: Day;
  to: Day;
}

/**
 * What administrators have set for an employee's time off. Balances are calculated from it and from
 * the days taken.
 */
export interface TimeOffAccount {
  assignments: PolicyAssignment[];
  adjustments: StoredAdjustment[];
  pauses: AccrualPause[];
  /** Before this day, nothing is earned. */
  accrualStart?: Day;
  /** Added to the real length of service. */
  extraServiceMonths: number;
}

const always: Day = '2020-01-01';

export const accountOf = storedPerBook((book, weid): TimeOffAccount => {
  const [standard, senior, flexible] = policies as [TimeOffPolicy, TimeOffPolicy, TimeOffPolicy];
  const account: TimeOffAccount = {
    assignments: [{ policy: standard, from: always }],
    adjustments: [],
    pauses: [],
    extraServiceMonths: 0,
  };
  const { today, newId } = book;
  const adjust = (
    type: number,
    { inDays, hours, note }: { inDays: number; hours: number; note: string },
    action: LedgerLine['action'] = 'ADJUSTMENT',
  ) =>
    account.adjustments.push({
      id: newId(),
      type,
      day: addDays(today, inDays),
      seconds: hours * hour,
      note,
      action,
    });
  if (book.company.caid !== bakery) return account;
  const name = book.people.find((one) => one.weid === weid)?.lastName;
  if (name === 'Eriksen') account.assignments = [{ policy: flexible, from: always }];
  if (name === 'Chowdhury')
    account.assignments.push({ policy: senior, from: `${yearOf(today) + 1}-03-01` });
  if (name === 'Whitlock') account.assignments = [];
  if (name === "O'Keeffe") {
    account.assignments.push({ policy: senior, from: addDays(today, -150) });
    account.extraServiceMonths = 24;
    adjust(VACATION, { inDays: -120, hours: 60, note: 'Counted with her.' }, 'ANCHORPOINT');
    adjust(VACATION, { inDays: -120, hours: 2, note: 'For half a holiday she worked.' });
    adjust(
      VACATION,
      { inDays: -70, hours: 4, note: 'Carried over from her previous employer.' },
      'ADDEDACCRUALS',
    );
    adjust(VACATION, { inDays: -40, hours: -1.5, note: 'Left early on Friday.' });
    adjust(VACATION, { inDays: 20, hours: 8, note: 'For the inventory.' });
    adjust(PERSONAL, { inDays: -30, hours: 4, note: 'For helping out on a Sunday.' });
    account.pauses.push({
      id: newId(),
      type: VACATION,
      from: addDays(today, -65),
      to: addDays(today, -52),
    });
  }
  return account;
});

export const assignmentOn = (
  { assignments }: TimeOffAccount,
  day: Day,
): PolicyAssignment | undefined => assignments.findLast(({ from }) => from <= day);

/** Returns the assignments after adding one. Later ones are only kept with `keepsLater`. */
export function withAssignment(
  { assignments }: TimeOffAccount,
  newAssignment: PolicyAssignment,
  { keepsLater }: { keepsLater: boolean },
): PolicyAssignment[] {
  const otherAssignments = assignments.filter(
    ({ from }) => from !== newAssignment.from && (keepsLater || from < newAssignment.from),
  );
  return sortBy([...otherAssignments, newAssignment], ['from']);
}

export function rulesOf(
  account: TimeOffAccount,
  person: Person,
  type: number,
  monthsOfServiceOn: (day: Day) => number,
): AccrualRules {
  const { pauses, accrualStart = '', extraServiceMonths } = account;
  const accrualOn: AccrualRules['accrualOn'] = (day) =>
    assignmentOn(account, day)?.policy.earned[type];
  return {
    // An example balance that differs between employees.
    openingBalance: (24 + ((userIdOf(person) * 16) % 80)) * hour,
    changes: account.assignments.map(({ from }) => from),
    accrualOn,
    earnedOn(day) {
      const accrual = accrualOn(day);
      const isPaused =
        day < accrualStart ||
        pauses.some((pause) => pause.type === type && pause.from <= day && day <= pause.to);
      if (typeof accrual !== 'object' || isPaused) return 0;
      const { later, perDay } = accrual;
      const months = monthsOfServiceOn(day) + extraServiceMonths;
      return later && months >= later.months ? later.perDay : perDay;
    },
  };
}
