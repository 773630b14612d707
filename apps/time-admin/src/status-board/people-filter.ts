import type { Choice } from '@vandrel/framework/filters';
import { employmentFilter, employmentStatusesByChoice, timeFilters } from '@vandrel/time/filters';
import type { PeopleFilter } from '@vandrel/time/operations';

/** By whom people and punches are narrowed, where a company has all filters. */
export const peopleFilters = {
  employment: employmentFilter,
  unit: timeFilters.ORG,
  custom: { ...timeFilters.CUSTOMFILTER, isSingle: false },
};

type Chosen = { readonly [Name in keyof typeof peopleFilters]?: (typeof peopleFilters)[Name]['first'] };
const idsOf = (choices: readonly Choice[] = []) => choices.map(({ id }) => Number(id));

/** Where a filter isn’t offered, it stands as it begins. */
export const peopleFilterOf = ({ employment = employmentFilter.first, unit, custom }: Chosen): PeopleFilter => ({
  EmployeeStatuses: employment.flatMap((id) => employmentStatusesByChoice[id]),
  LLDetailIDs: idsOf(unit),
  CustomFilterIDs: idsOf(custom),
});
