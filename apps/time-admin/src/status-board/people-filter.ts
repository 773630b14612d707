import type { Choice } from '@vandrel/framework/filters';
import { employmentFilter, employmentStatusesByChoice, timeFilters } from '@vandrel/time/filters';
import type { PeopleFilter } from '@vandrel/time/operations';

/** Filters for employees and punches, in companies that have all filters. */
export const peopleFilters = {
  employment: employmentFilter,
  unit: timeFilters.ORG,
  custom: { ...timeFilters.CUSTOMFILTER, isSingle: false },
};

type Chosen = {
  readonly [Name in keyof typeof peopleFilters]?: (typeof peopleFilters)[Name]['first'];
};
const idsOf = (choices: readonly Choice[] = []) => choices.map(({ id }) => Number(id));

/**
 * Returns the filter as the service expects it. Filters that aren't offered have their default
 * value.
 */
export const peopleFilterOf = ({
  employment = employmentFilter.first,
  unit,
  custom,
}: Chosen): PeopleFilter => ({
  EmployeeStatuses: employment.flatMap((id) => employmentStatusesByChoice[id]),
  LLDetailIDs: idsOf(unit),
  CustomFilterIDs: idsOf(custom),
});
