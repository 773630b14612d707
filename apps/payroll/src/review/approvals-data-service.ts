import { Logger } from '@vandrel/framework/logger';
import { type ApprovalCount, payrollService } from '@vandrel/payroll/service';

const logger = Logger.get('vandrel.app.payroll.tile.services.approvals.ApprovalsDataService');

/** How many changes of bank accounts wait for somebody's approval, by company. What has been answered is kept. */
export class ApprovalsDataService {
  static readonly registeredName = 'ApprovalsDataService';
  private readonly held = new Map<string, ApprovalCount>();

  /** `caids`: a list, or a text with commas. Resolves with an empty list when the service fails. */
  async pendingDirectDepositApprovalsCount(caids: string | readonly string[], clientId?: string): Promise<ApprovalCount[] | undefined> {
    try {
      return await this.findPending(caids, clientId);
    } catch (error) {
      logger.info('Pending direct deposit approvals failed to load due to ', error);
      return [];
    }
  }

  /** The same for those who have to tell a failure from nothing that waits: it rejects. */
  async findPending(caids: string | readonly string[], clientId?: string): Promise<ApprovalCount[] | undefined> {
    const asked = `${caids}`.split(',');
    const held = asked.flatMap((caid) => this.held.get(caid) ?? []);
    const missing = asked.filter((caid) => !this.held.has(caid));
    if (missing.length === 0) return held;
    const body = { caids: missing.join(), changeTypeId: '7', finalApproverId: '4' };
    const { approvalCounts, approvalCountsOfClient } = payrollService;
    const counts = await (clientId ? approvalCountsOfClient({ clientId }, body) : approvalCounts({}, body));
    for (const entry of counts) this.held.set(entry.caid, entry);
    const known = [...held, ...counts];
    return known.length > 0 ? known : undefined;
  }

  /** Forgets the count of one company; all counts, when no company is named or it has none. */
  clearCache(caid?: string): void {
    if (!caid || !this.held.delete(caid)) this.held.clear();
  }
}
