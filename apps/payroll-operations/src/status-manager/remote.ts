import { RemoteOperationError, rethrowAs } from '@vandrel/framework/errors';
import { measured } from '@vandrel/framework/measured';
import { del, get, patch, post, restService } from '@vandrel/framework/rest-service';
import { UserInfoHelper } from '@vandrel/framework/user';
import { headers, refusal } from '@vandrel/payroll/service';
import { answerIn } from '../shared/kvx';
import type {
  Affiliation,
  ChoiceItem,
  CombinedPayPeriod,
  FoundPayroll,
  HoldPatch,
  ManagerMessage,
  Pagination,
  PayrollManagerUser,
  StoredFilter,
  StoredFilters,
  TimeDelayPatch,
  WireHoldInfo,
} from './records';

const usual = { timeout: 60_000 };
const user = 'userguid=QELSSO::userGuid';
const client = 'cltacctnbrs=CA::accountNumber';

type Messages = { payrollManagerMessages?: ManagerMessage[] };
type Changed = { content?: Messages };
type Page<Data> = { content?: { data?: Data; metaData?: { pagination?: Pagination } } & Messages };
type Relationships = { content?: { clientAffiliations?: Affiliation[] }; metadata?: { pagination?: Pagination } };

export interface StaffUserRecord {
  ldapId: string;
  name?: { lastName?: string; firstName?: string; nickname?: string; middleInitial?: string };
}

/** The service behind the staff's view of all payrolls. */
export const psm = restService(
  ['tovlik.psm.remote.url', '/psm-rem'],
  {
    user: get<{ content?: { data?: PayrollManagerUser } }>()(`/internaluser?${user}`, usual),
    /** Each answers with all that the user has by then. */
    saveFilter: post<{ content: StoredFilters }, StoredFilter & { id: string; isDefault: boolean }>()(`/savedfilters?${user}`, usual),
    deleteFilter: del<{ content: StoredFilters }>()(`/savedfilters/:filterId?${user}`, usual),

    search: post<Page<FoundPayroll[]>, object>()(`/payrolls/search?${user}&pageNumber=:pageNumber`, usual),
    staff: get<Page<{ internalUsers?: StaffUserRecord[] }>>()(`/searchInternalUsers?${user}&personName=:personName&page=:page`, usual),
    locations: get<Page<{ serviceLocations?: ChoiceItem[] }>>()(
      `/servicelocations/search?${user}&serviceLocationName=:serviceLocationName&page=:page`,
      usual,
    ),

    removeTimeDelays: patch<Changed, { patchProcessingDatesRequestObjects: TimeDelayPatch[] }>()(`/removetimedelay?${user}`, usual),
    changeHolds: patch<Changed, { patchHoldsRequestObjects: HoldPatch[] }>()(`/payrollholds?${user}`, usual),
    addHold: post<Changed>()(
      `/payrollholds?holdtype=payroll&${user}&${client}&payPeriodId=:payPeriodId&payrollHoldType=:payrollHoldType`,
      usual,
    ),

    relationships: get<Relationships>()(
      `/clientrelationships?${client}&${user}&filteredclient=:filteredclient&page=:page&sameFein=:sameFein?`,
      usual,
    ),
    combined: get<Page<CombinedPayPeriod[]>>()(`/payrolls/:payrollId?${client}&${user}`, usual),
    wire: get<Page<WireHoldInfo>>()(`/riskmanagementholds?${user}&${client}&payrollId=:payrollId&checkdate=:checkdate?`, usual),
  },
  { headers, refuse: refusal, read: answerIn },
);

export const myGuid = () => UserInfoHelper.helper.getUserInfo().guid;

export const failedTo = (message: string) => rethrowAs(RemoteOperationError, message);

/** What one of its dialogs asks. `status` is the action that has opened it. */
export const askedByDialog = <T>(record: { status: string; affiliation?: string }, ask: () => Promise<T>): Promise<T> =>
  measured('Payroll Manager:Dialog', record, ask);
