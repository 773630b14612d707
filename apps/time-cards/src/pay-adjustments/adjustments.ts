import { Action } from '@vandrel/framework/action';
import { objection } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { showMessage } from '@vandrel/framework/notifications';
import { toast } from '@vandrel/framework/toasts';
import { serviceStatusCodes } from '@vandrel/time/codes';
import { HashVarianceAlertPrompt } from '@vandrel/time/messages';
import type { AdjustmentColumn, PersonAdjustment } from '@vandrel/time/person-adjustments';
import type { MeasuredStep } from '@vandrel/time/step';
import { actionBound, computed, makeObservable, observableRef } from 'mobx';
import { type OpenPersonRecords, PersonRecords } from '../person-records/person-records';
import { AdjustmentEditor } from './adjustment-editor';
import {
  type AdjustmentList,
  type AdjustmentRights,
  type AdjustmentsKind,
  adjustmentRights,
  asSeenBy,
  canBeEdited,
  readAdjustments,
  type Sorting,
  usualKind,
} from './adjustment-list';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card.adjustments';

/** The names of the measured steps, with their operations. */
const usualSteps = {
  read: 'ADMIN_PAY_ADJUSTMENTS_GET_PAY_ADJUSTMENTS',
  acknowledge: {
    operation: 'ACKNOWLEDGEPAYADJUSTMENTS',
    transaction: 'ADMIN_PAY_ADJUSTMENTS_ACKNOWLEDGE',
  },
  undo: {
    operation: 'UNDOACKNOWLEDGEPAYADJUSTMENTS',
    transaction: 'ADMIN_PAY_ADJUSTMENTS_UNDO_ACKNOWLEDGE',
  },
} as const;
/** View-only lists use older operations. */
const viewOnlySteps = {
  read: 'ADMIN_TIMECARD_LOAD_PAY_ADJUSTMENTS',
  acknowledge: {
    operation: 'ADMIN.TIMETRACK.PAYADJUSTMENT.ACKNOWLEDGE_PAY_ADJUSTMENTS',
    transaction: 'ADMIN_TIMECARD_PAY_ADJUSTMENTS_ACKNOWLEDGE',
  },
  undo: {
    operation: 'ADMIN.TIMETRACK.PAYADJUSTMENT.UNDO_ACKNOWLEDGE_PAY_ADJUSTMENTS',
    transaction: 'ADMIN_TIMECARD_PAY_ADJUSTMENTS_UNDO_ACKNOWLEDGE',
  },
} as const;

/** Loads and changes the pay adjustments of one employee after another. */
export class Adjustments extends PersonRecords<AdjustmentList, AdjustmentEditor> {
  protected readonly area = 'timeCard.adjustments';
  protected readonly loadingStep: { transaction: string; tags: readonly string[] };
  private readonly steps: typeof usualSteps | typeof viewOnlySteps;
  /**
   * Without a row, acknowledges all open adjustments. The filter for them is then switched off, as
   * it would show nothing.
   */
  readonly acknowledging = new Action<[row?: PersonAdjustment]>(async (row) => {
    const rows = row ? [row] : this.unacknowledgedRows;
    await this.setAcknowledged(rows, { isAcknowledged: true });
    if (!row && this.unacknowledgedRows.length === 0) this.setOnlyUnacknowledged(false);
  }, this.failurePlace);
  readonly undoing = new Action(
    (row: PersonAdjustment) => this.setAcknowledged([row], { isAcknowledged: false }),
    this.failurePlace,
  );
  sorting: Sorting = { column: 'date', isAscending: true };
  onlyUnacknowledged = false;
  private readonly request = new IdempotentRequest();

  constructor(readonly kind: AdjustmentsKind = usualKind) {
    super();
    this.steps = kind.isViewOnly ? viewOnlySteps : usualSteps;
    this.loadingStep = {
      transaction: this.steps.read,
      tags: ['admin', 'load', 'pay adjustment'],
    };
    makeObservable(this, {
      sorting: observableRef,
      onlyUnacknowledged: observableRef,
      rights: computed,
      rows: computed,
      unacknowledgedRows: computed,
      sortBy: actionBound,
      setOnlyUnacknowledged: actionBound,
    });
  }

  protected async read(context: OpenPersonRecords, step: MeasuredStep): Promise<AdjustmentList> {
    const list = await readAdjustments(context, context.period, this.sorting, step);
    return asSeenBy(adjustmentRights(context.access, this.kind), list);
  }

  get rights(): AdjustmentRights {
    return adjustmentRights(this.context!.access, this.kind);
  }
  get rows(): readonly PersonAdjustment[] {
    const { rows = [] } = this.list.value ?? {};
    return this.onlyUnacknowledged ? rows.filter(({ IsAcknowledged }) => !IsAcknowledged) : rows;
  }
  get unacknowledgedRows(): readonly PersonAdjustment[] {
    return this.rows.filter((row) => !row.IsAcknowledged && !this.isReadOnly(row));
  }

  readonly isReadOnly = (row: PersonAdjustment): boolean =>
    Boolean(this.list.value?.isReadOnly || row.IsLockedOrClosed);
  readonly canEdit = (row: PersonAdjustment): boolean =>
    this.rights.edit && !this.isReadOnly(row) && canBeEdited(row, this.kind);
  readonly canDelete = (row: PersonAdjustment): boolean =>
    this.rights.delete && !this.isReadOnly(row) && (this.kind.hasBuyouts || !row.IsBuyout);

  sortBy(column: AdjustmentColumn): void {
    this.sorting = {
      column,
      isAscending: this.sorting.column !== column || !this.sorting.isAscending,
    };
    void this.list.reload();
  }
  setOnlyUnacknowledged(onlyUnacknowledged: boolean): void {
    this.onlyUnacknowledged = onlyUnacknowledged;
  }

  openEditor(row?: PersonAdjustment): Promise<void> {
    return this.edit(() => this.createEditor({ row, onEnd: this.end }));
  }
  /** Without a row, the editor is for a new adjustment. */
  createEditor({ row, onEnd }: { row?: PersonAdjustment; onEnd(): void }): AdjustmentEditor {
    const { context, kind, rights, lockOn } = this;
    const change: typeof this.change = (...args) => this.change(...args);
    return new AdjustmentEditor(
      { context: { ...context!, lockOn }, kind, rights, change, onEnd },
      row,
    );
  }

  /** If the time card doesn't say that a day is closed, the list of adjustments may. */
  private readonly lockOn: OpenPersonRecords['lockOn'] = (day) =>
    this.context?.lockOn(day) ??
    (day <= (this.list.value?.closedThrough ?? '') ? 'closed' : undefined);

  /** Undefined if the adjustment was deleted. */
  private isAcknowledged(id: number): boolean | undefined {
    const row = this.list.value?.rows.find((one) => one.PayAdjustmentDataID === id);
    return row?.IsAcknowledged;
  }

  private async setAcknowledged(
    rows: readonly PersonAdjustment[],
    { isAcknowledged }: { isAcknowledged: boolean },
  ): Promise<void> {
    const { account, person } = this.context!;
    const keys = rows.map(({ PayAdjustmentDataID, HashCode }) => ({
      PayAdjustmentDataID,
      HashCode,
    }));
    const request = { EmployeeID: person.UserID, PayAdjustments: keys };
    const { operation, transaction } = isAcknowledged ? this.steps.acknowledge : this.steps.undo;
    const tags = ['admin', isAcknowledged ? 'acknowledge' : 'undo acknowledge', 'pay adjustment'];
    const send = async (step: MeasuredStep) => {
      const { PayAdjustments: results = [] } = await account.call(operation, request, step);
      const failed = results.filter(({ Success }) => !Success);
      if (failed.some(({ StatusCode }) => StatusCode !== serviceStatusCodes.FAILED_HASH_CHECK))
        throw objection(`${textPrefix}.refused`);
      if (failed.length > 0) await showMessage(new HashVarianceAlertPrompt(), { showClose: false });
      return failed.length === 0;
    };
    // Stays true if an earlier request was saved after all. Nothing is sent then.
    let areAllChanged: boolean | undefined = true;
    await this.request.send(
      async () => {
        areAllChanged = await this.change(transaction, tags, send);
      },
      async () => {
        await this.list.reload();
        if (this.list.state === 'failed') throw this.list.error;
        return keys.every(
          ({ PayAdjustmentDataID: id }) => this.isAcknowledged(id) === isAcknowledged,
        );
      },
    );
    if (!areAllChanged) return;
    const countKey = rows.length === 1 ? 'one' : 'all';
    await toast(`${textPrefix}.acknowledged.${isAcknowledged ? countKey : 'undone'}` satisfies Key);
  }
}
