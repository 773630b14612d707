import { addDays, type Day, yearOf } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { sortBy } from 'es-toolkit';
import { payTypes } from '../../src/codes/codes';
import { oncePerBook } from '../once-per-book';
import { bakery, userIdOf } from '../schedules/usual';
import { type AccrualRules, type LedgerLine, policies, type TimeOffPolicy } from './ledger';

const hour = 3600;
const { VACATION, PERSONAL } = payTypes;

/** An assigned policy. It is valid until the next one takes effect. */
export interface PolicyAssignment {
  policy: TimeOffPolicy;
  from: Day;
}
export interface KeptAdjustment extends LedgerLine {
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
  adjustments: KeptAdjustment[];
  pauses: AccrualPause[];
  /** Before this day, nothing is earned. */
  accrualStart?: Day;
  /** Months that are added to the real length of service. */
  moreService: number;
}

const always: Day = '2020-01-01';

export const accountOf = oncePerBook((book, weid): TimeOffAccount => {
  const [standard, senior, flexible] = policies as [TimeOffPolicy, TimeOffPolicy, TimeOffPolicy];
  const account: TimeOffAccount = {
    assignments: [{ policy: standard, from: always }],
    adjustments: [],
    pauses: [],
    moreService: 0,
  };
  const { today, newId } = book;
  const adjust = (
    type: number,
    inDays: number,
    hours: number,
    note: string,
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
  const name =
    book.company.caid === bakery && book.people.find((one) => one.weid === weid)?.lastName;
  if (name === 'Eriksen') account.assignments = [{ policy: flexible, from: always }];
  if (name === 'Chowdhury')
    account.assignments.push({ policy: senior, from: `${yearOf(today) + 1}-03-01` });
  if (name === 'Whitlock') account.assignments = [];
  if (name === "O'Keeffe") {
    account.assignments.push({ policy: senior, from: addDays(today, -150) });
    account.moreService = 24;
    adjust(VACATION, -120, 60, 'Counted with her.', 'ANCHORPOINT');
    adjust(VACATION, -120, 2, 'For half a holiday she worked.');
    adjust(VACATION, -70, 4, 'Carried over from her previous employer.', 'ADDEDACCRUALS');
    adjust(VACATION, -40, -1.5, 'Left early on Friday.');
    adjust(VACATION, 20, 8, 'For the inventory.');
    adjust(PERSONAL, -30, 4, 'For helping out on a Sunday.');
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

/** Returns the assignments after adding one. Later ones are only kept if `keepsLater` is true. */
export function withAssignment(
  { assignments }: TimeOffAccount,
  added: PolicyAssignment,
  keepsLater: boolean,
): PolicyAssignment[] {
  const others = assignments.filter(
    ({ from }) => from !== added.from && (keepsLater || from < added.from),
  );
  return sortBy([...others, added], ['from']);
}

/** `service` returns the length of service in full months. */
export function rulesOf(
  account: TimeOffAccount,
  person: Person,
  type: number,
  service: (day: Day) => number,
): AccrualRules {
  const { pauses, accrualStart = '', moreService } = account;
  const on: AccrualRules['accrualOn'] = (day) => assignmentOn(account, day)?.policy.earned[type];
  return {
    // An example balance that differs between employees.
    openingBalance: (24 + ((userIdOf(person) * 16) % 80)) * hour,
    changes: account.assignments.map(({ from }) => from),
    accrualOn: on,
    earnedOn(day) {
      const earned = on(day);
      const isPaused =
        day < accrualStart ||
        pauses.some((pause) => pause.type === type && pause.from <= day && day <= pause.to);
      if (typeof earned !== 'object' || isPaused) return 0;
      const { later, perDay } = earned;
      return later && service(day) + moreService >= later.months ? later.perDay : perDay;
    },
  };
}
