import { broadcast, onBroadcast } from '@vandrel/framework/eventing';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { SingleEntry } from '@vandrel/framework/sent-once';
import type { BankChange, InsightWorker } from '@vandrel/payroll/records';
import { keyBy } from 'es-toolkit';
import { noAnswer } from '../shared/kvx';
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

  async bankChanges(caid: string): Promise<{ change: BankChange; worker: InsightWorker | undefined }[]> {
    const [changes, workers] = await Promise.all([this.openChanges(caid), this.workers(caid)]);
    return changes.map((change) => ({ change, worker: workers.get(change.weid) }));
  }

  async saveRate(caid: string, weid: string, entry: RateEntry): Promise<void> {
    const isOpen = async () =>
      (await insightService.insights({ caid }))?.insights?.some((one) => one.type === 'MISSING_PAY_RATE' && one.weid === weid);
    await settle(() => payRateService.save({ caid, weid }, entry), isOpen);
  }

  async decide({ caid, displayId }: ClientSelectionItem, { changeRequestId, weid }: BankChange, action: DirectDepositChangeAction) {
    const isOpen = async () => (await this.openChanges(caid)).some((one) => one.changeRequestId === changeRequestId);
    await settle(() => approvalsOf(caid)[action]({}, { cltAcctNbr: displayId, changeRequestId, weid, ssoCaid: caid }), isOpen);
  }

  private async openChanges(caid: string): Promise<readonly BankChange[]> {
    return (await insightService.bankChanges({ caid }))?.changes ?? [];
  }
  private async workers(caid: string): Promise<ReadonlyMap<string, InsightWorker>> {
    const found = await insightService.workers({ caid });
    return new Map(Object.entries(keyBy(found?.workers ?? [], ({ weid }) => weid)));
  }
}

/** Where its answer gets lost, it has arrived if nobody is asked for it any more. */
async function settle(send: () => Promise<unknown>, isOpen: () => Promise<boolean | undefined>): Promise<void> {
  await new SingleEntry().send(send, async () => !(await isOpen()));
  broadcast('PAYROLL_HEALTH_CHANGED');
}

/** Those who can be shown. Where nobody can, although somebody waits, the service has left out who they are. */
export function known<I extends { worker: InsightWorker | undefined }>(waiting: readonly I[]): (I & { worker: InsightWorker })[] {
  const found = waiting.flatMap((one) => (one.worker ? [{ ...one, worker: one.worker }] : []));
  if (found.length === 0 && waiting.length > 0) throw noAnswer();
  return found;
}
