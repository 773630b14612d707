import { done, mapAnswer, page, record, rows } from '@vandrel/framework/answers';
import { get, openFile, post, restService } from '@vandrel/framework/rest-service';
import { guarded } from '@vandrel/framework/rights';
import type {
  CheckStubDetails,
  CheckStubPreview,
  CheckStubRecord,
  PaidPayeeRecord,
  PayPeriod,
  ProcessedPayPeriodRecord,
  ProcessedVendorCheckRecord,
  VoidCheckRequest,
} from '../records/records';
import { requiredAnswer } from '../service/calls';
import { rightsTo } from '../service/pay-rights';
import { payrollServiceAddress, payrollServiceOptions } from '../service/service-address';
import { payPeriodsIn } from '../service/shapes';

const company = 'cltacctnbrs=CA::clientId';
const usual = { timeout: 60_000 };
const voidable = 'isvoidableonly=true&voidableasof=:today&startdate=:startDate?&enddate=:endDate?&page=:page?&size=50';

/** Every call about checks that have been paid out. */
const calls = restService(
  payrollServiceAddress,
  {
    payees: rows(get<PaidPayeeRecord>()(`/processedpayees?${company}`, usual)),
    voidableWorkerChecks: page(
      requiredAnswer(
        get<ProcessedPayPeriodRecord>()(
          `/processedchecks?${company}&workerid=CA::workerId&projection=voidableworkerchecks&${voidable}`,
          usual,
        ),
      ),
    ),
    voidableThirdPartyChecks: page(
      requiredAnswer(
        get<ProcessedVendorCheckRecord>()(
          `/processedthirdpartychecks?${company}&thirdpartyid=:vendorId&projection=withvoideligibility&${voidable}`,
          usual,
        ),
      ),
    ),
    openPayPeriods: mapAnswer(
      page(get<PayPeriod>()(`/payperiods?${company}&status=initial,entry&page=0&size=10&projection=:projection`, usual)),
      payPeriodsIn,
    ),
    voidCheck: done(
      requiredAnswer(post<unknown, VoidCheckRequest>()(`/processedchecks/void?${company}`, { ...usual, changesClient: true })),
    ),

    /** Of one payee, of all whose checks the user may read, or the user’s `own`. Whoever only works there gets those in any case. */
    stubs: page(
      get<CheckStubRecord>()(
        `/checkstubs?${company}&own=:own?&workerid=:workerId?&payperiodids=:payPeriodIds?&q=:search?&page=:page&size=:size`,
        usual,
      ),
    ),
    stub: record(get<CheckStubDetails>()(`/checkstubs/:stubId?${company}`, usual)),
    /** `outlet`: where they are shown. */
    stubPreviews: rows(get<CheckStubPreview>()(`/checkstubpreviews?userguid=QELSSO::userGuid&${company}&outlet=:outlet`, usual)),
    /** In which somebody has been paid, the oldest first. */
    paidPayPeriods: mapAnswer(
      page(get<PayPeriod>()(`/payperiods?${company}&status=released&page=:page&size=200&projection=checkdate`, usual)),
      payPeriodsIn,
    ),

    /** It opens in a window of its own, which the browser allows only right after a click. */
    stubDocument: openFile(`/checkstubs/:stubId/document?${company}`, {
      name: ({ stubId, checkNumber }: { stubId: unknown; checkNumber?: string | null }) => `check-${checkNumber || stubId}.pdf`,
    }),
  },
  // Here pay periods and checks are numbers, which payrolls refuse.
  { ...payrollServiceOptions, hasOwnIds: true },
);
/** Of checks that have been paid out, as those who run the payroll find them. */
const guards = {
  voidableWorkerChecks: { rows: { workers: { checks: { netPayAmount: 'pay' } } } },
  voidableThirdPartyChecks: { rows: { netPayAmount: 'pay' } },
} as const;
export const processedCheckService = guarded(calls, rightsTo, guards);
