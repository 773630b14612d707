import { canSeeAll } from '@vandrel/sandbox/services/landing';
import { omit, pick } from 'es-toolkit';
import type {
  OrganizationDetail,
  OrganizationSummary,
  OrganizationUnit,
} from '../../src/organizations/organizations';
import type { AreaRequest } from '../requests';
import type { SummaryOptions } from './organizations';

type Rated = Pick<OrganizationDetail, 'customPayRateAmount'>;

const canSeePay = ({ world, user, company }: AreaRequest): boolean =>
  canSeeAll(world, user, company.caid, ['V1_PAYRATE_SALARY_AMOUNTS']);

/** Removes the pay rate of a unit if the user may not see pay. */
export const withVisiblePayRate = <R extends Rated>(asked: AreaRequest, record: R): R =>
  canSeePay(asked) ? record : (omit(record, ['customPayRateAmount']) as R);
/**
 * Returns the stored pay rate if the user may not see it. Their requests don't contain it, and
 * saving must not delete it.
 */
export const hiddenPayRateOf = (asked: AreaRequest, record: Rated): Rated =>
  canSeePay(asked) ? {} : pick(record, ['customPayRateAmount']);

export function summaryFor(asked: AreaRequest, options: SummaryOptions): OrganizationSummary {
  const found = asked.book.organizations.summary(options);
  if (canSeePay(asked)) return found;
  const withoutPayRates = (unit: OrganizationUnit): OrganizationUnit => ({
    ...omit(unit, ['customPayRateAmount']),
    children: unit.children.map(withoutPayRates),
  });
  return { ...found, summary: withoutPayRates(found.summary) };
}
