import type { Choice } from '@vandrel/framework/filters';
import { employmentFilter, employmentStatusesByChoice, timeFilters } from '@vandrel/time/filters';
import type { PeopleFilter } from '@vandrel/time/operations';

/** Filters for employees and punches, in companies that have all filters. */
export const peopleFilters = {
  employment: employmentFilter,
  unit: timeFilters.ORG,
  custom: { ...timeFilters.CUSTOMFILTER, isSingle: false },
};

type ChosenFilters = {
  readonly [Name in keyof typeof peopleFilters]?: (typeof peopleFilters)[Name]['initialValue'];
};
const idsOf = (choices: readonly Choice[] = []) => choices.map(({ id }) => Number(id));

/**
 * Returns the filter as the service expects it. Filters that aren't offered have their default
 * value.
 */
export const peopleFilterOf = ({
  employment = employmentFilter.initialValue,
  unit,
  custom,
}: ChosenFilters): PeopleFilter => ({
  EmployeeStatuses: employment.flatMap((id) => employmentStatusesByChoice[id]),
  LLDetailIDs: idsOf(unit),
  CustomFilterIDs: idsOf(custom),
});
