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
  NumberOrText,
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
  type PrintedPayeeKind,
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
    (rows: readonly PrintRow[], payeeKind: PrintedPayeeKind, onPrinted: () => void) =>
      this.print(rows, payeeKind, onPrinted),
    printListMessageArea,
  );
  /** Opens the finished document. Set if the browser blocked it and needs another click. */
  document: OpenDocumentCallback | undefined = undefined;
  private chosenPayPeriodId: string | undefined = undefined;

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
    this.chosenPayPeriodId = id;
  }

  get canPrint(): boolean {
    return canPrintChecks(this.state);
  }
  get isActive(): boolean {
    return this.tab === 'active';
  }
  get hasVendors(): boolean {
    return this.state.payeeList.some((payee) => payee.isVendor);
  }
  get payPeriod(): PayPeriod | undefined {
    if (this.isActive) return this.state.selectedPayPeriod;
    const { value: periods = [] } = this.history;
    return (
      periods.find(({ primaryId }) => primaryId.entityKey === this.chosenPayPeriodId) ?? periods[0]
    );
  }
  choosePayPeriod(payPeriodId: string): void {
    this.chosenPayPeriodId = payPeriodId;
  }
  showTab(tab: PrintListTab): void {
    this.tab = tab;
    this.document = undefined;
    inject(ServerMessageService).areas.clear(printListMessageArea);
  }

  async loadWorkerChecks(payPeriod: PayPeriod): Promise<PrintRow[]> {
    const { isActive } = this;
    const checks = await this.loadTotalsWithKinds(payPeriod);
    const idsPrintedBefore = await this.loadIdsPrintedBefore(payPeriod, checks);
    const idsPrintedHere = isActive
      ? this.idsPrintedHere
      : await this.recordPrinted(payPeriod, 'workers');
    const printedIds = new Set([...idsPrintedBefore, ...idsPrintedHere]);
    const workers = await this.loadWorkers(payPeriod, checks);
    // In an open payroll, only checks with final figures can be printed. Voiding checks are never
    // printed.
    const printableChecks = checks.filter((check) =>
      isActive ? isFinal(check) : check.checkTypeId !== 'VOID',
    );
    return printableChecks.map((check) => {
      const worker = workers.get(check.workerPk);
      return {
        id: check.checkId,
        name: worker ? workerName(worker) : check.workerPk,
        number: worker?.employmentId,
        kind: check.checkTypeId,
        amount: bigDecimalOrHidden(check.totalEarningAmount),
        isPrinted: printedIds.has(check.checkId) || check.isPrinted,
      };
    });
  }

  /** Returns the workers by id, also those that only the processed payroll has. */
  private async loadWorkers(payPeriod: PayPeriod, checks: readonly CheckTotalRecord[]) {
    const { payeeList, key } = this.state;
    const workers = new Map(payeeList.map(({ id, worker }) => [id, worker]));
    if (checks.every(({ workerPk }) => workers.has(workerPk))) return workers;
    // Workers who have left the company since are only listed in the processed payroll.
    const payees = await this.data
      .getPayees({ clientId: key.clientId, payPeriodId: payPeriod.primaryId.entityKey })
      .catch(logAndSwallow('Checks can be printed all the same:'));
    for (const { pk, worker } of payees ?? []) workers.set(pk, worker);
    return workers;
  }

  /**
   * Loads the totals of all checks. Some services send the kind of a check as a number. Its name is
   * in the check's own record.
   */
  private async loadTotalsWithKinds(payPeriod: PayPeriod): Promise<CheckTotalRecord[]> {
    const totals = await loadCheckTotals(this.state, payPeriod);
    const totalsWithoutKind = totals.filter(({ checkTypeId }) => !kinds.includes(checkTypeId));
    const checks = await this.loadChecks(payPeriod, totalsWithoutKind);
    const kindsById = new Map(checks.map(({ id, checkType }) => [id.entityKey, checkType.value]));
    return totals.map((total) => ({
      ...total,
      checkTypeId: kindsById.get(total.checkId) ?? total.checkTypeId,
    }));
  }
  /**
   * Returns the ids of checks that were printed before their payroll was processed. Only the
   * checks' own records contain this.
   */
  private async loadIdsPrintedBefore(
    payPeriod: PayPeriod,
    totals: readonly CheckTotalRecord[],
  ): Promise<(string | undefined)[]> {
    const checks = await this.loadChecks(payPeriod, totals.filter(isFinal));
    const printedChecks = checks.filter((check) => check.locallyPrintedIndicator);
    return printedChecks.map(({ id }) => id.entityKey);
  }
  /** The ids of the open payroll's checks that were printed on this page. */
  private get idsPrintedHere(): readonly (string | undefined)[] {
    const checks = this.state.payeeList.flatMap((payee) => payee.checks ?? []);
    const printedChecks = checks.filter((check) => check.locallyPrintedIndicator);
    return printedChecks.map((check) => check.getId());
  }
  /** Records these checks as printed, and returns all that were printed on this page. */
  private recordPrinted(
    payPeriod: PayPeriod,
    payeeKind: PrintedPayeeKind,
    checkIds?: readonly string[],
  ): Promise<readonly string[]> {
    const { clientId } = this.state.key;
    return inject(PrintedCheckRecorder).record(clientId, payPeriod, payeeKind, checkIds);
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

  async loadVendorChecks(
    payPeriod: PayPeriod,
    { page, size: pageSize, search: searchValue }: { page: number; size: number; search: string },
  ) {
    const { state, isActive } = this;
    const request = {
      clientId: state.key.clientId,
      payPeriodId: payPeriod.primaryId.entityKey,
      isPostProc: !isActive,
      searchValue,
    };
    if (!isActive) void this.recordPrinted(payPeriod, 'vendors');
    const { checks, metaData } = await inject(PrintListThirdPartyCheckService).fetch(
      { pageNumber: page - 1, pageSize },
      request,
    );
    const rows = isActive
      ? (checks as VendorCheckGroup[]).flatMap((group) =>
          group.checks.map((check) => printRowOf(check, group.agencyInfo.name)),
        )
      : (checks as ProcessedVendorCheck[]).map((check) => printRowOf(check, check.agencyInfo.name));
    return { rows, total: metaData?.pagination?.totalElements ?? rows.length };
  }

  /**
   * Prints the selected checks. `onPrinted` is called once they are printed, which may need another
   * click.
   */
  private async print(
    rows: readonly PrintRow[],
    payeeKind: PrintedPayeeKind,
    onPrinted: () => void,
  ) {
    const { payPeriod, isActive } = this;
    const { clientId } = this.state.key;
    if (!payPeriod) return;
    if (isActive && payeeKind === 'workers') {
      const service = inject(ManagePayPeriodService);
      const hasOpenEarlierPayrolls = await service.hasOpenEarlierPayrolls(clientId, payPeriod);
      if (hasOpenEarlierPayrolls) throw objection('payroll.print.earlierFirst');
    }
    const printedNames =
      payeeKind === 'vendors'
        ? await this.loadPrintedVendors(rows, payPeriod)
        : await this.loadPrintedWorkers(rows, payPeriod);
    const isConfirmed = await confirmReprint(printedNames);
    if (!isConfirmed) return;
    this.document = undefined;
    const checkIds = rows.map(({ id }) => id);
    const { guid: userGUID } = userInfo();
    if (isActive) await inject(PrintCheckService).createClientSiteChecks(checkIds, clientId);
    // The check date of the payroll. With an earlier date, checks could be cashed too early. With a
    // later one, they could fall into another year than on the W-2.
    const printDate = printDateOf(isActive ? null : payPeriod.checkDate);
    const documentIds = isActive ? undefined : await this.loadDocumentIds(payPeriod, userGUID);
    const openChecks = await inject(OnsiteChecksPDFService).load({
      request: { checkIds, documentIds, printDate },
      payPeriod,
      userGUID,
      clientId,
      isPreProcessing: isActive,
    });
    const recordAsPrinted = async () => {
      if (isActive) this.markAsPrinted(checkIds);
      else await this.recordPrinted(payPeriod, payeeKind, checkIds);
      const isVendor = payeeKind === 'vendors';
      if (isVendor) inject(PrintListThirdPartyCheckService).invalidate();
      PayrollState.EVENTS.CHECK_PRINT_STATUS_CHANGED.onNext({ success: true, isVendor });
      onPrinted();
    };
    await this.openDocument(async () => {
      await openChecks();
      void recordAsPrinted();
    });
  }
  /**
   * Returns the workers whose checks are already printed. "Select all" includes rows that the user
   * hasn't seen, and a colleague may have printed some.
   */
  private async loadPrintedWorkers(
    rows: readonly PrintRow[],
    payPeriod: PayPeriod,
  ): Promise<string[]> {
    const selectedIds = new Set(rows.map(key));
    const currentRows = await this.loadWorkerChecks(payPeriod);
    const printedRows = currentRows.filter(({ id, isPrinted }) => isPrinted && selectedIds.has(id));
    return printedRows.map(({ name }) => name);
  }
  /**
   * Returns the vendors whose checks are already printed. Only the print log has the checks that
   * colleagues printed, by vendor name.
   */
  private async loadPrintedVendors(
    rows: readonly PrintRow[],
    payPeriod: PayPeriod,
  ): Promise<string[]> {
    const { clientId } = this.state.key;
    const log = await printService
      .printLog({ clientId, payPeriodId: payPeriod.primaryId.entityKey })
      .catch((error) => {
        // Not every firm keeps a print log.
        if (isMissing(error)) return undefined;
        throw error;
      });
    const printedNames = new Set(log?.flatMap(({ payeeNames = [] }) => payeeNames));
    const printedIds = this.isActive
      ? this.idsPrintedHere
      : await this.recordPrinted(payPeriod, 'vendors');
    const printedRows = rows.filter(
      ({ id, name }) => printedNames.has(name) || printedIds.includes(id),
    );
    return uniq(printedRows.map(({ name }) => name));
  }
  /** Marks checks as printed. They can't be changed any more. */
  private markAsPrinted(checkIds: readonly string[]) {
    const printedIds = new Set(checkIds);
    const checks = this.state.payeeList.flatMap((payee) => payee.checks ?? []);
    for (const check of checks) if (printedIds.has(check.getId() ?? '')) check.markPrinted();
  }
  private loadDocumentIds({ primaryId }: PayPeriod, userGUID: string): Promise<string[]> {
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
const printRowOf = (
  { id, amount }: { id: string; amount: NumberOrText | null },
  name: string,
): PrintRow => ({ id, name, amount: bigDecimalOrHidden(amount) });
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
    load: (payPeriod) => print.loadWorkerChecks(payPeriod!),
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
    load: (payPeriod, query) => print.loadVendorChecks(payPeriod!, query),
    columns: {
      name: { text: 'payroll.printList.payee', search: true },
      amount: { text: 'payroll.printList.amount', draw: AmountCell, align: 'end' },
    },
    select: 'many',
    size: 25,
  });
