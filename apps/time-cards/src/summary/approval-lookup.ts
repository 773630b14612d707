import { observed } from '@vandrel/framework/observed';
import type { ApprovalLists } from '@vandrel/time/operations';
import type { UserId } from '@vandrel/time/records';
import { intersection, isEqual } from 'es-toolkit';
import { runInAction } from 'mobx';
import type { SummaryQuery } from './summary-query';

export type ApprovalState = 'approved' | 'partly' | 'none';
const listNames = {
  approved: 'ApprovedIds',
  partly: 'PartApprovedIds',
  none: 'NotApprovedIds',
} as const;
export const idsIn = (lists: ApprovalLists | undefined, state: ApprovalState): readonly UserId[] =>
  lists?.[listNames[state]] ?? [];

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
  const [first, ...others] = [
    ...own.map((state) => idsIn(EmployeeApprovals, state)),
    ...manager.map((state) => idsIn(ManagerApprovals, state)),
  ];
  if (!first) return undefined;
  let matching = [...first];
  for (const ids of others) matching = intersection(matching, ids);
  return matching;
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
  private request: { query: SummaryQuery; answer: Promise<UserIdsByApproval> } | undefined =
    undefined;
  private days = '';

  constructor(private readonly load: (query: SummaryQuery) => Promise<UserIdsByApproval>) {
    observed(this);
  }

  /** Requests the approvals once for the same filters, until `forget` is called. */
  read(query: SummaryQuery): Promise<UserIdsByApproval> {
    if (this.request && isEqual(this.request.query, query)) return this.request.answer;
    // Users would take counts of other days for the current ones.
    const days = query.FromDate + query.ToDate;
    if (this.days !== days) this.latest = undefined;
    this.days = days;
    const request = { query, answer: this.load(query) };
    this.request = request;
    const ifStillCurrent = (change: () => void) => {
      if (this.request === request) runInAction(change);
    };
    request.answer.then(
      (answer) =>
        ifStillCurrent(() => {
          this.latest = answer;
          this.isAvailable = true;
        }),
      () =>
        ifStillCurrent(() => {
          this.request = undefined;
          this.latest = undefined;
        }),
    );
    return request.answer;
  }
  /** Call this when approvals may have changed. */
  forget(): void {
    this.request = undefined;
  }

  /** Returns the query with the approval filters. Undefined if no employee matches. */
  async withApprovalFilter(
    query: SummaryQuery,
    sought: ApprovalsSought,
  ): Promise<SummaryQuery | undefined> {
    if (sought.own.length + sought.manager.length === 0) return query;
    const approvals = await this.read(query);
    const ids = userIdsIn(approvals, sought);
    return ids?.length ? { ...query, IncludedEmployeesUserIds: ids } : undefined;
  }

  /**
   * Returns true if the user was looking for open time cards and an approval has left none. The
   * filter is then removed, so that the list isn't empty.
   */
  async hasNobodyLeft(
    query: SummaryQuery,
    { manager: [state] }: ApprovalsSought,
  ): Promise<boolean> {
    if (!state || state === 'approved') return false;
    const { ManagerApprovals } = await this.read(query);
    return idsIn(ManagerApprovals, state).length === 0;
  }
}
