import type { Person } from '@vandrel/sandbox/world';
import {
  type EmployeeFilterType,
  type EmploymentStatus,
  employeeFilterTypes,
  employmentStatuses,
} from '../../src/codes/codes';
import type { SummaryPeople, SummaryRange } from '../../src/operations/time-card-summary';
import { type RequestContext, rangeAsked } from '../handlers';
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
const { LEAVE_OF_ABSENCE, FMLA, INACTIVE } = employmentStatuses;

/** In the filters for time cards, all kinds of leave are one status. */
function hasStatus(person: Person, wanted: readonly EmploymentStatus[]): boolean {
  const status = employmentOf(person);
  const isAway = status === FMLA || status === INACTIVE;
  return (
    wanted.length === 0 || wanted.includes(status) || (isAway && wanted.includes(LEAVE_OF_ABSENCE))
  );
}

export function filterTimeCards(
  asked: SummaryRange & SummaryPeople & { UserSearchString: string },
  who: RequestContext,
) {
  const book = bookForAdmin(who);
  const [from, to] = rangeAsked(who, asked.FromDate, asked.ToDate);
  const counts = (type: EmployeeFilterType) => asked.EmployeeFilterTypes.includes(type);
  const included = new Set(asked.IncludedEmployeesUserIds);
  const people = filterPeople(who, {
    UserSearchString: asked.UserSearchString,
    LLDetailIDs: counts(HOMEORG) ? asked.SelectedOrgFilterIds : [],
    CustomFilterIDs: counts(CUSTOMFILTER) ? [asked.EmployeeCustomFilterId] : [],
  }).filter(
    (person) =>
      (included.size === 0 || included.has(userIdOf(person))) &&
      (!counts(EMPLOYEESTATUS) || hasStatus(person, asked.SelectedEmployeeStatusFilterIds)),
  );
  const cards = (of: readonly Person[]) => cardsOf(of, from, to, book);
  const tests: ((card: PersonTimeCard) => boolean)[] = [
    ...(counts(EMPLOYEESWITHMISSINGPUNCHES)
      ? [({ days }: PersonTimeCard) => days.some(hasMissingPunch)]
      : []),
    ...(counts(EMPLOYEESWITHEXCEPTIONS)
      ? [({ days }: PersonTimeCard) => days.some(hasException)]
      : []),
    ...(counts(UNAPPROVED) ? [(card: PersonTimeCard) => isUnapproved(card, who)] : []),
    ...(counts(WITHDATA) === counts(WITHOUTDATA)
      ? []
      : [({ days }: PersonTimeCard) => days.length > 0 === counts(WITHDATA)]),
  ];
  const found =
    tests.length === 0
      ? people
      : cards(people)
          .filter((card) => tests.every((test) => test(card)))
          .map(({ person }) => person);
  return { people: found, cards };
}
