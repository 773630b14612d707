import { type Application, type Routes, refuse } from '@vandrel/sandbox/area';
import type { Company } from '@vandrel/sandbox/world';
import { groupBy } from 'es-toolkit';
import type { Plan, PlanOffering, PlanSelection, PlanType } from '../src/records/plans';
import type { AreaRequest } from './catalogue';

const rates = (...premiums: number[]) => ({ rates: premiums.map((premium) => ({ premium })) });
const catalogue: readonly [type: PlanType, plans: readonly Plan[]][] = [
  [
    'MEDICAL',
    [
      { id: 'M1', name: 'Choice 500', carrier: 'Larkspur Health', ...rates(310.99, 120.75, 244.1) },
      { id: 'M2', name: 'Choice 2000', carrier: 'Larkspur Health', ...rates(98.4, 262.35) },
      { id: 'M3', name: 'Saver', carrier: 'Northfield Mutual', hasAgeVariedCost: true },
    ],
  ],
  [
    'DENTAL',
    [
      { id: 'D1', name: 'Dental Basic', carrier: 'Brightwater', ...rates(21.5) },
      { id: 'D2', name: 'Dental Plus', carrier: 'Brightwater', ...rates(34.25, 88.9) },
    ],
  ],
  ['VISION', [{ id: 'V1', name: 'Vision', carrier: 'Brightwater', ...rates(7.8) }]],
  [
    'LIFE',
    [
      {
        id: 'L1',
        name: 'Basic life',
        carrier: 'Northfield Mutual',
        planCostPerCoverageUnit: { costPerUnit: 0.12, coverageUnit: 1000 },
      },
      {
        id: 'L2',
        name: 'Life and disability',
        carrier: 'Northfield Mutual',
        hasAgeOrSalaryVariedCost: true,
      },
      // The insurance company hasn't sent the price yet.
      { id: 'L3', name: 'Long-term care' },
    ],
  ],
];

function areasOf({ people }: Company) {
  const current = people.filter(
    ({ status, companyName }) => status !== 'left' && status !== 'moved' && !companyName,
  );
  const byDepartment = groupBy(current, ({ unit }) => unit.name);
  return Object.entries(byDepartment).map(([name, employees]) => ({
    name,
    employees: employees.map(({ weid, firstName, lastName, job }) => ({
      weid,
      name: `${lastName}, ${firstName}`,
      job,
    })),
  }));
}

function select({ book, parameters, body }: AreaRequest): void {
  const [type, plans] = catalogue.find(([type]) => type === parameters['type']) ?? [];
  if (!type || !plans) refuse(404);
  const { selected, isWaived } = body as PlanSelection;
  const isKnown = selected.every((id) => plans.some((plan) => plan.id === id));
  if (!isKnown || (isWaived && selected.length > 0)) refuse(400);
  book.plans.set(type, { selected, isWaived });
}

/** Health and other benefit plans, for companies that use the firm as a PEO. */
export const benefitPlanRoutes: Routes<'integrated applications'> = {
  'GET /hnb-rem/:caid/plans': ({ book, company }): PlanOffering[] =>
    (company.products.includes('PEO') ? catalogue : []).map(([type, plans]) => ({
      type,
      plans,
      serviceAreas: areasOf(company),
      ...(book.plans.get(type) ?? { selected: [], isWaived: false }),
    })),
  'PUT /hnb-rem/:caid/plans/:type': select,
};

export const plansApplication = {
  id: 'HNB_ADMIN',
  name: 'Benefit plans',
  es: 'Planes de beneficios',
  modes: ['admin', 'applications', 'support'],
  systemAppCode: 'HNB',
  displaySequence: 145,
  multiSelect: 'CLIENT_SEARCH',
  icon: 'offers',
  filters: { products: ['PEO'] },
  for: ['admin', 'advisor', 'staff'],
} as const satisfies Partial<Application>;
