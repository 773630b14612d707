import { logAndSwallow, UserCancellationError } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { appContext, GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { LocaleService } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { isRefusal } from '@vandrel/framework/sent-once';
import { M3Service } from '@vandrel/framework/server-messages';
import { SubappManager } from '@vandrel/framework/subapps';
import { goBack, keep, kept, type Trail, trailTo } from '@vandrel/framework/way-back';
import { processedChecks } from '@vandrel/payroll/processed-checks';
import { dialogs } from '@vandrel/quon/dialogs';
import { makeAutoObservable, runInAction } from 'mobx';
import { appIds } from '../shared/app-ids';
import type { PayeeDisplay } from '../shared/payees';
import { fetchNextPayPeriod, type VoidPayPeriod } from './pay-periods';
import type { SubReasonCode } from './reasons';
import type { Key } from './texts/en';
import { type VoidableCheck, VoidableChecks } from './voidable-checks';

/** Of the form, its messages, and the question about leaving it. */
export const formId = 'void-check';

/** Where somebody has begun: the first two are drawers that show the check. */
export type VoidSource = 'CHECK_DETAILS' | 'CHECK_LIST' | 'PAYROLL_CENTER';
export const isFromCheck = (source: VoidSource | undefined) => source === 'CHECK_DETAILS' || source === 'CHECK_LIST';

/** What other applications open this one with. The check is found among those that can be voided: nobody else says so. */
export interface VoidCheckContext {
  source: VoidSource;
  payee?: PayeeDisplay;
  check?: { stubId: string /** "2026-12-31". */; checkDate: string };
}

export type CheckType = 'REGULAR' | 'SOLVETTA' | 'DIRECT_DEPOSIT';
export const typeOf = ({ isSolvetta, isDD }: VoidableCheck): CheckType => (isSolvetta ? 'SOLVETTA' : isDD ? 'DIRECT_DEPOSIT' : 'REGULAR');
export const isOutstanding = ({ isSolvetta, solvettaStatus }: VoidableCheck) => isSolvetta && solvettaStatus === 'OUTSTANDING';

/** From the payee to their check, and to the payroll that takes it back. */
export class VoidCheckController {
  source: VoidSource | undefined = undefined;
  payee: PayeeDisplay | undefined = undefined;
  checks: VoidableChecks | undefined = undefined;
  check: VoidableCheck | undefined = undefined;
  reason = '';
  subReason = '';
  hasAgreed = false;
  isSending = false;
  /** The answer was lost: the check may be void. */
  isUnknown = false;
  /** The one that has been voided. */
  voided: VoidableCheck | undefined = undefined;
  readonly nextPayPeriod = new Load(fetchNextPayPeriod);
  private chosenPayPeriod: VoidPayPeriod | undefined = undefined;
  private place: Place | undefined = undefined;
  private trail: Trail | undefined = undefined;
  private work: Promise<unknown> | undefined = undefined;

  constructor() {
    makeAutoObservable<this, 'trail' | 'work'>(this, { nextPayPeriod: false, trail: false, work: false }, { autoBind: true, deep: false });
  }

  connect(place: Place) {
    this.place = place;
    this.trail = trailTo(place);
    this.source = kept('source', place);
    this.restart();
    if (place.company) void this.nextPayPeriod.run(place.company.displayId);
    return [
      inject(SubappManager).registerSubapp(this, { id: place.id, load: async (_change, context) => this.begin(appContext(context)) }),
      this.nextPayPeriod.end,
      () => this.checks?.end(),
    ];
  }

  /** Takes the place of the form's own question, so the form has to be there before. */
  guard() {
    return inject(FormManager).registerGuard(formId, { isDirty: () => this.isDirty, prompt: this.ask, saving: () => this.work });
  }

  get company() {
    return this.place?.company;
  }
  /** Whose check it is, the page may have been told: whoever only looks is asked nothing. */
  get isDirty(): boolean {
    const { voided, reason, hasAgreed, chosenPayPeriod, isUnknown } = this;
    return !voided && (reason !== '' || hasAgreed || chosenPayPeriod !== undefined || isUnknown);
  }
  /** With which payroll it is taken back: the next one, unless somebody chooses the check's own. */
  get payPeriod(): VoidPayPeriod | undefined {
    return this.chosenPayPeriod ?? this.nextPayPeriod.value;
  }
  get originalPayPeriod(): VoidPayPeriod | undefined {
    return this.check && { payPeriodId: this.check.payPeriodId, checkDate: this.check.checkDate };
  }

  choosePayee(payee: PayeeDisplay, checkDate: string | null = null): void {
    this.payee = payee;
    this.listChecks(checkDate);
  }
  /** "2026-12-31", or null for all days. */
  filterBy(checkDate: string | null): void {
    this.listChecks(checkDate);
  }
  chooseCheck(check: VoidableCheck): void {
    this.check = check;
    this.hasAgreed = false;
    this.chosenPayPeriod = undefined;
  }
  chooseReason(code: string): void {
    this.reason = code;
    this.subReason = '';
  }
  chooseSubReason(code: SubReasonCode | ''): void {
    this.subReason = code;
  }
  choosePayPeriod(payPeriod: VoidPayPeriod): void {
    this.chosenPayPeriod = payPeriod;
  }
  agree(hasAgreed: boolean): void {
    this.hasAgreed = hasAgreed;
  }

  /** Sent again, as after a lost answer, it voids nothing more. */
  async send(): Promise<void> {
    const { check, payee, payPeriod, company, reason, subReason, isSending } = this;
    if (!check || !payee || !payPeriod || !company || isSending) return;
    inject(M3Service).getRegisteredClearMessagesHandler(formId)?.();
    this.isSending = true;
    const { stubId, payPeriodId } = check;
    this.work = processedChecks.voidCheck(
      { clientId: company.displayId },
      {
        ...{ payeeId: payee.id, stubId, payPeriodId, voidPayPeriodId: payPeriod.payPeriodId },
        ...{ voidReasonCode: reason, ...(subReason && { voidSubReasonCode: subReason }) },
      },
    );
    try {
      await this.work;
      runInAction(() => {
        if (this.check === check) this.voided = check;
      });
    } catch (error) {
      inject(M3Service).showFailure(formId, error);
      runInAction(() => {
        this.isUnknown ||= !isRefusal(error);
      });
      // The payroll that it was to go with may have been submitted meanwhile.
      void this.nextPayPeriod.again();
    } finally {
      this.work = undefined;
      runInAction(() => {
        this.isSending = false;
      });
    }
  }

  /** To the check, or to the payroll center. */
  leave(): void {
    const { trail } = this;
    const left = trail ? goBack(trail) : inject(GlobalStateService).setState({ app: appIds.PAYROLL_HTML });
    left.catch(logAndSwallow('The user stays.'));
  }
  /** For the next one. */
  restart(): void {
    this.checks?.end();
    Object.assign(this, {
      ...{ payee: undefined, checks: undefined, check: undefined, voided: undefined, chosenPayPeriod: undefined },
      ...{ reason: '', subReason: '', hasAgreed: false, isUnknown: false },
    });
  }

  private begin(context: VoidCheckContext | undefined) {
    if (!context) return;
    this.restart();
    this.source = context.source;
    if (this.place) keep('source', this.place, context.source);
    const { payee, check } = context;
    if (payee) this.choosePayee(payee, check?.checkDate);
    if (check) void this.findCheck(check.stubId);
  }
  private async findCheck(stubId: string) {
    const { checks } = this;
    await checks?.loaded;
    const found = checks?.fetched.find((one) => one.stubId === stubId);
    if (found && checks === this.checks && !this.check) this.chooseCheck(found);
  }

  private listChecks(checkDate: string | null) {
    const { payee, company } = this;
    this.checks?.end();
    this.check = undefined;
    this.checks = payee && company && new VoidableChecks(payee, checkDate, company.displayId);
  }
  private async ask(): Promise<void> {
    const text = (name: 'title' | 'body' | 'unknownTitle' | 'unknownBody' | 'primaryButtonText' | 'secondaryButtonText') =>
      inject(LocaleService).text(`void.dirtyPrompt.${name}` satisfies Key);
    const answer = await dialogs.launchDangerDialog({
      title: text(this.isUnknown ? 'unknownTitle' : 'title'),
      body: text(this.isUnknown ? 'unknownBody' : 'body'),
      primaryButtonText: text('primaryButtonText'),
      secondaryButtonText: text('secondaryButtonText'),
    });
    if (answer !== 'primary') throw new UserCancellationError('User chose to stay in Void Check');
  }
}
