import { done, mapAnswer, page, record, rows } from '@vandrel/framework/answers';
import { get, openFile, post, restService } from '@vandrel/framework/rest-service';
import { guarded } from '@vandrel/framework/rights';
import type {
  CheckTotalRecord,
  CheckTotalsRequest,
  OnsiteChecksFile,
  OnsiteChecksRequest,
  OnsiteChecksStatus,
  OnsitePrintFlagsRequest,
  PrintedPreviewRequest,
  PrintLogRecord,
  ThirdPartyCheckRecord,
} from '../records/records';
import { rightsTo } from '../service/pay-rights';
import { payrollServiceAddress, payrollServiceOptions, progressIn } from '../service/service';

const company = 'cltacctnbrs=ca::clientId';
const companyAndUser = 'userguid=QELSSO::userGUID&cltacctnbrs=CA::clientId';
const usual = { timeout: 60_000 };
const change = { ...usual, changesClient: true };
const json = { Accept: 'application/json', 'Content-Type': 'application/json' };

/** `q` is the search text as UTF-8 in Base64. */
const checkListQuery = `${company}&page=:pageNumber&size=:pageSize&projection=checkprint&payperiodpk=:payPeriodId?&q=:q?`;

/** Some services return a record whose first member is the list. */
type FoundTotals = CheckTotalRecord | Record<string, CheckTotalRecord[]>;
const totalsIn = (found: FoundTotals[]) =>
  found.flatMap((one) =>
    'checkId' in one ? (one as CheckTotalRecord) : (Object.values(one)[0] ?? []),
  );

const calls = restService(
  payrollServiceAddress,
  {
    createClientSiteChecks: done(
      post<
        unknown,
        { clientID: string; checkIds: readonly string[]; reportKind: 'ONSITECHECK'; _caid?: string }
      >()(`/runreport/createClientSiteChecks?${company}`, change),
    ),
    setOnsitePrintFlags: done(
      post<unknown, OnsitePrintFlagsRequest>()(`/onsiteprintflags/:payPeriodId?${company}`, change),
    ),
    putPreview: done(
      post<unknown, PrintedPreviewRequest>()(
        `/precalccheck/putPreviewECS/:payPeriodId?${company}`,
        usual,
      ),
    ),
    getOnsiteChecksECSGUIDs: rows(
      get<string>()(
        `/onsiteChecksECSGUIDs?${companyAndUser}&payperiodpk=:payPeriodId&sortName=:sortName`,
        usual,
      ),
    ),
    postOnsiteChecksPDF: record(
      post<OnsiteChecksFile, OnsiteChecksRequest>()(
        `/onsiteChecksPDF?${companyAndUser}&payperiodpk=:payPeriodId&payperiodguid=:payPeriodGUID`,
        change,
      ),
    ),
    getOnsiteCheckStatus: mapAnswer(
      record(
        get<OnsiteChecksStatus>()(
          '/onsitecheckstatus?payperiodguid=:payPeriodGUID&filename=:fileName',
          usual,
        ),
      ),
      progressIn,
    ),
    printLog: rows(get<PrintLogRecord>()(`/printlog/:payPeriodId?${company}`, usual)),
    /** Marks checks of a processed payroll as printed. The ids are separated by commas. */
    postPrintedCheckIds: done(
      post()(
        `/printedPostOnsiteChecks?${company}&payperiodpk=:payPeriodId&payperiodguid=:payPeriodGUID?&printedthirdpartycheckpks=:printedThirdPartyCheckPks&printedworkercheckpks=:printedWorkerCheckPks`,
        change,
      ),
    ),
    loadCheckTotals: mapAnswer(
      rows(
        post<FoundTotals, CheckTotalsRequest>()(
          '/reviewpayroll/loadCheckEarningTotals/:payPeriodId?cltacctnbrs=CA::clientAcctNbr',
          {
            ...usual,
            headers: json,
          },
        ),
      ),
      totalsIn,
    ),

    printListVendorChecks: page(
      get<ThirdPartyCheckRecord>()(`/printListVendorChecks?${checkListQuery}`, usual),
    ),
    thirdPartyChecks: page(
      get<ThirdPartyCheckRecord>()(`/processedPayroll/thirdPartyChecks?${checkListQuery}`, usual),
    ),
    searchThirdPartyChecks: page(
      post<ThirdPartyCheckRecord>()(`/processedPayroll/thirdPartyChecks?${checkListQuery}`, usual),
    ),

    // Opens the document in a new window. The browser allows this only right after a click.
    getOnsiteChecksPDF: openFile(
      `/onsiteChecksPDF?${company}&payperiodguid=:payPeriodGUID&filename=:fileName&ispreprocprint=:isPreProcPrint?`,
      {
        name: ({ fileName }) => `${fileName}`,
      },
    ),
    renderPreview: openFile(`/precalccheck/render/:payPeriodId/:checkKey?${company}`, {
      name: () => 'preview.pdf',
    }),
  },
  payrollServiceOptions,
);
/** Which right is needed to see each figure. */
const guards = {
  loadCheckTotals: { totalEarningAmount: 'pay' },
  printListVendorChecks: { rows: { amount: 'pay' } },
  thirdPartyChecks: { rows: { amount: 'pay' } },
  searchThirdPartyChecks: { rows: { amount: 'pay' } },
} as const;
export const printService = guarded(calls, rightsTo, guards);
