import {
  area,
  onlyIf,
  type Routes,
  refuse,
  type SandboxRequest,
  sandboxOnly,
} from '@vandrel/sandbox/area';
import { findByRequestId } from '@vandrel/sandbox/find-by-request-id';
import type { User } from '@vandrel/sandbox/world';
import { countBy, groupBy, mapValues, meanBy, omit } from 'es-toolkit';
import { hiringAppId, hiringRight, jobStates } from '../src/codes';
import { hiringConfigurations } from '../src/job-board/codes';
import type {
  CandidateCount,
  FindemConnection,
  IndeedSettings,
  JobApplication,
  JobDraft,
  JobPosting,
  JobTargetJob,
  LinkedInSettings,
} from '../src/records';
import { hasLetter } from './candidate-profiles';
import { type KeptApplication, PostingBook } from './postings-book';
import {
  contentIn,
  faultsIn,
  faultsOf,
  hiringMessage,
  isMalformed,
  refuseWith,
} from './postings-input';
import { applyUrlOf, partnerUrlOf, postingPageRoutes } from './postings-pages';
import {
  boardsOf,
  isPublic,
  type KeptPosting,
  offeredBoardIds,
  phaseOf,
  setBoardSelection,
} from './postings-phases';
import { configurationsOf, permissionsOf } from './postings-rights';
import { saveStages } from './preferences-stages';
import { reshapeHiringAnswer } from './reshape-answer';

declare module '@vandrel/sandbox/world' {
  interface Books {
    postings: PostingBook;
  }
}
type AreaRequest = SandboxRequest<'postings'>;

function recordOf({ company, book, language }: AreaRequest, posting: KeptPosting): JobPosting {
  const {
    id,
    step,
    details,
    hiringPipelineTemplateId,
    stages,
    questionnaireId,
    state,
    managers,
    findem,
    ...more
  } = posting;
  const { requisition, requisitionId, created, creatorGuid, requestId } = more;
  const now = book.now();
  return {
    id,
    step,
    details,
    hiringPipelineTemplateId,
    stages,
    questionnaireId,
    state,
    phase: phaseOf(posting, now),
    applyUrl: isPublic(posting, now) ? applyUrlOf(company.caid, posting) : undefined,
    boards: mapValues(boardsOf(posting, now), ({ selected, status }) => {
      const reason =
        status === 'REFUSED' ? hiringMessage({ id: 'HIRE301' }, language).messageText : undefined;
      return { selected, ...(status && sandboxOnly({ status, reason })) };
    }),
    managers,
    requisition,
    requisitionId,
    created,
    creatorGuid,
    findem,
    requestId,
  };
}
/** Descriptions are left out, because they would make the list slow. */
const list = (asked: AreaRequest) =>
  asked.book.postings.map((posting) => {
    const { details, ...record } = recordOf(asked, posting);
    return { ...record, details: omit(details, ['description']) };
  });

/** Wraps requests that need the full hiring right. */
const needsFullRight = onlyIf(
  ({ user, company }: AreaRequest) => permissionsOf(user, company).enableFull,
);
const aboutPosting =
  (work: (asked: AreaRequest, posting: KeptPosting) => unknown) =>
  (asked: AreaRequest): unknown =>
    work(asked, asked.book.find(asked.parameters['jobPostId']) ?? refuse(404));
/** Returns the posting after the change. */
const changingPosting = (work: (asked: AreaRequest, posting: KeptPosting) => void) =>
  aboutPosting((asked, posting) => {
    work(asked, posting);
    return recordOf(asked, posting);
  });

const malformed = () => refuse(400, { reason: 'See `JobDraft` in `apps/hiring/src/records`.' });

function add(asked: AreaRequest): JobPosting {
  const { book, body, user } = asked;
  const draft: JobDraft & { requestId?: string } = body ?? {};
  const known = findByRequestId(
    asked,
    draft.requestId,
    book.postings,
    ({ requestId }) => requestId,
  );
  if (known) return recordOf(asked, known);
  if (isMalformed(draft)) return malformed();
  const content = contentIn(draft, book);
  const faults = faultsIn(content, book, { isDraft: true, managers: draft.managers });
  if (faults.length > 0) return refuseWith(faults, asked);
  const posting = book.add(content, user, { requestId: draft.requestId });
  return recordOf(asked, posting);
}

function save(asked: AreaRequest, posting: KeptPosting): void {
  const { book, body } = asked;
  const draft: JobDraft = body ?? {};
  if (isMalformed(draft)) malformed();
  const content = contentIn(draft, book, posting);
  const isDraft = posting.publishedAt === undefined;
  const faults = faultsIn(content, book, { posting, isDraft, managers: draft.managers });
  if (faults.length > 0) refuseWith(faults, asked);
  book.change(posting, content);
}

function publish(asked: AreaRequest, posting: KeptPosting): void {
  const { book, body } = asked;
  const boards = Array.isArray(body?.boards) ? body.boards.map(String) : undefined;
  const faults = faultsIn(book.contentOf(posting), book, { posting });
  if (faults.length > 0) refuseWith(faults, asked);
  book.publish(posting, boards);
}

function post({ book, body, parameters }: AreaRequest, posting: KeptPosting): void {
  const board = parameters['boardId']!;
  if (!offeredBoardIds.includes(board) && !Object.hasOwn(posting.boards, board)) refuse(404);
  if (typeof body?.selected !== 'boolean') refuse(400);
  setBoardSelection(posting, board, body.selected);
  book.change(posting, {});
}

/**
 * Copies a posting. The copy keeps its title, because applicants read it. Users recognize it by its
 * location and its "draft" status.
 */
function duplicate(asked: AreaRequest, posting: KeptPosting): JobPosting {
  const { book, body, user } = asked;
  const requestId: string | undefined = body?.requestId;
  const known = findByRequestId(asked, requestId, book.postings, (copy) => copy.requestId);
  if (known) return recordOf(asked, known);
  const content = structuredClone(book.contentOf(posting));
  const stages = structuredClone(posting.stages);
  const copy = book.add({ ...content, step: undefined }, user, { requestId, stages });
  return recordOf(asked, copy);
}

/** Finds the employee record of a hired candidate by the ID of their application. */
function hiredIn({ world }: PostingBook, { id, hired }: KeptApplication): JobApplication['hired'] {
  const company = hired && !hired.weid && world.company(hired.caid);
  const person = company && world.book('people', company).hiredPersonOf(id);
  return person ? { caid: company.caid, weid: person.weid } : hired;
}

export const isOwn = (book: PostingBook, user: User, application: KeptApplication): boolean =>
  user.weid !== undefined && hiredIn(book, application)?.weid === user.weid;

export const applicationRecordFactory = (book: PostingBook, reader: User) => {
  const names = new Map(book.locations.map(({ id, name }) => [id, name]));
  return (application: KeptApplication): JobApplication => {
    const { id, applicant, posting, stage, appliedAt, ratings, isViewed } = application;
    const canSeeRating = ratings.length > 0 && !isOwn(book, reader, application);
    return {
      applicationId: id,
      applicantId: applicant.id,
      jobPostId: posting.id,
      firstName: applicant.firstName,
      lastName: applicant.lastName,
      email: applicant.email,
      jobPostTitle: posting.details.title,
      location: names.get(posting.details.locationId) ?? '',
      applyDate: new Date(appliedAt).toISOString(),
      status: stage.name,
      isStatusFinal: stage.isFinal,
      averageRating: canSeeRating ? meanBy(ratings, ({ stars }) => stars) : 0,
      isViewed,
      ...(application.hasResume && { hasResume: true }),
      ...(hasLetter(application) && { hasCoverLetter: true }),
      hired: hiredIn(book, application),
    };
  };
};

/** Jobs without applications are left out. */
function counts({ book }: AreaRequest): Record<string, CandidateCount> {
  const applicationsByPosting = groupBy(book.applications, ({ posting }) => posting.id);
  return mapValues(applicationsByPosting, (applications) => ({
    total: applications.length,
    unviewed: applications.filter(({ isViewed }) => !isViewed).length,
  }));
}

const workflow = ({ book, parameters }: AreaRequest) => ({
  managers: book.managers,
  questionnaireId: book.find(parameters['jobPostId'])?.questionnaireId,
});

function saveLinkedIn(asked: AreaRequest): LinkedInSettings {
  const { linkedInAccountId = '', linkedInAccountEmail = '' }: LinkedInSettings = asked.body ?? {};
  const id = `${linkedInAccountId}`.trim();
  const email = `${linkedInAccountEmail}`.trim();
  const faults = faultsOf([
    [!/^\d+$/.test(id), 'linkedInAccountId', 'HIRE205'],
    [email && !/^[^\s@]+@[^\s@]+$/.test(email), 'linkedInAccountEmail', 'HIRE206'],
  ]);
  if (faults.length > 0) return refuseWith(faults, asked);
  Object.assign(asked.book.linkedIn, { linkedInAccountId: id, linkedInAccountEmail: email });
  return asked.book.linkedIn;
}

const jobTargetOf = ({ book, company }: AreaRequest, posting: KeptPosting): JobTargetJob => ({
  isIntegrated: book.hasJobTarget,
  ...(posting.jobTarget && {
    ...posting.jobTarget,
    url: partnerUrlOf('jobtarget', company.caid, posting),
  }),
});
function advertise(asked: AreaRequest, posting: KeptPosting): JobTargetJob {
  const { book, parameters } = asked;
  book.hasJobTarget ||= parameters['forceCompanyCreation'] === 'true';
  if (!book.hasJobTarget) return refuseWith('HIRE203', asked, 409);
  posting.jobTarget = { isEasyApply: parameters['isEasyApply'] === 'true' };
  return jobTargetOf(asked, posting);
}

const findemOf = ({ book }: AreaRequest): FindemConnection => ({
  isEligible: true,
  isConnected: book.isFindemConnected,
});
function pushToFindem(asked: AreaRequest, posting: KeptPosting): void {
  const { book, company, world, parameters } = asked;
  if (!book.isFindemConnected && parameters['ignoreClientConnectionStatus'] !== 'true')
    refuseWith('HIRE204', asked, 409);
  posting.findem = {
    url: partnerUrlOf('findem', company.caid, posting),
    pushedOn: world.now().toISOString(),
  };
}

const account = '/canman-rem/account/:caid';
const postingsPath = `${account}/jobPosting` as const;
const postingPath = `${postingsPath}/:jobPostId` as const;
const routes: Routes<'postings'> = {
  [`GET ${postingsPath}`]: list,
  [`POST ${postingsPath}`]: needsFullRight(add),
  [`GET ${postingsPath}/applicationCounts`]: counts,
  [`GET ${postingPath}`]: aboutPosting(recordOf),
  [`PUT ${postingPath}`]: changingPosting(save),
  [`DELETE ${postingPath}`]: needsFullRight(
    aboutPosting(({ book }, posting) => {
      book.remove(posting);
      return { id: posting.id };
    }),
  ),
  [`PUT ${postingPath}/stages`]: changingPosting(saveStages),
  [`POST ${postingPath}/publish`]: needsFullRight(changingPosting(publish)),
  [`PUT ${postingPath}/boards/:boardId`]: needsFullRight(changingPosting(post)),
  [`POST ${postingPath}/close`]: needsFullRight(
    changingPosting(({ book }, posting) => book.change(posting, { state: jobStates.closed })),
  ),
  [`POST ${postingPath}/duplicate`]: needsFullRight(aboutPosting(duplicate)),
  [`GET ${postingPath}/application`]: aboutPosting((asked, posting) =>
    asked.book.applicationsOf(posting).map(applicationRecordFactory(asked.book, asked.user)),
  ),
  [`GET ${postingPath}/boardApplicationCounts`]: aboutPosting(({ book }, posting) => {
    const fromBoards = book.applicationsOf(posting).filter(({ board }) => board);
    return countBy(fromBoards, ({ board }) => board!);
  }),
  [`GET ${postingPath}/workflow`]: workflow,
  [`GET ${account}/locations`]: ({ book }) =>
    book.locations.map(({ id, ...location }) => ({ locationId: id, ...location })),
  [`GET ${account}/hiringPipelineTemplate`]: ({ book }) => book.templates,
  [`GET ${account}/questionnaire`]: ({ book }) =>
    book.questionnaires.map(({ id, title }) => ({ id, title })),
  [`GET ${account}/indeedSettings`]: (): IndeedSettings => ({
    accountEmailSet: true,
    publishJobs: true,
  }),
  [`GET ${account}/linkedInSettings`]: ({ book }) => book.linkedIn,
  [`PUT ${account}/linkedInSettings`]: needsFullRight(saveLinkedIn),
  [`GET ${postingPath}/jobTarget`]: aboutPosting(jobTargetOf),
  [`POST ${postingPath}/jobTarget`]: needsFullRight(aboutPosting(advertise)),
  [`GET ${account}/findem`]: findemOf,
  [`PUT ${account}/findem`]: needsFullRight((asked) => {
    asked.book.isFindemConnected = asked.parameters['isFindemConnected'] === 'true';
    return findemOf(asked);
  }),
  [`POST ${postingPath}/findem`]: needsFullRight(changingPosting(pushToFindem)),
};

export const hiringAppDefinition = {
  id: hiringAppId,
  name: 'Hiring',
  es: 'Contratación',
  systemAppCode: 'HIR',
  displaySequence: 70,
  filters: { configurations: [hiringConfigurations.managed] },
  icon: 'hiring',
};

export const postings = area('postings', {
  canAsk: (user, company) => permissionsOf(user, company).enabled === true,
  book: (company, world) => new PostingBook(company, world),
  routes: { ...routes, ...postingPageRoutes },
  sandboxOnly: [
    'requestId',
    'step',
    'hasResume',
    'hasCoverLetter',
    'hired',
    'isViewed',
    'applicationCounts',
    'boardApplicationCounts',
  ],
  sometimesMissing: ['salary', 'workplaceType', 'managers', 'questionnaireId', 'applyUrl'],
  reshapeAnswer: reshapeHiringAnswer,
  rights: (user, company) => ({ [hiringRight]: permissionsOf(user, company) }),
  configurations: configurationsOf,
  applications: [
    {
      ...hiringAppDefinition,
      modes: ['admin', 'applications', 'support'],
      multiSelect: 'CLIENT_SEARCH',
      // Users without the hiring right can open it, too, and then see that they have none.
      for: ['admin', 'supervisor', 'advisor', 'staff'],
    },
  ],
});
