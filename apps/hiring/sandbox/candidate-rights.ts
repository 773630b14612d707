import { initials } from '@vandrel/core/person-name';
import { onlyIf, refuse, type SandboxRequest } from '@vandrel/sandbox/area';
import type { Candidate, Individual } from '../src/candidates/records';
import { ueidOf } from './candidates-book';
import { isOwn } from './postings';
import type { KeptApplication } from './postings-book';
import { permissionsOf } from './postings-rights';

export type AreaRequest = SandboxRequest<'candidates'>;
type Right = keyof NonNullable<Candidate['rights']>;

/**
 * Returns what the user may do with someone's applications. Users never have rights to their own.
 * Users without the hiring right can only see applications for which they were asked for feedback.
 */
export function rightsTo(
  { user, company, book }: AreaRequest,
  applications: readonly KeptApplication[],
): Candidate['rights'] {
  const { enabled, enableFull = false } = permissionsOf(user, company);
  if (applications.some((one) => isOwn(book.postings, user, one))) return undefined;
  if (enabled) return { change: true, note: true, rate: true, hire: enableFull, tools: enableFull };
  const isAsked = book.feedbackRequests.some(
    ({ application, individual }) =>
      applications.includes(application) && individual.ueid === ueidOf(user),
  );
  return isAsked ? { rate: true } : undefined;
}

/**
 * Returns the applications in the request's path: either one, or all of an applicant, the latest
 * first.
 */
function applicationsAsked({ book, parameters }: AreaRequest): KeptApplication[] {
  const { applicantId, applicationId, jobPostId } = parameters;
  const all = applicationId
    ? book.postings.applications.filter(({ id }) => id === applicationId)
    : book.applicationsOf(applicantId);
  return jobPostId ? all.filter(({ posting }) => posting.id === jobPostId) : all;
}

/**
 * Wraps requests about an applicant. Without `right`, the user must be able to see the application.
 */
export const aboutApplication =
  (work: (asked: AreaRequest, application: KeptApplication) => unknown, right?: Right) =>
  (asked: AreaRequest): unknown => {
    const applications = applicationsAsked(asked);
    const rights = rightsTo(asked, applications);
    const isAllowed = right ? rights?.[right] : rights !== undefined;
    const [application] = applications;
    if (isAllowed && application) return work(asked, application);
    const canHire = permissionsOf(asked.user, asked.company).enabled;
    return refuse(canHire && !application ? 404 : 403);
  };
/** Wraps requests that aren't about a single candidate. */
export const forHiringUsers = onlyIf(
  ({ user, company }: AreaRequest) => permissionsOf(user, company).enabled,
);
export const forFullHiringUsers = onlyIf(
  ({ user, company }: AreaRequest) => permissionsOf(user, company).enableFull,
);

export function requestingIndividual({ book, user }: AreaRequest): Individual {
  const { firstName, lastName } = user;
  const known = book.postings.managers.find(({ ueid }) => ueid === ueidOf(user));
  return known
    ? asIndividual(known)
    : {
        ueid: ueidOf(user),
        displayText: `${firstName} ${lastName}`,
        initials: initials(firstName, lastName),
      };
}
const asIndividual = ({ ueid, displayText, initials, photoId }: Individual): Individual => ({
  ueid,
  displayText,
  initials,
  photoId,
});
/** All employees and hiring users except the current user. */
export const otherIndividuals = ({ book, user }: AreaRequest): Individual[] =>
  book.postings.managers.filter(({ ueid }) => ueid !== ueidOf(user)).map(asIndividual);
