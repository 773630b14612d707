import { plain } from '@vandrel/framework/contracts';
import { type Routes, refuse } from '@vandrel/sandbox/area';
import type { Unit } from '@vandrel/sandbox/units';
import { type AssociationFilter, customPayRateId } from '../../src/organizations/organizations';
import { type Refusal, throwRefusal } from '../messages';
import { type AreaRequest, forEditors, forViewers } from '../requests';
import { hiddenPayRateOf, summaryFor, withVisiblePayRate } from './pay-rates';

const detailRecord = (asked: AreaRequest, unit: Unit) => ({
  organizationDetail: withVisiblePayRate(asked, asked.book.organizations.detailOf(unit)),
});
const isUnit = (saved: Unit | Refusal): saved is Unit => typeof saved.id === 'number';
function savedRecord(asked: AreaRequest, saved: Unit | Refusal) {
  if (!isUnit(saved)) return throwRefusal(saved, asked);
  const { summary } = summaryFor(asked, { withCounts: true });
  return { ...detailRecord(asked, saved), summary };
}

/** For requests about one unit. The company itself can't be changed here. */
const withUnit = (handle: (asked: AreaRequest, unit: Unit) => unknown) => (asked: AreaRequest) => {
  const unit = asked.book.places.unitByKey(asked.parameters['organizationId']);
  return unit?.above ? handle(asked, unit) : refuse(404);
};
const filterIn = ({ parameters }: AreaRequest, name: string) =>
  (parameters[name] || 'ALL') as AssociationFilter;

const base = '/company-rem/:caid/organizations';
const unitPath = `${base}/:organizationId` as const;

export const organizationRoutes: Routes<'company'> = {
  [`GET ${base}/summary`]: forViewers('organizations', (asked) =>
    summaryFor(asked, { withCounts: asked.parameters['includeWorkerCount'] === 'true' }),
  ),
  [`GET ${base}/payrates`]: forViewers('organizations', ({ book, language }) => ({
    payRates: [
      ...book.jobOrAssignmentChoices.rateTypes.map(({ reportCode, name }) => ({
        id: reportCode,
        name,
        reportCode,
      })),
      { id: customPayRateId, name: language === 'es' ? 'Otra tarifa' : 'Another rate' },
    ],
  })),
  [`GET ${unitPath}`]: forViewers('organizations', withUnit(detailRecord)),
  [`POST ${base}`]: forEditors('organizations', (asked) => {
    const { organizationDetail } = asked.body ?? {};
    if (!organizationDetail) return refuse(400, { reason: 'Send “organizationDetail”.' });
    return savedRecord(asked, asked.book.organizations.add(organizationDetail));
  }),
  [`PUT ${unitPath}`]: forEditors(
    'organizations',
    withUnit((asked, unit) => {
      const { organizationDetail } = asked.body ?? {};
      if (!organizationDetail) return refuse(400, { reason: 'Send “organizationDetail”.' });
      const { organizations } = asked.book;
      const hiddenPayRate = hiddenPayRateOf(asked, organizations.detailOf(unit));
      const saved = organizations.save(unit, { ...hiddenPayRate, ...organizationDetail });
      return savedRecord(asked, saved);
    }),
  ),
  [`DELETE ${unitPath}`]: forEditors(
    'organizations',
    withUnit((asked, unit) => {
      const removed = detailRecord(asked, unit);
      asked.book.organizations.remove(unit);
      return removed;
    }),
  ),

  [`GET ${unitPath}/locations`]: forViewers(
    'organizations',
    withUnit((asked, unit) => ({
      orgLocationAssociations: asked.book.unitPeople.locationsOf(
        unit,
        filterIn(asked, 'orgSiteAssociationFilter'),
      ),
    })),
  ),
  [`PUT ${unitPath}/locations`]: forEditors(
    'organizations',
    withUnit(({ book: { unitPeople }, body }, unit) => {
      unitPeople.saveLocations(unit, body?.orgLocationAssociations ?? []);
      return { orgLocationAssociations: unitPeople.locationsOf(unit, 'CURRENT') };
    }),
  ),
  [`GET ${unitPath}/employees`]: forViewers(
    'organizations',
    withUnit((asked, unit) => ({
      partyItems: asked.book.unitPeople.employeesOf(
        unit,
        filterIn(asked, 'companyEmployeeAssignmentFilter'),
      ),
      orgHierarchy: asked.book.unitPeople.hierarchyOf(unit),
    })),
  ),
  [`POST ${unitPath}/employees`]: forEditors(
    'organizations',
    withUnit((asked, unit) => {
      const refusal = asked.book.unitPeople.assign(unit, plain(asked.body?.items ?? []));
      return refusal ? throwRefusal(refusal, asked) : { messageGroup: { messages: [] } };
    }),
  ),
};
