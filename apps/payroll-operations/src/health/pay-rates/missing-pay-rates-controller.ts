import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import type { Figure, InsightWorker } from '@vandrel/payroll/records';
import { appIds } from '../../shared/app-ids';
import type { HealthFlow } from '../flow';
import { HealthService, known } from '../health-service';
import { tellSettled } from '../settled-dialog';
import { Settling } from '../settling';

export interface PayRateItem {
  readonly id: string;
  readonly worker: InsightWorker;
  readonly recommendation?: Figure;
}
/** "former": an earlier try had arrived, with another rate. "conflict": somebody else has entered one meanwhile. */
export type PayRateStatus = 'saved' | 'former' | 'conflict';

export class MissingPayRatesController {
  readonly rates = new Load((caid: string) => this.read(caid));
  private company: ClientSelectionItem | undefined;

  constructor(
    private readonly flow: HealthFlow,
    private readonly service = inject(HealthService),
  ) {}

  connect({ company }: Place) {
    this.company = company;
    if (company) void this.rates.run(company.caid);
    return [this.rates.end, () => (this.company = undefined)];
  }

  get caid(): string {
    return this.company?.caid ?? '';
  }

  private async read(caid: string): Promise<Settling<PayRateItem, PayRateStatus>> {
    const groups = await this.service.groups(caid);
    const pairs = groups.filter(({ type }) => type === 'MISSING_PAY_RATE').flatMap((group) => group.insightWorkerPairs);
    const items = known(pairs).map(({ insight, worker }) => ({
      id: insight.insightId ?? worker.weid,
      worker,
      recommendation: insight.details?.recommendation,
    }));
    // All are done only with those who aren't shown.
    return new Settling(items, (done) => void this.tell(caid, done, pairs.length));
  }

  private tell(caid: string, done: number, total: number) {
    return tellSettled(this.flow, {
      done,
      total,
      toast: 'health.rates.successToast',
      app: appIds.MISSING_PAY_RATES,
      autoId: 'payRate',
      caid,
      title: 'health.rates.success.title',
      description: 'health.rates.success.text',
      endsEmail: true,
      isWanted: () => this.caid === caid,
    });
  }
}
