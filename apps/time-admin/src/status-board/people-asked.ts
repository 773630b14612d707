import { today } from '@vandrel/core/day';
import { type Choice, chosen, options } from '@vandrel/framework/filters';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { timeAccount } from '@vandrel/time/account';
import { startOf } from '@vandrel/time/clock';
import { customFilters } from '@vandrel/time/custom-filters';
import type { PeopleAsked } from '@vandrel/time/operations';
import { employmentCodes, employments, textsOf } from './codes';

const own = 'vandrel.app.time.admin.statusBoard.filter';

/** "Main Street, Shop": units of one name are in several places. */
async function units(company: ClientSelectionItem): Promise<Choice[]> {
  const { value } = await timeAccount(company).call('EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_HIERARCHY_FOR_DATE', {
    EffectiveDate: startOf(today()),
  });
  const names = new Map(value.map(({ LLDetailID, DetailName }) => [LLDetailID, DetailName]));
  return value.map(({ LLDetailID, DetailName, ParentLLDetailID }) => {
    const parent = ParentLLDetailID === null ? undefined : names.get(ParentLLDetailID);
    return { id: `${LLDetailID}`, name: parent ? `${parent}, ${DetailName}` : DetailName };
  });
}

/** By whom people and punches are narrowed, where a company has all filters. */
export const peopleFilters = {
  employment: options(textsOf(employments), ['active'], `${own}.employment`),
  unit: chosen(units, [], `${own}.unit`),
  custom: chosen(customFilters, [], `${own}.custom`),
};

type Chosen = { readonly [Name in keyof typeof peopleFilters]?: (typeof peopleFilters)[Name]['first'] };
const idsOf = (choices: readonly Choice[] = []) => choices.map(({ id }) => Number(id));

export const peopleAsked = ({ employment, unit, custom }: Chosen): PeopleAsked => ({
  EmployeeStatuses: employmentCodes(employment),
  LLDetailIDs: idsOf(unit),
  CustomFilterIDs: idsOf(custom),
});
