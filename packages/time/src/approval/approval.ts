import { type DayRange, today } from '@vandrel/core/day';
import { isMissing, isRefusal } from '@vandrel/framework/errors';
import { Load } from '@vandrel/framework/load';
import { groupBy } from 'es-toolkit';
import { observable } from 'mobx';
import { type TimeAccount, undefinedIfMissing } from '../account/account';
import { dayStartWallClock, localMidnightInUtc } from '../clock/clock';
import type {
  ApprovalAnswer,
  ApprovalRequest,
  ApprovalRole,
  ApprovalStatus,
} from '../operations/operations';
import type { AccessTemplate, UserId } from '../records/records';
import { rightsIn } from '../rights/rights';

/** A time card as it was loaded. The service compares the hash to notice later changes. */
interface CardKey {
  UserID: UserId;
  HashCode: string;
}

/** The `ManagerApprovalRole` of users who can't approve anything. */
const noRole = -1;

/**
 * Approves time cards and pay adjustments of employees for a manager. The service knows in which
 * role the manager approves.
 *
 *     const approver = useController(() => new Approver(account, access));
 *     const { COMPLETE = [], FAILED_HASH_CHECK = [] } = await approver.approve(people, week);
 */
export class Approver {
  readonly role: Load<ApprovalRole>;
  /** False once the company's service has turned out to have no approvals. */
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
      account
        .call('ADMIN.TIMETRACK.USERINFO.GET_MANAGER_APPROVAL_ROLE', {})
        .catch((failure) => readRoleFromInsights(account, failure)),
    );
  }

  connect() {
    return this.role.start();
  }

  /** The role in which the user approves, or -1 if they can't approve anything. */
  get roleCode(): number {
    return this.role.value?.ManagerApprovalRole ?? noRole;
  }
  get canApprove(): boolean {
    return this.isOffered.get() && this.actions.length > 0 && this.roleCode >= 0;
  }
  /** True if the user can approve hours, not only pay adjustments. */
  get canApproveTime(): boolean {
    return this.canApprove && this.actions.includes('APPROVE_TIMECARD');
  }
  /** False while the role is still loading. */
  get canOnlyView(): boolean {
    return this.role.state === 'loaded' && !this.canApprove;
  }

  /**
   * Approves everything that these people have on the given days, or only what `only` names.
   * Returns the people by result. Rejects if the result is unknown.
   */
  async approve<Card extends CardKey>(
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
      // The user's role may have been changed in another window. The next try uses the new one.
      if (isMissing(error)) this.isOffered.set(false);
      else if (isRefusal(error)) void this.role.keepAndLoad();
      throw error;
    });
    return groupBy(cards, ({ UserID }) => statusIn(answer, UserID));
  }
}

/**
 * Some services can't return the role. Then it is read from the insights. If these are missing, too,
 * nobody can approve here.
 */
async function readRoleFromInsights(account: TimeAccount, failure: unknown): Promise<ApprovalRole> {
  const day = dayStartWallClock(today());
  const insights = await account
    .call('ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_INSIGHTS_DATA', { FromDate: day, ToDate: day })
    .catch(undefinedIfMissing);
  if (!insights && !isMissing(failure)) throw failure;
  return {
    ManagerApprovalRole: insights?.ManagerApprovalRole ?? noRole,
    GeneralConfigTimeCardMgrApprovalLevelTypeAdjusted: 0,
  };
}

const knownStatuses: readonly ApprovalStatus[] = [
  'COMPLETE',
  'MISSINGPUNCHES',
  'FAILED_HASH_CHECK',
];

/**
 * Returns the result for one person. If the service sends none, or only a number, the result of the
 * whole request counts. An unknown status means that the card was not approved.
 */
function statusIn({ Success, UserStatuses }: ApprovalAnswer, id: UserId): ApprovalStatus {
  if (Success === false) return 'FAILED';
  const status = UserStatuses?.[id];
  if (typeof status !== 'string') return Success ? 'COMPLETE' : 'FAILED';
  return knownStatuses.includes(status) ? status : 'FAILED';
}
