import { objection, ValidationError } from '@vandrel/framework/errors';
import { tellChange } from '@vandrel/framework/eventing';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { KnownRecord } from '@vandrel/framework/known-record';
import type { BankChange, InsightWorker } from '@vandrel/payroll/records';
import { noAnswer } from '@vandrel/payroll/service';
import { isEqual, memoize } from 'es-toolkit';
import { aggregateInsightsWithWorkers, type InsightGroup } from './insight-groups';
import {
  bankChangeServiceFor,
  type DirectDepositChangeAction,
  insightService,
  payRateService,
} from './remote';
import type { RateEntry } from './remote-records';
import type { Key } from './texts/en';

/** Loads the issues of a company's next payroll, and settles them. */
export class HealthService {
  static readonly registeredName = 'PayrollHealthService';
  private readonly requestFor = memoize((_issueId: string) => ({
    request: new IdempotentRequest(),
    sentChoice: new KnownRecord<unknown>(undefined),
  }));

  async loadInsightGroups(caid: string): Promise<InsightGroup[]> {
    const [found, loadWorkers] = await Promise.all([
      insightService.insights({ caid }),
      this.workers(caid),
    ]);
    return aggregateInsightsWithWorkers(found, loadWorkers);
  }

  async loadBankChanges(
    caid: string,
  ): Promise<{ change: BankChange; worker: InsightWorker | undefined }[]> {
    const [changes, workers] = await Promise.all([
      insightService.bankChanges({ caid }),
      this.workers(caid),
    ]);
    return changes.map((change) => ({ change, worker: workers.get(change.weid) }));
  }

  async isRateMissing(caid: string, weid: string): Promise<boolean> {
    const insights = await insightService.insights({ caid });
    return insights.some((one) => one.type === 'MISSING_PAY_RATE' && one.weid === weid);
  }

  async loadPendingBankChange(
    caid: string,
    changeRequestId: string,
  ): Promise<BankChange | undefined> {
    const changes = await insightService.bankChanges({ caid });
    return changes.find((one) => one.changeRequestId === changeRequestId);
  }

  /**
   * Resolves with the rate that is saved. This may be the rate of an earlier try, which can't be
   * replaced here.
   */
  async saveRate(caid: string, weid: string, entry: RateEntry): Promise<RateEntry> {
    const send = (rate: RateEntry) => payRateService.save({ caid, weid }, rate);
    return this.settle(`${caid} ${weid}`, entry, send, () => this.isRateMissing(caid, weid));
  }

  /** Resolves with the decision that is saved. This may be the decision of an earlier try. */
  async decideBankChange(
    { caid, displayId }: ClientSelectionItem,
    { changeRequestId, weid, wished }: BankChange,
    action: DirectDepositChangeAction,
  ): Promise<DirectDepositChangeAction> {
    const send = (choice: DirectDepositChangeAction) =>
      bankChangeServiceFor(caid)[choice](
        {},
        { cltAcctNbr: displayId, changeRequestId, weid, ssoCaid: caid },
      );
    const isOpen = async () => {
      const pending = await this.loadPendingBankChange(caid, changeRequestId);
      // Users must see an account before they approve that pay goes there.
      if (pending && !isEqual(pending.wished, wished))
        throw objection('health.banks.changed' satisfies Key);
      return pending !== undefined;
    };
    return this.settle(changeRequestId, action, send, isOpen);
  }

  /**
   * Settles an issue once. The service doesn't say who settled it. If this page has tried before
   * and the issue is gone, that try has probably worked.
   */
  private async settle<Choice>(
    id: string,
    choice: Choice,
    send: (choice: Choice) => Promise<unknown>,
    isOpen: () => Promise<boolean>,
  ): Promise<Choice> {
    const { request, sentChoice } = this.requestFor(id);
    const isSettled = async () => {
      const isStillOpen = await isOpen();
      return !isStillOpen;
    };
    // This checks first, as the service would replace what a colleague has saved.
    const wasSettled = await isSettled();
    if (wasSettled && sentChoice.newest === undefined)
      throw new ValidationError('Somebody else was quicker.', { severity: 'NONE' });
    if (!wasSettled)
      await request.send(() => sentChoice.send(choice, () => send(choice)), isSettled);
    tellChange('PAYROLL_HEALTH_CHANGED');
    return sentChoice.newest as Choice;
  }

  private async workers(caid: string): Promise<ReadonlyMap<string, InsightWorker>> {
    const workers = await insightService.workers({ caid });
    return new Map(workers.map((worker) => [worker.weid, worker]));
  }
}

/**
 * Returns the items whose employee is known. Throws if there are items, but none has an employee:
 * the service's response is then incomplete.
 */
export function itemsWithWorker<I extends { worker: InsightWorker | undefined }>(
  items: readonly I[],
): (I & { worker: InsightWorker })[] {
  const found = items.flatMap((item) => (item.worker ? [{ ...item, worker: item.worker }] : []));
  if (found.length === 0 && items.length > 0) throw noAnswer();
  return found;
}
