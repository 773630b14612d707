import type { AnswerPage } from '@vandrel/framework/answers';
import { Pages } from '@vandrel/framework/pages';
import { processedCheckService } from '@vandrel/payroll/processed-checks';
import type { NumberOrText, SolvettaStatus } from '@vandrel/payroll/records';
import { uniqBy } from 'es-toolkit';
import type { PayeeDisplay } from '../shared/payees';
import { dateOf } from './pay-periods';

export interface VoidableCheck {
  payPeriodId: string;
  stubId: string;
  checkNbr?: string | number | null;
  /** Midnight of this day in the browser's time zone. */
  checkDate: Date | undefined;
  solvettaStatus?: SolvettaStatus | null;
  isSolvetta?: boolean;
  /** True if the money went to the payee's bank account. Always false for vendors. */
  isDD?: boolean;
  /** `null` if the user may not see it. */
  netPayAmount?: NumberOrText | null;
}
export interface VoidableChecksPage {
  content: VoidableCheck[];
  metadata: { pagination: { totalElements: number } };
}

const pageOf = (
  content: VoidableCheck[],
  { total = content.length }: AnswerPage<unknown>,
): VoidableChecksPage => ({
  content,
  metadata: { pagination: { totalElements: total } },
});

interface Range {
  startDate?: string;
  endDate?: string;
  page?: number;
}
const asOfToday = () => new Date().toISOString().slice(0, 10);

async function fetchVoidableWorkerChecks(
  clientId: string,
  workerId: string,
  range: Range,
): Promise<VoidableChecksPage> {
  const answer = await processedCheckService.voidableWorkerChecks({
    clientId,
    workerId,
    today: asOfToday(),
    ...range,
  });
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

async function fetchVoidableThirdPartyChecks(
  clientId: string,
  vendorId: string,
  range: Range,
): Promise<VoidableChecksPage> {
  const answer = await processedCheckService.voidableThirdPartyChecks({
    clientId,
    vendorId,
    today: asOfToday(),
    ...range,
  });
  const checks = answer.rows.map(
    ({ payPeriodId, checkId, checkDate, solvettaIndicator, ...check }) => ({
      ...check,
      payPeriodId: `${payPeriodId}`,
      stubId: `${checkId}`,
      checkDate: dateOf(checkDate),
      isSolvetta: solvettaIndicator,
      isDD: false,
    }),
  );
  return pageOf(checks, answer);
}

/**
 * Loads one page of checks that can be voided. `checkDate` is a day like "2026-12-31", or `null`
 * for all days. The first page is 1 here, but 0 for the service.
 */
export function fetchVoidableChecks(
  checkDate: string | null,
  page: number,
  payeeId: string,
  isVendor: boolean,
  clientId: string,
) {
  const range = { page: page - 1, ...(checkDate && { startDate: checkDate, endDate: checkDate }) };
  return isVendor
    ? fetchVoidableThirdPartyChecks(clientId, payeeId, range)
    : fetchVoidableWorkerChecks(clientId, payeeId, range);
}

/** How many checks are shown at first, and how many "Show more" adds. */
export const step = 10;

/**
 * Lists the checks of one payee that can still be voided. The service's pages are larger than the
 * steps in which the list shows them.
 */
export function voidableChecks(
  { id, isVendor }: Pick<PayeeDisplay, 'id' | 'isVendor'>,
  checkDate: string | null,
  clientId: string,
) {
  let fetchedChecks: VoidableCheck[] = [];
  let page = 0;
  let total = Number.POSITIVE_INFINITY;
  return new Pages(async ({ skip }) => {
    const end = skip + step;
    if (fetchedChecks.length < Math.min(end, total)) {
      const { content, metadata } = await fetchVoidableChecks(
        checkDate,
        page + 1,
        id,
        isVendor,
        clientId,
      );
      page += 1;
      fetchedChecks = uniqBy([...fetchedChecks, ...content], ({ stubId }) => stubId);
      // An empty page is the last one, even if the service's total is higher.
      total = content.length > 0 ? metadata.pagination.totalElements : fetchedChecks.length;
    }
    return { rows: fetchedChecks.slice(skip, end), total };
  });
}
