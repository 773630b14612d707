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

/** How many names the question lists at most. */
const mostNamed = 5;

/** Asks before checks are printed again, because both copies could be cashed. */
export async function confirmReprint(printed: readonly string[]): Promise<boolean> {
  if (printed.length === 0) return true;
  return agreedTo({
    header: 'payroll.printList.again',
    text: 'payroll.printList.againText',
    args: printed.length > mostNamed ? countText(printed.length) : printed.join('; '),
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
    return this.load(
      { alternateIds: [alternateID], printDate },
      payPeriod,
      userGUID,
      clientId,
      true,
    );
  }

  /** Loads a document with several checks. `isPreProcessing` is true while the payroll is open. */
  async load(
    wanted: OnsiteChecksRequest,
    payPeriod: PayPeriod,
    userGUID: string,
    clientId: string,
    isPreProcessing: boolean,
  ): Promise<OpenDocumentCallback> {
    const { payPeriodGUID, primaryId } = payPeriod;
    // The service stores the documents by this id.
    if (!payPeriodGUID) throw objection('payroll.print.failed');
    const payroll = { userGUID, clientId, payPeriodId: primaryId.entityKey, payPeriodGUID };
    const { fileName } = await printService.postOnsiteChecksPDF(payroll, wanted);
    const isPreProcPrint = isPreProcessing || undefined;
    const ask = () => printService.getOnsiteCheckStatus({ payPeriodGUID, fileName });
    const until = ({ status }: Awaited<ReturnType<typeof ask>>) =>
      status === 'COMPLETE' || status === 'FAILED';
    const { status } = await poll(ask, { until });
    if (status === 'FAILED') throw objection('payroll.print.failed');
    return () =>
      printService.getOnsiteChecksPDF({ clientId, payPeriodGUID, fileName, isPreProcPrint });
  }
}

/** How many ids one URL may contain. Servers refuse longer URLs. */
const mostNoted = 100;

/**
 * Records which checks of processed payrolls are printed. If the service can't save that, the
 * checks still count as printed here, and the record is sent again when the list is next opened.
 * Otherwise they could be printed and cashed twice.
 */
export class PrintedCheckRecorder {
  private readonly printed = new Map<string, readonly string[]>();
  private readonly unnoted = new Map<string, readonly string[]>();

  /** Returns all checks that were printed in this portal. */
  async record(
    clientId: string,
    { primaryId, payPeriodGUID }: PayPeriod,
    isVendors: boolean,
    checkIds: readonly string[] = [],
  ): Promise<readonly string[]> {
    const payPeriodId = primaryId.entityKey;
    const name = `${clientId} ${payPeriodId} ${isVendors}`;
    const printed = union(this.printed.get(name) ?? [], checkIds);
    const unnoted = union(this.unnoted.get(name) ?? [], checkIds);
    this.printed.set(name, printed);
    this.unnoted.set(name, unnoted);
    try {
      for (const some of chunk(unnoted, mostNoted)) {
        const [vendors, workers] = isVendors ? [some, []] : [[], some];
        await printService.postPrintedCheckIds({
          clientId,
          payPeriodId,
          payPeriodGUID: payPeriodGUID ?? undefined,
          printedThirdPartyCheckPks: vendors.join(),
          printedWorkerCheckPks: workers.join(),
        });
      }
      // More checks may have been printed meanwhile.
      this.unnoted.set(name, difference(this.unnoted.get(name)!, unnoted));
    } catch (error) {
      Tracker.errors.log(error);
    }
    return printed;
  }
}

interface PreviewOptions {
  payPeriodId: { entityKey: string };
  previewedCheck: PayrollCheck;
  workerName: string;
  clientName: string;
  isPayMasked: boolean;
}

const masks = ['netPay', 'totals', 'rates', 'amounts', 'earningCalcAmount', 'deductionCalcAmount'];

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
    const taxes = this.state.payrollSecurity?.getWithholdingPermissions(check.getIsPrecalc());
    await printService.putPreview(key, {
      workerInfo: check.getWorker(),
      restCheckToPreview: check.toSentRecord(),
      hideUnitsCol: !check.payComponents.some((line) => line.units),
      hideHoursCol: !check.payComponents.some((line) => line.hours),
      hideRateCol: false,
      hideAmountCol: false,
      ...Object.fromEntries(masks.map((name) => [`${name}Masked`, isPayMasked])),
      withholdingCalcAmountMasked: isPayMasked || !taxes || isMasked(taxes),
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
  /** True if earlier payrolls must be submitted before checks of this one are printed. */
  async isTooEarly(clientId: string, payPeriod: PayPeriod): Promise<boolean> {
    const earlier = await this.getPrevPayPeriods(clientId, payPeriod);
    return earlier.length > 0;
  }
}
