import { type Day, today } from '@vandrel/core/day';
import { lastNameFirst } from '@vandrel/core/person-name';
import type { Choice } from '@vandrel/framework/filters';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { timeAccount } from '@vandrel/time/account';
import { endOf, startOf } from '@vandrel/time/clock';
import { type jobCostingLevel, type laborDistributionLevel, unassigned } from '@vandrel/time/codes';
import { groupBy } from 'es-toolkit';

/** Both days are whole. */
export interface Days {
  from: Day;
  to: Day;
}

/** A unit of the organization, with those that it holds. */
export interface UnitChoice extends Choice {
  children: UnitChoice[];
}

/** "Main Street / Shop": units of one name are in several places. What all of them belong to says nothing, and is left out. */
export async function unitTree(company: ClientSelectionItem): Promise<UnitChoice[]> {
  const { value } = await timeAccount(company).call('EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_HIERARCHY_FOR_DATE', {
    EffectiveDate: startOf(today()),
  });
  const known = new Set(value.map(({ LLDetailID }) => LLDetailID));
  const below = groupBy(value, ({ ParentLLDetailID: parent }) => (parent !== null && known.has(parent) ? parent : top));
  const unitsOf = (parent: number, names: readonly string[]): UnitChoice[] =>
    (below[parent] ?? []).map(({ LLDetailID, DetailName }) => {
      const path = [...names, DetailName];
      const isAll = parent === top && below[top]!.length === 1;
      return { id: `${LLDetailID}`, name: path.join(' / '), children: unitsOf(LLDetailID, isAll ? [] : path) };
    });
  return unitsOf(top, []);
}
const top = 0;

const withAll = (unit: UnitChoice): Choice[] => [{ id: unit.id, name: unit.name }, ...unit.children.flatMap(withAll)];
export const units = async (company: ClientSelectionItem): Promise<Choice[]> => (await unitTree(company)).flatMap(withAll);

/** Who has a time card on these days. */
export async function employees(company: ClientSelectionItem, { from, to }: Days): Promise<Choice[]> {
  const range = { fromDate: startOf(from), toDate: endOf(to), filterID: 0 };
  const { Employees } = await timeAccount(company).call('ADMIN.TIMETRACK.USERINFO.GET_EMPLOYEE_LIST', range);
  const { compare } = new Intl.Collator();
  return Employees.map(({ UserID, FirstName, LastName }) => ({ id: `${UserID}`, name: lastNameFirst(LastName, FirstName) })).sort(
    (one, other) => compare(one.name, other.name),
  );
}

/** None where the company has not bought it. */
export const detailsOf = (level: typeof jobCostingLevel | typeof laborDistributionLevel) => async (company: ClientSelectionItem) => {
  const { value } = await timeAccount(company).call('ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_LABORLEVEL_DETAIL', {});
  return value
    .filter(({ OrdinalPosition, DetailID }) => OrdinalPosition === level && DetailID !== unassigned)
    .map(({ DetailID, DetailName }): Choice => ({ id: `${DetailID}`, name: DetailName }));
};

export async function payrollPolicies(company: ClientSelectionItem): Promise<Choice[]> {
  const { PayrollPolicies } = await timeAccount(company).call('ADMIN.TIMETRACK.PAYROLLPOLICY.GET_PAYROLL_POLICIES', {});
  return PayrollPolicies.map(({ PayrollPolicyID, PayrollPolicyName }) => ({ id: `${PayrollPolicyID}`, name: PayrollPolicyName }));
}

export async function timeOffTypes(company: ClientSelectionItem): Promise<Choice[]> {
  const { TimeOffPolicyTypes } = await timeAccount(company).call('GETALLTIMEOFFPAYTYPES', {});
  return TimeOffPolicyTypes.map(({ PayTypeID, PayTypeName }) => ({ id: `${PayTypeID}`, name: PayTypeName }));
}
