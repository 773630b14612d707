import { observed } from '@vandrel/framework/observed';
import type { ApprovalLists } from '@vandrel/time/operations';
import type { UserId } from '@vandrel/time/records';
import { intersection, isEqual } from 'es-toolkit';
import { runInAction } from 'mobx';
import type { SummaryQuery } from './summary-query';

export type ApprovalState = 'approved' | 'partly' | 'none';
const lists = {
  approved: 'ApprovedIds',
  partly: 'PartApprovedIds',
  none: 'NotApprovedIds',
} as const;
export const idsIn = (of: ApprovalLists | undefined, state: ApprovalState): readonly UserId[] =>
  of?.[lists[state]] ?? [];

export interface UserIdsByApproval {
  EmployeeApprovals?: ApprovalLists;
  ManagerApprovals?: ApprovalLists;
}
/** The approval filters. An empty list means any state. */
export interface ApprovalsSought {
  own: readonly ApprovalState[];
  manager: readonly ApprovalState[];
}

/**
 * Returns the ids that match both filters. Undefined without filters, because an empty list means
 * that nobody matches.
 */
export function userIdsIn(
  { EmployeeApprovals, ManagerApprovals }: UserIdsByApproval,
  { own, manager }: ApprovalsSought,
): UserId[] | undefined {
  const found = [
    ...own.map((state) => idsIn(EmployeeApprovals, state)),
    ...manager.map((state) => idsIn(ManagerApprovals, state)),
  ];
  return found.length > 0
    ? found.reduce<UserId[]>((some, others) => intersection(some, others), [...found[0]!])
    : undefined;
}

/**
 * Finds out whose time is approved, among the employees that match the other filters. The list, the
 * totals and "select all" use the same result, so that they always agree.
 */
export class ApprovalLookup {
  /** The last response. It stays visible until the next one arrives. */
  latest: UserIdsByApproval | undefined = undefined;
  /** False if the service doesn't send approvals. */
  isAvailable = false;
  private known: { people: SummaryQuery; answer: Promise<UserIdsByApproval> } | undefined =
    undefined;
  private days = '';

  constructor(private readonly ask: (people: SummaryQuery) => Promise<UserIdsByApproval>) {
    observed(this);
  }

  /** Requests the approvals once for the same filters, until `forget` is called. */
  read(people: SummaryQuery): Promise<UserIdsByApproval> {
    if (this.known && isEqual(this.known.people, people)) return this.known.answer;
    // Users would take counts of other days for the current ones.
    if (this.days !== people.FromDate + people.ToDate) this.latest = undefined;
    this.days = people.FromDate + people.ToDate;
    const known = { people, answer: this.ask(people) };
    this.known = known;
    known.answer.then(
      (latest) =>
        runInAction(
          () => this.known === known && Object.assign(this, { latest, isAvailable: true }),
        ),
      () =>
        runInAction(
          () =>
            this.known === known && Object.assign(this, { known: undefined, latest: undefined }),
        ),
    );
    return known.answer;
  }
  /** Call this when approvals may have changed. */
  forget(): void {
    this.known = undefined;
  }

  /** Returns the query with the approval filters. Undefined if no employee matches. */
  async withApprovalFilter(
    people: SummaryQuery,
    sought: ApprovalsSought,
  ): Promise<SummaryQuery | undefined> {
    if (sought.own.length + sought.manager.length === 0) return people;
    const ids = userIdsIn(await this.read(people), sought);
    return ids?.length ? { ...people, IncludedEmployeesUserIds: ids } : undefined;
  }

  /**
   * Returns true if the user was looking for open time cards and an approval has left none. The
   * filter is then removed, so that the list isn't empty.
   */
  async hasNobodyLeft(
    people: SummaryQuery,
    { manager: [state] }: ApprovalsSought,
  ): Promise<boolean> {
    if (!state || state === 'approved') return false;
    const { ManagerApprovals } = await this.read(people);
    return idsIn(ManagerApprovals, state).length === 0;
  }
}
