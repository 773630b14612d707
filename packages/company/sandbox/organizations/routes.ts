import { plain } from '@vandrel/framework/contracts';
import { type Routes, refuse } from '@vandrel/sandbox/area';
import type { Unit as Part } from '@vandrel/sandbox/units';
import { type AssociationFilter, customPayRateId } from '../../src/organizations/organizations';
import { type Refusal, throwRefusal } from '../messages';
import { type AreaRequest, forEditors, forViewers } from '../requests';
import { hiddenPayRateOf, summaryFor, withVisiblePayRate } from './pay-rates';

const shown = (asked: AreaRequest, part: Part) => ({
  organizationDetail: withVisiblePayRate(asked, asked.book.organizations.detailOf(part)),
});
const saved = (asked: AreaRequest, answer: Part | Refusal) =>
  isPart(answer)
    ? { ...shown(asked, answer), summary: summaryFor(asked, true).summary }
    : throwRefusal(answer, asked);
const isPart = (answer: Part | Refusal): answer is Part => typeof answer.id === 'number';

/** For requests about one unit. The company itself can't be changed here. */
const about = (handle: (asked: AreaRequest, part: Part) => unknown) => (asked: AreaRequest) => {
  const part = asked.book.places.unitByKey(asked.parameters['organizationId']);
  return part?.above ? handle(asked, part) : refuse(404);
};
const filterIn = ({ parameters }: AreaRequest, name: string) =>
  (parameters[name] || 'ALL') as AssociationFilter;

const all = '/company-rem/:caid/organizations';
const one = `${all}/:organizationId` as const;

export const organizationRoutes: Routes<'company'> = {
  [`GET ${all}/summary`]: forViewers('organizations', (asked) =>
    summaryFor(asked, asked.parameters['includeWorkerCount'] === 'true'),
  ),
  [`GET ${all}/payrates`]: forViewers('organizations', ({ book, language }) => ({
    payRates: [
      ...book.chargeDetails.rateTypes.map(({ reportCode, name }) => ({
        id: reportCode,
        name,
        reportCode,
      })),
      { id: customPayRateId, name: language === 'es' ? 'Otra tarifa' : 'Another rate' },
    ],
  })),
  [`GET ${one}`]: forViewers('organizations', about(shown)),
  [`POST ${all}`]: forEditors('organizations', (asked) => {
    const { organizationDetail } = asked.body ?? {};
    return organizationDetail
      ? saved(asked, asked.book.organizations.add(organizationDetail))
      : refuse(400, [], 'Send “organizationDetail”.');
  }),
  [`PUT ${one}`]: forEditors(
    'organizations',
    about((asked, part) => {
      const { organizationDetail } = asked.body ?? {};
      const { organizations } = asked.book;
      return organizationDetail
        ? saved(
            asked,
            organizations.save(part, {
              ...hiddenPayRateOf(asked, organizations.detailOf(part)),
              ...organizationDetail,
            }),
          )
        : refuse(400, [], 'Send “organizationDetail”.');
    }),
  ),
  [`DELETE ${one}`]: forEditors(
    'organizations',
    about((asked, part) => {
      const removed = shown(asked, part);
      asked.book.organizations.remove(part);
      return removed;
    }),
  ),

  [`GET ${one}/locations`]: forViewers(
    'organizations',
    about((asked, part) => ({
      orgLocationAssociations: asked.book.unitPeople.locationsOf(
        part,
        filterIn(asked, 'orgSiteAssociationFilter'),
      ),
    })),
  ),
  [`PUT ${one}/locations`]: forEditors(
    'organizations',
    about(({ book: { unitPeople }, body }, part) => {
      unitPeople.saveLocations(part, body?.orgLocationAssociations ?? []);
      return { orgLocationAssociations: unitPeople.locationsOf(part, 'CURRENT') };
    }),
  ),
  [`GET ${one}/employees`]: forViewers(
    'organizations',
    about((asked, part) => ({
      partyItems: asked.book.unitPeople.employeesOf(
        part,
        filterIn(asked, 'companyEmployeeAssignmentFilter'),
      ),
      orgHierarchy: asked.book.unitPeople.hierarchyOf(part),
    })),
  ),
  [`POST ${one}/employees`]: forEditors(
    'organizations',
    about((asked, part) => {
      const refusal = asked.book.unitPeople.assign(part, plain(asked.body?.items ?? []));
      return refusal ? throwRefusal(refusal, asked) : { messageGroup: { messages: [] } };
    }),
  ),
};
