import {
  isRefusal,
  logAndSwallow,
  objection,
  UserCancellationError,
} from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { INotificationService } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import { ProgressService } from '@vandrel/framework/progress';
import type { Remover } from '@vandrel/framework/remover';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import type { CheckKind } from '@vandrel/payroll/records';
import { uniq, uniqBy } from 'es-toolkit';
import { runInAction } from 'mobx';
import { PayrollApplicationConstants } from '../constants';
import type { PayrollCheck } from '../model/payroll-check';
import type { PayrollPayee } from '../model/payroll-payee';
import { EarningLayouts } from '../state/earning-layouts';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollDataService } from '../state/payroll-data-service';
import { PayrollState } from '../state/payroll-state';
import { CheckProcessingQueue, type SaveOutcome } from './check-processing-queue';
import { Distributions } from './distributions';
import { AddPayPeriodCheckService } from './pay-entry-services';
import { PayrollMessageService } from './payroll-message-service';
import { UnsavedPayMessage } from './unsaved-pay-message';

/**
 * The ids of two guards in `FormManager`: for unsaved checks, and for text typed before its check
 * was loaded.
 */
const guardId = 'vandrel.app.payroll.checks';
export const typedAheadFormId = 'vandrel.app.payroll.typedAhead';
const { PAYROLL_HEADER_M3_HANDLER_ID } = PayrollApplicationConstants;

interface SaveOptions {
  /** The id of the message area for errors. */
  m3HandlerId?: string;
  /**
   * True if each check shows its own messages. The message area then only shows why no check could
   * be saved.
   */
  isOnCheck?: boolean;
  registerActivityName?: string;
}

/**
 * Everything that screens do with checks: save, add and delete them, and ask before unsaved ones
 * are left.
 */
export class CheckUtility {
  static readonly registeredName = 'checkUtility';
  private readonly state = inject(PayrollState);
  readonly checkProcessingQueue = inject(CheckProcessingQueue);
  private readonly data = inject(PayrollDataService);
  private readonly addCheckService = inject(AddPayPeriodCheckService);
  private readonly layouts = inject(EarningLayouts);
  private readonly messages = inject(PayrollMessageService);
  private readonly serverMessages = inject(ServerMessageService);
  private readonly forms = inject(FormManager);
  private readonly progress = inject(ProgressService);
  private readonly distributions = inject(Distributions);
  saveAllChecksSuccess = false;
  lastOutcome: SaveOutcome | undefined = undefined;
  /**
   * All refused checks, also from earlier saves. When each check is saved separately, the next
   * success must not hide an earlier refusal.
   */
  private refusedChecks: readonly PayrollCheck[] = [];
  /**
   * What has failed, by message area: a save of several checks, deleting one check, or adding a
   * check for a payee.
   */
  private readonly failures = new Map<
    string,
    readonly PayrollCheck[] | PayrollCheck | PayrollPayee
  >();
  /** Checks whose changes the user has chosen to discard. They are kept until that happens. */
  private checksToDiscard: readonly PayrollCheck[] = [];

  constructor() {
    observed(this);
  }

  /** The refused checks that still haven't been saved. */
  get unresolvedRefusals(): readonly PayrollCheck[] {
    return this.lastOutcome?.failure ? [] : this.refusedChecks.filter(this.isRefused);
  }
  /** True until the user changes the check, because it may be correct after that. */
  private isRefused(check: PayrollCheck): boolean {
    return this.state.unsavedChecks.has(check) && check.messages.length > 0;
  }

  /**
   * Asks about unsaved checks before the user leaves the page or the application. Ends when the
   * returned function is called.
   */
  connect(): Remover {
    const isDirty = () =>
      this.checkProcessingQueue.isCheckProcessing || this.state.checksAreDirty();
    return this.forms.registerGuard(guardId, { isDirty, prompt: this.saveOrDiscardUnsaved });
  }

  /**
   * Call this before a check, a page of payees or a filter is left. Resolves when nothing is
   * unsaved any more, because it was saved or discarded. Rejects quietly if the user chooses to
   * stay. Pass the next step as `change` if it can fail: the entries are discarded only after it
   * has succeeded.
   */
  async navigateCheck(change?: () => Promise<unknown>): Promise<void> {
    await this.forms.dirtyPrompt([typedAheadFormId, guardId]);
    // The same question isn't asked twice, but the user may have typed something new since.
    if (this.state.dirtyChecks.some((check) => !this.checksToDiscard.includes(check)))
      await this.saveOrDiscardUnsaved();
    const { checksToDiscard } = this;
    await change?.();
    const checksInDoubt = checksToDiscard.filter(({ unansweredSave }) => unansweredSave);
    for (const check of checksToDiscard) if (check.isUIDirty()) check.discardChanges();
    this.checksToDiscard = [];
    // A save without a response may have been successful, even if the changes are discarded here.
    // So the payroll is loaded again.
    if (checksInDoubt.length > 0) await inject(PayEntryStateManager).reloadAfterLostAnswer();
    this.clearSettledFailures();
  }

  /**
   * Saves checks. It doesn't reject if the service refuses them or can't be reached. The message
   * area shows that.
   */
  async saveChecks(
    checks: readonly PayrollCheck[] = this.state.dirtyChecks,
    {
      m3HandlerId = PAYROLL_HEADER_M3_HANDLER_ID,
      isOnCheck = false,
      registerActivityName = 'SaveChecks',
    }: SaveOptions = {},
  ): Promise<SaveOutcome> {
    this.saveAllChecksSuccess = false;
    const saving = this.checkProcessingQueue
      .save(checks)
      .then((outcome) => this.distributions.saveAfterChecks(outcome));
    const outcome = await this.progress.saving.registerActivity(registerActivityName, saving);
    runInAction(() => {
      this.saveAllChecksSuccess = outcome.refusedChecks.length === 0;
      this.lastOutcome = outcome;
      this.refusedChecks = uniq([
        ...this.refusedChecks.filter(this.isRefused),
        ...outcome.refusedChecks,
      ]);
    });
    this.clearSettledFailures();
    this.showOutcome(outcome, m3HandlerId, isOnCheck);
    return outcome;
  }

  /**
   * Resolves a conflict with another user's changes after the user has chosen which values to keep,
   * and saves the check.
   */
  resolveConflicts(
    check: PayrollCheck,
    { keepsOwn, ...options }: SaveOptions & { keepsOwn: boolean },
  ): Promise<SaveOutcome> {
    check.resolveConflicts({ keepsOwn });
    // An earning that another user has deleted can be entered again.
    this.layouts.addLayoutEarnings(check);
    return this.saveChecks([check], options);
  }

  /** Saves a check, and rejects if that fails. For actions that need a saved check. */
  async saveCheck(check: PayrollCheck, options?: SaveOptions): Promise<void> {
    const { refusedChecks } = await this.saveChecks([check], options);
    if (refusedChecks.includes(check)) throw new UserCancellationError('The check was not saved.');
  }

  /**
   * Removes added checks that are still empty. A payee's first check stays, so that it can be
   * filled in.
   */
  removeEmptyChecksFromWorkers(payees: readonly PayrollPayee[]): PayrollPayee[] {
    return payees.filter((payee) => {
      const [, ...addedChecks] = payee.checks ?? [];
      const emptyChecks = addedChecks.filter((check) => !check.isCounted && !check.isUIDirty());
      for (const check of emptyChecks) payee.removeCheck(check);
      return emptyChecks.length > 0;
    });
  }

  /**
   * Adds a check that the service has prepared. With `replaceCurrent` it replaces the payee's only
   * check if that is empty.
   */
  async addCheck(request: {
    workerChecksItem: PayrollPayee;
    selectedCheckTemplate?: string | null;
    kind?: CheckKind;
    replaceCurrent?: boolean;
    m3HandlerId?: string;
  }): Promise<PayrollCheck | undefined> {
    const {
      workerChecksItem: payee,
      selectedCheckTemplate: templateId,
      kind,
      replaceCurrent,
      m3HandlerId,
    } = request;
    const { payPeriodId } = this.state.key;
    const adding = this.addCheckService.addChecks({
      payPeriodId,
      additionalRegularCheckWorkerIds: [payee.id],
      templateId,
      ...kind,
    });
    const records = await this.attempt(payee, adding, m3HandlerId ?? PAYROLL_HEADER_M3_HANDLER_ID);
    const record = records?.[0]?.checks?.[0];
    if (!record) return undefined;
    const [firstCheck, ...otherChecks] = payee.ownChecks ?? [];
    const isReplaced =
      replaceCurrent && firstCheck?.isNewCheck() && firstCheck.isEmpty && otherChecks.length === 0;
    // Both changes are in one action. Without any check, the payee would get their usual one.
    const check = runInAction(() => {
      if (firstCheck && isReplaced) payee.removeCheck(firstCheck);
      return payee.addCheck(record);
    });
    this.layouts.addLayoutEarnings(check);
    return check;
  }

  /** Deletes a check here and on the service. Resolves with false if the service refuses. */
  async deletePayPeriodCheck(
    check: PayrollCheck,
    m3HandlerId = PAYROLL_HEADER_M3_HANDLER_ID as string,
  ): Promise<boolean> {
    await this.checkProcessingQueue.processingDeferred;
    const isDeleted = await this.attempt(check, this.deleteOnService(check), m3HandlerId);
    if (!isDeleted) return false;
    const { payee } = check;
    payee.removeCheck(check);
    // Some deductions, such as child support, are taken only once per payroll. They may now move to
    // another check, so the others are loaded again.
    if (check.getId() !== undefined && payee.checks?.length) {
      await inject(PayEntryStateManager)
        .reloadPayeesChecks([payee])
        .catch(logAndSwallow('The other checks show what they were before:'));
    }
    return true;
  }
  private async deleteOnService(check: PayrollCheck): Promise<true> {
    const { payee } = check;
    // The user may open another payroll while the check is loaded again.
    const { key } = this.state;
    const entry = inject(PayEntryStateManager);
    // If the response to a save was lost, the check may exist on the service, and must be deleted
    // there as well.
    if (!check.isNewCheck() || check.unansweredSave) await entry.mustHaveSeenPayOf(check);
    const id = check.getId();
    if (id === undefined) return true;
    try {
      this.state.receivePayPeriodWithTotals(await this.data.deleteCheck(key, payee.id, id));
    } catch (error) {
      // The check may have been deleted in spite of the error, or a colleague may have added pay.
      // It is loaded again, so that a retry doesn't delete pay that the user hasn't seen.
      await entry.reloadAfterLostAnswer();
      // If the check was the payee's last one, an empty one has replaced it.
      const isDeleted = payee.checks && !payee.checks.some((one) => one.getId() === id);
      if (isRefusal(error) || !isDeleted) throw error;
    }
    return true;
  }

  /**
   * Shows an error until the same action succeeds. The success of another action must not hide it.
   */
  private async attempt<T>(
    subject: PayrollCheck | PayrollPayee,
    work: Promise<T>,
    areaId: string,
  ): Promise<T | undefined> {
    const answer = await work.catch(this.serverMessages.createDefaultHandler(areaId));
    if (!answer) this.failures.set(areaId, subject);
    else if (this.failures.get(areaId) === subject) this.clearFailure(areaId);
    return answer;
  }

  /**
   * Saves or discards the unsaved checks, as the user chooses. Rejects if they choose to stay, or
   * if a check can't be saved.
   */
  private async saveOrDiscardUnsaved() {
    const { state, checkProcessingQueue: queue } = this;
    const wasSubmitted = state.isSelectedPayPeriodReleased();
    // Checks that are being sent can no longer be discarded. So the question waits, and is only
    // about those that are still unsaved.
    await queue.processingDeferred;
    this.checksToDiscard = [];
    if (!state.checksAreDirty()) return;
    const isSubmitted = state.isSelectedPayPeriodReleased();
    // The user must stay here to see that their last changes were not accepted.
    if (isSubmitted && !wasSubmitted)
      throw new UserCancellationError('The payroll was submitted before these checks came.');
    const { SAVE, LEAVE } = UnsavedPayMessage;
    // If another user has submitted the payroll, nothing can be saved any more, so the user isn't
    // asked.
    const automaticAnswer = isSubmitted ? LEAVE : state.isImplicitSave && SAVE;
    const answer = automaticAnswer || (await this.askAboutUnsaved());
    if (answer === LEAVE) {
      this.checksToDiscard = state.dirtyChecks;
      return;
    }
    if (answer === SAVE) await this.saveChecks();
    if (state.checksAreDirty()) throw new UserCancellationError('Some checks are not saved.');
  }
  private async askAboutUnsaved(): Promise<string | undefined> {
    const payees = uniqBy(this.state.dirtyChecks, (check) => check.payee);
    const message = new UnsavedPayMessage(payees.length);
    const { value } = await inject(INotificationService).displayDirtyMessage({ message });
    return value;
  }

  private showOutcome(
    { failure, refusedChecks, messages = [] }: SaveOutcome,
    areaId: string,
    isOnCheck: boolean,
  ) {
    // True if the refused checks show their own messages, as they do in pay entry.
    const areShownOnChecks = isOnCheck || areaId === PAYROLL_HEADER_M3_HANDLER_ID;
    const refusals = this.messages.getDecoratedMessageGroup(
      areShownOnChecks ? [] : refusedChecks,
    ).messages;
    const messagesToShow = [...messages, ...refusals];
    // The service's message may say to press the button again, but that is no longer there after
    // the submission.
    const isTooLate =
      failure !== undefined && isRefusal(failure) && this.state.isSelectedPayPeriodReleased();
    if (failure) {
      const shownFailure = isTooLate ? objection('payroll.message.submitted') : failure;
      this.serverMessages.showFailure(areaId, shownFailure);
    } else if (messagesToShow.length > 0) {
      this.serverMessages.areas.show(areaId, { messages: messagesToShow });
    } else if (this.isSettled(this.failures.get(areaId), refusedChecks)) {
      // When checks are saved one by one, the next save must not remove messages about other
      // checks.
      this.clearFailure(areaId);
    }
    if (failure || refusals.length > 0) this.failures.set(areaId, refusedChecks);
    else if (messagesToShow.length > 0) this.failures.delete(areaId);
  }
  private clearSettledFailures() {
    for (const [areaId, subject] of this.failures)
      if (this.isSettled(subject)) this.clearFailure(areaId);
  }
  /**
   * True if a failed save is settled. Each of its checks was saved since, or discarded, or refused
   * with a reason.
   */
  private isSettled(subject: unknown, refusedChecks: readonly PayrollCheck[] = []): boolean {
    return (
      Array.isArray(subject) &&
      !subject.some(
        (check) => this.state.unsavedChecks.has(check) && !refusedChecks.includes(check),
      )
    );
  }
  private clearFailure(areaId: string) {
    this.serverMessages.areas.clear(areaId);
    this.failures.delete(areaId);
  }
}
