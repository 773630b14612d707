import type { Day } from '@vandrel/core/day';
import { objection } from '@vandrel/framework/errors';
import { tellChange } from '@vandrel/framework/eventing';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { codeText } from '@vandrel/framework/locale';
import { rels } from '../shared/codes';
import { type allocationStatuses, contributionTypes, type EmployerContribution } from '../shared/contribution-records';
import { withRowId } from '../shared/identified';
import type { PlanCompany, StatusVariant } from '../shared/records';
import { ask } from '../shared/remote';
import type { Key } from './texts/en';

/** Sent when the list of employer contributions has changed. Pages that show it load it again. */
export const CONTRIBUTIONS_CHANGED = 'vandrel.app.retirement.contributions.changed';
/** Sent when a contribution was canceled or its debit date was changed. Earlier confirmations, also of corrections, may then be wrong. */
export const SENT_CONTRIBUTION_CHANGED = 'vandrel.app.retirement.contributions.sentChanged';

/** The contribution that a page shows. The type and period are used for the title while it loads. */
export type ContributionPageContext = Pick<EmployerContribution, 'contributionId' | 'type' | 'beginDate' | 'endDate'>;

export const typeTexts = {
  profit_share: 'retirement.contributionType.profit_share',
  non_elective: 'retirement.contributionType.non_elective',
  discretionary_year_end_match: 'retirement.contributionType.discretionary_year_end_match',
  forfeiture: 'retirement.contributionType.forfeiture',
  qnec: 'retirement.contributionType.qnec',
  top_heavy: 'retirement.contributionType.top_heavy',
} as const satisfies Record<keyof typeof contributionTypes, Key>;
export const getDisplayContributionType = (type: string | undefined): string => codeText('retirement.contributionType.', type);

type Status = (typeof allocationStatuses)[number];
export const allocationStatusMap = {
  complete: { name: 'retirement.allocationStatus.complete', look: 'affirmative' },
  processing: { name: 'retirement.allocationStatus.processing', look: 'informational' },
  negative_allocation: { name: 'retirement.allocationStatus.negative_allocation', look: 'danger' },
  no_email_address: { name: 'retirement.allocationStatus.no_email_address', look: 'warning' },
  opted_out_auto_ach: { name: 'retirement.allocationStatus.opted_out_auto_ach', look: 'warning' },
  cancelled: { name: 'retirement.allocationStatus.cancelled', look: 'neutral' },
} as const satisfies Record<Status, { name: Key; look: StatusVariant }>;

const manageable: readonly (string | undefined)[] = ['processing', 'negative_allocation', 'no_email_address', 'opted_out_auto_ach'];
/** Returns the action for a contribution in the list. A year-end match has none. */
export function actionFor({ type, status }: EmployerContribution): 'view' | 'manage' | undefined {
  if (type === contributionTypes.discretionary_year_end_match) return undefined;
  if (status === 'complete') return 'view';
  return manageable.includes(status) ? 'manage' : undefined;
}

/** Returns the contributions, the latest first. */
export const contributionsOf = async (company: PlanCompany): Promise<EmployerContribution[]> =>
  (await ask.rows<EmployerContribution>(company, rels.contributions)).map(
    withRowId('contributionId', ({ links = [], type, beginDate, endDate, achDate }) => {
      const own = links.find(({ rel }) => rel === rels.contributionAllocation);
      return own ? [own.href] : [type, beginDate, endDate, achDate];
    }),
  );

/** Returns the contribution of the same type in an overlapping period. It prevents paying twice. */
export const existingContributionFor = (
  contributions: readonly EmployerContribution[],
  { type, beginDate = '', endDate = '' }: Omit<ContributionPageContext, 'contributionId'>,
): EmployerContribution | undefined =>
  contributions.find((one) => {
    // Some contributions have only one of the two dates.
    const { beginDate: begin = one.endDate ?? '', endDate: end = begin } = one;
    return one.type === type && one.status !== 'cancelled' && begin <= endDate && end >= beginDate;
  });

type Change = { achDate: Day } | { isCancelled: true };
/**
 * Changes a contribution that isn't completed yet. Pages load the contributions again even after an error, as the change may have been
 * saved.
 */
export async function changeContribution(company: PlanCompany, contribution: EmployerContribution, change: Change): Promise<void> {
  const find = async () => {
    const now = (await contributionsOf(company)).find(({ contributionId }) => contributionId === contribution.contributionId);
    const isCancelled = now?.status === 'cancelled';
    const isDone = 'achDate' in change ? now?.achDate === change.achDate && !isCancelled : isCancelled;
    const isOpen = 'achDate' in change ? now?.isAchDateUpdateAllowed : now?.isCancelAllowed;
    // A colleague may have canceled it, or it may have been debited.
    return isDone || !now || isOpen ? isDone : objection('retirement.contribution.closed');
  };
  const send = () => ask.done(contribution, rels.changeContribution, { method: 'PATCH', body: change });
  try {
    await new IdempotentRequest(true).send(send, find);
  } finally {
    tellChange(SENT_CONTRIBUTION_CHANGED);
    tellChange(CONTRIBUTIONS_CHANGED);
  }
}
