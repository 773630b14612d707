import { guardedFieldRights } from '@vandrel/people/codes';
import type { SandboxUserRequest } from '@vandrel/sandbox/area';
import { entitlementsByCompany } from '@vandrel/sandbox/services/landing';
import { type Company, type User, type World, worksFor } from '@vandrel/sandbox/world';
import { filingsRel, pooledReportRel } from '../src/form5500/records';
import { rels } from '../src/shared/codes';
import { withoutPay } from '../src/shared/pay-figures';
import type { Link, PlanCompany, RetirementPlan } from '../src/shared/records';
import { termsOf } from './accounts/terms';
import { Census } from './census';
import { mill } from './mill';

type Flags = Partial<Pick<PlanCompany, 'isParent' | 'isPayrollIntegration' | 'isNpr' | 'isBrume'>>;
/** A plan with its companies. The first one is the parent company. */
interface PlanRow {
  id: string;
  isPooledEmployerPlan: boolean;
  companies: readonly ({ caid: string } & Flags)[];
  /** A company that only the plan knows. */
  outsider?: typeof mill;
}
const bakery = 'A10071';
const caterer = 'A10088';
const markets = 'A10120';
const builders = 'A10140';

const planRows: readonly PlanRow[] = [
  {
    id: '411871',
    isPooledEmployerPlan: false,
    companies: [{ caid: bakery, isParent: true }, { caid: caterer }],
    outsider: mill,
  },
  {
    id: '415220',
    isPooledEmployerPlan: false,
    companies: [{ caid: markets, isParent: true, isPayrollIntegration: true }],
  },
  {
    id: '420093',
    isPooledEmployerPlan: true,
    companies: [{ caid: builders, isParent: true, isBrume: true }],
  },
];

/** A company in a plan. */
export interface Employer extends Flags {
  planId: string;
  companyId: number;
  companyName: string;
  clientPrNumber: string;
  /** The parent company. Its users can also see a company that only the plan knows. */
  parent: Company;
  branch: string;
  company?: Company;
}

/**
 * Returns all companies with a plan. A plan exists while its parent company has bought the product.
 */
export const employersIn = (world: World): Employer[] =>
  planRows.flatMap(({ id: planId, companies, outsider }) => {
    const parent = world.company(companies[0]!.caid)!;
    if (!parent.products.includes('RETIREMENT')) return [];
    const employers = companies.map(({ caid, ...flags }): Employer => {
      const company = world.company(caid)!;
      const { clientId, name: companyName, displayId: clientPrNumber, branch } = company;
      return {
        planId,
        companyId: Number(clientId),
        companyName,
        clientPrNumber,
        branch,
        parent,
        company,
        ...flags,
      };
    });
    return outsider
      ? [...employers, { planId, ...outsider.employer, branch: parent.branch, parent }]
      : employers;
  });

/** Returns the plan of a company in the portal. */
export const planIdOf = ({ caid }: Company) =>
  planRows.find(({ companies }) => companies.some((one) => one.caid === caid))!.id;

export const censusOf = (world: World, { company, companyId, planId }: Employer): Census =>
  company
    ? world.book('retirement', company)
    : world.sharedBook(
        `retirement.${companyId}`,
        () => new Census(planId, companyId, world, { firstPeople: mill.people }),
      );

type Access = 'change' | 'open' | 'look' | 'nothing';
const accessByKind: Partial<Record<User['kind'], Access>> = {
  admin: 'change',
  staff: 'open',
  bookkeeper: 'look',
  advisor: 'look',
};
/**
 * Returns what a user may do. The firm's staff can open every form, but can't save. The user
 * `limited` can't open anything.
 */
export function accessOf({ kind, username }: User): Access | undefined {
  if (username === 'limited') return 'nothing';
  return accessByKind[kind];
}
/** True if the user can open forms, even if they can't save them. */
export const canOpenForms = (user: User): boolean => {
  const access = accessOf(user);
  return access === 'open' || access === 'change';
};
export const mayAskAbout = (user: User, { company, parent }: Employer) =>
  accessOf(user) !== undefined && worksFor(user, (company ?? parent).caid);

export interface DataRights {
  /** True if the user may see pay. */
  seesPay: boolean;
  /** True if the user may see tax numbers. */
  seesTaxIds: boolean;
}
export const dataRightsLookup = (
  world: World,
  user: User,
): ((employer: Employer) => DataRights) => {
  const entitlements = entitlementsByCompany(world, user);
  return ({ company, parent }) => {
    const { components = {} } = entitlements[(company ?? parent).caid] ?? {};
    const sees = (code: string) => components[code]?.visible === true && !components[code].masked;
    return {
      seesPay: sees('V1_PAYRATE_SALARY_AMOUNTS'),
      seesTaxIds: sees(guardedFieldRights.taxId),
    };
  };
};

const host = 'https://plans.vandrel.example';
export const link = (rel: string, path: string): Link => ({
  rel,
  href: `${host}${path}`,
  operations: [{ operation: 'GET' }],
});
export const companyPathOf = (companyId: number | string) =>
  `/retirement-rem/companies/${companyId}`;

function linksOf(
  user: User,
  { companyId, planId, isPayrollIntegration }: Employer,
  isPooled: boolean,
): Link[] {
  const access = accessOf(user);
  const companyPath = companyPathOf(companyId);
  if (access === 'nothing') return [];
  const linksForViewers = [
    link(rels.workers, `${companyPath}/workers`),
    link(rels.elections, `${companyPath}/elections`),
    link(rels.contacts, `/retirementquon-rem/companies/${companyId}/contacts`),
    link(rels.planActivity, `${companyPath}/activity`),
    link(rels.planSummary, `${companyPath}/summary`),
    link(rels.lineup, `${companyPath}/lineup`),
    link(rels.assets, `${companyPath}/assets`),
    ...(termsOf(planId).maxLoans > 0 ? [link(rels.loans, `${companyPath}/loans`)] : []),
    link(rels.distributions, `${companyPath}/distributions`),
    link(rels.documents, `${companyPath}/documents`),
    link(rels.reports, `${companyPath}/reports`),
    link(rels.payrolls, `${companyPath}/payrolls`),
    link(rels.contributions, `${companyPath}/contributions`),
    link(rels.compliance, `${companyPath}/compliance`),
    isPooled
      ? link(pooledReportRel, `${companyPath}/pooled-return/`)
      : link(filingsRel, `${companyPath}/filings`),
  ];
  if (access === 'look') return linksForViewers;
  const canMakeContributions =
    termsOf(planId).summary.contributionAndVesting?.isProfitSharingAllowed;
  return [
    ...linksForViewers,
    link(rels.billing, `${companyPath}/billing`),
    link(rels.census, `${companyPath}/census`),
    ...(canMakeContributions
      ? [link(rels.makeContribution, `${companyPath}/contributions/new`)]
      : []),
    // If the company's payroll is linked to the plan, payrolls can't be sent by hand.
    ...(isPayrollIntegration
      ? []
      : [
          link(rels.import, `${companyPath}/imports`),
          link(rels.correctTotals, `${companyPath}/payrolls/totals`),
        ]),
  ];
}

/**
 * Returns the plans of all companies that the user works for. With `clientId`, only the plan of
 * that company.
 */
export function plansFor({ world, user }: SandboxUserRequest, clientId?: string): RetirementPlan[] {
  const employers = employersIn(world).filter((one) => mayAskAbout(user, one));
  const rightsFor = dataRightsLookup(world, user);
  return planRows.flatMap(({ id, isPooledEmployerPlan }) => {
    const employersInPlan = employers.filter(({ planId }) => planId === id);
    const isRequested =
      !clientId || employersInPlan.some(({ companyId }) => `${companyId}` === clientId);
    if (employersInPlan.length === 0 || !isRequested) return [];
    const companies = employersInPlan.map((employer): PlanCompany => {
      const { planId: _planId, parent: _parent, company: _company, ...record } = employer;
      const companyRecord = { ...record, links: linksOf(user, employer, isPooledEmployerPlan) };
      return rightsFor(employer).seesPay ? companyRecord : withoutPay(companyRecord);
    });
    return [{ id, isPooledEmployerPlan, companies }];
  });
}
