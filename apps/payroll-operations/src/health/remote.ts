import { APPROVAL_REQUESTS_CHANGED } from '@vandrel/company/approvals';
import { rows, textsInUserLanguage } from '@vandrel/framework/answers';
import type { OperationResponse } from '@vandrel/framework/data-operations';
import { get, remoteOperation, restService } from '@vandrel/framework/rest-service';
import {
  type Guards,
  guarded,
  maskNumbers,
  rightCodes,
  rightsOrNone,
} from '@vandrel/framework/rights';
import { kvxServiceAddress, kvxServiceOptions, withHeaders } from '@vandrel/payroll/kvx';
import type {
  BankAccount,
  BankChange,
  InsightWorker,
  PayrollInsight,
} from '@vandrel/payroll/records';
import { noAnswer, requiredAnswer } from '@vandrel/payroll/service';
import { memoize } from 'es-toolkit';
import {
  ApproveDirectDepositRequest,
  type ChangeRequestKey,
  PayRateRequest,
  type RateEntry,
} from './remote-records';

const reading = { timeout: 60_000, retryCount: 1 };
const changing = { timeout: 60_000, changesClient: true };

const account: Guards<BankAccount, 'workerAccounts'> = {
  accountNumber: (number, { workerAccounts }) => maskNumbers(number, workerAccounts),
};

const insights = restService(
  kvxServiceAddress,
  {
    insights: rows(requiredAnswer(get<PayrollInsight>()('/insights/:caid', reading)), 'insights'),
    workers: rows(get<InsightWorker>()('/insights/:caid/workers', reading), 'workers'),
    bankChanges: rows(requiredAnswer(get<BankChange>()('/bankchanges/:caid', reading)), 'changes'),
  },
  kvxServiceOptions,
);
export const insightService = guarded(insights, ({ caid }) => rightsOrNone(caid, rightCodes), {
  insights: { details: { recommendation: 'pay' } },
  bankChanges: { present: account, wished: account },
});

/**
 * These calls return no data, but their response still has a `data` field. A response without it
 * may come from another server, such as a proxy.
 */
function read({ data }: OperationResponse) {
  if (data === undefined) throw noAnswer();
  return data;
}

export const payRateService = restService(
  'tovlik.people.remote.url',
  {
    save: remoteOperation<void, RateEntry>()(
      '/people-rem/do/json/payRateRemote/savePayRate',
      ({ caid, weid }: { caid: string; weid: string }, entry) => PayRateRequest(caid, weid, entry),
      changing,
    ),
  },
  { ...textsInUserLanguage, read },
);

/** Creates the call that approves or declines a change of bank accounts. */
const decide = (operation: string) =>
  remoteOperation<void, ChangeRequestKey>()(
    `/approvals-rem/do/json/DirectDepositRemote/${operation}`,
    (_none: object, key) => ApproveDirectDepositRequest(key),
    { ...changing, tells: APPROVAL_REQUESTS_CHANGED },
  );
const directDepositChangeActions = {
  APPROVE: decide('approveDirectDeposit'),
  DECLINE: decide('declineDirectDeposit'),
};
export type DirectDepositChangeAction = keyof typeof directDepositChangeActions;

/** This service also needs the company in a header. */
export const bankChangeServiceFor = memoize((ssoCaid: string) =>
  restService(
    'tovlik.approvals.remote.url',
    directDepositChangeActions,
    withHeaders(
      { 'X-vndl-ssocaid': ssoCaid },
      { ...textsInUserLanguage, read, idsFrom: kvxServiceAddress[0] },
    ),
  ),
);
