import { textMatcher } from '@vandrel/core/search-text';
import {
  forUser,
  type Routes,
  refuse,
  type SandboxUserRequest,
  sandboxOnly,
} from '@vandrel/sandbox/area';
import type { Company, Person } from '@vandrel/sandbox/world';
import type {
  DirectoryCompany,
  PersonResource,
  WorkerWithPendingChange,
} from '../src/records/records';
import type { PeopleBook } from './book';
import { seedOf } from './facts';
import { hasOnboardingTracker } from './onboarding';
import { nonWorkerUsersOf, personResource, supervisorOf, userResource } from './person-records';
import { aboutPerson, answer } from './personal';
import { maySee, permissionsOf } from './rights';

/**
 * Returns the companies in the `caid` parameters, if the user may see their people. Without
 * parameters, returns all such companies.
 */
export function companiesAsked({ request, companies, user }: SandboxUserRequest): Company[] {
  const caids = new URL(request.url).searchParams.getAll('caid');
  return companies.filter(
    (company) =>
      permissionsOf(user, company).people.visible &&
      (caids.length === 0 || caids.includes(company.caid)),
  );
}

/**
 * Returns a function that finds texts containing all words of the search. "mar alv" finds "Marisol
 * Alvarez", and so does "Alvarez, Marisol".
 */
export function searchMatcher(search = ''): (...texts: (string | undefined)[]) => boolean {
  const isFound = textMatcher(search);
  return (...texts) => isFound(texts.join(' '));
}

/** Returns whether a person still has to approve a change of their bank account. */
function hasPendingChange({ company }: PeopleBook, person: Person): boolean {
  if (company.caid === 'A10071') return ['W1017', 'W1023'].includes(person.weid);
  return company.headcount > 100 && seedOf(person) % 18 === 5;
}

function pendingRecord(book: PeopleBook, person: Person): WorkerWithPendingChange {
  const { firstName, lastName, workerId, companyName } = person;
  return {
    workerId,
    companyName,
    demographic: { firstName, lastName },
    communication: book.factsOf(person).communication,
  };
}

export const directoryRoutes: Routes<'people'> = {
  'GET /party-rem/companies': forUser((asked) =>
    answer<DirectoryCompany[]>(
      companiesAsked(asked).map((company) => ({
        caid: company.caid,
        clientId: company.displayId,
        companyName: company.name,
        onboardingTrackerSupported: hasOnboardingTracker(company),
      })),
    ),
  ),
  'GET /party-rem/people': forUser((asked) => {
    const { world, user, parameters } = asked;
    const companies = companiesAsked(asked);
    if (companies.length === 0) return refuse(403);
    const matchesSearch = searchMatcher(parameters['search']);
    const found = companies.flatMap((company): PersonResource[] => {
      const book = world.book('people', company);
      const workers = book.everybody.filter(
        (person) =>
          maySee({ user, company }, person) &&
          matchesSearch(
            person.firstName,
            person.lastName,
            book.factsOf(person).preferredFirstName,
            person.companyName,
            person.employeeNumber,
            person.job,
          ),
      );
      const workerResources = workers.map((person) => personResource(book, person));
      if (user.kind === 'supervisor') return workerResources;
      const otherUsers = nonWorkerUsersOf(book).filter(({ firstName, lastName }) =>
        matchesSearch(firstName, lastName),
      );
      return [
        ...workerResources,
        ...otherUsers.map((other) => ({ caid: company.caid, user: userResource(book, other) })),
      ];
    });
    return answer(found, { contentItemCount: found.length });
  }),
  'GET /party-rem/companies/:caid/people': (asked) => {
    const { book, company, user, parameters } = asked;
    const nonWorkerUser = nonWorkerUsersOf(book).find(({ guid }) => guid === parameters['weid']);
    if (nonWorkerUser && permissionsOf(user, company).people.visible)
      return answer<PersonResource>({
        caid: company.caid,
        user: userResource(book, nonWorkerUser),
      });
    return aboutPerson((_, person) => {
      const found = personResource(book, person);
      return answer<PersonResource>({
        ...found,
        worker: { ...found.worker!, ...sandboxOnly({ supervisor: supervisorOf(book, person) }) },
      });
    })(asked);
  },
  'GET /party-rem/companies/:caid/change-requests/workers': (asked) => {
    const { book, parameters } = asked;
    const { changeRequestType, finalApprover, size, page } = parameters;
    if (changeRequestType !== 'direct-deposit' || finalApprover !== 'affected-person')
      return refuse(400, {
        reason:
          'Only changes of "direct-deposit" whose "finalApprover" is the "affected-person" are listed here.',
      });
    const count = Number(size);
    const first = Number(page) * count;
    if (!(first >= 0 && count > 0))
      return refuse(400, { reason: '"size" and "page" are numbers, and the first page is 0.' });
    if (!permissionsOf(asked.user, asked.company).people.visible) return refuse(403);
    const pending = book.company.people.filter(
      (person) => hasPendingChange(book, person) && maySee(asked, person),
    );
    return answer(
      pending.slice(first, first + count).map((person) => pendingRecord(book, person)),
      { pagination: { total: pending.length } },
    );
  },
};
