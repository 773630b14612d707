import { inject } from '@vandrel/framework/injector';
import { RuntimeConfigService } from '@vandrel/framework/runtime-config';
import { makeAutoObservable, observable } from 'mobx';
import { PayrollApplicationConstants } from '../constants';
import { addTotals, type ChecksItem, type Totals, totalsOf, zeroTotals } from '../model/checks-item';
import type { PayrollCheck } from '../model/payroll-check';
import type { ClientPayrollData, PayPeriod, PayrollStanding } from '../remote';
import { ClientHelper } from './client-helper';
import { payrollEvents } from './payroll-events';
import type { RestPayrollSecurity } from './payroll-security';

export interface PayrollClient {
  caid: string;
  /** The client account number. */
  displayId: string;
  displayName: string;
}

export interface PayrollPreferences {
  grid_layout?: string;
  implicitSave?: boolean;
  /** Another name for the same, in records that were stored under it. */
  implicit_save?: boolean;
  minutesPreference?: boolean;
  line_dates?: boolean;
  sort_order?: string;
  primary_line_item?: string;
  secondary_line_item?: string;
  tertiary_line_item?: string;
}

/** The payroll that is being entered: one for the application, shared by its views, drawers and services. */
export class PayrollState {
  static readonly registeredName = 'PayrollState';
  static readonly EVENTS = payrollEvents;

  selectedPayPeriod: PayPeriod | undefined = undefined;
  /** None until it is known what the user may see: show no figure before. */
  payrollSecurity: RestPayrollSecurity | undefined = undefined;
  clientPayrollData: ClientPayrollData | undefined = undefined;
  payeeList: readonly ChecksItem[] = [];
  currentPagePayeeList: readonly ChecksItem[] | undefined = undefined;
  /** The order in which the check drawer goes from payee to payee. */
  checkDrawerPayeeList: readonly ChecksItem[] | undefined = undefined;
  selectedChecksItem: ChecksItem | undefined = undefined;
  selectedCheck: PayrollCheck | undefined = undefined;
  checksForRetry: readonly PayrollCheck[] = [];
  overrideFilterId: string | undefined = undefined;
  overrideFilterName: string | undefined = undefined;
  overrideLayoutId: string | undefined = undefined;
  invalidClient = false;
  initialized = false;
  unflaggedChecksMessageActive = false;
  userClosedCheckStubBlockNotification = false;
  _originOfStartPayrollView: string | undefined = undefined;
  /** How it was started, for whoever comes back to that question. */
  selectedStartPayrollOption: string | undefined = undefined;
  /** Of all payees, as the service last had them. */
  savedTotals: Totals = zeroTotals;
  /** All of the above before a payroll is opened: nothing of one company may show for the next. */
  private readonly closed = { ...this };

  client: PayrollClient | undefined = undefined;
  payrollPreferences: PayrollPreferences = {};
  isNewPayrollTourActive = false;
  readonly viewManager = observable({ currentView: PayrollApplicationConstants.PAYROLL_CENTER as string });
  /** Checks put themselves in at the first edit, and take themselves out. */
  readonly unsavedChecks = observable.set<PayrollCheck>([], { deep: false });

  constructor(
    readonly clientHelper = inject(ClientHelper),
    private readonly runtime = inject(RuntimeConfigService),
  ) {
    makeAutoObservable<PayrollState, 'closed' | 'runtime'>(this, { closed: false, runtime: false, clientHelper: false }, { deep: false });
  }

  get dirtyChecks(): PayrollCheck[] {
    return [...this.unsavedChecks];
  }
  checksAreDirty(): boolean {
    return this.unsavedChecks.size > 0;
  }
  /** For one that was deleted. Others leave by being saved, or by discarding their changes. */
  removeDirtyCheck(check: PayrollCheck): void {
    this.unsavedChecks.delete(check);
  }

  get isImplicitSave(): boolean {
    return this.payrollPreferences.implicitSave ?? this.payrollPreferences.implicit_save ?? false;
  }
  /** Whether rates and amounts of people are to be hidden: also as long as nobody knows what the user may see. */
  get isPayMasked(): boolean {
    return this.payrollSecurity?.payRateSalaryAmountsPermissions.masked ?? true;
  }
  /** Whether totals are to be hidden: also as long as nobody knows what the user may see. */
  get areTotalsMasked(): boolean {
    return this.payrollSecurity?.areTotalsMasked ?? true;
  }

  isInternalUser(): boolean {
    return this.runtime.isInternalUser();
  }
  clientHasProduct(productCode: string): boolean {
    return this.clientHelper.userInfoHelper.clientHasProduct(this.client?.displayId ?? '', productCode);
  }
  isOnPayrollEntryView(): boolean {
    return this.viewManager.currentView === PayrollApplicationConstants.PAYROLL_ENTRY_VIEW;
  }
  /** It has been handed over to be paid. */
  isSelectedPayPeriodReleased(): boolean {
    return this.selectedPayPeriod !== undefined && !this.isOpenForEntry;
  }
  /** Nothing can be changed once it has been submitted. */
  get isOpenForEntry(): boolean {
    const status = this.selectedPayPeriod?.payPeriodStatusType.id;
    return status === 'INITIAL' || status === 'ENTRY';
  }

  /** How the payroll stands after a change; nothing, when another one has been opened meanwhile. */
  receiveStanding({ payPeriod, totals }: PayrollStanding): void {
    if (payPeriod.primaryId.entityKey !== this.selectedPayPeriod?.primaryId.entityKey) return;
    this.selectedPayPeriod = payPeriod;
    this.savedTotals = addTotals(Object.values(totals).map(totalsOf));
  }

  /** Forgets the payroll, with whatever is unsaved: ask first. */
  close(): void {
    Object.assign(this, this.closed);
    this.unsavedChecks.clear();
  }
}
