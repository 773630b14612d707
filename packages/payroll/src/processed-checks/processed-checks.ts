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
const voidable =
  'isvoidableonly=true&voidableasof=:today&startdate=:startDate?&enddate=:endDate?&page=:page?&size=50';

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
      page(
        get<PayPeriod>()(
          `/payperiods?${company}&status=initial,entry&page=0&size=10&projection=:projection`,
          usual,
        ),
      ),
      payPeriodsIn,
    ),
    voidCheck: done(
      requiredAnswer(
        post<unknown, VoidCheckRequest>()(`/processedchecks/void?${company}`, {
          ...usual,
          changesClient: true,
        }),
      ),
    ),

    /**
     * Loads the checks of one payee, of all payees, or only the user's `own`. Employees always get
     * only their own.
     */
    stubs: page(
      get<CheckStubRecord>()(
        `/checkstubs?${company}&own=:own?&workerid=:workerId?&payperiodids=:payPeriodIds?&q=:search?&page=:page&size=:size`,
        usual,
      ),
    ),
    stub: record(get<CheckStubDetails>()(`/checkstubs/:stubId?${company}`, usual)),
    /** `outlet` names the place where they are displayed. */
    stubPreviews: rows(
      get<CheckStubPreview>()(
        `/checkstubpreviews?userguid=QELSSO::userGuid&${company}&outlet=:outlet`,
        usual,
      ),
    ),
    /** Loads the pay periods that are already paid, oldest first. */
    paidPayPeriods: mapAnswer(
      page(
        get<PayPeriod>()(
          `/payperiods?${company}&status=released&page=:page&size=200&projection=checkdate`,
          usual,
        ),
      ),
      payPeriodsIn,
    ),

    /** Opens the document in a new window. The browser allows this only right after a click. */
    stubDocument: openFile(`/checkstubs/:stubId/document?${company}`, {
      name: ({ stubId, checkNumber }: { stubId: unknown; checkNumber?: string | null }) =>
        `check-${checkNumber || stubId}.pdf`,
    }),
  },
  // These requests use numeric ids for pay periods and checks. The other payroll requests don't
  // accept them.
  { ...payrollServiceOptions, hasOwnIds: true },
);
/** Which right is needed to see each figure, for users who run payroll. */
const guards = {
  voidableWorkerChecks: { rows: { workers: { checks: { netPayAmount: 'pay' } } } },
  voidableThirdPartyChecks: { rows: { netPayAmount: 'pay' } },
} as const;
export const processedCheckService = guarded(calls, rightsTo, guards);
