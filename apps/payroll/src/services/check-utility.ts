import { isRefusal, logAndSwallow, objection, UserCancellationError } from '@vandrel/framework/errors';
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

/** The names under which `FormManager` knows the unsaved checks, and what was typed before they were loaded. */
const guardId = 'vandrel.app.payroll.checks';
export const typedAheadFormId = 'vandrel.app.payroll.typedAhead';
const { PAYROLL_HEADER_M3_HANDLER_ID } = PayrollApplicationConstants;

interface SaveOptions {
  /** The message area that tells what went wrong. */
  m3HandlerId?: string;
  /** Each check is on the screen with its own messages: the area tells only why none could be saved. */
  isOnCheck?: boolean;
  registerActivityName?: string;
}

/** What all screens do with checks: save them, add and delete them, and ask before unsaved ones are left. */
export class CheckUtility {
  static readonly registeredName = 'checkUtility';
  private readonly state = inject(PayrollState);
  readonly checkProcessingQueue = inject(CheckProcessingQueue);
  private readonly data = inject(PayrollDataService);
  private readonly adding = inject(AddPayPeriodCheckService);
  private readonly layouts = inject(EarningLayouts);
  private readonly messages = inject(PayrollMessageService);
  private readonly areas = inject(ServerMessageService);
  private readonly forms = inject(FormManager);
  private readonly progress = inject(ProgressService);
  private readonly distributions = inject(Distributions);
  /** The last save has saved every check that it was given. */
  saveAllChecksSuccess = false;
  /** What has become of the last save. */
  lastOutcome: SaveOutcome | undefined = undefined;
  /** What the service would not take, now or before: where each check is saved by itself, the next one must not hide it. */
  private refused: readonly PayrollCheck[] = [];
  /** By message area, what has failed there: a save of these checks, or else to delete a check or to give a payee another one. */
  private readonly failedIn = new Map<string, readonly PayrollCheck[] | PayrollCheck | PayrollPayee>();
  /** What the user has chosen to leave unsaved, until it is discarded. */
  private givenUp: readonly PayrollCheck[] = [];

  constructor() {
    observed(this);
  }

  /** What the service would not take, and has not taken since. */
  get unresolvedRefusals(): readonly PayrollCheck[] {
    return this.lastOutcome?.failure ? [] : this.refused.filter(this.isRefused);
  }
  /** Once somebody has corrected it, it is no longer known to be wrong. */
  private isRefused(check: PayrollCheck): boolean {
    return this.state.unsavedChecks.has(check) && check.messages.length > 0;
  }

  /** Until it is ended, whoever leaves the page or the application is asked about unsaved checks. */
  connect(): Remover {
    const isDirty = () => this.checkProcessingQueue.isCheckProcessing || this.state.checksAreDirty();
    return this.forms.registerGuard(guardId, { isDirty, prompt: this.settleUnsaved });
  }

  /**
   * Before a check, a page of payees or a filter is left. Resolves when nothing is unsaved any more: it was saved, or the user
   * has given it up. Rejects quietly when the user stays. Where the way on can fail, it is `change`: what the user gives up
   * stays until that has succeeded.
   */
  async navigateCheck(change?: () => Promise<unknown>): Promise<void> {
    await this.forms.dirtyPrompt([typedAheadFormId, guardId]);
    // During one leave nobody is asked twice, but what was typed since then has not been asked about.
    if (this.state.dirtyChecks.some((check) => !this.givenUp.includes(check))) await this.settleUnsaved();
    const { givenUp } = this;
    await change?.();
    const inDoubt = givenUp.filter(({ unansweredSave }) => unansweredSave);
    for (const check of givenUp) if (check.isUIDirty()) check.discardChanges();
    this.givenUp = [];
    // Saves whose answers were lost may have arrived: then the payroll has them, whatever is given up here.
    if (inDoubt.length > 0) await inject(PayEntryStateManager).lookAgain();
    this.clearSettled();
  }

  /** Never rejects for what the service has said, or because it was not reached: that shows in the message area. */
  async saveChecks(checks: readonly PayrollCheck[] = this.state.dirtyChecks, options: SaveOptions = {}): Promise<SaveOutcome> {
    const { m3HandlerId = PAYROLL_HEADER_M3_HANDLER_ID, isOnCheck = false, registerActivityName = 'SaveChecks' } = options;
    this.saveAllChecksSuccess = false;
    const saving = this.checkProcessingQueue.save(checks).then((outcome) => this.distributions.saveWith(outcome));
    const outcome = await this.progress.saving.registerActivity(registerActivityName, saving);
    runInAction(() => {
      this.saveAllChecksSuccess = outcome.refused.length === 0;
      this.lastOutcome = outcome;
      this.refused = uniq([...this.refused.filter(this.isRefused), ...outcome.refused]);
    });
    this.clearSettled();
    this.tell(outcome, m3HandlerId, isOnCheck);
    return outcome;
  }

  /** The user has read what somebody else has saved of a check meanwhile, and has chosen whose figures stay. */
  resolveConflicts(check: PayrollCheck, keepsOwn: boolean, options?: SaveOptions): Promise<SaveOutcome> {
    check.resolveConflicts(keepsOwn);
    // An earning that somebody else has deleted can be entered again.
    this.layouts.addLayoutEarnings(check);
    return this.saveChecks([check], options);
  }

  /** For what may only happen to a saved check: rejects unless this one is, after telling why. */
  async saveCheck(check: PayrollCheck, options?: SaveOptions): Promise<void> {
    const { refused } = await this.saveChecks([check], options);
    if (refused.includes(check)) throw new UserCancellationError('The check was not saved.');
  }

  /** Checks that were added and never filled in go, except the first of a payee: it is there to be filled in. */
  removeEmptyChecksFromWorkers(items: readonly PayrollPayee[]): PayrollPayee[] {
    return items.filter((item) => {
      const isLeftOver = (check: PayrollCheck, at: number) => at > 0 && !check.isCounted && !check.isUIDirty();
      const empty = item.checks?.filter(isLeftOver) ?? [];
      for (const check of empty) item.removeCheck(check);
      return empty.length > 0;
    });
  }

  /** A further check, made ready by the service. With `replaceCurrent` it takes the place of a payee's only one, while that is empty. */
  async addCheck(request: {
    workerChecksItem: PayrollPayee;
    selectedCheckTemplate?: string | null;
    kind?: CheckKind;
    replaceCurrent?: boolean;
    m3HandlerId?: string;
  }): Promise<PayrollCheck | undefined> {
    const { workerChecksItem: item, selectedCheckTemplate: templateId, kind, replaceCurrent, m3HandlerId } = request;
    const { payPeriodId } = this.state.key;
    const asked = this.adding.addChecks({ payPeriodId, additionalRegularCheckWorkerIds: [item.id], templateId, ...kind });
    const records = await this.attempt(item, asked, m3HandlerId ?? PAYROLL_HEADER_M3_HANDLER_ID);
    const record = records?.[0]?.checks?.[0];
    if (!record) return undefined;
    const [first, ...others] = item.ownChecks ?? [];
    // At once: a payee without any check would be given their usual one.
    const check = runInAction(() => {
      if (replaceCurrent && first?.isNewCheck() && first.isEmpty && others.length === 0) item.removeCheck(first);
      return item.addCheck(record);
    });
    this.layouts.addLayoutEarnings(check);
    return check;
  }

  /** Deletes it here, and from the service if it is saved there. Resolves with false when the service refuses. */
  async deletePayPeriodCheck(check: PayrollCheck, m3HandlerId = PAYROLL_HEADER_M3_HANDLER_ID as string): Promise<boolean> {
    await this.checkProcessingQueue.processingDeferred;
    if (!(await this.attempt(check, this.deleteStored(check), m3HandlerId))) return false;
    const { payee } = check;
    payee.removeCheck(check);
    // What a payroll takes once, such as child support, may be taken from another one now.
    if (check.getId() !== undefined && payee.checks?.length) {
      await inject(PayEntryStateManager).reloadPayeesChecks([payee]).catch(logAndSwallow('The other checks show what they were before:'));
    }
    return true;
  }
  private async deleteStored(check: PayrollCheck): Promise<true> {
    const { payee } = check;
    const entry = inject(PayEntryStateManager);
    // A save may have arrived without an answer: then it has to go there, too.
    if (!check.isNewCheck() || check.unansweredSave) await entry.mustHaveSeenPayOf(check);
    const id = check.getId();
    if (id === undefined) return true;
    try {
      this.state.receiveStanding(await this.data.deleteCheck(this.state.key, payee.id, id));
    } catch (error) {
      // It may be gone all the same, or a colleague has entered more on it: nobody deletes that unseen with the next try.
      await entry.lookAgain();
      // A payee without any gets an empty one in its place.
      if (isRefusal(error) || !payee.checks || payee.checks.some((one) => one.getId() === id)) throw error;
    }
    return true;
  }

  /** A failure shows until the same succeeds: nobody is to take for done what another success has covered. */
  private async attempt<T>(about: PayrollCheck | PayrollPayee, work: Promise<T>, areaId: string): Promise<T | undefined> {
    const answer = await work.catch(this.areas.createDefaultHandler(areaId));
    if (!answer) this.failedIn.set(areaId, about);
    else if (this.failedIn.get(areaId) === about) this.clearFailure(areaId);
    return answer;
  }

  /** Saves it or lets it go, as the user likes; else they stay, and so they do with what cannot be saved. */
  private async settleUnsaved() {
    const { state, checkProcessingQueue: queue } = this;
    const wasSubmitted = state.isSelectedPayPeriodReleased();
    // What is on its way cannot be given up any more: the question is about whatever is unsaved once it has arrived.
    await queue.processingDeferred;
    this.givenUp = [];
    if (!state.checksAreDirty()) return;
    const isSubmitted = state.isSelectedPayPeriodReleased();
    // Elsewhere they would not read that what they have just saved was not taken.
    if (isSubmitted && !wasSubmitted) throw new UserCancellationError('The payroll was submitted before these checks came.');
    const { SAVE, LEAVE } = UnsavedPayMessage;
    // Submitted by somebody else, it takes nothing more: there is no choice left.
    const unasked = isSubmitted ? LEAVE : state.isImplicitSave && SAVE;
    const answer = unasked || (await this.askAboutUnsaved());
    if (answer === LEAVE) {
      this.givenUp = state.dirtyChecks;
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

  private tell({ failure, refused, messages = [] }: SaveOutcome, areaId: string, isOnCheck: boolean) {
    // Pay entry shows the messages of refused checks in their rows.
    const isTold = isOnCheck || areaId === PAYROLL_HEADER_M3_HANDLER_ID;
    const refusals = this.messages.getDecoratedMessageGroup(isTold ? [] : refused).messages;
    const found = [...messages, ...refusals];
    // The service may advise to press the button again, which is gone by now.
    const isTooLate = failure !== undefined && isRefusal(failure) && this.state.isSelectedPayPeriodReleased();
    if (failure) this.areas.showFailure(areaId, isTooLate ? objection('payroll.message.submitted') : failure);
    else if (found.length > 0) this.areas.areas.show(areaId, { messages: found });
    // Where checks are saved one by one, the next must not take away unread what was said of others.
    else if (this.isOver(this.failedIn.get(areaId), refused)) this.clearFailure(areaId);
    if (failure || refusals.length > 0) this.failedIn.set(areaId, refused);
    else if (found.length > 0) this.failedIn.delete(areaId);
  }
  private clearSettled() {
    for (const [areaId, what] of this.failedIn) if (this.isOver(what)) this.clearFailure(areaId);
  }
  /** A save that failed is over once all of its checks have been saved, also from another place, given up, or refused for a reason. */
  private isOver(what: unknown, refused: readonly PayrollCheck[] = []): boolean {
    return Array.isArray(what) && !what.some((check) => this.state.unsavedChecks.has(check) && !refused.includes(check));
  }
  private clearFailure(areaId: string) {
    this.areas.areas.clear(areaId);
    this.failedIn.delete(areaId);
  }
}
