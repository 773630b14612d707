import { type DayRange, today } from '@vandrel/core/day';
import { isMissing, isRefusal } from '@vandrel/framework/errors';
import { Load } from '@vandrel/framework/load';
import { groupBy } from 'es-toolkit';
import { observable } from 'mobx';
import { type TimeAccount, undefinedIfMissing } from '../account/account';
import { localMidnightInUtc, startOf } from '../clock/clock';
import type { ApprovalAnswer, ApprovalRequest, ApprovalRole, ApprovalStatus } from '../operations/operations';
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
  readonly role: Load<ApprovalRole>;
  /** Until the company's service turns out to know nothing of approvals. */
  private readonly isOffered = observable.box(true);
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
    this.role = new Load(() =>
      account.call('ADMIN.TIMETRACK.USERINFO.GET_MANAGER_APPROVAL_ROLE', {}).catch(async (failure) => {
        // Not every service knows that one, and some know neither: then nobody approves here.
        const day = startOf(today());
        const asked = { FromDate: day, ToDate: day };
        const insights = await account.call('ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_INSIGHTS_DATA', asked).catch(undefinedIfMissing);
        if (!insights && !isMissing(failure)) throw failure;
        return { ManagerApprovalRole: insights?.ManagerApprovalRole ?? -1, GeneralConfigTimeCardMgrApprovalLevelTypeAdjusted: 0 };
      }),
    );
  }

  connect() {
    return this.role.start();
  }

  /** As whom they approve; -1 for whoever approves nothing. */
  get roleCode(): number {
    return this.role.value?.ManagerApprovalRole ?? -1;
  }
  get canApprove(): boolean {
    return this.isOffered.get() && this.actions.length > 0 && this.roleCode >= 0;
  }
  /** Their hours, not only what is paid beside them. */
  get canApproveTime(): boolean {
    return this.canApprove && this.actions.includes('APPROVE_TIMECARD');
  }
  /** Known for certain, not just because nobody has answered yet. */
  get canOnlyView(): boolean {
    return this.role.state === 'loaded' && !this.canApprove;
  }

  /**
   * All that they have on these days, or what `only` names of it. Answers what has become of each, and rejects when that is not known.
   */
  async approve<Card extends ReadCard>(
    cards: readonly Card[],
    { from, to }: DayRange,
    only?: Pick<ApprovalRequest, 'approveActions' | 'timeSlicePostsToProcess'>,
  ): Promise<Partial<Record<ApprovalStatus, Card[]>>> {
    const sending = this.send({
      managerApprovalRole: this.roleCode,
      approveActions: this.actions,
      ...only,
      empIdAndHashDict: Object.fromEntries(cards.map(({ UserID, HashCode }) => [UserID, HashCode])),
      fromDateNoTZ: localMidnightInUtc(from),
      toDateNoTZ: localMidnightInUtc(to),
    });
    const answer = await sending.catch((error) => {
      // They may have another role by now, chosen in another window: the next try goes by that one.
      if (isMissing(error)) this.isOffered.set(false);
      else if (isRefusal(error)) void this.role.replace();
      throw error;
    });
    return groupBy(cards, ({ UserID }) => statusIn(answer, UserID));
  }
}

const known: readonly ApprovalStatus[] = ['COMPLETE', 'MISSINGPUNCHES', 'FAILED_HASH_CHECK'];

/**
 * Where the service says nothing about somebody, or only a number that could mean anything, what it says about all counts.
 * Whatever else it says is no approval.
 */
function statusIn({ Success, UserStatuses }: ApprovalAnswer, id: UserId): ApprovalStatus {
  if (Success === false) return 'FAILED';
  const status = UserStatuses?.[id];
  if (typeof status !== 'string') return Success ? 'COMPLETE' : 'FAILED';
  return known.includes(status) ? status : 'FAILED';
}
