import { RemoteOperationError, ValidationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import type { ServerMessage } from '@vandrel/framework/messages';
import { concerns, withChecks } from '@vandrel/payroll/check-messages';
import { groupBy, partition } from 'es-toolkit';
import { makeObservable, observableRef, runInAction, when } from 'mobx';
import { PayrollDataService } from '../data/payroll-data-service';
import type { PayrollCheck, SentCheck } from '../model/payroll-check';
import { PayrollState } from '../state/payroll-state';
import { PayrollAnalytics } from './payroll-analytics';

export interface SaveOutcome {
  saved: readonly PayrollCheck[];
  /** They keep what was typed, are still unsaved, and say why in their `messages`. */
  refused: readonly PayrollCheck[];
  /** Why none of them was even looked at: the service was not reached, or takes nothing for this payroll. */
  failure?: ValidationError | RemoteOperationError;
}

/**
 * Saves checks, in one request for all that are asked for together, and one request at a time. Whoever asks again while theirs
 * are on the way gets the same outcome; what has been typed since goes with the next request.
 */
export class CheckProcessingQueue {
  static readonly registeredName = 'checkProcessingQueue';
  private running: Promise<SaveOutcome> | undefined = undefined;
  private next: Promise<SaveOutcome> | undefined = undefined;
  private readonly waiting = new Set<PayrollCheck>();
  private sent: ReadonlyMap<PayrollCheck, SentCheck> = new Map();

  constructor(
    private readonly state = inject(PayrollState),
    private readonly data = inject(PayrollDataService),
    private readonly analytics = inject(PayrollAnalytics),
  ) {
    makeObservable<CheckProcessingQueue, 'running' | 'next'>(this, { running: observableRef, next: observableRef });
  }

  get isCheckProcessing(): boolean {
    return this.running !== undefined || this.next !== undefined;
  }
  /** Resolves when nothing is on its way any more. */
  get processingDeferred(): Promise<void> {
    return when(() => !this.isCheckProcessing);
  }

  save(checks: readonly PayrollCheck[]): Promise<SaveOutcome> {
    const others = checks.filter((check) => !this.isOnItsWay(check));
    if (this.running && others.length === 0) return this.running;
    for (const check of others) this.waiting.add(check);
    const next = this.next ?? this.takeTurn();
    runInAction(() => {
      this.next = next;
    });
    return next;
  }

  private isOnItsWay(check: PayrollCheck): boolean {
    const sent = this.sent.get(check);
    return sent !== undefined && check.isAsSent(sent);
  }

  private async takeTurn(): Promise<SaveOutcome> {
    await this.running?.catch(() => undefined);
    const checks = [...this.waiting];
    this.waiting.clear();
    const running = this.send(checks);
    runInAction(() => {
      this.next = undefined;
      this.running = running;
    });
    try {
      return await running;
    } finally {
      runInAction(() => {
        if (this.running === running) this.running = undefined;
      });
    }
  }

  private async send(checks: readonly PayrollCheck[]): Promise<SaveOutcome> {
    const dirty = checks.filter((check) => check.isUIDirty());
    // Those of a payroll that has been left meanwhile were given up with it, and must not reach the one that is open now.
    const [open, left] = partition(dirty, (check) => this.state.unsavedChecks.has(check));
    const [faulty, sound] = partition(open, (check) => check.hasFaultyEntries);
    const unsent = [...faulty, ...left];
    runInAction(() => {
      for (const check of faulty)
        check.messages = [about([check], check.invalidDateError ? 'payroll.check.datesTurned' : 'payroll.message.faultyEntries')];
    });
    if (sound.length === 0) return { saved: [], refused: unsent };

    const sent = new Map(sound.map((check) => [check, check.toSentCheck()]));
    this.sent = sent;
    this.mark(sound, true);
    try {
      const { saved, refused } = await this.exchange(sent);
      return { saved, refused: [...refused, ...unsent] };
    } catch (failure) {
      if (!(failure instanceof ValidationError || failure instanceof RemoteOperationError)) throw failure;
      if (failure.messageGroup) await this.lookAgain();
      return { saved: [], refused: [...sound, ...unsent], failure };
    } finally {
      this.sent = new Map();
      this.mark(sound, false);
    }
  }

  /** Somebody else may have submitted the payroll: then nothing offers to change it any more. */
  private async lookAgain() {
    const { state } = this;
    const payPeriod = await this.data.getPayPeriod(state.key).catch(() => undefined);
    runInAction(() => {
      if (payPeriod?.primaryId.entityKey === state.key.payPeriodId) state.selectedPayPeriod = payPeriod;
    });
  }

  private async exchange(sent: ReadonlyMap<PayrollCheck, SentCheck>): Promise<SaveOutcome> {
    const byPayee = Object.entries(groupBy([...sent.keys()], (check) => check.item.id));
    const payees = byPayee.map(([pk, checks]) => ({ pk, checks: checks.map((check) => sent.get(check)!.body) }));
    const { data, messages: said } = await this.data.saveChecks(this.state.key, { payees });
    const keys = Array.from(sent.keys(), ({ id, item }) => ({ id, pk: item.id }));
    const messages = withChecks(said, data.payEntry407Data?.workerPks, keys);

    return runInAction(() => {
      const kept = new Map(data.payPeriodChecks.map((record) => [record.id.correlationId, record]));
      for (const [check, { screen }] of sent) {
        const record = kept.get(check.id.correlationId);
        if (record) check.receive(record, screen);
        const own = messages.filter((message) => concerns(message, check.id));
        check.messages = record || own.length > 0 ? own : [about([check], 'payroll.message.notSaved')];
      }
      this.state.receiveStanding(data);
      const [saved, refused] = partition([...sent.keys()], (check) => kept.has(check.id.correlationId));
      this.analytics.counts.editedCheckCount += saved.length;
      return { saved, refused };
    });
  }

  private mark(checks: readonly PayrollCheck[], isProcessing: boolean) {
    runInAction(() => {
      for (const check of checks) check._isProcessing = isProcessing;
    });
  }
}

const about = (checks: readonly PayrollCheck[], messageText: string): ServerMessage => ({
  messageId: messageText,
  messageText,
  messageStatus: 'ERROR',
  entityIdList: checks.map((check) => check.id),
});
