import { initials } from '@vandrel/core/person-name';
import { isQuiet } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import type { PersonView } from '@vandrel/people/drawers';
import { runInAction } from 'mobx';
import { PayrollApplicationConstants } from '../constants';
import type { ChecksItem } from '../model/checks-item';
import { type DisplayOptionId, displayOptions } from '../model/payee-order';
import type { PayrollCheck } from '../model/payroll-check';
import { PayeeLinks } from '../services/payee-links';
import { PayrollAnalytics } from '../services/payroll-analytics';
import { PayrollDrawerHelper } from '../services/payroll-drawer-helper';
import { CheckDetailStateManager } from '../state/check-detail-state-manager';
import { displayOptionsOf } from '../state/payroll-preferences-service';
import { CheckBlockController } from './check-block-controller';
import { autoIdOf } from './check-entries';
import { entryReports } from './entry-analytics';
import type { PayrollEntryViewComponentMixin } from './payroll-entry-view-component-mixin';
import { sheetReports } from './spreadsheet/sheet-analytics';
import type { Key } from './texts/en';

const { LASTFIRSTMIDDLE, FIRSTMIDDLELAST, ID, ORGUNIT, SSNFEIN } = displayOptions;

/** One payee: the lines that identify them, and the drawers that open from there. */
export class PayeeRowController {
  private readonly drawers = inject(PayrollDrawerHelper);
  private readonly links = inject(PayeeLinks);
  private readonly locale = inject(LocaleService);
  private adding?: Promise<unknown>;

  constructor(
    readonly item: ChecksItem,
    readonly layout: PayrollEntryViewComponentMixin,
  ) {}

  get autoid(): string {
    return autoIdOf(this.item);
  }
  get avatar() {
    const { item } = this;
    const name = item.getName();
    const isPerson = name !== undefined && 'firstName' in name;
    return {
      round: isPerson,
      initials: isPerson ? initials(name.firstName, name.lastName) : initials(...item.getFullNameV2().split(' ').slice(0, 2)),
      avatarKey: item.worker?.workerID?.entityKey,
      imageId: item.worker?.workerImgGuid,
    };
  }

  /** The lines that the user has chosen, without empty ones. For a vendor, always its name. */
  get lines(): string[] {
    const { primary, secondary, tertiary } = displayOptionsOf(this.layout.payrollState.payrollPreferences);
    const lines = this.item.isVendor
      ? []
      : [primary, secondary, tertiary].map((optionId) => this.updateViewOptions(optionId)).filter(Boolean);
    return lines.length > 0 ? lines : [this.item.getFullNameV2()];
  }

  updateViewOptions(optionId: DisplayOptionId): string {
    const { item } = this;
    const { worker } = item;
    if (optionId === LASTFIRSTMIDDLE.id || optionId === FIRSTMIDDLELAST.id) return item.getFullNameV2(optionId === FIRSTMIDDLELAST.id);
    if (!worker) return '';
    if (optionId === ID.id) return worker.employmentId ? this.text('EMPLOYEE_GRID_ID_LABEL', worker.employmentId) : '';
    if (optionId === ORGUNIT.id) return worker.organizationUnit ?? '';
    return optionId === SSNFEIN.id ? worker.ssn || worker.fein || '' : '';
  }

  getWorkerNotesText() {
    return this.links.getWorkerNotesText(this.item);
  }

  get canOpenPartyDrawer(): boolean {
    return this.links.canOpen(this.item);
  }
  async openPartyDrawer(view?: PersonView): Promise<void> {
    const { item, layout } = this;
    try {
      await layout.checkUtility.navigateCheck();
      if (!item.isVendor) entryReports.beginPerson();
      else if (layout.gridLayout === PayrollApplicationConstants.GRID_LAYOUT_GRID)
        sheetReports.openVendor(item.agencyInfo?.agencyType ?? '', item.checks?.[0]?.templateId?.entityKey);
      await this.links.open(item, { view, fromPayEntry: true });
      if (!item.isVendor) entryReports.endPerson();
    } catch (reason) {
      // The user has stayed.
      if (!isQuiet(reason)) throw reason;
    }
  }

  /** Somebody has typed, and searched or scrolled on, before the checks were here. */
  async enterUnseen(): Promise<void> {
    const { item, layout } = this;
    const { typedAhead } = layout.inSight;
    if (!typedAhead.has(item)) return;
    await layout.inSight.settleTyped();
    const text = typedAhead.get(item);
    const check = item.checks?.[0];
    if (!text || !check) return;
    typedAhead.delete(item);
    new CheckBlockController(check, layout).enterFirst(text);
    layout.leftPayee(item);
  }

  get canOpenCheckDetailsDrawer(): boolean {
    return this.drawers.has(this.drawers.CHECK_DETAILS_DRAWER_ID);
  }
  async openCheckDetailsDrawer(check: PayrollCheck): Promise<void> {
    const { payrollState, foundPayees } = this.layout;
    const detail = inject(CheckDetailStateManager);
    runInAction(() => {
      // The drawer goes from payee to payee as they stand here.
      payrollState.checkDrawerPayeeList = foundPayees;
      detail.selectCheck(check);
      detail.gridLoadingByInitializingDrawer = true;
    });
    entryReports.openDetails(payrollState.isImplicitSave);
    await this.drawers.openCheckDetailsDrawer();
  }

  /** A double click adds only one. */
  addCheck(): Promise<unknown> {
    if (this.adding) return this.adding;
    const { checkUtility, M3_HANDLER_ID } = this.layout;
    inject(PayrollAnalytics).addCheck();
    this.adding = checkUtility
      .addCheck({ workerChecksItem: this.item, selectedCheckTemplate: null, replaceCurrent: false, m3HandlerId: M3_HANDLER_ID })
      .finally(() => {
        this.adding = undefined;
      });
    return this.adding;
  }

  private text(key: Key, ...args: unknown[]) {
    return this.locale.text(key, args);
  }
}
