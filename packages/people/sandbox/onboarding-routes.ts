import { forUser, type Routes, refuse, type SandboxUserRequest } from '@vandrel/sandbox/area';
import type { Company } from '@vandrel/sandbox/world';
import type { OnboardingSummary, OnboardingWorker, WorkerTask } from '../src/records/records';
import { companiesAsked, searchMatcher } from './directory';
import { hasOnboardingTracker } from './onboarding';
import { aboutPerson, answer } from './personal';
import { type AreaRequest, isOwn, maySee, permissionsOf } from './rights';

/** Larger companies don't list their new employees: the user has to search for them. */
const mostListedPeople = 500;
/** If a search finds more people than this, none are listed. */
const mostListedResults = 50;
const isLarge = ({ headcount }: Company) => headcount > mostListedPeople;

/** Returns the companies whose new employees the user may see. */
const companiesWithOnboarding = (asked: SandboxUserRequest) =>
  companiesAsked(asked).filter(
    (company) => hasOnboardingTracker(company) && permissionsOf(asked.user, company).onboarding,
  );

function newcomersOf(
  { world, user }: SandboxUserRequest,
  companies: readonly Company[],
  search?: string,
): OnboardingWorker[] {
  const matchesSearch = searchMatcher(search);
  return companies.flatMap((company) => {
    const { onboarding } = world.book('people', company);
    return onboarding.newcomers
      .filter(
        (person) =>
          maySee({ user, company }, person) &&
          matchesSearch(person.firstName, person.lastName, person.employeeNumber),
      )
      .map((person) => onboarding.recordOf(person));
  });
}

/** New employees complete their own tasks. Users with this right can complete them, too. */
const mayComplete = (asked: AreaRequest) =>
  permissionsOf(asked.user, asked.company).people.enabled === true;

export const onboardingRoutes: Routes<'people'> = {
  'GET /workertasks-rem/onboarding/summary': forUser((asked) => {
    const companies = companiesWithOnboarding(asked);
    if (companies.length === 0) return refuse(403);
    if (companies.some(isLarge))
      return answer<OnboardingSummary>({}, { additionalData: { largeClient: true } });
    const newcomers = newcomersOf(asked, companies);
    const statuses = newcomers.map(({ onboardingStatus }) => onboardingStatus);
    const notStarted = statuses.filter((status) => status?.progress?.completed === 0).length;
    const complete = statuses.filter((status) => status?.complete).length;
    return answer<OnboardingSummary>(
      { summary: { notStarted, inProgress: statuses.length - notStarted - complete } },
      { additionalData: { largeClient: false } },
    );
  }),
  'GET /workertasks-rem/onboarding/workers': forUser((asked) => {
    const companies = companiesWithOnboarding(asked);
    if (companies.length === 0) return refuse(403);
    const searchText = asked.parameters['search']?.trim() || undefined;
    const hasLargeCompany = companies.some(isLarge);
    const needsSearch = hasLargeCompany && !searchText;
    const found = needsSearch ? [] : newcomersOf(asked, companies, searchText);
    const largeClient = needsSearch || (hasLargeCompany && found.length > mostListedResults);
    return answer(largeClient ? [] : found, {
      contentItemCount: found.length,
      additionalData: { largeClient, searchText },
    });
  }),

  'GET /workertasks-rem/companies/:caid/worker-tasks': aboutPerson((asked, person) =>
    isOwn(asked, person) || permissionsOf(asked.user, asked.company).onboarding
      ? answer<WorkerTask[]>(asked.book.onboarding.tasksOf(person))
      : refuse(403),
  ),
  'PATCH /workertasks-rem/companies/:caid/worker-tasks/:taskId/complete': (asked) => {
    const { book, parameters } = asked;
    const found = book.onboarding.find(parameters['taskId']) ?? refuse(404);
    const isOwnTask = isOwn(asked, found.person);
    const mayCompleteForOthers = mayComplete(asked) && maySee(asked, found.person);
    if (!isOwnTask && !mayCompleteForOthers) return refuse(403);
    if (isOwnTask && book.onboarding.hasPapersLeft(found.person, found.task))
      return refuse(409, { reason: 'There is something left to read or to sign.' });
    return answer<WorkerTask>(book.onboarding.complete(found.task));
  },
};
