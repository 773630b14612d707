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
  savedChecks: readonly PayrollCheck[];
  /**
   * The checks that weren't saved. They keep their entries, and have the reason in `messages`,
   * unless they were corrected meanwhile.
   */
  refusedChecks: readonly PayrollCheck[];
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
  private runningSave: Promise<SaveOutcome> | undefined = undefined;
  private nextSave: Promise<SaveOutcome> | undefined = undefined;
  private readonly waitingChecks = new Set<PayrollCheck>();
  private checksBeingSent: SentChecks = new Map();

  constructor() {
    makeObservable<CheckProcessingQueue, 'runningSave' | 'nextSave'>(this, {
      runningSave: observableRef,
      nextSave: observableRef,
    });
  }

  get isCheckProcessing(): boolean {
    return this.runningSave !== undefined || this.nextSave !== undefined;
  }
  /** Resolves when no request is running. */
  get processingDeferred(): Promise<void> {
    return when(() => !this.isCheckProcessing);
  }

  save(checks: readonly PayrollCheck[]): Promise<SaveOutcome> {
    const checksToSend = checks.filter((check) => !this.isBeingSent(check));
    if (this.runningSave && checksToSend.length === 0) return this.runningSave;
    for (const check of checksToSend) this.waitingChecks.add(check);
    this.nextSave ??= this.sendNext();
    return this.nextSave;
  }

  /** True if the running request contains all current entries of the check. */
  private isBeingSent(check: PayrollCheck): boolean {
    const sent = this.checksBeingSent.get(check);
    return sent !== undefined && check.isAsSent(sent);
  }

  /** Waits for the running request, and then sends all waiting checks. */
  private async sendNext(): Promise<SaveOutcome> {
    await this.runningSave?.catch(() => undefined);
    const checks = [...this.waitingChecks];
    this.waitingChecks.clear();
    const save = this.send(checks);
    runInAction(() => {
      this.nextSave = undefined;
      this.runningSave = save;
    });
    try {
      return await save;
    } finally {
      if (this.runningSave === save) this.runningSave = undefined;
    }
  }

  private async send(checks: readonly PayrollCheck[]): Promise<SaveOutcome> {
    const dirtyChecks = checks.filter((check) => check.isUIDirty());
    // Checks of a payroll that the user has left were discarded, and must not be sent to the open
    // payroll.
    const [openChecks, discardedChecks] = partition(dirtyChecks, (check) =>
      this.state.unsavedChecks.has(check),
    );
    const [invalidChecks, validChecks] = partition(openChecks, (check) => check.hasFaultyEntries);
    const unsentChecks = [...invalidChecks, ...discardedChecks];
    for (const check of invalidChecks) {
      const areDatesInWrongOrder = check.invalidDateError && check.unfinishedDays.length === 0;
      check.setError(
        areDatesInWrongOrder ? 'payroll.check.datesTurned' : 'payroll.message.faultyEntries',
      );
    }
    if (validChecks.length === 0) return { savedChecks: [], refusedChecks: unsentChecks };

    const { key } = this.state;
    const sent = new Map(validChecks.map((check) => [check, check.toSentCheck()]));
    this.checksBeingSent = sent;
    this.setProcessing(validChecks, { isProcessing: true });
    try {
      const { conflicting, unchanged } = await this.compareWithSaved(key, sent);
      const outcome = await this.sendAndReceive(key, without(sent, [...conflicting, ...unchanged]));
      return {
        ...outcome,
        savedChecks: [...outcome.savedChecks, ...unchanged],
        refusedChecks: [...outcome.refusedChecks, ...conflicting, ...unsentChecks],
      };
    } catch (failure) {
      return { savedChecks: [], refusedChecks: [...validChecks, ...unsentChecks], failure };
    } finally {
      this.checksBeingSent = new Map();
      this.setProcessing(validChecks, { isProcessing: false });
    }
  }

  /**
   * Loads the saved checks before anything is replaced, because the service accepts every change.
   * After a lost response, or if another user has saved a new check first, only the differences to
   * the saved check are sent. `conflicting` has the checks that can't be sent. `unchanged` has new
   * checks that were never saved and have nothing left to save.
   */
  private async compareWithSaved(key: PayrollKey, sent: Map<PayrollCheck, SentCheck>) {
    const checks = [...sent.keys()];
    const [payees] = await Promise.all([
      this.data.getChecks(key, uniq(checks.map(({ payee }) => payee.id))),
      this.state.mustBeOpen(),
    ]);
    const recordsByPayee = new Map(payees.map((payee) => [payee.pk, payee.checks ?? []]));
    const loadCurrentRecord = async (check: PayrollCheck) => {
      const { payee } = check;
      const record = payee.recordsOf(recordsByPayee.get(payee.id) ?? []).get(check);
      return record && { ...record, ...(await this.loadOtherParts(key, check, record)) };
    };
    const entries = checks.map(async (check) => [check, await loadCurrentRecord(check)] as const);
    const records = new Map(await Promise.all(entries));
    const conflicting = checks.filter((check) => {
      const record = records.get(check);
      if (!this.state.unsavedChecks.has(check)) return true;
      if (!record) return false;
      const isPrintedElsewhere = record.locallyPrintedIndicator && !check.isOnPaper;
      if (!isPrintedElsewhere) return check.detectConflictsWith(record);
      check.discardChanges();
      check.receive(record);
      check.setError('payroll.message.printed' satisfies Key);
      return true;
    });
    // True if another user has already saved this check, or an earning on it. Sending it as new
    // would pay it twice.
    const isSavedByOthers = (check: PayrollCheck) => {
      const { id, payComponents = [] } = records.get(check) ?? {};
      if (id?.entityKey !== undefined && !isSameCheck(id, check.id)) return true;
      return [...recordsByLine(check, payComponents)].some(
        ([line, savedLine]) => line.isNewPayComp() && savedLine.id !== null,
      );
    };
    const isChangedSinceLostSave = (check: PayrollCheck) =>
      check.unansweredSave && !check.isAsSent(check.unansweredSave);
    const checksToUpdate = checks.filter(
      (check) =>
        !conflicting.includes(check) && (isSavedByOthers(check) || isChangedSinceLostSave(check)),
    );
    for (const check of checksToUpdate) {
      const record = records.get(check);
      if (record) check.receive(record);
      else check.unansweredSave = undefined;
      sent.set(check, check.toSentCheck());
    }
    const unchanged = checksToUpdate.filter((check) => check.isNewCheck() && !check.isUIDirty());
    return { conflicting, unchanged };
  }

  /**
   * Loads what a check's record doesn't contain, if the save would replace it: taxes, and the
   * distribution of its pay.
   */
  private async loadOtherParts(key: PayrollKey, check: PayrollCheck, { id }: CheckRecord) {
    const loadTaxes = () =>
      this.data.getWithholdings(key, check.payee.id, id.correlationId ?? '', check.getIsPrecalc());
    const [checkWithholdings, distribution] = await Promise.all([
      check.hasChangedTaxes ? loadTaxes() : undefined,
      check.distribution && this.distributions.loadSaved(check),
    ]);
    return { checkWithholdings, distribution: distribution?.shares };
  }

  /**
   * Sends the checks. Some services refuse all of them because of one. Then the others are sent
   * again without the ones named in the messages.
   */
  private async sendAndReceive(key: PayrollKey, sent: SentChecks): Promise<SaveOutcome> {
    if (sent.size === 0) return { savedChecks: [], refusedChecks: [] };
    for (const [check, sentCheck] of sent) check.unansweredSave = sentCheck;
    const checksByPayee = Object.entries(groupBy([...sent.keys()], (check) => check.payee.id));
    const request = {
      payees: checksByPayee.map(([pk, checks]) => ({
        pk,
        checks: checks.map((check) => sent.get(check)!.body),
      })),
    };
    try {
      return this.receive(await this.data.saveChecks(key, request), sent);
    } catch (failure) {
      if (isRefusal(failure)) {
        for (const [check, sentCheck] of sent) check.unansweredSave = sentCheck.earlier;
      }
      if (!(failure instanceof ValidationError)) throw failure;
      const { messages = [] } = failure.messageGroup ?? {};
      const { payEntry407Data } = (failure['result'] ?? {}) as Partial<SaveChecksAnswer>;
      const { messagesOf } = this.assignMessages(
        messages as ServerMessage[],
        payEntry407Data,
        sent,
      );
      const checksWithErrors = [...sent.keys()].filter((check) =>
        messagesOf(check).some((message) => messageStatusOf(message) === 'ERROR'),
      );
      if (checksWithErrors.length === 0) throw failure;
      runInAction(() => {
        for (const check of checksWithErrors)
          check.messages = check.isAsSent(sent.get(check)!) ? messagesOf(check) : [];
      });
      const outcome = await this.sendAndReceive(key, without(sent, checksWithErrors));
      return { ...outcome, refusedChecks: [...outcome.refusedChecks, ...checksWithErrors] };
    }
  }

  private receive(
    { messages, payEntry407Data, payPeriodChecks, ...standing }: SavedChecks,
    sent: SentChecks,
  ): SaveOutcome {
    const { messagesOf, otherMessages } = this.assignMessages(messages, payEntry407Data, sent);
    return runInAction(() => {
      const recordOf = ({ id }: PayrollCheck) =>
        payPeriodChecks.find((record) => isSameCheck(record.id, id));
      const receivedChecks = new Set<PayrollCheck>();
      for (const [check, sentCheck] of sent) {
        const record = recordOf(check);
        const isChangedSince = !check.isAsSent(sentCheck);
        try {
          if (record) {
            check.receive(record, sentCheck.sentValues);
            check.payee.hasOnlyExtraPay = undefined;
            receivedChecks.add(check);
          } else check.unansweredSave = sentCheck.earlier;
        } catch (error) {
          // One invalid record must not make all other checks count as unsaved.
          Tracker.errors.log(error);
          check.unansweredSave = sentCheck;
        }
        // The messages were about the old entries.
        check.messages = isChangedSince ? [] : messagesOf(check);
        if (!receivedChecks.has(check) && !isChangedSince && check.messages.length === 0)
          check.setError('payroll.message.notSaved');
      }
      this.state.receivePayPeriodWithTotals(standing);
      const [savedChecks, refusedChecks] = partition([...sent.keys()], (check) =>
        receivedChecks.has(check),
      );
      this.analytics.counts.editedCheckCount += savedChecks.length;
      return { savedChecks, refusedChecks, messages: otherMessages };
    });
  }

  /** Assigns each message to the checks that it names, by any of their ids. */
  private assignMessages(
    allMessages: readonly ServerMessage[],
    unsavedPayees: SaveChecksAnswer['payEntry407Data'],
    sent: SentChecks,
  ) {
    const checkIds = Array.from(sent.keys(), ({ id, payee, payComponents }) => ({
      id,
      pk: payee.id,
      lines: payComponents.map((line) => ({
        entityKey: line.id ?? undefined,
        correlationId: line.correlationId,
      })),
    }));
    const unsavedPayeeIds = [
      ...(unsavedPayees?.workerPks ?? []),
      ...(unsavedPayees?.vendorIds ?? []),
    ];
    const messages = withChecks(allMessages, unsavedPayeeIds, checkIds);
    return {
      messagesOf: ({ id }: PayrollCheck) => messages.filter((message) => concerns(message, id)),
      otherMessages: messages.filter((message) => !concerns(message)),
    };
  }

  private setProcessing(
    checks: readonly PayrollCheck[],
    { isProcessing }: { isProcessing: boolean },
  ) {
    runInAction(() => {
      for (const check of checks) check._isProcessing = isProcessing;
    });
  }
}

const without = (sent: SentChecks, checks: readonly PayrollCheck[]): SentChecks =>
  new Map([...sent].filter(([check]) => !checks.includes(check)));
