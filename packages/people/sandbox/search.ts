import { forUser, type Routes, refuse, type SandboxUserRequest } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import type { EmploymentType, FoundPerson, PeopleSearchRequest } from '../src/search/search';
import type { PeopleBook } from './book';
import { searchMatcher } from './directory';
import { displayNamesOf } from './person-records';
import { answer } from './personal';
import { maySee, permissionsOf } from './rights';

const statuses: Readonly<Record<Person['status'], string>> = {
  active: 'ACTIVE',
  'on leave': 'INACTIVE',
  'on family leave': 'INACTIVE',
  left: 'TERMINATED',
  moved: 'TRANSFERRED',
  'to begin': 'PENDING_EMPLOYMENT',
};
function typeOf({ pay, companyName }: Person): EmploymentType {
  if (pay.type !== 'contractor') return 'EMPLOYEE';
  return companyName ? 'CONTRACTOR' : 'INDEPENDENT_CONTRACTOR';
}

const foundPerson = (book: PeopleBook, person: Person): FoundPerson => ({
  worker: {
    weid: person.weid,
    ssoCAID: book.company.caid,
    ...(person.companyName
      ? { isCompanyContractor: true, companyName: person.companyName }
      : { partyName: displayNamesOf(person, book.factsOf(person)) }),
  },
});

/** Returns the people of a company who match the search, if the user has access to them. */
export function findPeople(
  { user }: Pick<SandboxUserRequest, 'user'>,
  book: PeopleBook,
  {
    employmentTypes = [],
    employmentStatuses = [],
  }: { employmentTypes?: readonly string[]; employmentStatuses?: readonly string[] } = {},
  searchText?: string,
): Person[] {
  const matchesSearch = searchMatcher(searchText);
  /** An empty filter matches everybody. */
  const passes = (filter: readonly string[], value: string) =>
    filter.length === 0 || filter.includes(value);
  return book.everybody.filter((person) => {
    const { displayFirstName, displayLastName } = displayNamesOf(person, book.factsOf(person));
    return (
      passes(employmentTypes, typeOf(person)) &&
      passes(employmentStatuses, statuses[person.status]) &&
      maySee({ user, company: book.company }, person) &&
      matchesSearch(
        person.firstName,
        person.lastName,
        displayFirstName,
        displayLastName,
        person.companyName,
        person.employeeNumber,
      )
    );
  });
}

export const searchRoutes: Routes<'people'> = {
  'POST /party-rem/people/search': forUser((asked) => {
    const { world, user, body } = asked;
    const {
      caids = [],
      largeClientSize = Number.POSITIVE_INFINITY,
      filters,
      searchText,
    }: Partial<PeopleSearchRequest> = body ?? {};
    const companies = asked.companies.filter(
      (company) => caids.includes(company.caid) && permissionsOf(user, company).people.visible,
    );
    if (companies.length === 0) return refuse(403);
    const books = companies.map((company) => world.book('people', company));
    if (books.some(({ everybody }) => everybody.length > largeClientSize))
      return answer({ largeClient: true });
    const partyList = books.flatMap((book) =>
      findPeople(asked, book, filters?.workersFilter, searchText).map((person) =>
        foundPerson(book, person),
      ),
    );
    return answer({ partyList, largeClient: false });
  }),
};
