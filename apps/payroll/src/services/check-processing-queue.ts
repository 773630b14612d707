import { isRefusal, ValidationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { messageStatusOf, type ServerMessage } from '@vandrel/framework/messages';
import { Tracker } from '@vandrel/framework/tracking';
import { concerns, withChecks } from '@vandrel/payroll/check-messages';
import type { CheckRecord, SaveChecksAnswer } from '@vandrel/payroll/records';
import { isSameCheck, type SavedChecks } from '@vandrel/payroll/saving';
import type { PayrollKey } from '@vandrel/payroll/service';
import { groupBy, partition, uniq } from 'es-toolkit';
import { makeObservable, observableRef, runInAction, when } from 'mobx';
import { recordsByLine } from '../model/edit-conflicts';
import type { PayrollCheck, SentCheck } from '../model/payroll-check';
import { PayrollDataService } from '../state/payroll-data-service';
import { PayrollState } from '../state/payroll-state';
import type { Key } from '../texts/en';
import { Distributions } from './distributions';
import { PayrollAnalytics } from './payroll-analytics';

export interface SaveOutcome {
  saved: readonly PayrollCheck[];
  /**
   * The checks that weren't saved. They keep their entries, and have the reason in `messages`,
   * unless they were corrected meanwhile.
   */
  refused: readonly PayrollCheck[];
  /** Messages that don't belong to any of the checks. */
  messages?: readonly ServerMessage[];
  /**
   * The error if no check was processed: the service couldn't be reached, or refuses all changes to
   * this payroll.
   */
  failure?: unknown;
}
type SentChecks = ReadonlyMap<PayrollCheck, SentCheck>;

/**
 * Saves checks, with one request at a time. All checks of one call are in the same request. A
 * second call for a check that is being sent gets the same result. Later changes are sent with the
 * next request.
 */
export class CheckProcessingQueue {
  static readonly registeredName = 'checkProcessingQueue';
  private readonly state = inject(PayrollState);
  private readonly data = inject(PayrollDataService);
  private readonly analytics = inject(PayrollAnalytics);
  private readonly distributions = inject(Distributions);
  private running: Promise<SaveOutcome> | undefined = undefined;
  private next: Promise<SaveOutcome> | undefined = undefined;
  private readonly waiting = new Set<PayrollCheck>();
  private sent: SentChecks = new Map();

  constructor() {
    makeObservable<CheckProcessingQueue, 'running' | 'next'>(this, {
      running: observableRef,
      next: observableRef,
    });
  }

  get isCheckProcessing(): boolean {
    return this.running !== undefined || this.next !== undefined;
  }
  /** Resolves when no request is running. */
  get processingDeferred(): Promise<void> {
    return when(() => !this.isCheckProcessing);
  }

  save(checks: readonly PayrollCheck[]): Promise<SaveOutcome> {
    const others = checks.filter((check) => !this.isOnItsWay(check));
    if (this.running && others.length === 0) return this.running;
    for (const check of others) this.waiting.add(check);
    const next = this.next ?? this.takeTurn();
    this.next = next;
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
      if (this.running === running) this.running = undefined;
    }
  }

  private async send(checks: readonly PayrollCheck[]): Promise<SaveOutcome> {
    const dirty = checks.filter((check) => check.isUIDirty());
    // Checks of a payroll that the user has left were discarded, and must not be sent to the open
    // payroll.
    const [open, left] = partition(dirty, (check) => this.state.unsavedChecks.has(check));
    const [faulty, sound] = partition(open, (check) => check.hasFaultyEntries);
    const unsent = [...faulty, ...left];
    for (const check of faulty) {
      const areDaysTurned = check.invalidDateError && check.unfinishedDays.length === 0;
      check.setError(areDaysTurned ? 'payroll.check.datesTurned' : 'payroll.message.faultyEntries');
    }
    if (sound.length === 0) return { saved: [], refused: unsent };

    const { key } = this.state;
    const sent = new Map(sound.map((check) => [check, check.toSentCheck()]));
    this.sent = sent;
    this.mark(sound, true);
    try {
      const { held, idle } = await this.look(key, sent);
      const outcome = await this.exchange(key, without(sent, [...held, ...idle]));
      return {
        ...outcome,
        saved: [...outcome.saved, ...idle],
        refused: [...outcome.refused, ...held, ...unsent],
      };
    } catch (failure) {
      return { saved: [], refused: [...sound, ...unsent], failure };
    } finally {
      this.sent = new Map();
      this.mark(sound, false);
    }
  }

  /**
   * Loads the saved checks before anything is replaced, because the service accepts every change.
   * After a lost response, or if another user has saved a new check first, only the differences to
   * the saved check are sent. `idle` has new checks that were never saved and have nothing left to
   * save.
   */
  private async look(key: PayrollKey, sent: Map<PayrollCheck, SentCheck>) {
    const checks = [...sent.keys()];
    const [payees] = await Promise.all([
      this.data.getChecks(key, uniq(checks.map(({ payee }) => payee.id))),
      this.state.mustBeOpen(),
    ]);
    const found = new Map(payees.map((payee) => [payee.pk, payee.checks ?? []]));
    const records = new Map(
      await Promise.all(
        checks.map(async (check) => {
          const record = check.payee.recordsOf(found.get(check.payee.id) ?? []).get(check);
          return [
            check,
            record && { ...record, ...(await this.besides(key, check, record)) },
          ] as const;
        }),
      ),
    );
    const held = checks.filter((check) => {
      const record = records.get(check);
      if (!this.state.unsavedChecks.has(check)) return true;
      if (!record?.locallyPrintedIndicator || check.isOnPaper)
        return record !== undefined && check.detectConflictsWith(record);
      check.discardChanges();
      check.receive(record);
      check.setError('payroll.message.printed' satisfies Key);
      return true;
    });
    // True if another user has already saved this check, or an earning on it. Sending it as new
    // would pay it twice.
    const isSavedByOthers = (check: PayrollCheck) => {
      const { id, payComponents = [] } = records.get(check) ?? {};
      const isOther = id?.entityKey !== undefined && !isSameCheck(id, check.id);
      return (
        isOther ||
        [...recordsByLine(check, payComponents)].some(
          ([line, saved]) => line.isNewPayComp() && saved.id !== null,
        )
      );
    };
    const isChanged = (check: PayrollCheck) =>
      check.unansweredSave && !check.isAsSent(check.unansweredSave);
    const changed = checks.filter(
      (check) => !held.includes(check) && (isSavedByOthers(check) || isChanged(check)),
    );
    for (const check of changed) {
      const record = records.get(check);
      if (record) check.receive(record);
      else check.unansweredSave = undefined;
      sent.set(check, check.toSentCheck());
    }
    return { held, idle: changed.filter((check) => check.isNewCheck() && !check.isUIDirty()) };
  }

  /**
   * Loads what a check's record doesn't contain, if the save would replace it: taxes, and the
   * distribution of its pay.
   */
  private async besides(key: PayrollKey, check: PayrollCheck, { id }: CheckRecord) {
    const [checkWithholdings, spread] = await Promise.all([
      check.hasChangedTaxes
        ? this.data.getWithholdings(
            key,
            check.payee.id,
            id.correlationId ?? '',
            check.getIsPrecalc(),
          )
        : undefined,
      check.distribution && this.distributions.read(check),
    ]);
    return { checkWithholdings, distribution: spread?.shares };
  }

  /**
   * Sends the checks. Some services refuse all of them because of one. Then the others are sent
   * again without the ones named in the messages.
   */
  private async exchange(key: PayrollKey, sent: SentChecks): Promise<SaveOutcome> {
    if (sent.size === 0) return { saved: [], refused: [] };
    for (const [check, own] of sent) check.unansweredSave = own;
    const payees = Object.entries(groupBy([...sent.keys()], (check) => check.payee.id));
    const request = {
      payees: payees.map(([pk, checks]) => ({
        pk,
        checks: checks.map((check) => sent.get(check)!.body),
      })),
    };
    try {
      return this.receive(await this.data.saveChecks(key, request), sent);
    } catch (failure) {
      if (isRefusal(failure)) for (const [check, own] of sent) check.unansweredSave = own.earlier;
      if (!(failure instanceof ValidationError)) throw failure;
      const { messages = [] } = failure.messageGroup ?? {};
      const { payEntry407Data } = (failure['result'] ?? {}) as Partial<SaveChecksAnswer>;
      const { ofCheck } = this.sort(messages as ServerMessage[], payEntry407Data, sent);
      const named = [...sent.keys()].filter((check) =>
        ofCheck(check).some((message) => messageStatusOf(message) === 'ERROR'),
      );
      if (named.length === 0) throw failure;
      runInAction(() => {
        for (const check of named)
          check.messages = check.isAsSent(sent.get(check)!) ? ofCheck(check) : [];
      });
      const outcome = await this.exchange(key, without(sent, named));
      return { ...outcome, refused: [...outcome.refused, ...named] };
    }
  }

  private receive(
    { messages, payEntry407Data, payPeriodChecks, ...standing }: SavedChecks,
    sent: SentChecks,
  ): SaveOutcome {
    const { ofCheck, others } = this.sort(messages, payEntry407Data, sent);
    return runInAction(() => {
      const recordOf = ({ id }: PayrollCheck) =>
        payPeriodChecks.find((record) => isSameCheck(record.id, id));
      const kept = new Set<PayrollCheck>();
      for (const [check, own] of sent) {
        const record = recordOf(check);
        const isCorrected = !check.isAsSent(own);
        try {
          if (record) {
            check.receive(record, own.shownValues);
            check.payee.hasOnlyExtraPay = undefined;
            kept.add(check);
          } else check.unansweredSave = own.earlier;
        } catch (error) {
          // One invalid record must not make all other checks count as unsaved.
          Tracker.errors.log(error);
          check.unansweredSave = own;
        }
        // The messages were about the old entries.
        check.messages = isCorrected ? [] : ofCheck(check);
        if (!kept.has(check) && !isCorrected && check.messages.length === 0)
          check.setError('payroll.message.notSaved');
      }
      this.state.receiveStanding(standing);
      const [saved, refused] = partition([...sent.keys()], (check) => kept.has(check));
      this.analytics.counts.editedCheckCount += saved.length;
      return { saved, refused, messages: others };
    });
  }

  /** Assigns each message to the checks that it names, by any of their ids. */
  private sort(
    said: readonly ServerMessage[],
    heldBack: SaveChecksAnswer['payEntry407Data'],
    sent: SentChecks,
  ) {
    const keys = Array.from(sent.keys(), ({ id, payee, payComponents }) => ({
      id,
      pk: payee.id,
      lines: payComponents.map((line) => ({
        entityKey: line.id ?? undefined,
        correlationId: line.correlationId,
      })),
    }));
    const messages = withChecks(
      said,
      [...(heldBack?.workerPks ?? []), ...(heldBack?.vendorIds ?? [])],
      keys,
    );
    return {
      ofCheck: ({ id }: PayrollCheck) => messages.filter((message) => concerns(message, id)),
      others: messages.filter((message) => !concerns(message)),
    };
  }

  private mark(checks: readonly PayrollCheck[], isProcessing: boolean) {
    runInAction(() => {
      for (const check of checks) check._isProcessing = isProcessing;
    });
  }
}

const without = (sent: SentChecks, some: readonly PayrollCheck[]): SentChecks =>
  new Map([...sent].filter(([check]) => !some.includes(check)));
