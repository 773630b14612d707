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
const typeOf = ({ pay, companyName }: Person): EmploymentType =>
  pay.type !== 'contractor' ? 'EMPLOYEE' : companyName ? 'CONTRACTOR' : 'INDEPENDENT_CONTRACTOR';

const found = (book: PeopleBook, person: Person): FoundPerson => ({
  worker: {
    weid: person.weid,
    ssoCAID: book.company.caid,
    ...(person.companyName
      ? { isCompanyContractor: true, companyName: person.companyName }
      : { partyName: displayNamesOf(person, book.factsOf(person)) }),
  },
});

/** Returns the people of a company who match the search, if the user has access to them. */
export function peopleMeant(
  { user }: Pick<SandboxUserRequest, 'user'>,
  book: PeopleBook,
  {
    employmentTypes = [],
    employmentStatuses = [],
  }: { employmentTypes?: readonly string[]; employmentStatuses?: readonly string[] } = {},
  searchText?: string,
): Person[] {
  const isMeant = searchMatcher(searchText);
  const isAmong = (some: readonly string[], one: string) => some.length === 0 || some.includes(one);
  return book.everybody.filter((person) => {
    const { displayFirstName, displayLastName } = displayNamesOf(person, book.factsOf(person));
    return (
      isAmong(employmentTypes, typeOf(person)) &&
      isAmong(employmentStatuses, statuses[person.status]) &&
      maySee({ user, company: book.company }, person) &&
      isMeant(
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
      peopleMeant(asked, book, filters?.workersFilter, searchText).map((person) =>
        found(book, person),
      ),
    );
    return answer({ partyList, largeClient: false });
  }),
};
