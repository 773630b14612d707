import { forUser, type Routes, refuse } from '@vandrel/sandbox/area';
import type { AnalyticsGroups } from '../src/data/records';

/**
 * Groups of companies for reports about all of them together. The names are written as users have
 * typed them.
 */
const groups = [
  { id: 'G-LARKSPUR', displayName: 'Larkspur family', towns: /^Larkspur/ },
  { id: 'G-KENTUCKY', displayName: 'kentucky shops', towns: /^Larkspur (?!Markets)/ },
];

export const analyticsRoutes: Routes<'reports'> = {
  'POST /reporting-rem/analytics/groups': forUser(
    ({ companies, body }): { content: AnalyticsGroups[] } => {
      const ceids = body?.ceids;
      if (!Array.isArray(ceids)) return refuse(400, [], '"ceids" is a list.');
      const asked = companies.filter(({ ceid }) => ceids.includes(ceid));
      const found = groups.map(({ towns, ...group }) => ({
        ...group,
        ceids: asked.filter(({ name }) => towns.test(name)).map(({ ceid }) => ceid),
      }));
      const answer = {
        tenantDetailsByCeidList: asked.map(({ ceid, name }) => ({ ceid, displayName: name })),
        enterpriseGroupDetailsList: found.filter((group) => group.ceids.length > 1),
      };
      return { content: [answer] };
    },
  ),
};
