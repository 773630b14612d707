import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import type { InsightWorker } from '@vandrel/payroll/records';
import type { HealthFlow } from './flow';
import { type Settled, tellSettled } from './settled-dialog';
import { Settling } from './settling';

interface IssueOptions<I> {
  /** All are done only with those who aren't shown: `total` counts them, too. */
  read(caid: string): Promise<{ items: readonly I[]; total: number }>;
  told: Omit<Settled, 'done' | 'total' | 'caid' | 'isWanted'>;
}

/** What keeps people from being paid rightly: who they are, and what is told once each of them is seen to. */
export class Issue<I extends { readonly id: string; readonly worker: InsightWorker }, S extends string> {
  readonly people = new Load((caid: string) => this.read(caid));
  company: ClientSelectionItem | undefined;

  constructor(
    private readonly flow: HealthFlow,
    private readonly options: IssueOptions<I>,
  ) {}

  connect({ company }: Place) {
    this.company = company;
    return [company && this.people.start(company.caid), () => (this.company = undefined)];
  }

  get caid(): string {
    return this.company?.caid ?? '';
  }

  private async read(caid: string): Promise<Settling<I, S>> {
    const { read, told } = this.options;
    const { items, total } = await read(caid);
    const isWanted = () => this.caid === caid;
    return new Settling<I, S>(items, (done) => void tellSettled(this.flow, { ...told, done, total, caid, isWanted }));
  }
}
