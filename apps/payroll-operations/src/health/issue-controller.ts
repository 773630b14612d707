import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import type { InsightWorker } from '@vandrel/payroll/records';
import type { HealthFlow } from './flow';
import { IssueQueue } from './issue-queue';
import { type SettledMessage, showSettledMessage } from './settled-message';

interface IssueControllerOptions<I> {
  /**
   * `total` also counts items that can't be shown. The issue is settled only when those are done
   * too.
   */
  read(caid: string): Promise<{ items: readonly I[]; total: number }>;
  settledMessage: Omit<SettledMessage, 'done' | 'total' | 'caid' | 'isStillOpen'>;
}

/**
 * One kind of issue, with the employees who have it. Shows a message each time one of them is done.
 */
export class IssueController<
  I extends { readonly id: string; readonly worker: InsightWorker },
  S extends string,
> {
  readonly queue = new Load((caid: string) => this.read(caid));
  company: ClientSelectionItem | undefined;

  constructor(
    private readonly flow: HealthFlow,
    private readonly options: IssueControllerOptions<I>,
  ) {}

  connect({ company }: Place) {
    this.company = company;
    return [company && this.queue.start(company.caid), () => (this.company = undefined)];
  }

  get caid(): string {
    return this.company?.caid ?? '';
  }

  private async read(caid: string): Promise<IssueQueue<I, S>> {
    const { read, settledMessage } = this.options;
    const { items, total } = await read(caid);
    const isStillOpen = () => this.caid === caid;
    return new IssueQueue<I, S>(items, (done) => {
      void showSettledMessage(this.flow, { ...settledMessage, done, total, caid, isStillOpen });
    });
  }
}
