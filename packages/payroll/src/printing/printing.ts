import { file, get, post, restService } from '@vandrel/framework/rest-service';
import type {
  Answer,
  CheckTotalRecord,
  OnsiteChecksFile,
  OnsiteChecksRequest,
  OnsiteChecksStatus,
  OnsitePrintFlagsRequest,
  PrintLogRecord,
  ThirdPartyCheckRecord,
} from '../records/records';
import { answerIn, recordsIn, refusal } from '../service/failures';
import { headers, place } from '../service/service';

const company = 'cltacctnbrs=ca::clientId';
const companyOfUser = 'userguid=QELSSO::userGUID&cltacctnbrs=CA::clientId';
const usual = { timeout: 60_000 };
const change = { ...usual, changesClient: true };
const json = { Accept: 'application/json', 'Content-Type': 'application/json' };

const answers = restService(
  place,
  {
    createClientSiteChecks: post<unknown, { checkIds: readonly string[]; reportKind: 'ONSITECHECK'; _caid?: string }>()(
      `/runreport/createClientSiteChecks?${company}`,
      change,
    ),
    setOnsitePrintFlags: post<unknown, OnsitePrintFlagsRequest>()(`/onsiteprintflags/:payPeriodId?${company}`, change),
    putPreview: post<unknown, object>()(`/precalccheck/putPreviewECS/:payPeriodId?${company}`, usual),
    getOnsiteChecksECSGUIDs: get<string[]>()(`/onsiteChecksECSGUIDs?${companyOfUser}&payperiodpk=:payPeriodId&sortName=:sortName`, usual),
    /** Has a document made of checks. */
    postOnsiteChecksPDF: post<OnsiteChecksFile, OnsiteChecksRequest>()(
      `/onsiteChecksPDF?${companyOfUser}&payperiodpk=:payPeriodId&payperiodguid=:payPeriodGUID`,
      change,
    ),
    getOnsiteCheckStatus: get<OnsiteChecksStatus>()('/onsitecheckstatus?payperiodguid=:payPeriodGUID&filename=:fileName', usual),
    printLog: get<PrintLogRecord[]>()(`/printlog/:payPeriodId?${company}`, usual),
    /** Of a processed payroll. Ids with commas. */
    postPrintedCheckIds: post<unknown>()(
      `/printedPostOnsiteChecks?${company}&payperiodpk=:payPeriodId&payperiodguid=:payPeriodGUID?&printedthirdpartycheckpks=:printedThirdPartyCheckPks&printedworkercheckpks=:printedWorkerCheckPks`,
      change,
    ),
    loadCheckTotals: post<CheckTotalRecord[], object>()(
      '/reviewpayroll/loadCheckEarningTotals/:payPeriodId?cltacctnbrs=CA::clientAcctNbr',
      { ...usual, headers: json },
    ),
  },
  { headers, refuse: refusal, read: (response) => recordsIn(answerIn(response).data) },
);

/** `q`: what is searched for, as Base64 of its UTF-8. */
const page = `${company}&page=:pageNumber&size=:pageSize&projection=checkprint&payperiodpk=:payPeriodId?&q=:q?`;
/** With their pages. */
const vendorChecks = restService(
  place,
  {
    printListVendorChecks: get<Answer<ThirdPartyCheckRecord[]>>()(`/printListVendorChecks?${page}`, usual),
    thirdPartyChecks: get<Answer<ThirdPartyCheckRecord[]>>()(`/processedPayroll/thirdPartyChecks?${page}`, usual),
    searchThirdPartyChecks: post<Answer<ThirdPartyCheckRecord[]>>()(`/processedPayroll/thirdPartyChecks?${page}`, usual),
  },
  { headers, refuse: refusal, read: answerIn },
);

/** They open in windows of their own, which the browser allows only right after a click. */
const documents = restService(place, {
  getOnsiteChecksPDF: file(`/onsiteChecksPDF?${company}&payperiodguid=:payPeriodGUID&filename=:fileName&ispreprocprint=:isPreProcPrint?`, {
    name: ({ fileName }) => `${fileName}`,
  }),
  renderPreview: file(`/precalccheck/render/:payPeriodId/:checkKey?${company}`, { name: () => 'preview.pdf' }),
});

/** Some services answer with a record that has the list as its first member. */
async function loadCheckTotals(...asked: Parameters<typeof answers.loadCheckTotals>): Promise<CheckTotalRecord[]> {
  const found: unknown = await answers.loadCheckTotals(...asked);
  return (Array.isArray(found) ? found : Object.values(found ?? {})[0]) ?? [];
}

/** Every call for checks that a company prints itself. */
export const printService = { ...answers, loadCheckTotals, ...vendorChecks, ...documents };
