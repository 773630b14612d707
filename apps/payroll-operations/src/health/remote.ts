import { APPROVAL_REQUESTS } from '@vandrel/company/approvals';
import type { OperationResponse } from '@vandrel/framework/data-operations';
import type { RemoteOperationError } from '@vandrel/framework/errors';
import { get, remote, restService } from '@vandrel/framework/rest-service';
import type { BankChange, InsightWorker, PayrollInsight } from '@vandrel/payroll/records';
import { headers } from '@vandrel/payroll/service';
import { memoize } from 'es-toolkit';
import { kvx, kvxOptions, noAnswer } from '../shared/kvx';
import { ApproveDirectDepositRequest, type ChangeRequestKey, PayRateRequest, type RateEntry } from './remote-records';

/** What it has against a change has a name of its own. */
export const isRefusedFor = (error: unknown, messageId: string): boolean =>
  (error as RemoteOperationError).messageGroup?.messages.some((message) => 'messageId' in message && message.messageId === messageId) ??
  false;

const reading = { timeout: 60_000, retryCount: 1 };
const changing = { timeout: 60_000, changesClient: true };

export const insightService = restService(
  kvx,
  {
    insights: get<{ insights?: PayrollInsight[] } | undefined>()('/insights/:caid', reading),
    workers: get<{ workers?: InsightWorker[] } | undefined>()('/insights/:caid/workers', reading),
    bankChanges: get<{ changes?: BankChange[] } | undefined>()('/bankchanges/:caid', reading),
  },
  kvxOptions,
);

/** They have nothing to tell, and say so. A reply without even that may have come from somewhere else. */
function read({ data }: OperationResponse) {
  if (data === undefined) throw noAnswer();
  return data;
}

export const payRateService = restService(
  'tovlik.people.remote.url',
  {
    save: remote<void, RateEntry>()(
      '/people-rem/do/json/payRateRemote/savePayRate',
      ({ caid, weid }: { caid: string; weid: string }, entry) => PayRateRequest(caid, weid, entry),
      changing,
    ),
  },
  { headers, read },
);

/** What can be done with a change of somebody's bank accounts. */
const decide = (operation: string) =>
  remote<void, ChangeRequestKey>()(
    `/approvals-rem/do/json/DirectDepositRemote/${operation}`,
    (_none: object, key) => ApproveDirectDepositRequest(key),
    { ...changing, tells: APPROVAL_REQUESTS },
  );
export const directDepositChangeActions = { APPROVE: decide('approveDirectDeposit'), DECLINE: decide('declineDirectDeposit') };
export type DirectDepositChangeAction = keyof typeof directDepositChangeActions;

/** The service wants to be told the company in a header, too. */
export const approvalsOf = memoize((ssoCaid: string) =>
  restService('tovlik.approvals.remote.url', directDepositChangeActions, {
    headers: () => ({ ...headers(), 'X-vndl-ssocaid': ssoCaid }),
    read,
  }),
);
