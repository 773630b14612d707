import { type DayRange, today } from '@vandrel/core/day';
import { Load } from '@vandrel/framework/load';
import { groupBy } from 'es-toolkit';
import type { TimeAccount } from '../account/account';
import { dayInUtc, startOf } from '../clock/clock';
import type { ApprovalAnswer, ApprovalRequest, ApprovalStatus } from '../operations/operations';
import type { AccessTemplate, UserId } from '../records/records';
import { rightsIn } from '../rights/rights';

/** Somebody's time card as it was read: by the hash the service notices that it has been changed since. */
interface ReadCard {
  UserID: UserId;
  HashCode: string;
}

/**
 * What a manager approves of others: their time cards and pay adjustments. The service knows each manager by a role.
 *
 *     const approver = useController(() => new Approver(account, access));
 *     const { COMPLETE = [], FAILED_HASH_CHECK = [] } = await approver.approve(people, week);
 */
export class Approver {
  /** None for whoever approves nothing. */
  readonly role: Load<number | undefined>;
  private readonly actions: ApprovalRequest['approveActions'];

  constructor(
    account: TimeAccount,
    access: AccessTemplate,
    private readonly send = (request: ApprovalRequest): Promise<ApprovalAnswer> =>
      account.call('ADMIN.TIMETRACK.TIMECARD.APPROVE', request),
  ) {
    const { section, setting } = rightsIn(access);
    this.actions = [
      ...(setting('TIME_CARD_APPROVALS') ? (['APPROVE_TIMECARD'] as const) : []),
      ...(section('PAY_ADJUSTMENTS').edit ? (['APPROVE_PAY_ADJUSTMENT'] as const) : []),
    ];
    this.role = new Load(async () => {
      const day = startOf(today());
      const { ManagerApprovalRole: role } = await account
        .call('ADMIN.TIMETRACK.USERINFO.GET_MANAGER_APPROVAL_ROLE', {})
        // Not every service knows that one.
        .catch(() => account.call('ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_INSIGHTS_DATA', { FromDate: day, ToDate: day }));
      return role === null || role < 0 ? undefined : role;
    });
  }

  connect() {
    void this.role.run();
    return this.role.end;
  }

  get mayApprove(): boolean {
    return this.actions.length > 0 && this.role.value !== undefined;
  }
  /** Their hours, not only what is paid beside them. */
  get mayApproveTime(): boolean {
    return this.mayApprove && this.actions.includes('APPROVE_TIMECARD');
  }
  /** Known for certain, not just because nobody has answered yet. */
  get mayOnlyLook(): boolean {
    return this.role.state === 'loaded' && !this.mayApprove;
  }

  /**
   * All that they have on these days, or what `only` names of it. Answers what has become of each, and rejects when that is not known.
   */
  async approve<Card extends ReadCard>(
    cards: readonly Card[],
    { from, to }: DayRange,
    only?: Pick<ApprovalRequest, 'approveActions' | 'timeSlicePostsToProcess'>,
  ): Promise<Partial<Record<ApprovalStatus, Card[]>>> {
    const answer = await this.send({
      managerApprovalRole: this.role.value!,
      approveActions: this.actions,
      ...only,
      empIdAndHashDict: Object.fromEntries(cards.map(({ UserID, HashCode }) => [UserID, HashCode])),
      fromDateNoTZ: dayInUtc(from),
      toDateNoTZ: dayInUtc(to),
    });
    return groupBy(cards, ({ UserID }) => statusIn(answer, UserID));
  }
}

const known: readonly ApprovalStatus[] = ['COMPLETE', 'MISSINGPUNCHES', 'FAILED_HASH_CHECK'];

/** Where the service says nothing about somebody, what it says about all counts. Whatever else it says is no approval. */
function statusIn({ Success, UserStatuses }: ApprovalAnswer, id: UserId): ApprovalStatus {
  if (Success === false) return 'FAILED';
  const status = UserStatuses?.[id] ?? (Success ? 'COMPLETE' : 'FAILED');
  return known.includes(status) ? status : 'FAILED';
}
