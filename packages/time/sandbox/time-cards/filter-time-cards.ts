import type { Person } from '@vandrel/sandbox/world';
import {
  type EmployeeFilterType,
  type EmploymentStatus,
  employeeFilterTypes,
  employmentStatuses,
} from '../../src/codes/codes';
import type { SummaryPeople, SummaryRange } from '../../src/operations/time-card-summary';
import { type RequestContext, requestedRange } from '../handlers';
import { bookForAdmin } from '../people/administrators';
import { employmentOf, filterPeople } from '../people/status-board';
import { userIdOf } from '../schedules/usual';
import { cardsOf, hasException, isUnapproved, type PersonTimeCard } from './cards';
import { hasMissingPunch } from './worked-stretches';

const {
  WITHDATA,
  WITHOUTDATA,
  EMPLOYEESWITHMISSINGPUNCHES,
  EMPLOYEESWITHEXCEPTIONS,
  HOMEORG,
  CUSTOMFILTER,
  EMPLOYEESTATUS,
  UNAPPROVED,
} = employeeFilterTypes;
const filtersByCard = [
  WITHDATA,
  WITHOUTDATA,
  EMPLOYEESWITHMISSINGPUNCHES,
  EMPLOYEESWITHEXCEPTIONS,
  UNAPPROVED,
];
const { LEAVE_OF_ABSENCE, FMLA, INACTIVE } = employmentStatuses;

/** In the filters for time cards, all kinds of leave are one status. */
function hasStatus(person: Person, wantedStatuses: readonly EmploymentStatus[]): boolean {
  const status = employmentOf(person);
  const isAway = status === FMLA || status === INACTIVE;
  return (
    wantedStatuses.length === 0 ||
    wantedStatuses.includes(status) ||
    (isAway && wantedStatuses.includes(LEAVE_OF_ABSENCE))
  );
}

export function filterTimeCards(
  params: SummaryRange & SummaryPeople & { UserSearchString: string },
  context: RequestContext,
) {
  const book = bookForAdmin(context);
  const [from, to] = requestedRange(context, params.FromDate, params.ToDate);
  const hasFilter = (type: EmployeeFilterType) => params.EmployeeFilterTypes.includes(type);
  const includedIds = new Set(params.IncludedEmployeesUserIds);
  const people = filterPeople(context, {
    UserSearchString: params.UserSearchString,
    LLDetailIDs: hasFilter(HOMEORG) ? params.SelectedOrgFilterIds : [],
    CustomFilterIDs: hasFilter(CUSTOMFILTER) ? [params.EmployeeCustomFilterId] : [],
  }).filter(
    (person) =>
      (includedIds.size === 0 || includedIds.has(userIdOf(person))) &&
      (!hasFilter(EMPLOYEESTATUS) || hasStatus(person, params.SelectedEmployeeStatusFilterIds)),
  );
  const cardsFor = (some: readonly Person[]) => cardsOf(some, from, to, book);
  // Time cards are slow to calculate, so this is only done for filters that need them.
  if (!filtersByCard.some(hasFilter)) return { people, cardsFor };

  const isListed = (card: PersonTimeCard) => {
    const { days } = card;
    if (hasFilter(EMPLOYEESWITHMISSINGPUNCHES) && !days.some(hasMissingPunch)) return false;
    if (hasFilter(EMPLOYEESWITHEXCEPTIONS) && !days.some(hasException)) return false;
    if (hasFilter(UNAPPROVED) && !isUnapproved(card, context)) return false;
    // Both filters together include everybody.
    if (hasFilter(WITHDATA) === hasFilter(WITHOUTDATA)) return true;
    return hasFilter(WITHDATA) ? days.length > 0 : days.length === 0;
  };
  const listedCards = cardsFor(people).filter(isListed);
  return { people: listedCards.map(({ person }) => person), cardsFor };
}
