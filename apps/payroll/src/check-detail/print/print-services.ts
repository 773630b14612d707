import { objection } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { countText } from '@vandrel/framework/money';
import { agreedTo } from '@vandrel/framework/notifications';
import { poll } from '@vandrel/framework/poll';
import { isMasked } from '@vandrel/framework/rights';
import { Tracker } from '@vandrel/framework/tracking';
import { printService } from '@vandrel/payroll/printing';
import type { OnsiteChecksRequest, PayPeriod } from '@vandrel/payroll/records';
import { chunk, difference, union } from 'es-toolkit';
import type { PayrollCheck } from '../../model/payroll-check';
import { PayrollDataService } from '../../state/payroll-data-service';
import { PayrollState } from '../../state/payroll-state';

/** Prepares the checks that the company prints on site. */
export class PrintCheckService {
  static readonly registeredName = 'PrintCheckService';
  private readonly state = inject(PayrollState);

  createClientSiteChecks(checkIds: readonly string[], clientId: string): Promise<unknown> {
    return printService.createClientSiteChecks(
      { clientId },
      { clientID: clientId, checkIds, reportKind: 'ONSITECHECK', _caid: this.state.client?.caid },
    );
  }
}

/** How many names the question lists at most. Above that, it has their number. */
const maxNames = 5;

/**
 * Asks before checks are printed again, because both copies could be cashed. `payeeNames` has the
 * payees whose checks are already printed. Without any, it resolves with true at once.
 */
export async function confirmReprint(payeeNames: readonly string[]): Promise<boolean> {
  const { length: count } = payeeNames;
  if (count === 0) return true;
  return agreedTo({
    header: 'payroll.printList.again',
    text: 'payroll.printList.againText',
    args: count > maxNames ? countText(count) : payeeNames.join('; '),
    yes: 'payroll.printList.printAgain',
  });
}

/** Loads the totals of all worker checks in a payroll, and whether each is printed. */
export const loadCheckTotals = ({ key, client }: PayrollState, { primaryId }: PayPeriod) =>
  printService.loadCheckTotals(
    { clientAcctNbr: key.clientId, payPeriodId: primaryId.entityKey },
    {
      refreshTotals: true,
      payType: '',
      workerPKs: [],
      vendorPKs: null,
      deletePK: false,
      getWorkers: true,
      getVendors: false,
      advancedFilter: null,
      _caid: client?.caid,
    },
  );

/**
 * Returns the print date as the service expects it. Noon UTC falls on the same day in every US
 * state. Midnight in the user's time zone may not.
 */
export const printDateOf = (date: PayPeriod['checkDate'] | null): string =>
  date ? `${date.day}T12:00:00.000Z` : new Date().toISOString();

/** Opens a finished document. The browser allows this only right after a click. */
export type OpenDocumentCallback = () => Promise<unknown>;
export const tryToOpenDocument = (open: OpenDocumentCallback): Promise<boolean> =>
  open().then(
    () => true,
    () => false,
  );

interface ChecksDocumentOptions {
  request: OnsiteChecksRequest;
  payPeriod: PayPeriod;
  userGUID: string;
  clientId: string;
  /** True while the payroll is open. */
  isPreProcessing: boolean;
}

/** Requests a document with checks, and waits until it is ready. */
export class OnsiteChecksPDFService {
  static readonly registeredName = 'onsiteChecksPDFService';

  /**
   * Loads the document for one check before its payroll is processed. `printDate` sets the date on
   * the check.
   */
  loadCompanyOnsiteCheckPDF(
    alternateID: string,
    printDate: string,
    payPeriod: PayPeriod,
    userGUID: string,
    clientId: string,
  ): Promise<OpenDocumentCallback> {
    return this.load({
      request: { alternateIds: [alternateID], printDate },
      payPeriod,
      userGUID,
      clientId,
      isPreProcessing: true,
    });
  }

  /** Loads a document with several checks. */
  async load({
    request,
    payPeriod,
    userGUID,
    clientId,
    isPreProcessing,
  }: ChecksDocumentOptions): Promise<OpenDocumentCallback> {
    const { payPeriodGUID, primaryId } = payPeriod;
    // The service stores the documents by this id.
    if (!payPeriodGUID) throw objection('payroll.print.failed');
    const payroll = { userGUID, clientId, payPeriodId: primaryId.entityKey, payPeriodGUID };
    const { fileName } = await printService.postOnsiteChecksPDF(payroll, request);
    const loadStatus = () => printService.getOnsiteCheckStatus({ payPeriodGUID, fileName });
    const { status } = await poll(loadStatus, {
      until: (answer) => answer.status === 'COMPLETE' || answer.status === 'FAILED',
    });
    if (status === 'FAILED') throw objection('payroll.print.failed');
    const isPreProcPrint = isPreProcessing || undefined;
    return () =>
      printService.getOnsiteChecksPDF({ clientId, payPeriodGUID, fileName, isPreProcPrint });
  }
}

/** How many ids one URL may contain. Servers refuse longer URLs. */
const maxIdsInUrl = 100;

export type PrintedPayeeKind = 'workers' | 'vendors';

/**
 * Records which checks of processed payrolls are printed. If the service can't save that, the
 * checks still count as printed here, and the record is sent again when the list is next opened.
 * Otherwise they could be printed and cashed twice.
 */
export class PrintedCheckRecorder {
  private readonly printedIds = new Map<string, readonly string[]>();
  private readonly unrecordedIds = new Map<string, readonly string[]>();

  /**
   * Records that these checks are printed. Returns the ids of all checks of the payroll that were
   * printed in this portal.
   */
  async record(
    clientId: string,
    { primaryId, payPeriodGUID }: PayPeriod,
    payeeKind: PrintedPayeeKind,
    checkIds: readonly string[] = [],
  ): Promise<readonly string[]> {
    const payPeriodId = primaryId.entityKey;
    const key = `${clientId} ${payPeriodId} ${payeeKind}`;
    const printedIds = union(this.printedIds.get(key) ?? [], checkIds);
    const unrecordedIds = union(this.unrecordedIds.get(key) ?? [], checkIds);
    this.printedIds.set(key, printedIds);
    this.unrecordedIds.set(key, unrecordedIds);
    try {
      for (const ids of chunk(unrecordedIds, maxIdsInUrl)) {
        await printService.postPrintedCheckIds({
          clientId,
          payPeriodId,
          payPeriodGUID: payPeriodGUID ?? undefined,
          printedThirdPartyCheckPks: payeeKind === 'vendors' ? ids.join() : '',
          printedWorkerCheckPks: payeeKind === 'workers' ? ids.join() : '',
        });
      }
      // More checks may have been printed meanwhile.
      this.unrecordedIds.set(key, difference(this.unrecordedIds.get(key)!, unrecordedIds));
    } catch (error) {
      Tracker.errors.log(error);
    }
    return printedIds;
  }
}

interface PreviewOptions {
  payPeriodId: { entityKey: string };
  previewedCheck: PayrollCheck;
  workerName: string;
  clientName: string;
  isPayMasked: boolean;
}

const maskedFigures = [
  'netPay',
  'totals',
  'rates',
  'amounts',
  'earningCalcAmount',
  'deductionCalcAmount',
];

/** Prints a preview of a check as the service would calculate it. The check may be unsaved. */
export class PrintCheckPreviewService {
  static readonly registeredName = 'PrintCheckPreviewService';
  private readonly state = inject(PayrollState);

  async renderCheckPreview({
    payPeriodId,
    previewedCheck: check,
    workerName,
    clientName,
    isPayMasked,
  }: PreviewOptions): Promise<OpenDocumentCallback> {
    const key = { clientId: this.state.key.clientId, payPeriodId: payPeriodId.entityKey };
    const taxRights = this.state.payrollSecurity?.getWithholdingPermissions(check.getIsPrecalc());
    const masks = maskedFigures.map((name) => [`${name}Masked`, isPayMasked]);
    await printService.putPreview(key, {
      workerInfo: check.getWorker(),
      restCheckToPreview: check.toSentRecord(),
      hideUnitsCol: !check.payComponents.some((line) => line.units),
      hideHoursCol: !check.payComponents.some((line) => line.hours),
      hideRateCol: false,
      hideAmountCol: false,
      ...Object.fromEntries(masks),
      withholdingCalcAmountMasked: isPayMasked || !taxRights || isMasked(taxRights),
      workerName,
      clientName,
      totalCheckNumber: check.checkNumber,
    });
    return () => printService.renderPreview({ ...key, checkKey: check.getRelatedId() ?? '' });
  }
}

const isBefore = (one: PayPeriod['checkDate'], other: PayPeriod['checkDate']) =>
  Boolean(one && other && one.day < other.day);

/** Finds earlier payrolls of the same schedule that aren't submitted yet. */
export class ManagePayPeriodService {
  static readonly registeredName = 'managePayPeriodService';
  private readonly data = inject(PayrollDataService);

  async getPrevPayPeriods(
    clientId: string,
    { frequencyType, checkDate }: PayPeriod,
  ): Promise<PayPeriod[]> {
    if (!frequencyType) return [];
    const open = await this.data.getPayPeriods(clientId, ['INITIAL', 'ENTRY']);
    return open.filter(
      (one) => one.frequencyType?.id === frequencyType.id && isBefore(one.checkDate, checkDate),
    );
  }
  /** Resolves with true if earlier payrolls must be submitted before this one's checks are printed. */
  async hasOpenEarlierPayrolls(clientId: string, payPeriod: PayPeriod): Promise<boolean> {
    const earlier = await this.getPrevPayPeriods(clientId, payPeriod);
    return earlier.length > 0;
  }
}
