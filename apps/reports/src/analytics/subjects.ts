import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { compact } from 'es-toolkit';
import { type AnalyticsGroups, groupsSwitch } from '../data/records';
import { analyticsService } from '../data/sets-service';

/** The companies that the analytics include: a single one, or a group. */
export interface Subject {
  id: string;
  name: string;
  caids: readonly string[];
  isGroup?: boolean;
}

type Companies = readonly Pick<
  ClientSelectionItem,
  'caid' | 'displayName' | 'getClientPlatformGroup'
>[];

function sortSubjects(subjects: readonly Subject[]): Subject[] {
  const { compare } = new Intl.Collator();
  const rank = ({ isGroup }: Subject) => (isGroup ? 0 : 1);
  return subjects.toSorted(
    (one, other) => rank(one) - rank(other) || compare(one.name, other.name),
  );
}

/**
 * Returns the companies and groups that the user can select. Groups contain only companies of the
 * user.
 */
export function subjectsIn(
  { tenantDetailsByCeidList = [], enterpriseGroupDetailsList = [] }: AnalyticsGroups,
  companies: Companies,
): Subject[] {
  const companiesOf = (ceids: readonly string[]) =>
    companies.filter((company) => ceids.includes(ceidOf(company) ?? ''));
  const caidsOf = (ceids: readonly string[]) => companiesOf(ceids).map(({ caid }) => caid);
  const singleCompanies = tenantDetailsByCeidList.map(
    ({ ceid, displayName }): Subject => ({
      id: ceid,
      name: displayName ?? companiesOf([ceid])[0]?.displayName ?? ceid,
      caids: caidsOf([ceid]),
    }),
  );
  const groups = enterpriseGroupDetailsList.map(
    ({ id, displayName, ceids }): Subject => ({
      id,
      name: displayName ?? id,
      caids: caidsOf(ceids ?? []),
      isGroup: true,
    }),
  );
  const subjects = [...groups, ...singleCompanies];
  return sortSubjects(subjects.filter(({ caids }) => caids.length > 0));
}
const ceidOf = (company: Companies[number]) => company.getClientPlatformGroup().ceid;

export async function loadSubjects(companies: Companies): Promise<Subject[]> {
  const answer = await analyticsService.groups({}, { ceids: compact(companies.map(ceidOf)) });
  const { tenantDetailsByCeidList, enterpriseGroupDetailsList } = answer ?? {};
  const hasGroups = isSwitchedOn(groupsSwitch);
  return subjectsIn(
    hasGroups
      ? { tenantDetailsByCeidList, enterpriseGroupDetailsList }
      : { tenantDetailsByCeidList },
    companies,
  );
}
