import type { Person } from '@vandrel/sandbox/world';
import { type EmployeeFilterType, type EmploymentStatus, employeeFilterTypes, employmentStatuses } from '../../src/codes/codes';
import type { SummaryPeople, SummaryRange } from '../../src/operations/time-card-summary';
import { rangeAsked, type Who } from '../handlers';
import { bookFor } from '../people/administrators';
import { employmentOf, peopleAsked } from '../people/status-board';
import { userIdOf } from '../schedules/usual';
import { type Card, cardsOf, hasException, isUnapproved } from './cards';
import { missesPunch } from './worked-stretches';

const { WITHDATA, WITHOUTDATA, EMPLOYEESWITHMISSINGPUNCHES, EMPLOYEESWITHEXCEPTIONS, HOMEORG, CUSTOMFILTER, EMPLOYEESTATUS, UNAPPROVED } =
  employeeFilterTypes;
const { LEAVE_OF_ABSENCE, FMLA, INACTIVE } = employmentStatuses;

/** For time cards all kinds of leave are one. */
function hasStatus(person: Person, wanted: readonly EmploymentStatus[]): boolean {
  const status = employmentOf(person);
  const isAway = status === FMLA || status === INACTIVE;
  return wanted.length === 0 || wanted.includes(status) || (isAway && wanted.includes(LEAVE_OF_ABSENCE));
}

/** Whom somebody looks for, and of them those whose card is as they want it. */
export function cardsAsked(asked: SummaryRange & SummaryPeople & { UserSearchString: string }, who: Who) {
  const book = bookFor(who);
  const [from, to] = rangeAsked(who, asked.FromDate, asked.ToDate);
  const counts = (type: EmployeeFilterType) => asked.EmployeeFilterTypes.includes(type);
  const included = new Set(asked.IncludedEmployeesUserIds);
  const people = peopleAsked(who, {
    UserSearchString: asked.UserSearchString,
    LLDetailIDs: counts(HOMEORG) ? asked.SelectedOrgFilterIds : [],
    CustomFilterIDs: counts(CUSTOMFILTER) ? [asked.EmployeeCustomFilterId] : [],
  }).filter(
    (person) =>
      (included.size === 0 || included.has(userIdOf(person))) &&
      (!counts(EMPLOYEESTATUS) || hasStatus(person, asked.SelectedEmployeeStatusFilterIds)),
  );
  const cards = (of: readonly Person[]) => cardsOf(of, from, to, book);
  const tests: ((card: Card) => boolean)[] = [
    ...(counts(EMPLOYEESWITHMISSINGPUNCHES) ? [({ days }: Card) => days.some(missesPunch)] : []),
    ...(counts(EMPLOYEESWITHEXCEPTIONS) ? [({ days }: Card) => days.some(hasException)] : []),
    ...(counts(UNAPPROVED) ? [(card: Card) => isUnapproved(card, who)] : []),
    ...(counts(WITHDATA) === counts(WITHOUTDATA) ? [] : [({ days }: Card) => days.length > 0 === counts(WITHDATA)]),
  ];
  const found =
    tests.length === 0
      ? people
      : cards(people)
          .filter((card) => tests.every((test) => test(card)))
          .map(({ person }) => person);
  return { people: found, cards };
}
