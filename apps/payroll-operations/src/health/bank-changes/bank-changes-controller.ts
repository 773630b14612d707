import { Action } from '@vandrel/framework/action';
import { isRefusal, refusalReasonOf } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import type { Place } from '@vandrel/framework/place';
import type { BankChange, InsightWorker } from '@vandrel/payroll/records';
import { sortBy } from 'es-toolkit';
import { appIds } from '../../shared/app-ids';
import type { HealthFlow } from '../flow';
import { HealthService, itemsWithWorker } from '../health-service';
import { nameOf } from '../insight-groups';
import { IssueController } from '../issue-controller';
import type { DirectDepositChangeAction } from '../remote';

export interface BankChangeItem {
  readonly id: string;
  readonly worker: InsightWorker;
  readonly change: BankChange;
}

/** "conflict": another user has already decided on this change. */
export type BankChangeStatus = DirectDepositChangeAction | 'conflict';

export class BankChangesController {
  private readonly service = inject(HealthService);
  readonly issue: IssueController<BankChangeItem, BankChangeStatus>;
  readonly deciding = new Action(
    (item: BankChangeItem, action: DirectDepositChangeAction) => this.decide(item, action),
    ({ id, worker }) => ({ id: bankChangeMessageAreaOf(id), about: nameOf(worker) }),
  );

  constructor(flow: HealthFlow) {
    this.issue = new IssueController(flow, {
      read: async (caid) => {
        const found = await this.service.loadBankChanges(caid);
        const items = itemsWithWorker(found).map(({ change, worker }) => ({
          id: change.changeRequestId,
          worker,
          change,
        }));
        // The oldest request comes first. If an employee has two requests and both are approved,
        // the account that they asked for last remains.
        return {
          items: sortBy(items, [({ change }) => change.requestedAt ?? '']),
          total: found.length,
        };
      },
      settledMessage: {
        toast: 'health.banks.successToast',
        app: appIds.BANK_CHANGES,
        autoId: 'ddChange',
        title: 'health.banks.success.title',
        description: 'health.banks.success.text',
      },
    });
  }

  connect(place: Place) {
    return this.issue.connect(place);
  }

  private async decide(
    { id, change }: BankChangeItem,
    action: DirectDepositChangeAction,
  ): Promise<void> {
    const { queue, company } = this.issue;
    const conflictOrError = async (error: unknown) => {
      if (!isRefusal(error)) throw error;
      const loadPending = this.service.loadPendingBankChange(company!.caid, id).catch((cause) => {
        // If the user has lost the right to see these changes, the list reloads and hides the
        // accounts.
        if (refusalReasonOf(cause) === 'notAllowed') void queue.reload();
        throw error;
      });
      // Services refuse a second decision with different messages. So this checks whether the
      // change is still pending.
      const pendingChange = await loadPending;
      if (!pendingChange) return 'conflict' as const;
      // The employee may have changed the request. The list then shows the new account.
      void queue.reload();
      throw error;
    };
    // The list may reload while the decision is sent.
    const shownQueue = queue.value!;
    const status = await this.service
      .decideBankChange(company!, change, action)
      .catch(conflictOrError);
    shownQueue.settle(id, status);
  }
}

export const bankChangeMessageAreaOf = (id: string) => `bank-change-${id}`;
