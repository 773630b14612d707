import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { M3Service } from '@vandrel/framework/server-messages';
import type { BankChange, InsightWorker } from '@vandrel/payroll/records';
import { makeObservable, observableRef, runInAction } from 'mobx';
import { appIds } from '../../shared/app-ids';
import type { HealthFlow } from '../flow';
import { HealthService } from '../health-service';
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
  /** The decision that is on its way. */
  deciding: { id: string; action: DirectDepositChangeAction } | undefined = undefined;
  private company: ClientSelectionItem | undefined;

  constructor(
    private readonly flow: HealthFlow,
    private readonly service = inject(HealthService),
  ) {
    makeObservable(this, { deciding: observableRef });
  }

  connect({ company }: Place) {
    this.company = company;
    if (company) void this.changes.run(company.caid);
    return [this.changes.end, () => (this.company = undefined)];
  }

  /** One at a time, however often it is pressed. */
  async decide({ id, change, worker }: BankChangeItem, action: DirectDepositChangeAction): Promise<void> {
    const { company } = this;
    const settling = this.changes.value;
    if (this.deciding || !company || !settling) return;
    runInAction(() => {
      this.deciding = { id, action };
    });
    inject(M3Service).getRegisteredClearMessagesHandler(messagesOf(id))?.();
    try {
      await this.service.decide(company, change, action);
      settling.settle(id, action);
    } catch (error) {
      if (isRefusedFor(error, 'BANK112')) settling.settle(id, 'conflict');
      else inject(M3Service).tellFailure(messagesOf(id), error, nameOf(worker));
    } finally {
      runInAction(() => {
        this.deciding = undefined;
      });
    }
  }

  private async read(caid: string): Promise<Settling<BankChangeItem, BankChangeStatus>> {
    const found = await this.service.bankChanges(caid);
    const items = found.map(({ change, worker }) => ({ id: change.changeRequestId, worker, change }));
    return new Settling(items, (done, total) => void this.tell(caid, done, total));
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
