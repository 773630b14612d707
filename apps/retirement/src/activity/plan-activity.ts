import type { DayRange } from '@vandrel/core/day';
import { DataError } from '@vandrel/framework/errors';
import { VandrelMessage } from '@vandrel/framework/messages';
import { omit, sumBy } from 'es-toolkit';
import type { ActivitySum, PlanActivity } from '../shared/account-records';
import { activities, recordkeeperErrors, rels } from '../shared/codes';
import { rowIdAdder } from '../shared/identified';
import type { Linked } from '../shared/records';
import { ask, type PlanAnswer } from '../shared/remote';
import type { ActivityFilter } from './period';
import type { Key } from './texts/en';

/** `CLIENT` is the whole plan, and `EMPLOYEE` is one account. */
export type Scope = 'CLIENT' | 'EMPLOYEE';

export interface Activity
  extends Required<Pick<PlanActivity, 'summary' | 'transactionHistoryList'>> {
  contributionsByFundSource?: Record<string, number>;
  /** True if the recordkeeper didn't return all transactions. The totals include all of them. */
  hasMore: boolean;
}

export const relOf = (scope: Scope): string =>
  scope === 'CLIENT' ? rels.planActivity : rels.participantActivity;

export async function activityOf(
  scope: Scope,
  linkedRecord: Linked,
  { from, to, hasForfeitures }: ActivityFilter,
): Promise<Activity> {
  const period = { startDate: from, endDate: to } satisfies Record<string, DayRange['from']>;
  const params = scope === 'CLIENT' ? { forfeitureAccount: hasForfeitures, ...period } : period;
  const { content, errors } = await ask.withErrors<PlanActivity>(linkedRecord, relOf(scope), {
    params,
  });
  const failure = failureIn(errors);
  if (failure) throw failure;
  if (!content) throw new DataError('Got empty response data');
  const {
    summary = [],
    transactionHistoryList = [],
    contributionsByFundSource: bySource,
  } = content;
  return {
    summary: [...summary, gainsIn(summary)],
    transactionHistoryList: transactionHistoryList.map(
      rowIdAdder('transactionId', ({ date, activity, amount }, index) => [
        date,
        activity,
        amount,
        index,
      ]),
    ),
    // Loans and court orders (QDRO) aren't contributions.
    ...(bySource && { contributionsByFundSource: omit(bySource, ['loan', 'QDRO']) }),
    hasMore: errors.length > 0,
  };
}

/**
 * Returns the error to show. If there are too many transactions, that isn't an error, as the
 * response still has some of them.
 */
function failureIn(errors: PlanAnswer<unknown>['errors']): DataError | undefined {
  const downtime = errors.find(
    ({ code }) => code?.trim().toLowerCase() === recordkeeperErrors.DOWN.toLowerCase(),
  );
  const hasTooMany = errors.some(({ code }) => code === recordkeeperErrors.TOO_MANY);
  if (!downtime && hasTooMany) return undefined;
  const error = downtime ?? errors[0];
  if (!error) return undefined;
  const reason = error.description || (downtime && ('retirement.planActivity.down' satisfies Key));
  return new DataError('The recordkeeper has not answered.', {
    code: error.code,
    ...(reason && { messageGroup: { messages: [new VandrelMessage(undefined, reason, 'ERROR')] } }),
  });
}

/** Adds up the gains. The recordkeeper sends them as two amounts. */
function gainsIn(summary: readonly ActivitySum[]): ActivitySum {
  const both = summary.filter(
    ({ activity }) =>
      activity === activities.GAINS_LOSSES || activity === activities.GAINS_LOSSES_2,
  );
  return {
    activity: activities.GAINS_LOSSES_TOTAL,
    value: sumBy(both, ({ value = 0 }) => Number(value)),
    description: both.find(({ description }) => description)?.description ?? '',
    shares: sumBy(both, ({ shares = 0 }) => Number(shares)),
  };
}
