import { forUser, type Routes, refuse } from '@vandrel/sandbox/area';
import type { AnalyticsGroups } from '../src/data/records';

/**
 * Groups of companies for reports about all of them together. The names are written as users have
 * typed them.
 */
const groups = [
  { id: 'G-LARKSPUR', displayName: 'Larkspur family', companyNames: /^Larkspur/ },
  { id: 'G-KENTUCKY', displayName: 'kentucky shops', companyNames: /^Larkspur (?!Markets)/ },
];

export const analyticsRoutes: Routes<'reports'> = {
  'POST /reporting-rem/analytics/groups': forUser(
    ({ companies, body }): { content: AnalyticsGroups[] } => {
      const ceids = body?.ceids;
      if (!Array.isArray(ceids)) return refuse(400, { reason: '"ceids" is a list.' });
      const requested = companies.filter(({ ceid }) => ceids.includes(ceid));
      const groupsOfUser = groups.map(({ companyNames, ...group }) => ({
        ...group,
        ceids: requested.filter(({ name }) => companyNames.test(name)).map(({ ceid }) => ceid),
      }));
      const answer = {
        tenantDetailsByCeidList: requested.map(({ ceid, name }) => ({ ceid, displayName: name })),
        enterpriseGroupDetailsList: groupsOfUser.filter((group) => group.ceids.length > 1),
      };
      return { content: [answer] };
    },
  ),
};
