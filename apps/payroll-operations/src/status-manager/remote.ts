import { asStrings, mapAnswer, optionalRecord, page, record } from '@vandrel/framework/answers';
import { RemoteOperationError, rethrowAs } from '@vandrel/framework/errors';
import { measured } from '@vandrel/framework/measured';
import {
  type CallDefinition,
  del,
  get,
  patch,
  post,
  restService,
} from '@vandrel/framework/rest-service';
import { asPayrollError, noAnswer, usualServiceOptions } from '@vandrel/payroll/service';
import type {
  Affiliation,
  ChoiceItem,
  CombinedPayPeriod,
  FilterToSave,
  HoldPatch,
  ManagerMessage,
  Pagination,
  PayrollAnswer,
  PayrollManagerUser,
  PayrollSearchBody,
  SavedFiltersAnswer,
  TimeDelayPatch,
  WireHoldInfo,
} from './records';

const usual = { timeout: 60_000 };
const userParameter = 'userguid=QELSSO::userGuid';
const clientParameter = 'cltacctnbrs=CA::accountNumber';

interface ManagerAnswer<Data = never> {
  data?: Data;
  metaData?: { pagination?: Pagination };
  payrollManagerMessages?: ManagerMessage[];
}
/** Wraps a call whose response may be empty if nothing was found. */
const emptyIfNotFound = <Given extends unknown[], Data>(
  call: CallDefinition<(...given: Given) => Promise<ManagerAnswer<Data>>>,
) => mapAnswer(optionalRecord(call), (answer) => answer ?? {});
function dataOf<Data>({ data }: { data?: Data }): Data {
  if (!data) throw asPayrollError(noAnswer());
  return data;
}

export interface StaffUserRecord {
  ldapId: string;
  name?: { lastName?: string; firstName?: string; nickname?: string; middleInitial?: string };
}

export const statusManagerService = restService(
  ['tovlik.psm.remote.url', '/psm-rem'],
  {
    user: mapAnswer(
      record(get<{ data?: PayrollManagerUser }>()(`/internaluser?${userParameter}`, usual)),
      dataOf,
    ),
    /** The response of these two calls may contain all saved filters of the user. */
    saveFilter: optionalRecord(
      post<SavedFiltersAnswer, FilterToSave & { id: string; isDefault: boolean }>()(
        `/savedfilters?${userParameter}`,
        usual,
      ),
    ),
    deleteFilter: optionalRecord(
      del<SavedFiltersAnswer>()(`/savedfilters/:filterId?${userParameter}`, usual),
    ),

    search: emptyIfNotFound(
      post<ManagerAnswer<PayrollAnswer[]>, PayrollSearchBody>()(
        `/payrolls/search?${userParameter}&pageNumber=:pageNumber`,
        usual,
      ),
    ),
    staff: emptyIfNotFound(
      get<ManagerAnswer<{ internalUsers?: StaffUserRecord[] }>>()(
        `/searchInternalUsers?${userParameter}&personName=:personName&page=:page`,
        usual,
      ),
    ),
    locations: emptyIfNotFound(
      get<ManagerAnswer<{ serviceLocations?: ChoiceItem[] }>>()(
        `/servicelocations/search?${userParameter}&serviceLocationName=:serviceLocationName&page=:page`,
        usual,
      ),
    ),

    removeTimeDelays: emptyIfNotFound(
      patch<ManagerAnswer, { patchProcessingDatesRequestObjects: TimeDelayPatch[] }>()(
        `/removetimedelay?${userParameter}`,
        usual,
      ),
    ),
    changeHolds: emptyIfNotFound(
      patch<ManagerAnswer, { patchHoldsRequestObjects: HoldPatch[] }>()(
        `/payrollholds?${userParameter}`,
        usual,
      ),
    ),
    addHold: emptyIfNotFound(
      post<ManagerAnswer>()(
        `/payrollholds?holdtype=payroll&${userParameter}&${clientParameter}&payPeriodId=:payPeriodId&payrollHoldType=:payrollHoldType`,
        usual,
      ),
    ),

    relationships: page(
      get<Affiliation>()(
        `/clientrelationships?${clientParameter}&${userParameter}&filteredclient=:filteredclient&page=:page&sameFein=:sameFein?`,
        usual,
      ),
      'clientAffiliations',
    ),
    combined: emptyIfNotFound(
      get<ManagerAnswer<CombinedPayPeriod[]>>()(
        `/payrolls/:payrollId?${clientParameter}&${userParameter}`,
        usual,
      ),
    ),
    wire: mapAnswer(
      record(
        get<{ data?: WireHoldInfo }>()(
          `/riskmanagementholds?${userParameter}&${clientParameter}&payrollId=:payrollId&checkdate=:checkdate?`,
          usual,
        ),
      ),
      dataOf,
    ),
  },
  // The service may send account numbers and filter ids as numbers. They are converted to text.
  { ...usualServiceOptions, ...asStrings(/(Number|Nbr|FilterId)$/) },
);

export const rethrowRemoteError = (message: string) => rethrowAs(RemoteOperationError, message);

/** Measures a request that a dialog sends. `status` is the action that opened the dialog. */
export const measureDialogRequest = <T>(
  record: { status: string; affiliation?: string },
  ask: () => Promise<T>,
): Promise<T> => measured('Payroll Manager:Dialog', record, ask);
