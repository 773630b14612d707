import { addDays } from '@vandrel/core/day';
import { guardedFieldRights } from '@vandrel/people/codes';
import { isInAccessGroup } from '@vandrel/sandbox/access-groups';
import type { SandboxUserRequest } from '@vandrel/sandbox/area';
import { entitlementsByCompany } from '@vandrel/sandbox/services/landing';
import type { Unit } from '@vandrel/sandbox/units';
import type { Company, Person } from '@vandrel/sandbox/world';
import { capitalize, compact, groupBy, memoize, uniq, uniqBy } from 'es-toolkit';
import type { Choice, ReportClient, ReportInputs, UnitChoice } from '../src/data/records';
import { type Report, reportsOf } from './library';
import { type BilingualText, inLanguage, nameOf } from './subjects';
import { type ListName, runRequestRulesByReport } from './submission-rules';

type Asked = Pick<SandboxUserRequest, 'world' | 'user' | 'language'>;

/** The child companies of a company, which its reports can include. */
const childrenOf: Readonly<Record<string, readonly string[]>> = {
  A10071: ['A10088'],
  A10120: Array.from({ length: 11 }, (_, index) => `A${10121 + index}`),
};
export const childrenIn = (companies: readonly Company[], { caid }: Company) =>
  companies.filter((company) => childrenOf[caid]?.includes(company.caid));
/** Companies that another team of the firm manages. */
const accessGroups: Readonly<Record<string, string>> = {
  A10125: 'G-EAST',
  A10126: 'G-EAST',
  A10127: 'G-EAST',
};

export const clientOf = ({ caid, displayId, name }: Company, index: number): ReportClient => ({
  caid,
  companyId: displayId,
  companyName: name,
  displayName: name,
  ...(index % 2 === 0 && { id: displayId }),
  ...(accessGroups[caid] && { accessGroupId: accessGroups[caid] }),
  ...(childrenOf[caid] && { relationType: 'PARENT' }),
});

/**
 * Returns the user's companies that have this report. Staff have too many companies, so only the
 * selected ones are returned for them.
 */
const companiesWith = (
  asked: SandboxUserRequest,
  id: string,
  caids: readonly string[],
): Company[] =>
  asked.companies.filter(
    (company) =>
      (asked.user.kind !== 'staff' || caids.includes(company.caid)) &&
      reportsOf(asked, company).some((report) => report.id === id),
  );

/**
 * Returns a function that reads tax numbers as far as the user may see them. By default, it returns
 * only the last digits. With `inFull`, it returns all digits if the user may see them.
 */
export const taxIdReader = ({ world, user }: Asked) => {
  const rightOf = memoize(
    (company: Company) =>
      entitlementsByCompany(world, user)[company.caid]?.components?.[guardedFieldRights.taxId],
  );
  return (company: Company, person: Person, { inFull = false } = {}): string | undefined => {
    const { visible, masked, partialMask } = rightOf(company) ?? {};
    if (!visible) return undefined;
    if (masked) return person.taxId?.replace(/\w/g, '*');
    const canSeeAllDigits = !partialMask;
    return inFull && canSeeAllDigits
      ? world.book('people', company).factsOf(person).taxId
      : person.taxId;
  };
};

const layouts: readonly (readonly [id: string, text: BilingualText])[] = [
  ['STANDARD', ['Standard', 'Estándar']],
  ['DETAILED', ['With job and department', 'Con puesto y departamento']],
  ['NUMBERED', ['With employee numbers', 'Con ID de empleado']],
];

type Texts = Readonly<Record<string, BilingualText>>;
const columns = {
  hoursColumns: {
    'H-REG': ['Regular', 'Ordinarias'],
    'H-OT': ['Overtime', 'Extra'],
    'H-VAC': ['Vacation', 'Vacaciones'],
  },
  earningsColumns: {
    'E-REG': ['Regular pay', 'Salario ordinario'],
    'E-SAL': ['Salary', 'Sueldo'],
    'E-BON': ['Bonus', 'Bono'],
  },
  otherItemsColumns: {
    'O-TIP': ['Tips', 'Propinas'],
    'O-MEM': ['Memo items', 'Partidas informativas'],
  },
  reimbursementsColumns: {
    'R-PHONE': ['Phone allowance', 'Ayuda para teléfono'],
    'R-MILES': ['Mileage', 'Kilometraje'],
  },
  employeeDeductionsColumns: {
    'D-MED': ['Medical plan', 'Plan médico'],
    'D-RET': ['Retirement plan', 'Plan de jubilación'],
  },
} as const satisfies Record<string, Texts>;
const columnsOf = (texts: Texts) => (asked: Asked) =>
  Object.entries(texts).map(([id, text]): Choice => ({ id, displayName: inLanguage(asked, text) }));

/** The maximum number of choices in one list. */
const maxChoices = 500;
const choicesFrom = (names: readonly string[]): Choice[] =>
  names.map((name) => ({ id: name, displayName: name }));

/** Returns the top unit of the company with all units below it. */
const unitTreeOf = (company: Company) => {
  const unitsByParent = groupBy(company.units, ({ above }) => above?.id ?? 0);
  const treeOf = (unit: Unit): UnitChoice => ({
    id: `${unit.id}`,
    displayName: unit.name,
    children: unitsByParent[unit.id]?.map(treeOf),
  });
  return treeOf(company.units[0]!);
};

/** Returns the names of all pay items in the company's last payroll. */
const payItemNamesOf = ({ world }: Asked, company: Company): string[] => {
  const book = world.book('payroll', company);
  const [latest] = book.releasedPayPeriods;
  if (!latest) return [];
  const payComponents = book.allChecks(latest).flatMap(({ check }) => check.payComponents);
  return uniq(compact(payComponents.map(({ name }) => name))).sort();
};
const payeesOf = ({ world }: Asked, company: Company, kind: 'agency' | 'vendor'): Choice[] => {
  const book = world.book('payroll', company);
  const [payPeriod] = book.payPeriods;
  if (!payPeriod) return [];
  return book.payeesOf(payPeriod).flatMap(({ pk, agencyInfo }) => {
    if (!agencyInfo) return [];
    const payeeKind = agencyInfo.agencyType === 'Garnishment' ? 'agency' : 'vendor';
    return payeeKind === kind ? { id: pk, displayName: agencyInfo.name } : [];
  });
};

const lists: {
  [Name in ListName]: (asked: Asked, company: Company) => NonNullable<ReportInputs[Name]>;
} = {
  layouts: (asked) => layouts.map(([id, text]) => ({ id, displayName: inLanguage(asked, text) })),
  employees(asked, company) {
    const taxIdOf = taxIdReader(asked);
    return company.everybody
      .filter((person) => isInAccessGroup(asked.user, company, person))
      .map((person) => ({
        id: person.weid,
        displayName: nameOf(person),
        ssn: taxIdOf(company, person),
      }));
  },
  agencies: (asked, company) => payeesOf(asked, company, 'agency'),
  vendors: (asked, company) => payeesOf(asked, company, 'vendor'),
  // For companies without jobs, the positions of employees are used instead.
  jobs({ world }, company) {
    const jobs = world.book('company', company).jobs.records.slice(0, maxChoices);
    if (jobs.length === 0)
      return positionsOf({ world }, company).map((one, index) => ({
        ...one,
        number: `${101 + index}`,
      }));
    return jobs.map(({ primaryId, segmentOne = '', segmentTwo = '' }) => ({
      id: primaryId.entityKey,
      displayName: segmentTwo || segmentOne,
      ...(segmentOne && { number: segmentOne }),
    }));
  },
  positions: (asked, company) => positionsOf(asked, company),
  assignments({ world }, company) {
    const { laborAssignments, places } = world.book('company', company);
    if (laborAssignments.records.length > 0)
      return laborAssignments.records.map(({ primaryId, name }) => ({
        id: primaryId.entityKey,
        displayName: name,
      }));
    return places.organizations.map(({ primaryId, fullName }) => ({
      id: primaryId.entityKey,
      displayName: fullName,
    }));
  },
  locations: ({ world }, company) =>
    world.book('company', company).places.allPlaces.map(({ primaryId, locationName }) => ({
      id: primaryId.entityKey,
      displayName: locationName,
    })),
  policies({ world }, company) {
    const { today } = world.book('people', company);
    const currentStart = Date.parse(addDays(today, -120));
    const formerStart = Date.parse(addDays(today, -485));
    return company.states.flatMap((state, index) => [
      { id: `WC-${index}-2`, displayName: `WC ${capitalize(state)} 2`, startDateMs: currentStart },
      {
        id: `WC-${index}-1`,
        displayName: `WC ${capitalize(state)} 1`,
        startDateMs: formerStart,
        endDateMs: currentStart - 86_400_000,
      },
      ...(index === 0 ? [{ id: 'WC-VOLUNTARY', displayName: 'WC Voluntary' }] : []),
    ]);
  },
  states: (_, { states }) => states.map((state) => ({ id: state, displayName: capitalize(state) })),
  earningsAndDeductions: (asked, company) => choicesFrom(payItemNamesOf(asked, company)),
  orgUnits: (_, company) => [unitTreeOf(company)],
  hoursColumns: columnsOf(columns.hoursColumns),
  earningsColumns: columnsOf(columns.earningsColumns),
  otherItemsColumns: columnsOf(columns.otherItemsColumns),
  reimbursementsColumns: columnsOf(columns.reimbursementsColumns),
  employeeDeductionsColumns: columnsOf(columns.employeeDeductionsColumns),
};

const positionsOf = ({ world }: Pick<Asked, 'world'>, company: Company): Choice[] =>
  world.book('company', company).places.positions.map(({ primaryId, name }) => ({
    id: primaryId.entityKey,
    displayName: name,
  }));

export const choicesOf = (asked: Asked, name: ListName, companies: readonly Company[]): Choice[] =>
  uniqBy(
    companies.flatMap((company): Choice[] => lists[name](asked, company)),
    ({ id }) => id,
  );

export function reportInputsOf(
  asked: SandboxUserRequest,
  { id, text }: Pick<Report, 'id' | 'text'>,
  caids: readonly string[],
): ReportInputs {
  const companies = companiesWith(asked, id, caids);
  const selectedCompanies = companies.filter(({ caid }) => caids.includes(caid));
  const rules = Object.values(runRequestRulesByReport[id]?.options ?? {});
  const listNames = uniq(rules.flatMap(({ from }) => from ?? []));
  const lists = listNames.map((name) => [name, choicesOf(asked, name, selectedCompanies)]);
  return {
    renditionId: id,
    reportNameValue: inLanguage(asked, text),
    clients: companies.map(clientOf),
    ...Object.fromEntries(lists),
    ...(listNames.includes('layouts') && { layoutId: layouts[0]![0] }),
  };
}
