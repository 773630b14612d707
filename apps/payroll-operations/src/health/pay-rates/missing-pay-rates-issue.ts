import { inject } from '@vandrel/framework/injector';
import type { Figure, InsightWorker } from '@vandrel/payroll/records';
import { appIds } from '../../shared/app-ids';
import type { HealthFlow } from '../flow';
import { HealthService, known } from '../health-service';
import { Issue } from '../issue';

export interface PayRateItem {
  readonly id: string;
  readonly worker: InsightWorker;
  readonly recommendation?: Figure | null;
}
/** "former": an earlier try had arrived, with another rate. "conflict": somebody else has entered one meanwhile. */
export type PayRateStatus = 'saved' | 'former' | 'conflict';

export const missingPayRates = (flow: HealthFlow, service = inject(HealthService)) =>
  new Issue<PayRateItem, PayRateStatus>(flow, {
    async read(caid) {
      const groups = await service.groups(caid);
      const pairs = groups.filter(({ type }) => type === 'MISSING_PAY_RATE').flatMap((group) => group.insightWorkerPairs);
      const items = known(pairs).map(({ insight, worker }) => ({
        id: insight.insightId ?? worker.weid,
        worker,
        recommendation: insight.details?.recommendation,
      }));
      return { items, total: pairs.length };
    },
    told: {
      toast: 'health.rates.successToast',
      app: appIds.MISSING_PAY_RATES,
      autoId: 'payRate',
      title: 'health.rates.success.title',
      description: 'health.rates.success.text',
      endsEmail: true,
    },
  });
