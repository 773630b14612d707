import { inject } from '@vandrel/framework/injector';
import type { InsightWorker, NumberOrText } from '@vandrel/payroll/records';
import { appIds } from '../../shared/app-ids';
import type { HealthFlow } from '../flow';
import { HealthService, itemsWithWorker } from '../health-service';
import { IssueController } from '../issue-controller';

export interface PayRateItem {
  readonly id: string;
  readonly worker: InsightWorker;
  readonly recommendation?: NumberOrText | null;
}
/**
 * "former": an earlier try was saved, with another rate. "conflict": another user has entered a
 * rate in the meantime.
 */
export type PayRateStatus = 'saved' | 'former' | 'conflict';

export const missingPayRatesController = (flow: HealthFlow, service = inject(HealthService)) =>
  new IssueController<PayRateItem, PayRateStatus>(flow, {
    async read(caid) {
      const groups = await service.loadInsightGroups(caid);
      const pairs = groups
        .filter(({ type }) => type === 'MISSING_PAY_RATE')
        .flatMap((group) => group.insightWorkerPairs);
      const items = itemsWithWorker(pairs).map(({ insight, worker }) => ({
        id: insight.insightId ?? worker.weid,
        worker,
        recommendation: insight.details?.recommendation,
      }));
      return { items, total: pairs.length };
    },
    settledMessage: {
      toast: 'health.rates.successToast',
      app: appIds.MISSING_PAY_RATES,
      autoId: 'payRate',
      title: 'health.rates.success.title',
      description: 'health.rates.success.text',
      isLastFromEmail: true,
    },
  });
