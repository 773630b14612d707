import type { Day } from '@vandrel/core/day';
import { objection } from '@vandrel/framework/errors';
import { tellChange } from '@vandrel/framework/eventing';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { codeText } from '@vandrel/framework/locale';
import { rels } from '../shared/codes';
import {
  type allocationStatuses,
  contributionTypes,
  type EmployerContribution,
} from '../shared/contribution-records';
import { rowIdAdder } from '../shared/identified';
import type { PlanCompany, StatusVariant } from '../shared/records';
import { ask } from '../shared/remote';
import type { Key } from './texts/en';

/** Sent when the list of employer contributions has changed. Pages that show it load it again. */
export const CONTRIBUTIONS_CHANGED = 'vandrel.app.retirement.contributions.changed';
/**
 * Sent when a contribution was canceled or its debit date was changed. Earlier confirmations, also
 * of corrections, may then be wrong.
 */
export const SENT_CONTRIBUTION_CHANGED = 'vandrel.app.retirement.contributions.sentChanged';

/**
 * The contribution that a page shows. The type and period are used for the title while it loads.
 */
export type ContributionPageContext = Pick<
  EmployerContribution,
  'contributionId' | 'type' | 'beginDate' | 'endDate'
>;

export const typeTexts = {
  profit_share: 'retirement.contributionType.profit_share',
  non_elective: 'retirement.contributionType.non_elective',
  discretionary_year_end_match: 'retirement.contributionType.discretionary_year_end_match',
  forfeiture: 'retirement.contributionType.forfeiture',
  qnec: 'retirement.contributionType.qnec',
  top_heavy: 'retirement.contributionType.top_heavy',
} as const satisfies Record<keyof typeof contributionTypes, Key>;
export const getDisplayContributionType = (type: string | undefined): string =>
  codeText('retirement.contributionType.', type);

type Status = (typeof allocationStatuses)[number];
export const allocationStatusMap = {
  complete: { name: 'retirement.allocationStatus.complete', look: 'affirmative' },
  processing: { name: 'retirement.allocationStatus.processing', look: 'informational' },
  negative_allocation: { name: 'retirement.allocationStatus.negative_allocation', look: 'danger' },
  no_email_address: { name: 'retirement.allocationStatus.no_email_address', look: 'warning' },
  opted_out_auto_ach: { name: 'retirement.allocationStatus.opted_out_auto_ach', look: 'warning' },
  cancelled: { name: 'retirement.allocationStatus.cancelled', look: 'neutral' },
} as const satisfies Record<Status, { name: Key; look: StatusVariant }>;

const manageable: readonly (string | undefined)[] = [
  'processing',
  'negative_allocation',
  'no_email_address',
  'opted_out_auto_ach',
];
/** Returns the action for a contribution in the list. A year-end match has none. */
export function actionFor({ type, status }: EmployerContribution): 'view' | 'manage' | undefined {
  if (type === contributionTypes.discretionary_year_end_match) return undefined;
  if (status === 'complete') return 'view';
  return manageable.includes(status) ? 'manage' : undefined;
}

/**
 * If the service sends no id, the contribution is identified by its link, or else by its type and
 * dates.
 */
const withContributionId = rowIdAdder<'contributionId', EmployerContribution>(
  'contributionId',
  (contribution) => {
    const { links = [], type, beginDate, endDate, achDate } = contribution;
    const ownLink = links.find(({ rel }) => rel === rels.contributionAllocation);
    return ownLink ? [ownLink.href] : [type, beginDate, endDate, achDate];
  },
);

/** Returns the contributions, the latest first. */
export async function loadContributions(company: PlanCompany): Promise<EmployerContribution[]> {
  const contributions = await ask.rows<EmployerContribution>(company, rels.contributions);
  return contributions.map(withContributionId);
}

/** Returns the contribution of the same type in an overlapping period. It prevents paying twice. */
export const existingContributionFor = (
  contributions: readonly EmployerContribution[],
  { type, beginDate = '', endDate = '' }: Omit<ContributionPageContext, 'contributionId'>,
): EmployerContribution | undefined =>
  contributions.find((one) => {
    if (one.type !== type || one.status === 'cancelled') return false;
    // Some contributions have only one of the two dates.
    const { beginDate: begin = one.endDate ?? '', endDate: end = begin } = one;
    return begin <= endDate && end >= beginDate;
  });

type Change = { achDate: Day } | { isCancelled: true };
/**
 * Changes a contribution that isn't completed yet. Pages load the contributions again even after an
 * error, as the change may have been saved.
 */
export async function changeContribution(
  company: PlanCompany,
  contribution: EmployerContribution,
  change: Change,
): Promise<void> {
  const isNewDate = 'achDate' in change;
  /** Returns whether the change is already saved, or an error if it is no longer possible. */
  const findChange = async () => {
    const contributions = await loadContributions(company);
    const current = contributions.find(
      ({ contributionId }) => contributionId === contribution.contributionId,
    );
    if (!current) return false;
    const isCancelled = current.status === 'cancelled';
    const isDone = isNewDate ? current.achDate === change.achDate && !isCancelled : isCancelled;
    if (isDone) return true;
    const isPossible = isNewDate ? current.isAchDateUpdateAllowed : current.isCancelAllowed;
    // A colleague may have canceled it, or it may have been debited.
    return isPossible ? false : objection('retirement.contribution.closed');
  };
  const sendChange = () =>
    ask.done(contribution, rels.changeContribution, { method: 'PATCH', body: change });
  try {
    await new IdempotentRequest({ isShared: true }).send(sendChange, findChange);
  } finally {
    tellChange(SENT_CONTRIBUTION_CHANGED);
    tellChange(CONTRIBUTIONS_CHANGED);
  }
}
