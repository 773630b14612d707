import { observed } from '@vandrel/framework/observed';
import type { ApprovalLists } from '@vandrel/time/operations';
import type { UserId } from '@vandrel/time/records';
import { intersection, isEqual } from 'es-toolkit';
import { runInAction } from 'mobx';
import type { SummaryQuery } from './summary-query';

/** How much is approved of what somebody has. */
export type ApprovalState = 'approved' | 'partly' | 'none';
const lists = { approved: 'ApprovedIds', partly: 'PartApprovedIds', none: 'NotApprovedIds' } as const;
export const idsIn = (of: ApprovalLists | undefined, state: ApprovalState): readonly UserId[] => of?.[lists[state]] ?? [];

export interface UserIdsByApproval {
  EmployeeApprovals?: ApprovalLists;
  ManagerApprovals?: ApprovalLists;
}
/** What somebody looks for: nothing of it, or one state. */
export interface ApprovalsSought {
  own: readonly ApprovalState[];
  manager: readonly ApprovalState[];
}

/** Who fits both. None where nobody looks for either: an empty list is nobody. */
export function userIdsIn(
  { EmployeeApprovals, ManagerApprovals }: UserIdsByApproval,
  { own, manager }: ApprovalsSought,
): UserId[] | undefined {
  const found = [...own.map((state) => idsIn(EmployeeApprovals, state)), ...manager.map((state) => idsIn(ManagerApprovals, state))];
  return found.length > 0 ? found.reduce<UserId[]>((some, others) => intersection(some, others), [...found[0]!]) : undefined;
}

/**
 * Who has approved what, of all whom somebody looks for besides. List, totals and "select all" ask it whom they are about, so that they
 * always speak of the same people.
 */
export class ApprovalLookup {
  /** Those that were read last: they stay in sight until the next ones are there. */
  latest: UserIdsByApproval | undefined = undefined;
  /** Not every service tells it. */
  isAvailable = false;
  private known: { people: SummaryQuery; answer: Promise<UserIdsByApproval> } | undefined = undefined;
  private days = '';

  constructor(private readonly ask: (people: SummaryQuery) => Promise<UserIdsByApproval>) {
    observed(this);
  }

  /** Asked once for the same people, until something has changed. */
  read(people: SummaryQuery): Promise<UserIdsByApproval> {
    if (this.known && isEqual(this.known.people, people)) return this.known.answer;
    // Counts of other days would be taken for these.
    if (this.days !== people.FromDate + people.ToDate) this.latest = undefined;
    this.days = people.FromDate + people.ToDate;
    const known = { people, answer: this.ask(people) };
    this.known = known;
    known.answer.then(
      (latest) => runInAction(() => this.known === known && Object.assign(this, { latest, isAvailable: true })),
      () => runInAction(() => this.known === known && Object.assign(this, { known: undefined, latest: undefined })),
    );
    return known.answer;
  }
  /** Somebody may have approved something. */
  forget(): void {
    this.known = undefined;
  }

  /** Whom to ask for; none where that would be nobody. */
  async withApprovalFilter(people: SummaryQuery, sought: ApprovalsSought): Promise<SummaryQuery | undefined> {
    if (sought.own.length + sought.manager.length === 0) return people;
    const ids = userIdsIn(await this.read(people), sought);
    return ids?.length ? { ...people, IncludedEmployeesUserIds: ids } : undefined;
  }

  /** After an approval: who looked for what was still open has nothing left there, and wants to see the others again. */
  async hasNobodyLeft(people: SummaryQuery, { manager: [state] }: ApprovalsSought): Promise<boolean> {
    if (!state || state === 'approved') return false;
    const { ManagerApprovals } = await this.read(people);
    return idsIn(ManagerApprovals, state).length === 0;
  }
}
