import { Action } from '@vandrel/framework/action';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import type { BankChange, InsightWorker } from '@vandrel/payroll/records';
import { appIds } from '../../shared/app-ids';
import type { HealthFlow } from '../flow';
import { HealthService, known } from '../health-service';
import { nameOf } from '../insight-groups';
import { type DirectDepositChangeAction, isRefusedFor } from '../remote';
import { tellSettled } from '../settled-dialog';
import { Settling } from '../settling';

export interface BankChangeItem {
  readonly id: string;
  readonly worker: InsightWorker;
  readonly change: BankChange;
}

/** "conflict": somebody else has decided meanwhile. */
export type BankChangeStatus = DirectDepositChangeAction | 'conflict';

export class BankChangesController {
  readonly changes = new Load((caid: string) => this.read(caid));
  readonly deciding = new Action(
    (item: BankChangeItem, action: DirectDepositChangeAction) => this.decide(item, action),
    ({ id, worker }) => ({ id: messagesOf(id), about: nameOf(worker) }),
  );
  private company: ClientSelectionItem | undefined;

  constructor(
    private readonly flow: HealthFlow,
    private readonly service = inject(HealthService),
  ) {}

  connect({ company }: Place) {
    this.company = company;
    if (company) void this.changes.run(company.caid);
    return [this.changes.end, () => (this.company = undefined)];
  }

  private async decide({ id, change }: BankChangeItem, action: DirectDepositChangeAction): Promise<void> {
    const { value: settling } = this.changes;
    const isConflict = (error: unknown) => {
      if (!isRefusedFor(error, 'BANK112')) throw error;
      return 'conflict' as const;
    };
    settling!.settle(id, await this.service.decide(this.company!, change, action).catch(isConflict));
  }

  private async read(caid: string): Promise<Settling<BankChangeItem, BankChangeStatus>> {
    const found = await this.service.bankChanges(caid);
    const items = known(found).map(({ change, worker }) => ({ id: change.changeRequestId, worker, change }));
    return new Settling(items, (done) => void this.tell(caid, done, found.length));
  }

  private tell(caid: string, done: number, total: number) {
    return tellSettled(this.flow, {
      done,
      total,
      toast: 'health.banks.successToast',
      app: appIds.BANK_CHANGES,
      autoId: 'ddChange',
      caid,
      title: 'health.banks.success.title',
      description: 'health.banks.success.text',
      isWanted: () => this.company?.caid === caid,
    });
  }
}

/** The place for what the service has against a decision. */
export const messagesOf = (id: string) => `bank-change-${id}`;
