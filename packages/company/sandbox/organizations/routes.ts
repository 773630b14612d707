import { plain } from '@vandrel/framework/contracts';
import { type Routes, refuse } from '@vandrel/sandbox/area';
import type { Unit as Part } from '@vandrel/sandbox/units';
import { type AssociationFilter, customPayRate } from '../../src/organizations/organizations';
import { type Refusal, refuseWith } from '../messages';
import { type Asked, changing, looking } from '../requests';
import { asSeen, summaryFor, withheldFrom } from './pay-rates';

const shown = (asked: Asked, part: Part) => ({ organizationDetail: asSeen(asked, asked.book.organizations.detailOf(part)) });
const saved = (asked: Asked, answer: Part | Refusal) =>
  isPart(answer) ? { ...shown(asked, answer), summary: summaryFor(asked, true).summary } : refuseWith(answer, asked);
const isPart = (answer: Part | Refusal): answer is Part => typeof answer.id === 'number';

/** About one part of the company. The company itself is no organization. */
const about = (handle: (asked: Asked, part: Part) => unknown) => (asked: Asked) => {
  const part = asked.book.places.partOf(asked.parameters['organizationId']);
  return part?.above ? handle(asked, part) : refuse(404);
};
const filterIn = ({ parameters }: Asked, name: string) => (parameters[name] || 'ALL') as AssociationFilter;

const all = '/company-rem/:caid/organizations';
const one = `${all}/:organizationId` as const;

/** How a company is divided, and who works where in it. */
export const organizations: Routes<'company'> = {
  [`GET ${all}/summary`]: looking('organizations', (asked) => summaryFor(asked, asked.parameters['includeWorkerCount'] === 'true')),
  [`GET ${all}/payrates`]: looking('organizations', ({ book, language }) => ({
    payRates: [
      ...book.charges.rateTypes.map(({ reportCode, name }) => ({ id: reportCode, name, reportCode })),
      { id: customPayRate, name: language === 'es' ? 'Otra tarifa' : 'Another rate' },
    ],
  })),
  [`GET ${one}`]: looking('organizations', about(shown)),
  [`POST ${all}`]: changing('organizations', (asked) => {
    const { organizationDetail } = asked.body ?? {};
    return organizationDetail
      ? saved(asked, asked.book.organizations.add(organizationDetail))
      : refuse(400, [], 'Send “organizationDetail”.');
  }),
  [`PUT ${one}`]: changing(
    'organizations',
    about((asked, part) => {
      const { organizationDetail } = asked.body ?? {};
      const { organizations } = asked.book;
      return organizationDetail
        ? saved(asked, organizations.save(part, { ...withheldFrom(asked, organizations.detailOf(part)), ...organizationDetail }))
        : refuse(400, [], 'Send “organizationDetail”.');
    }),
  ),
  [`DELETE ${one}`]: changing(
    'organizations',
    about((asked, part) => {
      const removed = shown(asked, part);
      asked.book.organizations.remove(part);
      return removed;
    }),
  ),

  [`GET ${one}/locations`]: looking(
    'organizations',
    about((asked, part) => ({
      orgLocationAssociations: asked.book.unitPeople.locationsOf(part, filterIn(asked, 'orgSiteAssociationFilter')),
    })),
  ),
  [`PUT ${one}/locations`]: changing(
    'organizations',
    about(({ book: { unitPeople }, body }, part) => {
      unitPeople.saveLocations(part, body?.orgLocationAssociations ?? []);
      return { orgLocationAssociations: unitPeople.locationsOf(part, 'CURRENT') };
    }),
  ),
  [`GET ${one}/employees`]: looking(
    'organizations',
    about((asked, part) => ({
      partyItems: asked.book.unitPeople.employeesOf(part, filterIn(asked, 'companyEmployeeAssignmentFilter')),
      orgHierarchy: asked.book.unitPeople.hierarchyOf(part),
    })),
  ),
  [`POST ${one}/employees`]: changing(
    'organizations',
    about((asked, part) => {
      const refusal = asked.book.unitPeople.assign(part, plain(asked.body?.items ?? []));
      return refusal ? refuseWith(refusal, asked) : { messageGroup: { messages: [] } };
    }),
  ),
};
