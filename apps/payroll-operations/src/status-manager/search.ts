import { httpStatusOf } from '@vandrel/framework/errors';
import type { Sort } from '@vandrel/framework/list';
import { measured } from '@vandrel/framework/measured';
import { buildPayrollSearchBody, chosenCountsByFilter, selectsCompleted } from './criteria';
import {
  type PayrollInfo,
  PayrollManagerMessageId,
  type PayrollManagerUser,
  type SearchCriteria,
} from './records';
import { rethrowRemoteError, statusManagerService } from './remote';

export interface PayrollSearch {
  user: PayrollManagerUser;
  /** The first page is 1. */
  page: number;
  criteria: SearchCriteria;
  clientFilter: string;
  sort: Sort | undefined;
  /** The user's action that started the search, for analytics. */
  initiator?: string;
}
export interface FoundPayrolls {
  rows: readonly PayrollInfo[];
  total: number;
  pages: number;
  /** True if the search took the service too long. Some payrolls may be missing then. */
  hasTimedOut: boolean;
}

/** Ids by key, so that a row keeps its id when the list reloads. */
const uiIds = new Map<string, string>();
function uiIdOf(key: string): string {
  const id = uiIds.get(key) ?? `payrollInfo_${uiIds.size + 1}`;
  uiIds.set(key, id);
  return id;
}

/** Returns a key for one row. A payroll with several pay periods or holds has several rows. */
export const keyOf = ({ client, payrollId, payPeriodId, hold }: Omit<PayrollInfo, 'uiId'>) =>
  `${client.accountNumber}/${payrollId}/${payPeriodId}/${hold?.id ?? ''}`;

const badGateway = 502;

export function searchPayrolls(search: PayrollSearch): Promise<FoundPayrolls> {
  const { user, page, criteria, clientFilter, sort, initiator = 'initial load' } = search;
  const record = {
    filters: JSON.stringify(chosenCountsByFilter(criteria)),
    sessionId: user.sessionId,
    initiator,
    collection: selectsCompleted(criteria) ? 'completed' : 'active',
  };
  return measured('Payroll Manager:Search Payroll Data initiator', record, async () => {
    const body = buildPayrollSearchBody(clientFilter, criteria, sort);
    try {
      const parameters = { userGuid: user.guid, pageNumber: page - 1 };
      const answer = await statusManagerService.search(parameters, body);
      const { data = [], metaData, payrollManagerMessages = [] } = answer;
      const { totalElements = 0, totalPages = 0 } = metaData?.pagination ?? {};
      return {
        rows: data.map((found) => {
          const payroll = { ...found, client: { accountNumber: '', name: '', ...found.client } };
          return { ...payroll, uiId: uiIdOf(keyOf(payroll)) };
        }),
        total: totalElements,
        pages: totalPages,
        hasTimedOut: payrollManagerMessages.some(
          ({ _messageId }) => _messageId === PayrollManagerMessageId.TIME_OUT,
        ),
      };
    } catch (failure) {
      if (httpStatusOf(failure) === badGateway)
        return { rows: [], total: 0, pages: 0, hasTimedOut: true };
      return rethrowRemoteError('Failed to search and get payrolls from psm remote')(failure);
    }
  });
}
