import type { Day } from '@vandrel/core/day';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { openFrom } from '@vandrel/framework/way-back';
import type { SummaryEmployee } from '@vandrel/time/operations';
import type { PeriodSelection } from '@vandrel/time/period-navigator';
import type { TimePerson } from '@vandrel/time/records';
import { pick } from 'es-toolkit';
import { type StageFilters, type SummaryFilterValues, stageFiltersOf } from './summary-filters';
import type { SummaryList } from './summary-list';
import type { Key } from './texts/en';

const person = 'TAA_ADMIN_HUB_EE_DETAILS';

/** Whether time administration tells more of a person: their punches, their week, and what went wrong. */
export const hasPerson = () => inject(GlobalStateService).isAppAvailable(person);

export function openPerson({ UserID, FirstName, LastName, EmpIdentifier }: SummaryEmployee, hasTimeCardViewAccess: boolean) {
  const selectedEmployee = { userId: UserID, firstName: FirstName, lastName: LastName, employeeId: EmpIdentifier };
  const open = () => inject(GlobalStateService).setState({ app: person }, { selectedEmployee, hasTimeCardViewAccess });
  // Whoever stays has answered; any other failure is the page's to show.
  openFrom('vandrel.app.time.cards.title' satisfies Key, open).catch(() => undefined);
}

/** With what any list of people opens the time card of one of them. */
export interface TimeCardDetailsContext {
  fromDate: Day;
  toDate: Day;
  navigationMode: PeriodSelection;
  outsideCustomDateRange?: boolean;
  comingFromSummary?: boolean;
  comingFromEEList?: boolean;
  serviceOptions?: object;
  appliedFilters?: StageFilters;
  selectedEE?: TimePerson;
  nameColumnInfo?: TimePerson;
  /** What was searched for among all, and whether from the last name to the first. */
  employeeSearchString?: string;
  isDescending?: boolean;
}

const card = 'TAA_ADMIN_TIME_CARD_DETAILS_APP';
export const hasCard = () => inject(GlobalStateService).isAppAvailable(card);

/** Their time card. From there one steps through the same people, in the same order. */
export function openCard(employee: SummaryEmployee, { query }: SummaryList) {
  const { period, ...filters } = query.filters;
  const { from, to, selection } = period!;
  const person = pick(employee, ['UserID', 'FirstName', 'LastName', 'EmpIdentifier']);
  const context: TimeCardDetailsContext = {
    fromDate: from,
    toDate: to,
    navigationMode: selection,
    outsideCustomDateRange: selection === 'CustomDates',
    comingFromSummary: true,
    comingFromEEList: false,
    serviceOptions: {},
    appliedFilters: stageFiltersOf(filters as SummaryFilterValues),
    selectedEE: person,
    nameColumnInfo: person,
    employeeSearchString: query.search,
    isDescending: query.sort?.direction === 'desc',
  };
  openFrom('vandrel.app.time.cards.title' satisfies Key, () => inject(GlobalStateService).setState({ app: card }, context)).catch(
    () => undefined,
  );
}
