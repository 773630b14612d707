import { initials } from '@vandrel/core/person-name';
import { isQuiet } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import type { PersonView } from '@vandrel/people/drawers';
import { runInAction } from 'mobx';
import { PayrollApplicationConstants } from '../constants';
import { type DisplayOptionId, displayOptions } from '../model/payee-order';
import type { PayrollCheck } from '../model/payroll-check';
import type { PayrollPayee } from '../model/payroll-payee';
import { PayeeLinks } from '../services/payee-links';
import { PayrollAnalytics } from '../services/payroll-analytics';
import { PayrollDrawerHelper } from '../services/payroll-drawer-helper';
import { CheckDetailStateManager } from '../state/check-detail-state-manager';
import { displayOptionsOf } from '../state/payroll-preferences-service';
import { CheckBlockController } from './check-block-controller';
import { autoIdOf } from './check-entries';
import { payEntryAnalytics } from './entry-analytics';
import type { PayrollEntryViewComponentMixin } from './payroll-entry-view-component-mixin';
import { sheetAnalytics } from './spreadsheet/sheet-analytics';
import type { Key } from './texts/en';

const { LASTFIRSTMIDDLE, FIRSTMIDDLELAST, ID, ORGUNIT, SSNFEIN } = displayOptions;

export class PayeeRowController {
  private readonly drawers = inject(PayrollDrawerHelper);
  private readonly links = inject(PayeeLinks);
  private readonly locale = inject(LocaleService);
  private adding?: Promise<unknown>;

  constructor(
    readonly payee: PayrollPayee,
    readonly layout: PayrollEntryViewComponentMixin,
  ) {}

  get autoid(): string {
    return autoIdOf(this.payee);
  }
  get avatar() {
    const { payee } = this;
    const name = payee.getName();
    const isPerson = name !== undefined && 'firstName' in name;
    const [firstWord, secondWord] = payee.getFullNameV2().split(' ');
    return {
      round: isPerson,
      initials: isPerson
        ? initials(name.firstName, name.lastName)
        : initials(firstWord, secondWord),
      avatarKey: payee.worker?.workerID?.entityKey,
      imageId: payee.worker?.workerImgGuid,
    };
  }

  /** The details that the user has chosen, without empty ones. For a vendor, only the name. */
  get lines(): string[] {
    const onlyName = [this.payee.getFullNameV2()];
    if (this.payee.isVendor) return onlyName;
    const { primary, secondary, tertiary } = displayOptionsOf(
      this.layout.payrollState.payrollPreferences,
    );
    const lines = [primary, secondary, tertiary]
      .map((optionId) => this.updateViewOptions(optionId))
      .filter(Boolean);
    return lines.length > 0 ? lines : onlyName;
  }

  /** Returns the detail that the user has chosen with this option. Empty if the payee has none. */
  updateViewOptions(optionId: DisplayOptionId): string {
    const { payee } = this;
    const { worker } = payee;
    if (optionId === LASTFIRSTMIDDLE.id) return payee.getFullNameV2();
    if (optionId === FIRSTMIDDLELAST.id) return payee.getFullNameV2({ isFirstNameFirst: true });
    if (!worker) return '';
    if (optionId === ID.id)
      return worker.employmentId ? this.text('EMPLOYEE_GRID_ID_LABEL', worker.employmentId) : '';
    if (optionId === ORGUNIT.id) return worker.organizationUnit ?? '';
    if (optionId === SSNFEIN.id) return worker.ssn || worker.fein || '';
    return '';
  }

  getWorkerNotesText() {
    return this.links.getWorkerNotesText(this.payee);
  }

  get canOpenPartyDrawer(): boolean {
    return this.links.canOpen(this.payee);
  }
  async openPartyDrawer(view?: PersonView): Promise<void> {
    const { payee, layout } = this;
    try {
      await layout.checkUtility.navigateCheck();
      if (!payee.isVendor) payEntryAnalytics.beginPerson();
      else if (layout.gridLayout === PayrollApplicationConstants.GRID_LAYOUT_GRID)
        sheetAnalytics.openVendor(
          payee.agencyInfo?.agencyType ?? '',
          payee.checks?.[0]?.templateId?.entityKey,
        );
      await this.links.open(payee, { view, fromPayEntry: true });
      if (!payee.isVendor) payEntryAnalytics.endPerson();
    } catch (reason) {
      // A quiet error means that the user chose to stay.
      if (!isQuiet(reason)) throw reason;
    }
  }

  /**
   * Enters the text that the user typed before the checks were loaded, even if they have scrolled
   * on or searched since.
   */
  async enterTypedAhead(): Promise<void> {
    const { payee, layout } = this;
    const { typedAhead } = layout.checksInSight;
    if (!typedAhead.has(payee)) return;
    await layout.checksInSight.waitForTypedText();
    const text = typedAhead.get(payee);
    const check = payee.checks?.[0];
    if (!text || !check) return;
    typedAhead.delete(payee);
    new CheckBlockController(check, layout).enterFirst(text);
    layout.saveLeftPayee(payee);
  }

  get canOpenCheckDetailsDrawer(): boolean {
    return this.drawers.has(this.drawers.CHECK_DETAILS_DRAWER_ID);
  }
  async openCheckDetailsDrawer(check: PayrollCheck): Promise<void> {
    const { payrollState, foundPayees } = this.layout;
    const detail = inject(CheckDetailStateManager);
    runInAction(() => {
      // The drawer uses the same order of payees.
      payrollState.checkDrawerPayeeList = foundPayees;
      detail.selectCheck(check);
      detail.gridLoadingByInitializingDrawer = true;
    });
    payEntryAnalytics.openDetails(payrollState.isImplicitSave);
    await this.drawers.openCheckDetailsDrawer();
  }

  /** Adds a check. A double click adds only one. */
  addCheck(): Promise<unknown> {
    if (this.adding) return this.adding;
    const { checkUtility, M3_HANDLER_ID } = this.layout;
    inject(PayrollAnalytics).addCheck();
    this.adding = checkUtility
      .addCheck({
        workerChecksItem: this.payee,
        selectedCheckTemplate: null,
        replaceCurrent: false,
        m3HandlerId: M3_HANDLER_ID,
      })
      .finally(() => {
        this.adding = undefined;
      });
    return this.adding;
  }

  private text(key: Key, ...args: unknown[]) {
    return this.locale.text(key, args);
  }
}
