import type { OperationResponse } from '@vandrel/framework/data-operations';
import { file, get, post, restService } from '@vandrel/framework/rest-service';
import type {
  Answer,
  CheckStubDetails,
  CheckStubPreview,
  CheckStubRecord,
  PaidPayeeRecord,
  PayPeriodOnDay,
  ProcessedPayPeriodRecord,
  ProcessedVendorCheckRecord,
  VoidCheckRequest,
} from '../records/records';
import { answerIn, refusal } from '../service/failures';
import { headers, place } from '../service/service';

const company = 'cltacctnbrs=CA::clientId';
const usual = { timeout: 60_000 };
const voidable = 'isvoidableonly=true&voidableasof=:today&startdate=:startDate?&enddate=:endDate?&page=:page?&size=50';

/** Where there is nothing, an answer may leave its data out. */
const read = (response: OperationResponse) =>
  answerIn(response.data?.metaData ? { ...response, data: { data: null, ...response.data } } : response);

/** Every call about checks that have been paid out. With their pages, where there are many. */
export const processedChecks = {
  ...restService(
    place,
    {
      payees: get<Answer<PaidPayeeRecord[]>>()(`/processedpayees?${company}`, usual),
      voidableWorkerChecks: get<Answer<ProcessedPayPeriodRecord[]>>()(
        `/processedchecks?${company}&workerid=CA::workerId&projection=voidableworkerchecks&${voidable}`,
        usual,
      ),
      voidableThirdPartyChecks: get<Answer<ProcessedVendorCheckRecord[] | null>>()(
        `/processedthirdpartychecks?${company}&thirdpartyid=:vendorId&projection=withvoideligibility&${voidable}`,
        usual,
      ),
      openPayPeriods: get<Answer<PayPeriodOnDay[]>>()(
        `/payperiods?${company}&status=initial,entry&page=0&size=1&projection=:projection`,
        usual,
      ),
      voidCheck: post<unknown, VoidCheckRequest>()(`/processedchecks/void?${company}`, { ...usual, changesClient: true }),

      /** Of one payee, of all whose checks the user may read, or the user’s `own`. Whoever only works there gets those in any case. */
      stubs: get<Answer<CheckStubRecord[]>>()(
        `/checkstubs?${company}&own=:own?&workerid=:workerId?&payperiodids=:payPeriodIds?&q=:search?&page=:page&size=:size`,
        usual,
      ),
      stub: get<Answer<CheckStubDetails>>()(`/checkstubs/:stubId?${company}`, usual),
      /** `outlet`: where they are shown. */
      stubPreviews: get<Answer<CheckStubPreview[] | null>>()(
        `/checkstubpreviews?userguid=QELSSO::userGuid&${company}&outlet=:outlet`,
        usual,
      ),
      /** In which somebody has been paid, the latest first. */
      paidPayPeriods: get<Answer<PayPeriodOnDay[]>>()(
        `/payperiods?${company}&status=released&page=:page&size=200&projection=checkdate`,
        usual,
      ),
    },
    { headers, refuse: refusal, read },
  ),
  /** It opens in a window of its own, which the browser allows only right after a click. */
  ...restService(place, { stubDocument: file(`/checkstubs/:stubId/document?${company}`, { name: ({ stubId }) => `check-${stubId}.pdf` }) }),
};
