import { Logger } from '@vandrel/framework/logger';
import { type ApprovalCount, payrollService } from '@vandrel/payroll/service';

const logger = Logger.get('vandrel.app.payroll.tile.services.approvals.ApprovalsDataService');

/**
 * Loads how many changes of bank accounts wait for approval, by company. The results are cached.
 */
export class ApprovalsDataService {
  static readonly registeredName = 'ApprovalsDataService';
  private readonly cachedCounts = new Map<string, ApprovalCount>();

  /** `caids` is a list, or a text with commas. Resolves with an empty list if the service fails. */
  async pendingDirectDepositApprovalsCount(
    caids: string | readonly string[],
    clientId?: string,
  ): Promise<ApprovalCount[] | undefined> {
    try {
      return await this.findPending(caids, clientId);
    } catch (error) {
      logger.info('Pending direct deposit approvals failed to load due to ', error);
      return [];
    }
  }

  /**
   * Like `pendingDirectDepositApprovalsCount`, but rejects if the service fails. For callers who
   * need to distinguish a failure from zero.
   */
  async findPending(
    caids: string | readonly string[],
    clientId?: string,
  ): Promise<ApprovalCount[] | undefined> {
    const requestedCaids = `${caids}`.split(',');
    const cachedCounts = requestedCaids.flatMap((caid) => this.cachedCounts.get(caid) ?? []);
    const missingCaids = requestedCaids.filter((caid) => !this.cachedCounts.has(caid));
    if (missingCaids.length === 0) return cachedCounts;
    const body = { caids: missingCaids.join(), changeTypeId: '7', finalApproverId: '4' };
    const { approvalCounts, approvalCountsOfClient } = payrollService;
    const counts = await (clientId
      ? approvalCountsOfClient({ clientId }, body)
      : approvalCounts({}, body));
    for (const count of counts) this.cachedCounts.set(count.caid, count);
    const allCounts = [...cachedCounts, ...counts];
    return allCounts.length > 0 ? allCounts : undefined;
  }

  /**
   * Clears the cached count of one company. Without a company, or if it has no count, clears all.
   */
  clearCache(caid?: string): void {
    const isCleared = caid !== undefined && this.cachedCounts.delete(caid);
    if (!isCleared) this.cachedCounts.clear();
  }
}
