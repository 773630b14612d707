import type { DayRange } from '@vandrel/core/day';
import { textMatcher } from '@vandrel/core/search-text';
import { type FilterValues, optionsFilter, screenFilter } from '@vandrel/framework/filters';
import { employeeFilter, personMatcher, timeFilters } from '@vandrel/time/filters';
import type { TimeCardEmployee } from '@vandrel/time/operations';
import type { Key as SharedKey } from '@vandrel/time/texts';
import type { Key as SummaryKey } from '../summary/texts/en';

const data = 'vandrel.app.time.shared.filter.data';
/** Filters by what the time cards of a period contain or lack. */
const dataOfCards: Readonly<
  Record<
    'missingPunches' | 'exceptions' | 'unapproved' | 'withData' | 'withoutData',
    SharedKey | SummaryKey
  >
> = {
  missingPunches: `${data}.missingPunches`,
  exceptions: `${data}.exceptions`,
  unapproved: 'vandrel.app.time.cards.attention.unapproved',
  withData: `${data}.withData`,
  withoutData: `${data}.withoutData`,
};

/**
 * The filters for the employees that the user steps through. They match those of the time card
 * list.
 */
export const detailsFilters = (period: () => DayRange) => ({
  status: timeFilters.EMPLOYEE_STATUS,
  data: optionsFilter(dataOfCards, [], data satisfies SharedKey),
  unit: timeFilters.ORG,
  custom: timeFilters.CUSTOMFILTER,
  employee: employeeFilter(period),
  search: screenFilter(''),
});
export type DetailsFilters = ReturnType<typeof detailsFilters>;
export type DetailsFilterValues = FilterValues<DetailsFilters>;

/** Checks all filters except the custom filter, which the service applies. */
export function cardPersonMatcher({
  data,
  search,
  ...people
}: DetailsFilterValues): (person: TimeCardEmployee) => boolean {
  const has = (one: (typeof data)[number]) => data.includes(one);
  const isMeant = personMatcher(people);
  const isFound = textMatcher(search);
  return (person) =>
    isMeant(person) &&
    (!has('missingPunches') || person.HasMissingPunches === true) &&
    (!has('exceptions') || person.HasExceptions === true) &&
    // Some services don't send `IsUnapproved`. Such employees stay in the list, as they may still
    // need approval.
    (!has('unapproved') || person.IsUnapproved !== false) &&
    (has('withData') === has('withoutData') ||
      (person.HasTimeCardData ?? false) === has('withData')) &&
    isFound([person.FirstName, person.LastName, person.EmpIdentifier].join(' '));
}
