import { broadcast, onBroadcast } from '@vandrel/framework/eventing';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import type { BankChange, InsightWorker } from '@vandrel/payroll/records';
import { keyBy } from 'es-toolkit';
import { aggregateInsightsWithWorkers, type InsightGroup } from './insight-groups';
import { approvalsOf, type DirectDepositChangeAction, insightService, payRateService } from './remote';
import type { RateEntry } from './remote-records';

/** What would go wrong with a company's next payroll, and what settles it. */
export class HealthService {
  static readonly registeredName = 'PayrollHealthService';

  /** After something has been settled. */
  readonly onChange = (changed: () => void) => onBroadcast('PAYROLL_HEALTH_CHANGED', changed);

  async groups(caid: string): Promise<InsightGroup[]> {
    const [found, workers] = await Promise.all([insightService.insights({ caid }), this.workers(caid)]);
    return aggregateInsightsWithWorkers(found?.insights ?? [], workers);
  }

  async bankChanges(caid: string): Promise<{ change: BankChange; worker: InsightWorker }[]> {
    const [found, workers] = await Promise.all([insightService.bankChanges({ caid }), this.workers(caid)]);
    return (found?.changes ?? []).flatMap((change) => {
      const worker = workers.get(change.weid);
      return worker ? [{ change, worker }] : [];
    });
  }

  async saveRate(caid: string, weid: string, entry: RateEntry): Promise<void> {
    await payRateService.save({ caid, weid }, entry);
    broadcast('PAYROLL_HEALTH_CHANGED');
  }

  async decide({ caid, displayId }: ClientSelectionItem, { changeRequestId, weid }: BankChange, action: DirectDepositChangeAction) {
    await approvalsOf(caid)[action]({}, { cltAcctNbr: displayId, changeRequestId, weid, ssoCaid: caid });
    broadcast('PAYROLL_HEALTH_CHANGED');
  }

  private async workers(caid: string): Promise<ReadonlyMap<string, InsightWorker>> {
    const found = await insightService.workers({ caid });
    return new Map(Object.entries(keyBy(found?.workers ?? [], ({ weid }) => weid)));
  }
}
