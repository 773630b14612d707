import { type DayRange, today } from '@vandrel/core/day';
import type { Choice } from '@vandrel/framework/filters';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { timeAccount } from '../account/account';
import { dayEndWallClock, dayStartWallClock } from '../clock/clock';
import { unassigned } from '../codes/codes';
import { type CostLevel, type LaborLevelNode, unitsAtTop } from '../labor-levels/labor-levels';
import { timeOffTypesIn } from '../operations/operations';
import { nameWithNumber, withoutPeopleLackingId } from '../records/records';

type Source = (company: ClientSelectionItem) => Promise<Choice[]>;

/**
 * Adds the path to each unit, such as "Main Street / Shop", as units in several places may have the
 * same name. A top unit that contains all others is left out of the path.
 */
export const unitTree: Source = async (company) => {
  const account = timeAccount(company);
  const hierarchy = await account.rows('EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_HIERARCHY_FOR_DATE', {
    EffectiveDate: dayStartWallClock(today()),
  });
  const topUnits = unitsAtTop(hierarchy);
  const choicesOf = (units: readonly LaborLevelNode[], parentPath: readonly string[]): Choice[] =>
    units.map(({ LLDetailID, DetailName, children }) => {
      const path = [...parentPath, DetailName];
      const containsAll = units === topUnits && topUnits.length === 1;
      return {
        id: `${LLDetailID}`,
        name: path.join(' / '),
        children: choicesOf(children, containsAll ? [] : path),
      };
    });
  return choicesOf(topUnits, []);
};

/** All units as a flat list. */
export const units: Source = async (company) => {
  const withDescendants = ({ id, name, children = [] }: Choice): Choice[] => [
    { id, name },
    ...children.flatMap(withDescendants),
  ];
  const topUnits = await unitTree(company);
  return topUnits.flatMap(withDescendants);
};

/** The employees with a time card on these days. */
export const employees =
  (days: () => DayRange): Source =>
  async (company) => {
    const range = {
      fromDate: dayStartWallClock(days().from),
      toDate: dayEndWallClock(days().to),
      filterID: 0,
    };
    const { Employees } = await timeAccount(company).call(
      'ADMIN.TIMETRACK.USERINFO.GET_EMPLOYEE_LIST',
      range,
    );
    const { compare } = new Intl.Collator();
    return withoutPeopleLackingId(Employees)
      .map((person) => ({ id: `${person.UserID}`, name: nameWithNumber(person) }))
      .sort((one, other) => compare(one.name, other.name));
  };

/** Returns an empty list if the company doesn't use this level. */
export const detailsOf =
  (level: CostLevel): Source =>
  async (company) => {
    const laborLevels = await timeAccount(company).rows(
      'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_LABORLEVEL_DETAIL',
      {},
    );
    const details = laborLevels.filter(
      ({ OrdinalPosition, DetailID }) => OrdinalPosition === level && DetailID !== unassigned,
    );
    return details.map(({ DetailID, DetailName = '' }) => ({
      id: `${DetailID}`,
      name: DetailName,
    }));
  };

export const payrollPolicies: Source = async (company) => {
  const { PayrollPolicies = [] } = await timeAccount(company).call(
    'ADMIN.TIMETRACK.PAYROLLPOLICY.GET_PAYROLL_POLICIES',
    {},
  );
  return PayrollPolicies.map(({ PayrollPolicyID, PayrollPolicyName = '' }) => ({
    id: `${PayrollPolicyID}`,
    name: PayrollPolicyName,
  }));
};

export const timeOffTypes: Source = async (company) => {
  const types = timeOffTypesIn(await timeAccount(company).call('GETALLTIMEOFFPAYTYPES', {}));
  return types.map(({ PayTypeID, PayTypeName = '' }) => ({
    id: `${PayTypeID}`,
    name: PayTypeName,
  }));
};

export const customFilters: Source = async (company) => {
  const { DataFilters = [] } = await timeAccount(company).call(
    'ADMIN.TIMETRACK.TIMECARD.GET_CUSTOM_FILTERS',
    {},
  );
  return DataFilters.map(({ FilterID, FilterName = '' }) => ({
    id: `${FilterID}`,
    name: FilterName,
  }));
};
