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
 * What the user may do with somebody’s applications: nothing with their own, whatever they manage since they were hired. Without a right to
 * hiring, only who was asked about one of them gets to see it.
 */
export function rightsTo({ user, company, book }: AreaRequest, applications: readonly KeptApplication[]): Candidate['rights'] {
  const { enabled, enableFull = false } = permissionsOf(user, company);
  if (applications.some((one) => isOwn(book.postings, user, one))) return undefined;
  if (enabled) return { change: true, note: true, rate: true, hire: enableFull, tools: enableFull };
  const isAsked = book.feedbackRequests.some(
    ({ application, individual }) => applications.includes(application) && individual.ueid === ueidOf(user),
  );
  return isAsked ? { rate: true } : undefined;
}

/** Of the path: one application, or all of somebody’s, of which the first is the latest. */
function applicationsAsked({ book, parameters }: AreaRequest): KeptApplication[] {
  const { applicantId, applicationId, jobPostId } = parameters;
  const all = applicationId ? book.postings.applications.filter(({ id }) => id === applicationId) : book.applicationsOf(applicantId);
  return jobPostId ? all.filter(({ posting }) => posting.id === jobPostId) : all;
}

/** For addresses about somebody who has applied; left out, `right` is that to see them. */
export const aboutApplication =
  (work: (asked: AreaRequest, application: KeptApplication) => unknown, right?: Right) =>
  (asked: AreaRequest): unknown => {
    const applications = applicationsAsked(asked);
    const rights = rightsTo(asked, applications);
    const may = right ? rights?.[right] : rights;
    const [application] = applications;
    if (may && application) return work(asked, application);
    return refuse(permissionsOf(asked.user, asked.company).enabled && !application ? 404 : 403);
  };
/** For addresses about no single candidate. */
export const forHiringUsers = onlyIf(({ user, company }: AreaRequest) => permissionsOf(user, company).enabled);
export const forFullHiringUsers = onlyIf(({ user, company }: AreaRequest) => permissionsOf(user, company).enableFull);

export function requestingIndividual({ book, user }: AreaRequest): Individual {
  const { firstName, lastName } = user;
  const known = book.postings.managers.find(({ ueid }) => ueid === ueidOf(user));
  return known
    ? asIndividual(known)
    : { ueid: ueidOf(user), displayText: `${firstName} ${lastName}`, initials: initials(firstName, lastName) };
}
const asIndividual = ({ ueid, displayText, initials, photoId }: Individual): Individual => ({
  ueid,
  displayText,
  initials,
  photoId,
});
/** The people of the company, and who runs it without working there. */
export const otherIndividuals = ({ book, user }: AreaRequest): Individual[] =>
  book.postings.managers.filter(({ ueid }) => ueid !== ueidOf(user)).map(asIndividual);
