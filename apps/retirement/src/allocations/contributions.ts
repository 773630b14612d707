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

/** Whoever shows what the employer has given follows this. */
export const CONTRIBUTIONS_CHANGED = 'vandrel.app.retirement.contributions.changed';
/** One that was sent is canceled or moved: what was said once it was sent, also of a correction, may no longer be so. */
export const SENT_CONTRIBUTION_CHANGED = 'vandrel.app.retirement.contributions.sentChanged';

/** Which one of them a page is about. The others name it before it has come. */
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
/** What can be done with one of a list: with a match at the year’s end, nothing. */
export function actionFor({ type, status }: EmployerContribution): 'view' | 'manage' | undefined {
  if (type === contributionTypes.discretionary_year_end_match) return undefined;
  if (status === 'complete') return 'view';
  return manageable.includes(status) ? 'manage' : undefined;
}

/** The latest first. */
export const contributionsOf = async (company: PlanCompany): Promise<EmployerContribution[]> =>
  (await ask.rows<EmployerContribution>(company, rels.contributions)).map(
    withRowId('contributionId', ({ links = [], type, beginDate, endDate, achDate }) => {
      const own = links.find(({ rel }) => rel === rels.contributionAllocation);
      return own ? [own.href] : [type, beginDate, endDate, achDate];
    }),
  );

/** What has been given for the same time: nobody gives twice for it. */
export const existingContributionFor = (
  contributions: readonly EmployerContribution[],
  { type, beginDate = '', endDate = '' }: Omit<ContributionPageContext, 'contributionId'>,
): EmployerContribution | undefined =>
  contributions.find((one) => {
    // Of some only one of the days is known.
    const { beginDate: begin = one.endDate ?? '', endDate: end = begin } = one;
    return one.type === type && one.status !== 'cancelled' && begin <= endDate && end >= beginDate;
  });

type Change = { achDate: Day } | { isCancelled: true };
/** Of one that is still on its way. Whatever becomes of the answer: whoever shows it reads it anew. */
export async function changeContribution(company: PlanCompany, contribution: EmployerContribution, change: Change): Promise<void> {
  const find = async () => {
    const now = (await contributionsOf(company)).find(({ contributionId }) => contributionId === contribution.contributionId);
    const isCancelled = now?.status === 'cancelled';
    const isDone = 'achDate' in change ? now?.achDate === change.achDate && !isCancelled : isCancelled;
    const isOpen = 'achDate' in change ? now?.isAchDateUpdateAllowed : now?.isCancelAllowed;
    // A colleague may have canceled it, or it has been debited.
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
