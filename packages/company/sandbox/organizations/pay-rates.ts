import { seesAll } from '@vandrel/sandbox/services/landing';
import { omit, pick } from 'es-toolkit';
import type { OrganizationDetail, OrganizationSummary, OrganizationUnit } from '../../src/organizations/organizations';
import type { Asked } from '../requests';

type Rated = Pick<OrganizationDetail, 'customPayRateAmount'>;

const seesPay = ({ world, user, company }: Asked): boolean => seesAll(world, user, company.caid, ['V1_PAYRATE_SALARY_AMOUNTS']);

/** What a part of the company pays by is told only to who may see what people earn. */
export const asSeen = <R extends Rated>(asked: Asked, record: R): R =>
  seesPay(asked) ? record : (omit(record, ['customPayRateAmount']) as R);
/** Whoever isn’t told it sends it back without: it stays as it is. */
export const withheldFrom = (asked: Asked, record: Rated): Rated => (seesPay(asked) ? {} : pick(record, ['customPayRateAmount']));

export function summaryFor(asked: Asked, withCounts: boolean, isWhole = true): OrganizationSummary {
  const found = asked.book.organizations.summary(withCounts, isWhole);
  if (seesPay(asked)) return found;
  const without = (unit: OrganizationUnit): OrganizationUnit => ({
    ...omit(unit, ['customPayRateAmount']),
    children: unit.children.map(without),
  });
  return { ...found, summary: without(found.summary) };
}
