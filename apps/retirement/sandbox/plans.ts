import { guardedFieldRights } from '@vandrel/people/codes';
import type { SandboxUserRequest } from '@vandrel/sandbox/area';
import { entitlementsOf } from '@vandrel/sandbox/services/landing';
import { type Company, type User, type World, worksFor } from '@vandrel/sandbox/world';
import { filingsRel, pooledReportRel } from '../src/form5500/records';
import { rels } from '../src/shared/codes';
import { withoutPay } from '../src/shared/pay-figures';
import type { Link, PlanCompany, RetirementPlan } from '../src/shared/records';
import { termsOf } from './accounts/terms';
import { Census } from './census';
import { mill } from './mill';

type Flags = Partial<Pick<PlanCompany, 'isParent' | 'isPayrollIntegration' | 'isNpr' | 'isBrume'>>;
/** The first company is the parent. */
interface Row {
  id: string;
  isPooledEmployerPlan: boolean;
  companies: readonly ({ caid: string } & Flags)[];
  /** Whom only the plan knows. */
  outsider?: typeof mill;
}
const bakery = 'A10071';
const caterer = 'A10088';
const markets = 'A10120';
const builders = 'A10140';

const rows: readonly Row[] = [
  { id: '411871', isPooledEmployerPlan: false, companies: [{ caid: bakery, isParent: true }, { caid: caterer }], outsider: mill },
  { id: '415220', isPooledEmployerPlan: false, companies: [{ caid: markets, isParent: true, isPayrollIntegration: true }] },
  { id: '420093', isPooledEmployerPlan: true, companies: [{ caid: builders, isParent: true, isBrume: true }] },
];

/** A company as its plan knows it. */
export interface Employer extends Flags {
  planId: string;
  companyId: number;
  companyName: string;
  clientPrNumber: string;
  /** Whoever works for it may ask. */
  parent: Company;
  branch: string;
  company?: Company;
}

/** All companies in plans. A plan is there as long as its parent has bought it. */
export const employersIn = (world: World): Employer[] =>
  rows.flatMap(({ id: planId, companies, outsider }) => {
    const parent = world.company(companies[0]!.caid)!;
    if (!parent.products.includes('RETIREMENT')) return [];
    const known = companies.map(({ caid, ...flags }): Employer => {
      const company = world.company(caid)!;
      const { clientId, name: companyName, displayId: clientPrNumber, branch } = company;
      return { planId, companyId: Number(clientId), companyName, clientPrNumber, branch, parent, company, ...flags };
    });
    return outsider ? [...known, { planId, ...outsider.employer, branch: parent.branch, parent }] : known;
  });

/** Of a company that the portal knows. */
export const planIdOf = ({ caid }: Company) => rows.find(({ companies }) => companies.some((one) => one.caid === caid))!.id;

export const censusOf = (world: World, { company, companyId, planId }: Employer): Census =>
  company
    ? world.book('retirement', company)
    : world.sharedBook(`retirement.${companyId}`, () => new Census(planId, companyId, world, undefined, mill.people));

type Access = 'change' | 'open' | 'look' | 'nothing';
/** The firm’s staff may open whatever changes something, and save nothing. In her restricted role, one of them sees nobody. */
export function accessOf({ kind, username }: User): Access | undefined {
  if (username === 'limited') return 'nothing';
  return ({ admin: 'change', staff: 'open', bookkeeper: 'look', advisor: 'look' } as const)[kind as 'admin'];
}
export const mayAskAbout = (user: User, { company, parent }: Employer) =>
  accessOf(user) !== undefined && worksFor(user, (company ?? parent).caid);

export interface DataRights {
  /** Their company lets them know what people earn. */
  seesPay: boolean;
  /** And the numbers by which tax offices know them. */
  seesTaxIds: boolean;
}
export const dataRightsLookup = (world: World, user: User): ((employer: Employer) => DataRights) => {
  const entitlements = entitlementsOf(world, user);
  return ({ company, parent }) => {
    const { components = {} } = entitlements[(company ?? parent).caid] ?? {};
    const sees = (code: string) => components[code]?.visible === true && !components[code].masked;
    return { seesPay: sees('V1_PAYRATE_SALARY_AMOUNTS'), seesTaxIds: sees(guardedFieldRights.taxId) };
  };
};

const host = 'https://plans.vandrel.example';
export const link = (rel: string, path: string): Link => ({ rel, href: `${host}${path}`, operations: [{ operation: 'GET' }] });
export const companyPathOf = (companyId: number | string) => `/retirement-rem/companies/${companyId}`;

function linksOf(user: User, { companyId, planId, isPayrollIntegration }: Employer, isPooled: boolean): Link[] {
  const access = accessOf(user);
  const address = companyPathOf(companyId);
  if (access === 'nothing') return [];
  const toLook = [
    link(rels.workers, `${address}/workers`),
    link(rels.elections, `${address}/elections`),
    link(rels.contacts, `/retirementquon-rem/companies/${companyId}/contacts`),
    link(rels.planActivity, `${address}/activity`),
    link(rels.planSummary, `${address}/summary`),
    link(rels.lineup, `${address}/lineup`),
    link(rels.assets, `${address}/assets`),
    ...(termsOf(planId).maxLoans > 0 ? [link(rels.loans, `${address}/loans`)] : []),
    link(rels.distributions, `${address}/distributions`),
    link(rels.documents, `${address}/documents`),
    link(rels.reports, `${address}/reports`),
    link(rels.payrolls, `${address}/payrolls`),
    link(rels.contributions, `${address}/contributions`),
    link(rels.compliance, `${address}/compliance`),
    isPooled ? link(pooledReportRel, `${address}/pooled-return/`) : link(filingsRel, `${address}/filings`),
  ];
  if (access === 'look') return toLook;
  const mayGive = termsOf(planId).summary.contributionAndVesting?.isProfitSharingAllowed;
  return [
    ...toLook,
    link(rels.billing, `${address}/billing`),
    link(rels.census, `${address}/census`),
    ...(mayGive ? [link(rels.makeContribution, `${address}/contributions/new`)] : []),
    // Where payroll and plan are linked, nothing comes by hand.
    ...(isPayrollIntegration ? [] : [link(rels.import, `${address}/imports`), link(rels.correctTotals, `${address}/payrolls/totals`)]),
  ];
}

/** Those of the companies that the user works for, or of one client’s alone. */
export function plansFor({ world, user }: SandboxUserRequest, clientId?: string): RetirementPlan[] {
  const employers = employersIn(world).filter((one) => mayAskAbout(user, one));
  const seen = dataRightsLookup(world, user);
  return rows.flatMap(({ id, isPooledEmployerPlan }) => {
    const own = employers.filter(({ planId }) => planId === id);
    if (own.length === 0 || (clientId && !own.some(({ companyId }) => `${companyId}` === clientId))) return [];
    const companies = own.map((employer): PlanCompany => {
      const { planId: _planId, parent: _parent, company: _company, ...record } = employer;
      const whole = { ...record, links: linksOf(user, employer, isPooledEmployerPlan) };
      return seen(employer).seesPay ? whole : withoutPay(whole);
    });
    return [{ id, isPooledEmployerPlan, companies }];
  });
}
