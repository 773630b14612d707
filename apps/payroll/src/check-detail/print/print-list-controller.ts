import { Action } from '@vandrel/framework/action';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { isMissing, logAndSwallow, objection } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { list } from '@vandrel/framework/list';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import { userInfo } from '@vandrel/framework/user';
import { bigDecimalOrHidden } from '@vandrel/payroll/figures';
import { printService } from '@vandrel/payroll/printing';
import type {
  CheckRecord,
  CheckTotalRecord,
  CheckTypeValue,
  PayPeriod,
} from '@vandrel/payroll/records';
import { uniq } from 'es-toolkit';
import { workerName } from '../../model/payroll-payee';
import { PayrollDataService } from '../../state/payroll-data-service';
import { PayrollState } from '../../state/payroll-state';
import { AmountCell, CheckKindCell, PayeeCell, PrintStateCell } from './print-list-cells';
import { canPrintChecks } from './print-rules';
import {
  confirmReprint,
  loadCheckTotals,
  ManagePayPeriodService,
  OnsiteChecksPDFService,
  type OpenDocumentCallback,
  PrintCheckService,
  PrintedCheckRecorder,
  printDateOf,
  tryToOpenDocument,
} from './print-services';
import {
  PrintListThirdPartyCheckService,
  type ProcessedVendorCheck,
  type VendorCheckGroup,
} from './vendor-checks';

export const autoId = 'vandrel.app.payroll.drawer.printList';
export const printListMessageArea = `${autoId}.messages`;

/** The tabs: the open payroll, or processed payrolls. */
export type PrintListTab = 'active' | 'history';

export interface PrintListContext {
  /**
   * The processed payroll whose checks are to be printed. Without it, the list shows the open
   * payroll.
   */
  processedPayPeriodId?: string;
}

export interface PrintRow {
  id: string;
  name: string;
  /** The worker's number, because some workers have the same name. */
  number?: string | null | undefined;
  /** The kind of a worker's check. */
  kind?: string;
  amount: ReturnType<typeof bigDecimalOrHidden>;
  isPrinted?: boolean;
}

export class PrintListController {
  readonly state = inject(PayrollState);
  private readonly data = inject(PayrollDataService);
  readonly drawer = new DrawerBase<PrintListContext>();
  /** The processed payrolls, latest first. */
  readonly history = new Load(async () =>
    (await this.data.getPayPeriods(this.state.key.clientId, ['RELEASED'])).toReversed(),
  );
  tab: PrintListTab = 'active';
  readonly printing = new Action(
    (rows: readonly PrintRow[], isVendors: boolean, done: () => void) =>
      this.print(rows, isVendors, done),
    printListMessageArea,
  );
  /** Opens the finished document. Set if the browser blocked it and needs another click. */
  document: OpenDocumentCallback | undefined = undefined;
  private chosen: string | undefined = undefined;

  constructor() {
    observed(this);
  }

  connect({ id }: Place) {
    void this.drawer.register(this, { id, init: this.open });
    // The cached vendor checks are dropped when the drawer closes, because checks may change before
    // it opens again.
    return [this.history.start(), () => inject(PrintListThirdPartyCheckService).invalidate()];
  }

  private open() {
    const { processedPayPeriodId: id } = this.drawer.context ?? {};
    if (!id) return;
    this.tab = 'history';
    this.chosen = id;
  }

  get canPrint(): boolean {
    return canPrintChecks(this.state);
  }
  get isActive(): boolean {
    return this.tab === 'active';
  }
  get hasVendors(): boolean {
    return this.state.payeeList.some((item) => item.isVendor);
  }
  get payPeriod(): PayPeriod | undefined {
    if (this.isActive) return this.state.selectedPayPeriod;
    const { value: periods = [] } = this.history;
    return periods.find(({ primaryId }) => primaryId.entityKey === this.chosen) ?? periods[0];
  }
  choose(payPeriodId: string): void {
    this.chosen = payPeriodId;
  }
  show(tab: PrintListTab): void {
    this.tab = tab;
    this.document = undefined;
    inject(ServerMessageService).areas.clear(printListMessageArea);
  }

  async workers(payPeriod: PayPeriod): Promise<PrintRow[]> {
    const { state, isActive } = this;
    const found = await this.loadTotalsWithKinds(payPeriod);
    const printed = new Set([
      ...(await this.printedBefore(payPeriod, found)),
      ...(isActive
        ? this.printedHere
        : await inject(PrintedCheckRecorder).record(state.key.clientId, payPeriod, false)),
    ]);
    const payees = new Map(state.payeeList.map(({ id, worker }) => [id, worker]));
    if (found.some(({ workerPk }) => !payees.has(workerPk))) {
      // The payees of the processed payroll. Workers who have left the company since are only
      // listed there.
      const paid = await this.data
        .getPayees({ clientId: state.key.clientId, payPeriodId: payPeriod.primaryId.entityKey })
        .catch(logAndSwallow('Checks can be printed all the same:'));
      for (const { pk, worker } of paid ?? []) payees.set(pk, worker);
    }
    // In an open payroll, only checks with final figures can be printed. Voiding checks are never
    // printed.
    const shown = found.filter((one) => (isActive ? isFinal(one) : one.checkTypeId !== 'VOID'));
    return shown.map(
      ({ checkId: id, workerPk, checkTypeId: kind, isPrinted, totalEarningAmount }) => {
        const worker = payees.get(workerPk);
        const name = worker ? workerName(worker) : workerPk;
        const amount = bigDecimalOrHidden(totalEarningAmount);
        return {
          id,
          name,
          number: worker?.employmentId,
          kind,
          amount,
          isPrinted: printed.has(id) || isPrinted,
        };
      },
    );
  }

  /**
   * Loads the totals of all checks. Some services send the kind of a check as a number. Its name is
   * in the check's own record.
   */
  private async loadTotalsWithKinds(payPeriod: PayPeriod): Promise<CheckTotalRecord[]> {
    const totals = await loadCheckTotals(this.state, payPeriod);
    const unnamed = totals.filter(({ checkTypeId }) => !kinds.includes(checkTypeId));
    const checks = await this.loadChecks(payPeriod, unnamed);
    const kindById = new Map(checks.map(({ id, checkType }) => [id.entityKey, checkType.value]));
    return totals.map((one) => ({
      ...one,
      checkTypeId: kindById.get(one.checkId) ?? one.checkTypeId,
    }));
  }
  /**
   * Returns the ids of checks that were printed before their payroll was processed. Only the
   * checks' own records contain this.
   */
  private async printedBefore(
    payPeriod: PayPeriod,
    found: readonly CheckTotalRecord[],
  ): Promise<(string | undefined)[]> {
    const checks = await this.loadChecks(payPeriod, found.filter(isFinal));
    const printed = checks.filter(({ locallyPrintedIndicator }) => locallyPrintedIndicator);
    return printed.map(({ id }) => id.entityKey);
  }
  /** The ids of the open payroll's checks that were printed on this page. */
  private get printedHere(): (string | undefined)[] {
    const checks = this.state.payeeList.flatMap((item) => item.checks ?? []);
    return checks.filter((check) => check.locallyPrintedIndicator).map((check) => check.getId());
  }
  /** Loads all checks of the workers who have these checks. */
  private async loadChecks(
    { primaryId }: PayPeriod,
    totals: readonly CheckTotalRecord[],
  ): Promise<CheckRecord[]> {
    const pks = uniq(totals.map(({ workerPk }) => workerPk));
    if (pks.length === 0) return [];
    const key = { clientId: this.state.key.clientId, payPeriodId: primaryId.entityKey };
    const payees = await this.data.getChecks(key, pks);
    return payees.flatMap(({ checks }) => checks ?? []);
  }

  async vendors(payPeriod: PayPeriod, page: number, pageSize: number, searchValue: string) {
    const { state, isActive } = this;
    const request = {
      clientId: state.key.clientId,
      payPeriodId: payPeriod.primaryId.entityKey,
      isPostProc: !isActive,
      searchValue,
    };
    if (!isActive) void inject(PrintedCheckRecorder).record(state.key.clientId, payPeriod, true);
    const { checks, metaData } = await inject(PrintListThirdPartyCheckService).fetch(
      { pageNumber: page - 1, pageSize },
      request,
    );
    const rows = isActive
      ? (checks as VendorCheckGroup[]).flatMap(({ agencyInfo, checks: own }) =>
          own.map((check) => ({ ...check, ...agencyInfo })),
        )
      : (checks as ProcessedVendorCheck[]).map((check) => ({ ...check, ...check.agencyInfo }));
    return {
      rows: rows.map(
        ({ id, name, amount }): PrintRow => ({ id, name, amount: bigDecimalOrHidden(amount) }),
      ),
      total: metaData?.pagination?.totalElements ?? rows.length,
    };
  }

  /**
   * Prints the selected checks. `done` is called once they are printed, which may need another
   * click.
   */
  private async print(rows: readonly PrintRow[], isVendors: boolean, done: () => void) {
    const { payPeriod, state, isActive } = this;
    if (!payPeriod) return;
    if (
      isActive &&
      !isVendors &&
      (await inject(ManagePayPeriodService).isTooEarly(state.key.clientId, payPeriod))
    )
      throw objection('payroll.print.earlierFirst');
    const printed = await (isVendors
      ? this.printedVendors(rows, payPeriod)
      : this.printedWorkers(rows, payPeriod));
    const isConfirmed = await confirmReprint(printed);
    if (!isConfirmed) return;
    this.document = undefined;
    const checkIds = rows.map(({ id }) => id);
    const { clientId } = state.key;
    const { guid } = userInfo();
    if (isActive) await inject(PrintCheckService).createClientSiteChecks(checkIds, clientId);
    // The check date of the payroll. With an earlier date, checks could be cashed too early. With a
    // later one, they could fall into another year than on the W-2.
    const printDate = printDateOf(isActive ? null : payPeriod.checkDate);
    const documentIds = isActive ? undefined : await this.documentsOf(payPeriod, guid);
    const open = await inject(OnsiteChecksPDFService).load(
      { checkIds, documentIds, printDate },
      payPeriod,
      guid,
      clientId,
      isActive,
    );
    await this.openDocument(async () => {
      await open();
      const noted = isActive
        ? this.mark(checkIds)
        : inject(PrintedCheckRecorder).record(clientId, payPeriod, isVendors, checkIds);
      void noted.then(() => {
        if (isVendors) inject(PrintListThirdPartyCheckService).invalidate();
        PayrollState.EVENTS.CHECK_PRINT_STATUS_CHANGED.onNext({
          success: true,
          isVendor: isVendors,
        });
        done();
      });
    });
  }
  /**
   * Returns the workers whose checks are already printed. "Select all" includes rows that the user
   * hasn't seen, and a colleague may have printed some.
   */
  private async printedWorkers(rows: readonly PrintRow[], payPeriod: PayPeriod): Promise<string[]> {
    const ids = new Set(rows.map(key));
    const now = await this.workers(payPeriod);
    return now.flatMap(({ id, name, isPrinted }) => (isPrinted && ids.has(id) ? name : []));
  }
  /**
   * Returns the vendors whose checks are already printed. Only the print log has the checks that
   * colleagues printed, by vendor name.
   */
  private async printedVendors(rows: readonly PrintRow[], payPeriod: PayPeriod): Promise<string[]> {
    const { clientId } = this.state.key;
    const log = await printService
      .printLog({ clientId, payPeriodId: payPeriod.primaryId.entityKey })
      .catch((error) => {
        // Not every firm keeps a print log.
        if (isMissing(error)) return undefined;
        throw error;
      });
    const ids: readonly (string | undefined)[] = this.isActive
      ? this.printedHere
      : await inject(PrintedCheckRecorder).record(clientId, payPeriod, true);
    const printed = new Set(log?.flatMap(({ payeeNames = [] }) => payeeNames));
    return uniq(
      rows.flatMap(({ id, name }) => (printed.has(name) || ids.includes(id) ? name : [])),
    );
  }
  /** Marks checks as printed. They can't be changed any more. */
  private async mark(checkIds: readonly string[]) {
    const printed = new Set(checkIds);
    const checks = this.state.payeeList.flatMap((item) => item.checks ?? []);
    for (const check of checks) if (printed.has(check.getId() ?? '')) check.markPrinted();
  }
  private documentsOf({ primaryId }: PayPeriod, userGUID: string): Promise<string[]> {
    const { clientId } = this.state.key;
    return printService.getOnsiteChecksECSGUIDs({
      userGUID,
      clientId,
      payPeriodId: primaryId.entityKey,
      sortName: 'lastName',
    });
  }
  async openDocument(document: OpenDocumentCallback): Promise<void> {
    const isOpen = await tryToOpenDocument(document);
    this.document = isOpen ? undefined : document;
  }
}

const key = ({ id }: PrintRow) => id;
const kinds: readonly string[] = [
  'REGULAR',
  'PRE_CALCD',
  'MANUAL',
  'VOID',
  'DISABILITY',
] satisfies CheckTypeValue[];
/** True if the figures of the check are final before the payroll is processed. */
const isFinal = ({ checkTypeId }: CheckTotalRecord) =>
  checkTypeId === 'PRE_CALCD' || checkTypeId === 'MANUAL';

export const workerChecks = (print: PrintListController) =>
  list<PrintRow>()({
    key,
    subject: () => print.payPeriod,
    load: (payPeriod) => print.workers(payPeriod!),
    columns: {
      name: { text: 'payroll.printList.payee', sort: 'asc', search: true, draw: PayeeCell },
      number: { text: 'payroll.printList.payee', hidden: true, search: true },
      kind: { text: 'payroll.printList.kind', draw: CheckKindCell },
      amount: { text: 'payroll.printList.amount', draw: AmountCell, align: 'end' },
      isPrinted: { text: 'payroll.printList.status', draw: PrintStateCell },
    },
    sortedBy: 'name',
    select: 'many',
  });

export const vendorChecks = (print: PrintListController) =>
  list<PrintRow>()({
    key,
    subject: () => print.payPeriod,
    load: (payPeriod, { page, size, search }) => print.vendors(payPeriod!, page, size, search),
    columns: {
      name: { text: 'payroll.printList.payee', search: true },
      amount: { text: 'payroll.printList.amount', draw: AmountCell, align: 'end' },
    },
    select: 'many',
    size: 25,
  });
