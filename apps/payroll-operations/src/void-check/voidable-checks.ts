import type { AnswerPage } from '@vandrel/framework/answers';
import { Pages } from '@vandrel/framework/pages';
import { processedCheckService } from '@vandrel/payroll/processed-checks';
import type { Figure, SolvettaStatus } from '@vandrel/payroll/records';
import { uniqBy } from 'es-toolkit';
import type { PayeeDisplay } from '../shared/payees';
import { dateOf } from './pay-periods';

export interface VoidableCheck {
  payPeriodId: string;
  stubId: string;
  checkNbr?: string | number | null;
  /** Midnight of that day, where the browser stands. */
  checkDate: Date | undefined;
  solvettaStatus?: SolvettaStatus | null;
  isSolvetta?: boolean;
  /** It went to the payee's account; never for a vendor. */
  isDD?: boolean;
  /** Null for a user who may not see it. */
  netPayAmount?: Figure | null;
}
export interface VoidableChecksPage {
  content: VoidableCheck[];
  /** How many there are on all pages. */
  metadata: { pagination: { totalElements: number } };
}

const pageOf = (content: VoidableCheck[], { total = content.length }: AnswerPage<unknown>): VoidableChecksPage => ({
  content,
  metadata: { pagination: { totalElements: total } },
});

interface Range {
  startDate?: string;
  endDate?: string;
  page?: number;
}
const asOfToday = () => new Date().toISOString().slice(0, 10);

async function fetchVoidableWorkerChecks(clientId: string, workerId: string, range: Range): Promise<VoidableChecksPage> {
  const answer = await processedCheckService.voidableWorkerChecks({ clientId, workerId, today: asOfToday(), ...range });
  const checks = answer.rows.flatMap(({ payPeriodID, checkDate, workers = [] }) =>
    workers
      .flatMap((worker) => worker.checks ?? [])
      .map(({ workerPeriodCheckID, isDirectDeposit, ...check }) => ({
        ...check,
        payPeriodId: `${payPeriodID}`,
        stubId: `${workerPeriodCheckID}`,
        checkDate: dateOf(checkDate),
        isDD: isDirectDeposit,
      })),
  );
  return pageOf(checks, answer);
}

async function fetchVoidableThirdPartyChecks(clientId: string, vendorId: string, range: Range): Promise<VoidableChecksPage> {
  const answer = await processedCheckService.voidableThirdPartyChecks({ clientId, vendorId, today: asOfToday(), ...range });
  const checks = answer.rows.map(({ payPeriodId, checkId, checkDate, solvettaIndicator, ...check }) => ({
    ...check,
    payPeriodId: `${payPeriodId}`,
    stubId: `${checkId}`,
    checkDate: dateOf(checkDate),
    isSolvetta: solvettaIndicator,
    isDD: false,
  }));
  return pageOf(checks, answer);
}

/** `checkDate`: "2026-12-31", or none for all. Pages begin with 1 here, and with 0 at the service. */
export function fetchVoidableChecks(checkDate: string | null, page: number, payeeId: string, isVendor: boolean, clientId: string) {
  const range = { page: page - 1, ...(checkDate && { startDate: checkDate, endDate: checkDate }) };
  return isVendor ? fetchVoidableThirdPartyChecks(clientId, payeeId, range) : fetchVoidableWorkerChecks(clientId, payeeId, range);
}

/** So many at first, and with each further step. */
export const step = 10;

/** The checks of one payee that can still be voided, to the very last. The service gives larger pages than people want to read. */
export function voidableChecks({ id, isVendor }: Pick<PayeeDisplay, 'id' | 'isVendor'>, checkDate: string | null, clientId: string) {
  let [fetched, page, total]: [VoidableCheck[], number, number] = [[], 0, Number.POSITIVE_INFINITY];
  return new Pages(async ({ skip }) => {
    const wanted = skip + step;
    if (fetched.length < Math.min(wanted, total)) {
      const { content, metadata } = await fetchVoidableChecks(checkDate, page + 1, id, isVendor, clientId);
      page += 1;
      fetched = uniqBy([...fetched, ...content], ({ stubId }) => stubId);
      // A page without any is the last one, whatever the count says.
      total = content.length > 0 ? metadata.pagination.totalElements : fetched.length;
    }
    return { rows: fetched.slice(skip, wanted), total };
  });
}
