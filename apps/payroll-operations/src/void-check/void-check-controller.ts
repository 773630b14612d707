import { EditForm } from '@vandrel/framework/edit-form';
import { objection, UserCancellationError } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { openApp, trustedContext } from '@vandrel/framework/global-state';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { inject } from '@vandrel/framework/injector';
import { KnownRecord } from '@vandrel/framework/known-record';
import { Load } from '@vandrel/framework/load';
import { translator } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import type { Pages } from '@vandrel/framework/pages';
import type { Place } from '@vandrel/framework/place';
import { SubappManager } from '@vandrel/framework/subapps';
import {
  goBack,
  keepScreenState,
  keptScreenState,
  type Trail,
  trailTo,
} from '@vandrel/framework/way-back';
import { processedCheckService } from '@vandrel/payroll/processed-checks';
import { dialogs } from '@vandrel/quon/dialogs';
import { format } from 'date-fns';
import { appIds } from '../shared/app-ids';
import type { PayeeDisplay } from '../shared/payees';
import { fetchNextPayPeriod, isOfLaterYear, type VoidPayPeriod } from './pay-periods';
import type { SubReasonCode } from './reasons';
import type { Key } from './texts/en';
import { fetchVoidableChecks, type VoidableCheck, voidableChecks } from './voidable-checks';

const textOf = translator<Key>();

/** From where the user came. The first two are drawers that show the check. */
export type VoidSource = 'CHECK_DETAILS' | 'CHECK_LIST' | 'PAYROLL_CENTER';
export const isFromCheck = (source: VoidSource | undefined) =>
  source === 'CHECK_DETAILS' || source === 'CHECK_LIST';

/**
 * The context with which other applications open this one. The check is looked up among those that
 * can be voided, as the other application may not know whether it can.
 */
export interface VoidCheckContext {
  source: VoidSource;
  payee?: PayeeDisplay;
  /** The check date is a day, such as "2026-12-31". */
  check?: { stubId: string; checkDate: string | null };
}

export type CheckType = 'REGULAR' | 'SOLVETTA' | 'DIRECT_DEPOSIT';
export function checkTypeOf({ isSolvetta, isDD }: VoidableCheck): CheckType {
  if (isSolvetta) return 'SOLVETTA';
  return isDD ? 'DIRECT_DEPOSIT' : 'REGULAR';
}
export const isOutstandingSolvetta = ({ isSolvetta, solvettaStatus }: VoidableCheck) =>
  isSolvetta === true && solvettaStatus === 'OUTSTANDING';

/**
 * What the user enters for the chosen check. The payee and the check aren't part of the form: they
 * may come from another application, so they don't count as unsaved changes.
 */
interface VoidForm {
  reason: string;
  subReason: SubReasonCode | '';
  hasAgreed: boolean;
  /** `null` for the next payroll. */
  payPeriod: VoidPayPeriod | null;
}
const emptyForm: VoidForm = { reason: '', subReason: '', hasAgreed: false, payPeriod: null };

export interface VoidedCheck {
  payee: PayeeDisplay;
  check: VoidableCheck;
  /** The payroll that subtracts the check. */
  payPeriod: VoidPayPeriod;
}

const dayOf = (date: Date) => format(date, 'yyyy-MM-dd');

export class VoidCheckController {
  source: VoidSource | undefined = undefined;
  payee: PayeeDisplay | undefined = undefined;
  checks: Pages<VoidableCheck> | undefined = undefined;
  /** Only checks of this day are shown, such as "2026-12-31". `null`: checks of all days. */
  checkDate: string | null = null;
  check: VoidableCheck | undefined = undefined;
  voided: VoidedCheck | undefined = undefined;
  readonly nextPayPeriod = new Load(fetchNextPayPeriod);
  readonly edit = new EditForm({
    start: emptyForm,
    save: () => this.send(),
    nextRecord: () => emptyForm,
  });
  private place: Place | undefined = undefined;
  private trail: Trail | undefined = undefined;
  private request = new IdempotentRequest();
  /**
   * The payroll that was sent with the request. If the response was lost, the user may have chosen
   * another one since.
   */
  private readonly sentPayPeriod = new KnownRecord<VoidPayPeriod | undefined>(undefined);

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.place = place;
    this.trail = trailTo(place);
    this.source = keptScreenState('source', place);
    this.restart();
    return [
      place.company && this.nextPayPeriod.start(place.company.displayId),
      inject(SubappManager).registerSubapp(this, {
        id: place.id,
        load: async (_change, context) => this.applyContext(trustedContext(context)),
      }),
      () => this.checks?.end(),
    ];
  }

  /**
   * Replaces the form's own question about unsaved changes. So it has to be registered after the
   * form.
   */
  registerLeaveGuard() {
    const isDirty = () => this.edit.isDirty() || this.request.isInDoubt;
    return inject(FormManager).registerGuard(this.edit.formId, {
      isDirty,
      prompt: this.askToLeave,
      saving: this.edit.saving,
    });
  }

  get company() {
    return this.place?.company;
  }
  /**
   * The payroll that subtracts the check: the next one, unless the user chooses another. If the
   * next one is in a later year, the user has to choose.
   */
  get payPeriod(): VoidPayPeriod | undefined {
    const { value: next } = this.nextPayPeriod;
    const { originalPayPeriod: original } = this;
    const chosenId = this.edit.value.payPeriod?.payPeriodId;
    // If the chosen payroll has been submitted since, it isn't available any more.
    const chosen = [original, next].find((one) => one?.payPeriodId === chosenId);
    if (chosen) return chosen;
    return next && !isOfLaterYear(next, original) ? next : undefined;
  }
  get originalPayPeriod(): VoidPayPeriod | undefined {
    return this.check && { payPeriodId: this.check.payPeriodId, checkDate: this.check.checkDate };
  }

  choosePayee(payee: PayeeDisplay): void {
    this.payee = payee;
    this.filterBy(null);
  }
  filterBy(checkDate: string | null): void {
    const { payee, company } = this;
    this.checks?.end();
    this.check = undefined;
    this.checkDate = checkDate;
    this.checks = payee && company && voidableChecks(payee, checkDate, company.displayId);
  }
  chooseCheck(check: VoidableCheck): void {
    this.check = check;
    this.request = new IdempotentRequest();
    this.edit.change({ hasAgreed: false, payPeriod: null });
  }

  /** Goes back to the check, or to payroll. */
  leave(): void {
    const { trail } = this;
    if (trail) goBack(trail);
    else openApp(appIds.PAYROLL_HTML);
  }
  restart(): void {
    this.checks?.end();
    Object.assign(this, {
      payee: undefined,
      checks: undefined,
      check: undefined,
      voided: undefined,
      request: new IdempotentRequest(),
    });
    this.edit.change(emptyForm);
  }

  private async send(): Promise<void> {
    const { check, payee, payPeriod, company } = this;
    if (!check || !payee || !payPeriod || !company) return;
    const { reason, subReason } = this.edit.value;
    const request = {
      payeeId: payee.id,
      stubId: check.stubId,
      payPeriodId: check.payPeriodId,
      voidPayPeriodId: payPeriod.payPeriodId,
      voidReasonCode: reason,
      ...(subReason && { voidSubReasonCode: subReason }),
    };
    const isVoided = async () => {
      // Without a date, the check can't be found on the first page of all checks. Sending the
      // request again is safe, as a check is voided only once.
      if (!check.checkDate) return false;
      const { content } = await fetchVoidableChecks(
        dayOf(check.checkDate),
        1,
        payee.id,
        payee.isVendor,
        company.displayId,
      );
      return content.every(({ stubId }) => stubId !== check.stubId);
    };
    const voidCheck = () =>
      processedCheckService.voidCheck({ clientId: company.displayId }, request);
    // A colleague may have voided the check since it was loaded, or submitted the chosen payroll.
    const [isVoidedByColleague] = await Promise.all([
      !this.request.isInDoubt && isVoided(),
      this.nextPayPeriod.reload(),
    ]);
    if (isVoidedByColleague) {
      this.filterBy(this.checkDate);
      throw objection('qel.core.edit.theirsToo');
    }
    const isNext = payPeriod.payPeriodId !== check.payPeriodId;
    if (isNext && this.nextPayPeriod.state === 'failed') throw this.nextPayPeriod.error;
    if (this.payPeriod?.payPeriodId !== payPeriod.payPeriodId)
      throw objection('qel.core.edit.theirsToo');
    await this.request.send(() => this.sentPayPeriod.send(payPeriod, voidCheck), isVoided);
    this.voided = { payee, check, payPeriod: this.sentPayPeriod.newest ?? payPeriod };
  }

  private applyContext(context: VoidCheckContext | undefined) {
    if (!context) return;
    this.restart();
    this.source = context.source;
    if (this.place) keepScreenState('source', this.place, context.source);
    const { payee, check } = context;
    if (payee) this.choosePayee(payee);
    if (check) void this.findCheck(check);
  }
  private async findCheck({ stubId, checkDate }: Required<VoidCheckContext>['check']) {
    this.filterBy(checkDate);
    const { checks } = this;
    await checks?.more();
    const found = checks?.rows.find((one) => one.stubId === stubId);
    if (found && checks === this.checks && !this.check) this.chooseCheck(found);
  }

  private async askToLeave(): Promise<void> {
    const { isInDoubt } = this.request;
    const answer = await dialogs.launchDangerDialog({
      title: textOf(isInDoubt ? 'void.dirtyPrompt.unknownTitle' : 'void.dirtyPrompt.title'),
      body: textOf(isInDoubt ? 'void.dirtyPrompt.unknownBody' : 'void.dirtyPrompt.body'),
      primaryButtonText: textOf('void.dirtyPrompt.primaryButtonText'),
      secondaryButtonText: textOf('void.dirtyPrompt.secondaryButtonText'),
    });
    if (answer !== 'primary') throw new UserCancellationError('User chose to stay in Void Check');
  }
}
