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
const companyOfUser = 'userguid=QELSSO::userGUID&cltacctnbrs=CA::clientId';
const usual = { timeout: 60_000 };
const change = { ...usual, changesClient: true };
const json = { Accept: 'application/json', 'Content-Type': 'application/json' };

/** `q`: what is searched for, as Base64 of its UTF-8. */
const asked = `${company}&page=:pageNumber&size=:pageSize&projection=checkprint&payperiodpk=:payPeriodId?&q=:q?`;

/** Some services answer with a record that has the list as its first member. */
type FoundTotals = CheckTotalRecord | Record<string, CheckTotalRecord[]>;
const totalsIn = (found: FoundTotals[]) =>
  found.flatMap((one) => ('checkId' in one ? (one as CheckTotalRecord) : (Object.values(one)[0] ?? [])));

/** Every call for checks that a company prints itself. */
const calls = restService(
  payrollServiceAddress,
  {
    createClientSiteChecks: done(
      post<unknown, { clientID: string; checkIds: readonly string[]; reportKind: 'ONSITECHECK'; _caid?: string }>()(
        `/runreport/createClientSiteChecks?${company}`,
        change,
      ),
    ),
    setOnsitePrintFlags: done(post<unknown, OnsitePrintFlagsRequest>()(`/onsiteprintflags/:payPeriodId?${company}`, change)),
    putPreview: done(post<unknown, PrintedPreviewRequest>()(`/precalccheck/putPreviewECS/:payPeriodId?${company}`, usual)),
    getOnsiteChecksECSGUIDs: rows(
      get<string>()(`/onsiteChecksECSGUIDs?${companyOfUser}&payperiodpk=:payPeriodId&sortName=:sortName`, usual),
    ),
    /** Has a document made of checks. */
    postOnsiteChecksPDF: record(
      post<OnsiteChecksFile, OnsiteChecksRequest>()(
        `/onsiteChecksPDF?${companyOfUser}&payperiodpk=:payPeriodId&payperiodguid=:payPeriodGUID`,
        change,
      ),
    ),
    getOnsiteCheckStatus: mapAnswer(
      record(get<OnsiteChecksStatus>()('/onsitecheckstatus?payperiodguid=:payPeriodGUID&filename=:fileName', usual)),
      progressIn,
    ),
    printLog: rows(get<PrintLogRecord>()(`/printlog/:payPeriodId?${company}`, usual)),
    /** Of a processed payroll. Ids with commas. */
    postPrintedCheckIds: done(
      post()(
        `/printedPostOnsiteChecks?${company}&payperiodpk=:payPeriodId&payperiodguid=:payPeriodGUID?&printedthirdpartycheckpks=:printedThirdPartyCheckPks&printedworkercheckpks=:printedWorkerCheckPks`,
        change,
      ),
    ),
    loadCheckTotals: mapAnswer(
      rows(
        post<FoundTotals, CheckTotalsRequest>()('/reviewpayroll/loadCheckEarningTotals/:payPeriodId?cltacctnbrs=CA::clientAcctNbr', {
          ...usual,
          headers: json,
        }),
      ),
      totalsIn,
    ),

    printListVendorChecks: page(get<ThirdPartyCheckRecord>()(`/printListVendorChecks?${asked}`, usual)),
    thirdPartyChecks: page(get<ThirdPartyCheckRecord>()(`/processedPayroll/thirdPartyChecks?${asked}`, usual)),
    searchThirdPartyChecks: page(post<ThirdPartyCheckRecord>()(`/processedPayroll/thirdPartyChecks?${asked}`, usual)),

    // They open in windows of their own, which the browser allows only right after a click.
    getOnsiteChecksPDF: openFile(
      `/onsiteChecksPDF?${company}&payperiodguid=:payPeriodGUID&filename=:fileName&ispreprocprint=:isPreProcPrint?`,
      {
        name: ({ fileName }) => `${fileName}`,
      },
    ),
    renderPreview: openFile(`/precalccheck/render/:payPeriodId/:checkKey?${company}`, { name: () => 'preview.pdf' }),
  },
  payrollServiceOptions,
);
/** Of checks that a company prints itself. */
const guards = {
  loadCheckTotals: { totalEarningAmount: 'pay' },
  printListVendorChecks: { rows: { amount: 'pay' } },
  thirdPartyChecks: { rows: { amount: 'pay' } },
  searchThirdPartyChecks: { rows: { amount: 'pay' } },
} as const;
export const printService = guarded(calls, rightsTo, guards);
