import { objection } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import { RuntimeConfigService } from '@vandrel/framework/runtime-config';
import type { ClientPayrollData, PayPeriod, PayTypeGroup } from '@vandrel/payroll/records';
import type { PayPeriodWithTotals } from '@vandrel/payroll/saving';
import type { RestPayrollSecurity } from '@vandrel/payroll/security';
import type { PayrollKey } from '@vandrel/payroll/service';
import { isEqual } from 'es-toolkit';
import { observable } from 'mobx';
import { PayrollApplicationConstants } from '../constants';
import { isOpenForEntry } from '../model/pay-period';
import type { PayeeFilter } from '../model/payee-filter';
import type { PayrollCheck } from '../model/payroll-check';
import {
  addTotals,
  type PayrollPayee,
  type Totals,
  totalsOf,
  zeroTotals,
} from '../model/payroll-payee';
import { ClientHelper } from './client-helper';
import { PayrollDataService } from './payroll-data-service';
import { payrollEvents } from './payroll-events';

export interface PayrollClient {
  caid: string;
  /** The client account number. */
  displayId: string;
  displayName: string;
}

export interface PayrollPreferences {
  grid_layout?: string;
  implicitSave?: boolean;
  /** The old name of `implicitSave`. Older records still use it. */
  implicit_save?: boolean;
  minutesPreference?: boolean;
  line_dates?: boolean;
  sort_order?: string;
  primary_line_item?: string;
  secondary_line_item?: string;
  tertiary_line_item?: string;
  page_size?: number;
  /** The filter that was last applied in the list. */
  filter?: PayeeFilter;
  /** The id of the saved filter that applies when a payroll is opened, instead of the last one. */
  default_filter?: string;
  /** The earnings layout last chosen in the list. Below it, those of each group. */
  list_layout?: string;
  group_layouts?: Partial<Record<PayTypeGroup, string>>;
  /** The default layouts when a payroll is opened, by `defaultLayoutKey`. */
  default_layouts?: Readonly<Record<string, string>>;
}

/**
 * The open payroll. There is one for the application, shared by its views, drawers and services.
 */
export class PayrollState {
  static readonly registeredName = 'PayrollState';
  static readonly EVENTS = payrollEvents;
  readonly clientHelper = inject(ClientHelper);
  private readonly runtime = inject(RuntimeConfigService);

  selectedPayPeriod: PayPeriod | undefined = undefined;
  /** What the user may see. Don't show any figure while it is undefined. */
  payrollSecurity: RestPayrollSecurity | undefined = undefined;
  clientPayrollData: ClientPayrollData | undefined = undefined;
  payeeList: readonly PayrollPayee[] = [];
  currentPagePayeeList: readonly PayrollPayee[] | undefined = undefined;
  /** The order in which the check drawer moves from payee to payee. */
  checkDrawerPayeeList: readonly PayrollPayee[] | undefined = undefined;
  selectedChecksItem: PayrollPayee | undefined = undefined;
  selectedCheck: PayrollCheck | undefined = undefined;
  /**
   * Set when the user opens pay entry to pay a certain worker or vendor, or else the first one.
   * Their field gets the focus.
   */
  payeeToFocus: { workerId?: string } | undefined = undefined;
  checksForRetry: readonly PayrollCheck[] = [];
  overrideFilterId: string | undefined = undefined;
  overrideFilterName: string | undefined = undefined;
  overrideLayoutId: string | undefined = undefined;
  invalidClient = false;
  initialized = false;
  userClosedUnflaggedChecks = false;
  userClosedCheckStubBlockNotification = false;
  _originOfStartPayrollView: string | undefined = undefined;
  /** The user's choice on the start view. It is selected again if they return. */
  selectedStartPayrollOption: string | undefined = undefined;
  /** The totals of all payees, as the service last sent them. */
  savedTotals: Totals = zeroTotals;
  /**
   * The initial values of all fields above. `close()` restores them, so that no data of one company
   * is shown for the next.
   */
  private readonly initialValues = { ...this };

  client: PayrollClient | undefined = undefined;
  payrollPreferences: PayrollPreferences = {};
  isNewPayrollTourActive = false;
  readonly viewManager = observable({
    currentView: PayrollApplicationConstants.PAYROLL_CENTER as string,
  });
  /**
   * The unsaved checks. Each check adds itself when it is edited, and removes itself when it is
   * saved or its changes are discarded.
   */
  readonly unsavedChecks = observable.set<PayrollCheck>([], { deep: false });

  constructor() {
    observed(this);
  }

  get key(): PayrollKey {
    return {
      clientId: this.client?.displayId ?? '',
      payPeriodId: this.selectedPayPeriod?.primaryId.entityKey ?? '',
    };
  }

  get dirtyChecks(): PayrollCheck[] {
    return [...this.unsavedChecks];
  }
  checksAreDirty(): boolean {
    return this.unsavedChecks.size > 0;
  }
  /** Removes a deleted check. Other checks remove themselves. */
  removeDirtyCheck(check: PayrollCheck): void {
    this.unsavedChecks.delete(check);
  }

  /** The view that the user has chosen for pay entry: groups, pages, or spreadsheet. */
  get gridLayout(): string {
    const { GRID_LAYOUT, GRID_LAYOUT_DEFAULT } = PayrollApplicationConstants;
    return this.payrollPreferences[GRID_LAYOUT] ?? GRID_LAYOUT_DEFAULT;
  }
  get isImplicitSave(): boolean {
    return this.payrollPreferences.implicitSave ?? this.payrollPreferences.implicit_save ?? false;
  }
  /**
   * Hides the amount if the user may not see totals. Use it for totals of several payees, which
   * have their own right.
   */
  withoutHiddenAmount(totals: Totals): Totals {
    return this.areTotalsMasked ? { ...totals, amount: null } : totals;
  }
  /**
   * True if rates and amounts are hidden and can't be entered. Also true until the user's rights
   * are loaded.
   */
  get isPayMasked(): boolean {
    return this.payrollSecurity?.payRateSalaryAmountsPermissions.masked ?? true;
  }
  /** True if totals are hidden. Also true until the user's rights are loaded. */
  get areTotalsMasked(): boolean {
    return this.payrollSecurity?.areTotalsMasked ?? true;
  }

  /**
   * True if the last digits of tax numbers may be shown. False until the user's rights are loaded.
   */
  get showsTaxNumbers(): boolean {
    return this.payrollSecurity?.showsTaxNumbers() ?? false;
  }

  isInternalUser(): boolean {
    return this.runtime.isInternalUser();
  }
  /** True if the company has at least one of these products. */
  clientHasProduct(productCodes: string | readonly string[]): boolean {
    return this.clientHelper.hasProduct(this.key.clientId, productCodes);
  }
  isOnPayrollEntryView(): boolean {
    return this.viewManager.currentView === PayrollApplicationConstants.PAYROLL_ENTRY_VIEW;
  }
  /** True if the payroll has been submitted. */
  isSelectedPayPeriodReleased(): boolean {
    return this.selectedPayPeriod !== undefined && !this.isOpenForEntry;
  }
  get isOpenForEntry(): boolean {
    return this.selectedPayPeriod !== undefined && isOpenForEntry(this.selectedPayPeriod);
  }

  isEditable(check: PayrollCheck): boolean {
    return this.isOpenForEntry && !check.getIsOtherCheck() && !check.isOnPaper;
  }

  /**
   * Rejects if the payroll has been submitted, or if its status can't be loaded. Call it before
   * each change, because the service may still accept changes after a colleague has submitted it.
   * Run it in parallel with other requests.
   */
  async mustBeOpen(): Promise<void> {
    const { key } = this;
    const payPeriod = await inject(PayrollDataService).getPayPeriod(key);
    if (isOpenForEntry(payPeriod)) return;
    // Stores the new status, so that no view offers changes any more.
    if (this.isOpen(key)) this.storePayPeriod(payPeriod);
    throw objection('payroll.message.submitted');
  }

  /**
   * True if this payroll is still open. Check it after each slow request, because another payroll
   * may have the same people.
   */
  isOpen(key: PayrollKey): boolean {
    return isEqual(this.key, key);
  }

  /**
   * Updates the company's earnings, layouts or filters. Ignored if another company's payroll has
   * been opened meanwhile.
   */
  receiveClientData(clientId: string, changes: Partial<ClientPayrollData>): void {
    if (this.clientPayrollData && this.key.clientId === clientId)
      this.clientPayrollData = { ...this.clientPayrollData, ...changes };
  }

  /**
   * Stores the pay period. If it has no status, the old one is kept. Otherwise the payroll would
   * look submitted.
   */
  storePayPeriod(payPeriod: PayPeriod): void {
    const { payPeriodStatusType } = this.selectedPayPeriod ?? {};
    this.selectedPayPeriod = payPeriod.payPeriodStatusType?.id
      ? payPeriod
      : { ...payPeriod, payPeriodStatusType };
  }

  /**
   * Stores the state of the payroll after a change. Ignored if another payroll has been opened
   * meanwhile.
   */
  receivePayPeriodWithTotals({ payPeriod, totals }: PayPeriodWithTotals): void {
    if (payPeriod.primaryId.entityKey !== this.key.payPeriodId) return;
    this.storePayPeriod(payPeriod);
    this.savedTotals = addTotals(Object.values(totals).map(totalsOf));
  }

  /**
   * Use this for every request that reads checks. If the payroll was changed while the request was
   * running, its response is outdated, so the request is sent again.
   */
  async loadUntilCurrent<T>(ask: () => Promise<T>): Promise<T> {
    const { savedTotals, key } = this;
    const answer = await ask();
    return this.savedTotals !== savedTotals && this.isOpen(key)
      ? this.loadUntilCurrent(ask)
      : answer;
  }

  /** Closes the payroll and drops its unsaved checks. Ask the user before you call it. */
  close(): void {
    Object.assign(this, this.initialValues);
    this.unsavedChecks.clear();
  }
}
