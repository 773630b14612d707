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
const user = 'userguid=QELSSO::userGuid';
const client = 'cltacctnbrs=CA::accountNumber';

interface Found<Data = never> {
  data?: Data;
  metaData?: { pagination?: Pagination };
  payrollManagerMessages?: ManagerMessage[];
}
/** Wraps a call whose response may be empty if nothing was found. */
const found = <Given extends unknown[], Data>(
  row: CallDefinition<(...given: Given) => Promise<Found<Data>>>,
) => mapAnswer(optionalRecord(row), (one) => one ?? {});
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
      record(get<{ data?: PayrollManagerUser }>()(`/internaluser?${user}`, usual)),
      dataOf,
    ),
    /** The response of these two calls may contain all saved filters of the user. */
    saveFilter: optionalRecord(
      post<SavedFiltersAnswer, FilterToSave & { id: string; isDefault: boolean }>()(
        `/savedfilters?${user}`,
        usual,
      ),
    ),
    deleteFilter: optionalRecord(
      del<SavedFiltersAnswer>()(`/savedfilters/:filterId?${user}`, usual),
    ),

    search: found(
      post<Found<PayrollAnswer[]>, PayrollSearchBody>()(
        `/payrolls/search?${user}&pageNumber=:pageNumber`,
        usual,
      ),
    ),
    staff: found(
      get<Found<{ internalUsers?: StaffUserRecord[] }>>()(
        `/searchInternalUsers?${user}&personName=:personName&page=:page`,
        usual,
      ),
    ),
    locations: found(
      get<Found<{ serviceLocations?: ChoiceItem[] }>>()(
        `/servicelocations/search?${user}&serviceLocationName=:serviceLocationName&page=:page`,
        usual,
      ),
    ),

    removeTimeDelays: found(
      patch<Found, { patchProcessingDatesRequestObjects: TimeDelayPatch[] }>()(
        `/removetimedelay?${user}`,
        usual,
      ),
    ),
    changeHolds: found(
      patch<Found, { patchHoldsRequestObjects: HoldPatch[] }>()(`/payrollholds?${user}`, usual),
    ),
    addHold: found(
      post<Found>()(
        `/payrollholds?holdtype=payroll&${user}&${client}&payPeriodId=:payPeriodId&payrollHoldType=:payrollHoldType`,
        usual,
      ),
    ),

    relationships: page(
      get<Affiliation>()(
        `/clientrelationships?${client}&${user}&filteredclient=:filteredclient&page=:page&sameFein=:sameFein?`,
        usual,
      ),
      'clientAffiliations',
    ),
    combined: found(
      get<Found<CombinedPayPeriod[]>>()(`/payrolls/:payrollId?${client}&${user}`, usual),
    ),
    wire: mapAnswer(
      record(
        get<{ data?: WireHoldInfo }>()(
          `/riskmanagementholds?${user}&${client}&payrollId=:payrollId&checkdate=:checkdate?`,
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
