import { logAndSwallow, objection } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import { RuntimeConfigService } from '@vandrel/framework/runtime-config';
import type { ClientPayrollData, PayPeriod, PayTypeGroup } from '@vandrel/payroll/records';
import type { Standing } from '@vandrel/payroll/saving';
import type { RestPayrollSecurity } from '@vandrel/payroll/security';
import type { PayrollKey } from '@vandrel/payroll/service';
import { isEqual } from 'es-toolkit';
import { observable } from 'mobx';
import { PayrollApplicationConstants } from '../constants';
import { isOpenForEntry } from '../model/pay-period';
import type { PayeeFilter } from '../model/payee-filter';
import type { PayrollCheck } from '../model/payroll-check';
import { addTotals, type PayrollPayee, type Totals, totalsOf, zeroTotals } from '../model/payroll-payee';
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
  /** The older name of `implicitSave`, in records that were stored under it. */
  implicit_save?: boolean;
  minutesPreference?: boolean;
  line_dates?: boolean;
  sort_order?: string;
  primary_line_item?: string;
  secondary_line_item?: string;
  tertiary_line_item?: string;
  page_size?: number;
  /** Whom the list has shown last. */
  filter?: PayeeFilter;
  /** The saved filter that each payroll is opened with, in place of the last one. */
  default_filter?: string;
  /** The earnings last chosen in the list, and for each group. */
  list_layout?: string;
  group_layouts?: Partial<Record<PayTypeGroup, string>>;
  /** Those that payrolls are opened with, by `defaultLayoutKey`. */
  default_layouts?: Readonly<Record<string, string>>;
}

/** The payroll that is being entered: one for the application, shared by its views, drawers and services. */
export class PayrollState {
  static readonly registeredName = 'PayrollState';
  static readonly EVENTS = payrollEvents;
  readonly clientHelper = inject(ClientHelper);
  private readonly runtime = inject(RuntimeConfigService);

  selectedPayPeriod: PayPeriod | undefined = undefined;
  /** Undefined until it is known what the user may see: show no figure before. */
  payrollSecurity: RestPayrollSecurity | undefined = undefined;
  clientPayrollData: ClientPayrollData | undefined = undefined;
  payeeList: readonly PayrollPayee[] = [];
  currentPagePayeeList: readonly PayrollPayee[] | undefined = undefined;
  /** The order in which the check drawer goes from payee to payee. */
  checkDrawerPayeeList: readonly PayrollPayee[] | undefined = undefined;
  selectedChecksItem: PayrollPayee | undefined = undefined;
  selectedCheck: PayrollCheck | undefined = undefined;
  /** Somebody goes to pay entry to pay this worker or vendor or, without one, whoever comes first: that field is to have the focus. */
  toPay: { workerId?: string } | undefined = undefined;
  checksForRetry: readonly PayrollCheck[] = [];
  overrideFilterId: string | undefined = undefined;
  overrideFilterName: string | undefined = undefined;
  overrideLayoutId: string | undefined = undefined;
  invalidClient = false;
  initialized = false;
  userClosedUnflaggedChecks = false;
  userClosedCheckStubBlockNotification = false;
  _originOfStartPayrollView: string | undefined = undefined;
  /** The choice on the start view, for when the user comes back to it. */
  selectedStartPayrollOption: string | undefined = undefined;
  /** Of all payees, as the service last sent them. */
  savedTotals: Totals = zeroTotals;
  /** The initial values of all fields above. `close()` puts them back, so that nothing of one company shows for the next. */
  private readonly closed = { ...this };

  client: PayrollClient | undefined = undefined;
  payrollPreferences: PayrollPreferences = {};
  isNewPayrollTourActive = false;
  readonly viewManager = observable({ currentView: PayrollApplicationConstants.PAYROLL_CENTER as string });
  /** Each check adds itself when it is edited, and removes itself when it is saved or its changes are discarded. */
  readonly unsavedChecks = observable.set<PayrollCheck>([], { deep: false });

  constructor() {
    observed(this);
  }

  /** Identifies the open payroll in requests. */
  get key(): PayrollKey {
    return { clientId: this.client?.displayId ?? '', payPeriodId: this.selectedPayPeriod?.primaryId.entityKey ?? '' };
  }

  get dirtyChecks(): PayrollCheck[] {
    return [...this.unsavedChecks];
  }
  checksAreDirty(): boolean {
    return this.unsavedChecks.size > 0;
  }
  /** Only for a check that was deleted: others remove themselves. */
  removeDirtyCheck(check: PayrollCheck): void {
    this.unsavedChecks.delete(check);
  }

  /** How the user likes to enter pay: in groups, in pages, or in a spreadsheet. */
  get gridLayout(): string {
    const { GRID_LAYOUT, GRID_LAYOUT_DEFAULT } = PayrollApplicationConstants;
    return this.payrollPreferences[GRID_LAYOUT] ?? GRID_LAYOUT_DEFAULT;
  }
  get isImplicitSave(): boolean {
    return this.payrollPreferences.implicitSave ?? this.payrollPreferences.implicit_save ?? false;
  }
  /** Totals of more than one payee, for which there is a right of its own. */
  asSeen(totals: Totals): Totals {
    return this.areTotalsMasked ? { ...totals, amount: null } : totals;
  }
  /** Whether rates and amounts of people are hidden, and can’t be entered: also as long as nobody knows what the user may see. */
  get isPayMasked(): boolean {
    return this.payrollSecurity?.payRateSalaryAmountsPermissions.masked ?? true;
  }
  /** Whether totals are to be hidden: also as long as nobody knows what the user may see. */
  get areTotalsMasked(): boolean {
    return this.payrollSecurity?.areTotalsMasked ?? true;
  }

  /** Whether the ends of people's tax numbers may be shown: not before that is known. */
  get showsTaxNumbers(): boolean {
    return this.payrollSecurity?.showsTaxNumbers() ?? false;
  }

  isInternalUser(): boolean {
    return this.runtime.isInternalUser();
  }
  /** Any of the codes will do. */
  clientHasProduct(productCodes: string | readonly string[]): boolean {
    return this.clientHelper.hasProduct(this.key.clientId, productCodes);
  }
  isOnPayrollEntryView(): boolean {
    return this.viewManager.currentView === PayrollApplicationConstants.PAYROLL_ENTRY_VIEW;
  }
  /** It has been submitted. */
  isSelectedPayPeriodReleased(): boolean {
    return this.selectedPayPeriod !== undefined && !this.isOpenForEntry;
  }
  get isOpenForEntry(): boolean {
    return this.selectedPayPeriod !== undefined && isOpenForEntry(this.selectedPayPeriod);
  }

  /** Whether anything on the check can be changed. */
  isEditable(check: PayrollCheck): boolean {
    return this.isOpenForEntry && !check.getIsOtherCheck() && !check.isOnPaper;
  }

  /** Before it is changed: the service may take that also after a colleague has submitted it. Ask beside whatever else is looked at. */
  async mustBeOpen(): Promise<void> {
    const { key } = this;
    const payPeriod = await inject(PayrollDataService).getPayPeriod(key).catch(logAndSwallow('It is not known how the payroll stands.'));
    if (!payPeriod || isOpenForEntry(payPeriod)) return;
    // Nothing offers to change it any more.
    if (this.isOpen(key)) this.takePayPeriod(payPeriod);
    throw objection('payroll.message.submitted');
  }

  /** For answers that take their time: another payroll, of another company, has the same people or none of them. */
  isOpen(key: PayrollKey): boolean {
    return isEqual(this.key, key);
  }

  /** Takes in what has changed of a company's earnings, layouts or filters. Ignored when another company's payroll has been opened meanwhile. */
  receiveClientData(clientId: string, changes: Partial<ClientPayrollData>): void {
    if (this.clientPayrollData && this.key.clientId === clientId) this.clientPayrollData = { ...this.clientPayrollData, ...changes };
  }

  /** One that does not say how it stands must not pass for submitted. */
  takePayPeriod(payPeriod: PayPeriod): void {
    const { payPeriodStatusType } = this.selectedPayPeriod ?? {};
    this.selectedPayPeriod = payPeriod.payPeriodStatusType?.id ? payPeriod : { ...payPeriod, payPeriodStatusType };
  }

  /** Takes in what the service says of the payroll after a change. Ignored when another payroll has been opened meanwhile. */
  receiveStanding({ payPeriod, totals }: Standing): void {
    if (payPeriod.primaryId.entityKey !== this.key.payPeriodId) return;
    this.takePayPeriod(payPeriod);
    this.savedTotals = addTotals(Object.values(totals).map(totalsOf));
  }

  /**
   * For whatever reads checks. An answer that left before a change and comes after it would undo that on the screen: then it is
   * asked for again.
   */
  async askUntilCurrent<T>(ask: () => Promise<T>): Promise<T> {
    const { savedTotals, key } = this;
    const answer = await ask();
    return this.savedTotals !== savedTotals && this.isOpen(key) ? this.askUntilCurrent(ask) : answer;
  }

  /** Forgets the payroll and its unsaved checks. Whoever calls this has asked the user before. */
  close(): void {
    Object.assign(this, this.closed);
    this.unsavedChecks.clear();
  }
}
