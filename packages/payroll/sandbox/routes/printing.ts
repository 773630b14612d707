import { bytesOf } from '@vandrel/core/base64';
import { dayOf } from '@vandrel/core/day';
import { asSearchText } from '@vandrel/core/search-text';
import { forUser, type Routes, refuse } from '@vandrel/sandbox/area';
import { fileAnswer } from '@vandrel/sandbox/file-answer';
import { pdfFileOf, type TitledTable } from '@vandrel/sandbox/files';
import { partition } from 'es-toolkit';
import type {
  CheckRecord,
  CheckTotalRecord,
  OnsiteChecksFile,
  OnsiteChecksRequest,
  OnsiteChecksStatus,
  OnsitePrintFlags,
  OnsitePrintKinds,
  PrintLogRecord,
  ThirdPartyCheckRecord,
} from '../../src/records/records';
import { orZero } from '../amounts';
import type { CheckWithPayee, PayrollBook } from '../book';
import { isVoid } from '../calculate';
import { nameOf } from '../companies/payees';
import { refuseWith } from '../messages';
import { hiddenFigure } from '../other-forms';
import type { KeptPayPeriod } from '../pay-periods';
import { isOpen, isReleased } from '../pay-periods';
import { canSeePay } from '../rights';
import {
  type AreaRequest,
  answer,
  change,
  changingPayPeriod,
  pageOf,
  payPeriodOf,
  withPayPeriod,
} from './requests';
import { hasOnsiteChecks } from './review';

const creationTimeInMs = 400;

interface ChecksDocument {
  payPeriod: KeptPayPeriod;
  sheet: TitledTable;
  readyAt: number;
  checkIds: readonly string[];
  log: PrintLogRecord;
}
class Printing {
  readonly files = new Map<string, ChecksDocument>();
  readonly previews = new Map<string, { workerName: string; netPay: string }>();
  readonly flags = new Map<KeptPayPeriod, OnsitePrintKinds>();
  /** The printed checks of processed payrolls. */
  readonly printed = new Set<string>();
}
const printingByBook = new WeakMap<PayrollBook, Printing>();
function printingOf(book: PayrollBook): Printing {
  const printing = printingByBook.get(book) ?? new Printing();
  printingByBook.set(book, printing);
  return printing;
}

const isMarkedForPrinting = ({ check }: CheckWithPayee) =>
  check.checkParameters.printLocationType?.value.startsWith('COMPANY') === true;
const printKindByCheckType: Partial<
  Record<CheckRecord['checkType']['value'], keyof OnsitePrintKinds>
> = {
  REGULAR: 'regularChecks',
  PRE_CALCD: 'preCalculatedChecks',
  VENDOR: 'vendorChecks',
};
/** True if the check is voided. It must not be printed, because it could still be cashed. */
const isVoided = (book: PayrollBook, { payee, check }: CheckWithPayee) =>
  isVoid(check) || book.voidingPayPeriodOf(payee, check) !== undefined;
/**
 * True if the company prints the check after processing, because it was selected on its own or with
 * its kind. Payrolls from before the sample data begins were printed completely.
 */
function isPrintedByCompany(book: PayrollBook, one: CheckWithPayee): boolean {
  if (isVoided(book, one)) return false;
  if (!book.submissions.has(one.payPeriod) || isMarkedForPrinting(one)) return true;
  const kind = printKindByCheckType[one.check.checkType.value];
  return kind !== undefined && printingOf(book).flags.get(one.payPeriod)?.[kind] === true;
}
const isPrinted = (book: PayrollBook, { check }: CheckWithPayee) =>
  check.locallyPrintedIndicator || printingOf(book).printed.has(check.id.entityKey!);

function sheetOf(found: readonly CheckWithPayee[], day: string): TitledTable {
  const rows = found.map(({ payee, check }) => [
    nameOf(payee),
    `${orZero(check.netPayAmount ?? check.amount).toString(2)}`,
    day,
  ]);
  return {
    title: found.length === 1 ? `Check for ${nameOf(found[0]!.payee)}` : 'Checks',
    columns: ['Pay to', 'Amount', 'Date'],
    rows,
  };
}

/**
 * Returns a vendor's check for the list. The field with the vendor's id has another name after
 * processing.
 */
const vendorCheck = ({ payee, check, payPeriod }: CheckWithPayee): ThirdPartyCheckRecord => ({
  checkId: check.id.entityKey!,
  ...(isOpen(payPeriod) ? { vendorId: payee.pk } : { clientThirdPartyAgencyId: payee.pk }),
  vendorName: nameOf(payee),
  amount: check.amount,
  origCheckNumber: check.originalCheckNumber,
  origCheckDate: null,
  checkTypeId: check.checkType.value,
});
const searchTextOf = ({ parameters: { q = '' } }: AreaRequest) =>
  asSearchText(new TextDecoder().decode(bytesOf(q)));
const vendorChecks = (asked: AreaRequest) => {
  const payPeriod = payPeriodOf(asked);
  const allChecks = payPeriod ? asked.book.allChecks(payPeriod) : [];
  const searchText = searchTextOf(asked);
  const vendorRows = allChecks
    .filter((one) => one.payee.agencyInfo && isPrintedByCompany(asked.book, one))
    .map(vendorCheck)
    .filter(({ vendorName }) => asSearchText(vendorName).includes(searchText));
  const shownRows = canSeePay(asked)
    ? vendorRows
    : vendorRows.map((row) => ({ ...row, amount: hiddenFigure }));
  return pageOf(asked, shownRows);
};

function flagsOf({ book, company }: AreaRequest, payPeriod: KeptPayPeriod): OnsitePrintFlags {
  const flags = printingOf(book).flags.get(payPeriod);
  const [vendors, workers] = partition(
    hasOnsiteChecks(company) ? book.allChecks(payPeriod) : [],
    ({ payee }) => payee.agencyInfo !== undefined,
  );
  const unmarkedChecks = workers.filter((one) => !isMarkedForPrinting(one));
  const unmarkedOfType = (type: CheckRecord['checkType']['value']) =>
    unmarkedChecks.filter(({ check }) => check.checkType.value === type);
  const regularChecks = unmarkedOfType('REGULAR');
  const preCalculatedChecks = unmarkedOfType('PRE_CALCD');
  const isNegotiable = ({ check }: CheckWithPayee) => !check.depositInstructions?.length;
  return {
    regularFlag: flags?.regularChecks ?? false,
    precalcFlag: flags?.preCalculatedChecks ?? false,
    manualVendorFlag: flags?.vendorChecks ?? false,
    automatedVendorFlag: flags?.automatedVendorChecks ?? false,
    agencyFlag: flags?.agencyChecks ?? false,
    negotiableOnlyFlag: flags?.negotiableChecksOnly ?? false,
    unFlaggedWorkerRegularChecksCount: regularChecks.length,
    unFlaggedWorkerNegotiableRegularChecksCount: regularChecks.filter(isNegotiable).length,
    unFlaggedWorkerPreCalcChecksCount: preCalculatedChecks.length,
    unFlaggedWorkerNegotiablePreCalcChecksCount: preCalculatedChecks.filter(isNegotiable).length,
    unFlaggedVendorChecksCount: vendors.length,
  };
}

/**
 * Printing on site. Documents take some time: the page requests one, and then asks for its status.
 */
export const printingRoutes: Routes<'payroll'> = {
  'GET /payroll-rem/onsiteprintflags/:payPeriodId': withPayPeriod((payPeriod, asked) =>
    flagsOf(asked, payPeriod),
  ),
  'POST /payroll-rem/onsiteprintflags/:payPeriodId': change(
    changingPayPeriod((payPeriod, { book, body }) => {
      printingOf(book).flags.set(payPeriod, body);
      return answer({});
    }),
  ),

  'POST /payroll-rem/runreport/createClientSiteChecks': change(
    ({ book, company, language, body: { checkIds } }) => {
      if (!hasOnsiteChecks(company)) return refuseWith('PRINT110', { language });
      const openPayPeriods = book.payPeriods.filter(isOpen);
      const openChecks = openPayPeriods.flatMap((payPeriod) => book.allChecks(payPeriod));
      const found = openChecks.filter(({ check }) => checkIds.includes(check.id.entityKey));
      return found.length === checkIds.length ? answer({}) : refuseWith('CHECK104', { language });
    },
  ),
  'POST /payroll-rem/onsiteChecksPDF': change((asked) => {
    const { book, world, company } = asked;
    const payPeriod = payPeriodOf(asked);
    const { alternateIds = [], checkIds = [], printDate }: OnsiteChecksRequest = asked.body;
    const isWanted = ({ check: { id, alternateID } }: CheckWithPayee) =>
      alternateIds.includes(alternateID ?? '') || checkIds.includes(id.entityKey!);
    const found = payPeriod
      ? book.allChecks(payPeriod).filter((one) => isWanted(one) && !isVoided(book, one))
      : [];
    if (!payPeriod || found.length === 0 || !canSeePay(asked)) return refuse(404);
    const { files } = printingOf(book);
    const fileName = `checks-${files.size + 1}.pdf`;
    const readyAt = world.now().getTime() + creationTimeInMs;
    files.set(fileName, {
      payPeriod,
      sheet: sheetOf(found, dayOf(printDate, company.zone)),
      readyAt,
      checkIds: found.map(({ check }) => check.id.entityKey!),
      log: {
        fileName,
        payeeNames: found.map(({ payee }) => nameOf(payee)),
        printedAt: '',
        printedBy: '',
      },
    });
    return answer<OnsiteChecksFile>({ fileName });
  }),
  // The request names the payroll, but not the company.
  'GET /payroll-rem/onsitecheckstatus': forUser(
    ({ companies, world, parameters: { payperiodguid, filename = '' } }) => {
      const books = companies.map((company) => world.book('payroll', company));
      const book = books.find(({ payPeriods }) =>
        payPeriods.some(({ payPeriodGUID }) => payPeriodGUID === payperiodguid),
      );
      const file = book && printingOf(book).files.get(filename);
      if (!file) return answer<OnsiteChecksStatus>({ status: 'FAILED' });
      const isReady = file.readyAt <= world.now().getTime();
      return answer<OnsiteChecksStatus>({ status: isReady ? 'COMPLETE' : 'STARTED' });
    },
  ),
  'GET /payroll-rem/onsiteChecksPDF': async (asked) => {
    const { book, parameters, world, user } = asked;
    const name = parameters['filename'] ?? '';
    const file = printingOf(book).files.get(name);
    if (!file || !canSeePay(asked)) return refuse(404);
    file.log.printedAt ||= world.now().toISOString();
    file.log.printedBy ||= `${user.firstName} ${user.lastName}`;
    if (parameters['ispreprocprint'] === 'true') {
      for (const { payPeriod, payee, check } of book.allChecks(file.payPeriod))
        if (file.checkIds.includes(check.id.entityKey!))
          book.storeCheck(payPeriod, payee, { ...check, locallyPrintedIndicator: true });
    }
    return fileAnswer(await pdfFileOf([file.sheet]), 'application/pdf', 'inline', name);
  },
  'GET /payroll-rem/printlog/:payPeriodId': withPayPeriod((payPeriod, { book }) =>
    [...printingOf(book).files.values()]
      .filter((file) => file.payPeriod === payPeriod && file.log.printedAt)
      .map(({ log }) => log),
  ),
  'GET /payroll-rem/onsiteChecksECSGUIDs': withPayPeriod((payPeriod, { book }) =>
    book
      .allChecks(payPeriod)
      .flatMap((one) => (isPrintedByCompany(book, one) ? `ECS-${one.check.id.entityKey}` : [])),
  ),
  'POST /payroll-rem/printedPostOnsiteChecks': change(({ book, parameters }) => {
    const { printedthirdpartycheckpks = '', printedworkercheckpks = '' } = parameters;
    for (const id of `${printedthirdpartycheckpks},${printedworkercheckpks}`.split(','))
      if (id) printingOf(book).printed.add(id);
    return answer({});
  }),
  'GET /payroll-rem/processedPayroll/unprintedPayPeriods': ({ book, company }) => {
    const lastPaid = book.payPeriods.findLast(isReleased);
    const hasUnprintedChecks =
      lastPaid &&
      hasOnsiteChecks(company) &&
      book
        .allChecks(lastPaid)
        .some((one) => isPrintedByCompany(book, one) && !isPrinted(book, one));
    return answer(hasUnprintedChecks ? [lastPaid] : []);
  },

  'POST /payroll-rem/reviewpayroll/loadCheckEarningTotals/:payPeriodId': withPayPeriod(
    (payPeriod, asked) => {
      const workers = asked.book
        .allChecks(payPeriod)
        .filter((one) => one.payee.worker && isPrintedByCompany(asked.book, one));
      const checkTotals = workers.map(
        (one): CheckTotalRecord => ({
          checkId: one.check.id.entityKey!,
          workerPk: one.payee.pk,
          checkTypeId: one.check.checkType.value,
          isPrinted: isPrinted(asked.book, one),
          totalEarningAmount: canSeePay(asked) ? one.check.grossAmount : hiddenFigure,
        }),
      );
      return { checkTotals };
    },
  ),
  'GET /payroll-rem/printListVendorChecks': vendorChecks,
  'GET /payroll-rem/processedPayroll/thirdPartyChecks': vendorChecks,
  'POST /payroll-rem/processedPayroll/thirdPartyChecks': vendorChecks,

  'POST /payroll-rem/precalccheck/putPreviewECS/:payPeriodId': withPayPeriod((_, asked) => {
    const { restCheckToPreview: check, workerName, netPayMasked } = asked.body;
    const netPay = netPayMasked ? '' : orZero(check.netPayAmount).toString(2);
    printingOf(asked.book).previews.set(check.id.entityKey ?? check.id.correlationId, {
      workerName,
      netPay,
    });
    return {};
  }),
  'GET /payroll-rem/precalccheck/render/:payPeriodId/:checkKey': async (asked) => {
    const preview =
      printingOf(asked.book).previews.get(asked.parameters['checkKey'] ?? '') ?? refuse(404);
    const { workerName, netPay } = preview;
    // Another user, who may see pay, may have requested it.
    const rows = [[workerName, canSeePay(asked) ? netPay : '']];
    const sheet = { title: `Preview for ${workerName}`, columns: ['Pay to', 'Net pay'], rows };
    return fileAnswer(await pdfFileOf([sheet]), 'application/pdf', 'inline', 'preview.pdf');
  },
};
