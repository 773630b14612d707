import { broadcast, onBroadcast } from '@vandrel/framework/eventing';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { isRefusal } from '@vandrel/framework/sent-once';
import type { BankChange, InsightWorker } from '@vandrel/payroll/records';
import { noAnswer } from '@vandrel/payroll/service';
import { aggregateInsightsWithWorkers, type InsightGroup } from './insight-groups';
import { approvalsOf, type DirectDepositChangeAction, insightService, payRateService } from './remote';
import type { RateEntry } from './remote-records';

/** What would go wrong with a company's next payroll, and what settles it. */
export class HealthService {
  static readonly registeredName = 'PayrollHealthService';
  /** What was chosen last for each issue, as long as nobody can tell whether it has arrived. */
  private readonly inDoubt = new Map<string, unknown>();

  /** After something has been settled. */
  readonly onChange = (changed: () => void) => onBroadcast('PAYROLL_HEALTH_CHANGED', changed);

  async groups(caid: string): Promise<InsightGroup[]> {
    const [found, workers] = await Promise.all([insightService.insights({ caid }), this.workers(caid)]);
    return aggregateInsightsWithWorkers(found, workers);
  }

  async bankChanges(caid: string): Promise<{ change: BankChange; worker: InsightWorker | undefined }[]> {
    const [changes, workers] = await Promise.all([insightService.bankChanges({ caid }), this.workers(caid)]);
    return changes.map((change) => ({ change, worker: workers.get(change.weid) }));
  }

  /** Answers with the rate that is saved: that may be one from an earlier try, which can’t be replaced here. */
  async saveRate(caid: string, weid: string, entry: RateEntry): Promise<RateEntry> {
    const isOpen = async () =>
      (await insightService.insights({ caid })).some((one) => one.type === 'MISSING_PAY_RATE' && one.weid === weid);
    return this.settle(`${caid} ${weid}`, entry, (rate) => payRateService.save({ caid, weid }, rate), isOpen);
  }

  /** Answers with what is decided, in the same way. */
  async decide(
    { caid, displayId }: ClientSelectionItem,
    { changeRequestId, weid }: BankChange,
    action: DirectDepositChangeAction,
  ): Promise<DirectDepositChangeAction> {
    const isOpen = async () => (await insightService.bankChanges({ caid })).some((one) => one.changeRequestId === changeRequestId);
    const send = (choice: DirectDepositChangeAction) =>
      approvalsOf(caid)[choice]({}, { cltAcctNbr: displayId, changeRequestId, weid, ssoCaid: caid });
    return this.settle(changeRequestId, action, send, isOpen);
  }

  /**
   * Where its answer gets lost and nobody is asked for it any more, it has arrived, or somebody else was first. So it goes once more: the same
   * changes nothing, and after another choice it is refused.
   */
  private async settle<Choice>(
    id: string,
    choice: Choice,
    send: (choice: Choice) => Promise<unknown>,
    isOpen: () => Promise<boolean>,
  ): Promise<Choice> {
    const settled = this.inDoubt.has(id) && !(await isOpen()) ? (this.inDoubt.get(id) as Choice) : choice;
    this.inDoubt.set(id, settled);
    try {
      await send(settled).catch(async (error) => {
        if (isRefusal(error) || (await isOpen().catch(() => true))) throw error;
        await send(settled);
      });
    } catch (error) {
      if (isRefusal(error)) this.inDoubt.delete(id);
      throw error;
    }
    this.inDoubt.delete(id);
    broadcast('PAYROLL_HEALTH_CHANGED');
    return settled;
  }
  private async workers(caid: string): Promise<ReadonlyMap<string, InsightWorker>> {
    const workers = await insightService.workers({ caid });
    return new Map(workers.map((worker) => [worker.weid, worker]));
  }
}

/** Those who can be shown. Where nobody can, although somebody waits, the service has left out who they are. */
export function known<I extends { worker: InsightWorker | undefined }>(waiting: readonly I[]): (I & { worker: InsightWorker })[] {
  const found = waiting.flatMap((one) => (one.worker ? [{ ...one, worker: one.worker }] : []));
  if (found.length === 0 && waiting.length > 0) throw noAnswer();
  return found;
}
