import { type Routes, refuse, sandboxOnly } from '@vandrel/sandbox/area';
import type { Company } from '@vandrel/sandbox/world';
import { addDays } from 'date-fns';
import { groupBy, mapValues } from 'es-toolkit';
import type {
  CheckStubKind,
  PaidPayeeRecord,
  ProcessedPayPeriodRecord,
  ProcessedVendorCheckRecord,
  SolvettaStatus,
  VoidCheckRequest,
} from '../../src/records/records';
import type { CheckWithPayee, PayrollBook } from '../book';
import { isVoid } from '../calculate';
import type { Payee } from '../companies/payees';
import { refuseWith } from '../messages';
import { hiddenFigure } from '../other-forms';
import type { KeptPayPeriod } from '../pay-periods';
import { canSeePay } from '../rights';
import { photosOf } from './arrange';
import { type AreaRequest, answer, change, pageOf } from './requests';

/** Returns the paid checks and the voiding ones, latest first. */
export const processedFor = (
  book: PayrollBook,
  payees: (payPeriod: KeptPayPeriod) => readonly Payee[],
): CheckWithPayee[] =>
  book.releasedPayPeriods.flatMap((payPeriod) => book.allChecks(payPeriod, payees(payPeriod)));

const onPaper: readonly string[] = ['PRE_CALCD', 'MANUAL'];

/**
 * Returns the payment method for the check stub. Half of the payees without an account are paid by
 * Solvetta.
 */
export function checkStubKindOf(book: PayrollBook, one: CheckWithPayee): CheckStubKind {
  const { worker, deposits, pk } = one.payee;
  const { checkType, isDirectDepositBlocked, locallyPrintedIndicator } = book.paidCheckOf(one);
  if (onPaper.includes(checkType.value) || isDirectDepositBlocked || locallyPrintedIndicator)
    return 'CHECK';
  if (deposits.length > 0) return 'DIRECT_DEPOSIT';
  return worker && Number(pk) % 8 === 0 ? 'SOLVETTA' : 'CHECK';
}
const daysToCash = 21;
const solvettaStatus = (
  { book, world }: AreaRequest,
  one: CheckWithPayee,
): SolvettaStatus | null => {
  if (checkStubKindOf(book, one) !== 'SOLVETTA') return null;
  const cashedAt = addDays(one.payPeriod.checkDate.getDate(), daysToCash);
  return world.now() > cashedAt ? 'CASHED' : 'OUTSTANDING';
};

export const isVoidable = (book: PayrollBook, { payee, check }: CheckWithPayee) =>
  !isVoid(check) && !book.voidingPayPeriodOf(payee, check);

function voidableChecksOf(asked: AreaRequest, payee: Payee | undefined): CheckWithPayee[] {
  if (!payee) return [];
  const { book, parameters } = asked;
  const { startdate = '', enddate = '9999' } = parameters;
  const checks = processedFor(book, (payPeriod) =>
    book.payeeOf(payPeriod, payee.pk) ? [payee] : [],
  );
  return checks.filter((one) => {
    const { day } = one.payPeriod.checkDate;
    return day >= startdate && day <= enddate && isVoidable(book, one);
  });
}

function recordOf(asked: AreaRequest, one: CheckWithPayee) {
  const { check } = one;
  return {
    checkNbr: check.checkNumber,
    solvettaStatus: solvettaStatus(asked, one),
    ...sandboxOnly({ netPayAmount: canSeePay(asked) ? check.netPayAmount : hiddenFigure }),
  };
}

/** Returns a function that creates a payee's record, with a photo if they have one. */
export function payeeRecordFactory(company: Company): (payee: Payee) => PaidPayeeRecord {
  const photos = new Map(photosOf(company).map(({ workerPK, imgGuid }) => [workerPK, imgGuid]));
  return (payee) => payeeRecord(payee, photos.get(payee.pk));
}

function payeeRecord({ worker, agencyInfo, pk }: Payee, photoId?: string): PaidPayeeRecord {
  if (agencyInfo) return { isVendor: true, vendorId: pk, vendorName: agencyInfo.name };
  const { partyName, companyName } = worker!.demographics;
  return {
    isVendor: false,
    workerId: pk,
    workerRefNbr: worker!.employmentId,
    ...(companyName
      ? { indepContractorCompanyName: companyName }
      : {
          workerNameFirst: partyName!.firstName,
          workerNameMiddleInitial: partyName!.mi,
          workerNameLast: partyName!.lastName,
        }),
    photoId,
  };
}

export const processedCheckRoutes: Routes<'payroll'> = {
  'GET /payroll-rem/processedpayees': ({ book, company }) => {
    const paid = new Set(book.releasedPayPeriods.flatMap((payPeriod) => book.payeesOf(payPeriod)));
    return answer(Array.from(paid, payeeRecordFactory(company)));
  },
  /** Returns pages of checks, grouped by pay period. */
  'GET /payroll-rem/processedchecks': (asked) => {
    const workerID = asked.parameters['workerid']?.replace(/^ca:/i, '') ?? '';
    const payee = asked.book.payees.get(workerID);
    const page = pageOf(asked, voidableChecksOf(asked, payee?.person && payee));
    // The keys start with a space, because an object would put numeric keys first.
    const checksByPayPeriod = groupBy(
      page.data,
      ({ payPeriod }) => ` ${payPeriod.primaryId.entityKey}`,
    );
    const data = Object.values(checksByPayPeriod).map((samePeriod): ProcessedPayPeriodRecord => {
      const { payPeriod } = samePeriod[0]!;
      const checks = samePeriod.map((one) => ({
        ...recordOf(asked, one),
        workerPeriodCheckID: Number(one.check.id.entityKey),
        isSolvetta: checkStubKindOf(asked.book, one) === 'SOLVETTA',
        isDirectDeposit: checkStubKindOf(asked.book, one) === 'DIRECT_DEPOSIT',
      }));
      return {
        payPeriodID: Number(payPeriod.primaryId.entityKey),
        checkDate: payPeriod.checkDate.day,
        workers: [{ workerID, checks }],
      };
    });
    return { ...page, data };
  },
  'GET /payroll-rem/processedthirdpartychecks': (asked) => {
    const payee = asked.book.payees.get(asked.parameters['thirdpartyid'] ?? '');
    const page = pageOf(asked, voidableChecksOf(asked, payee?.agencyInfo && payee));
    const data = page.data.map(
      (one): ProcessedVendorCheckRecord => ({
        ...recordOf(asked, one),
        payPeriodId: Number(one.payPeriod.primaryId.entityKey),
        checkId: Number(one.check.id.entityKey),
        checkDate: one.payPeriod.checkDate.day,
        solvettaIndicator: false,
      }),
    );
    return { ...page, data };
  },

  'POST /payroll-rem/processedchecks/void': change(({ book, body, language }) => {
    // Some ids are sent as numbers.
    const request = mapValues(body as VoidCheckRequest, (value) => `${value ?? ''}`);
    const { payeeId, stubId, payPeriodId, voidPayPeriodId, voidReasonCode } = request;
    const paidPayPeriod = book.releasedPayPeriods.find(
      ({ primaryId }) => primaryId.entityKey === payPeriodId,
    );
    const payee = paidPayPeriod && book.payeeOf(paidPayPeriod, payeeId);
    const check =
      payee && book.checksOf(paidPayPeriod, payee).find(({ id }) => id.entityKey === stubId);
    const voidingPayPeriod = book.payPeriod(voidPayPeriodId);
    if (!check || !voidingPayPeriod || isVoid(check)) return refuseWith('CHECK104', { language });
    if (!voidReasonCode) return refuse(400);
    book.voidCheck(voidingPayPeriod, payee, check);
    return answer({});
  }),
};
