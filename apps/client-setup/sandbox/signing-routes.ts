import { isDay } from '@vandrel/core/day';
import {
  forUser,
  markSandboxOnly,
  type Routes,
  refuse,
  type SandboxRequest,
} from '@vandrel/sandbox/area';
import { isReturnAddress } from '@vandrel/sandbox/signing-page';
import { taskNames } from '../src/codes';
import type { Signatory } from '../src/signing/signing-service';
import { refuseWith } from './messages';
import type { SetupDocument } from './setup-documents';
import { signingPages } from './signing-site';

type AreaRequest = SandboxRequest<'onboarding'>;

/** Handles requests that name documents by their `taskIds`. */
const withDocuments =
  (work: (asked: AreaRequest, documents: SetupDocument[]) => unknown) => (asked: AreaRequest) => {
    const { taskIds } = asked.body ?? {};
    if (!Array.isArray(taskIds)) return refuse(400, { reason: 'Send a list as “taskIds”.' });
    const chosenDocuments = asked.book.signing.documents.filter(({ id }) => taskIds.includes(id));
    if (chosenDocuments.length < new Set(taskIds).size)
      return refuse(400, { reason: 'The company has no such documents.' });
    return work(asked, chosenDocuments);
  };

const recordOf = (signatory: Signatory | undefined) =>
  signatory && markSandboxOnly(signatory, 'ueid');

function saveSignatory(asked: AreaRequest): void {
  const { book, body, company } = asked;
  if (body?.caid !== company.caid || body.authorizedSignatory !== true)
    refuse(400, { reason: 'See `NewSignatory`.' });
  const outcome = book.signing.chooseSignatory(body);
  if (!outcome) refuse(400, { reason: 'The company knows no such contact.' });
  if (outcome !== 'done') refuseWith(outcome, asked, outcome.id === 'SETUP333' ? 422 : 409);
}
function addressOf(asked: AreaRequest): unknown {
  const { book, user, body, parameters } = asked;
  const document =
    book.signing.documents.find(({ id }) => id === parameters['taskId']) ?? refuse(404);
  if (!isReturnAddress(body?.returnTo))
    return refuse(400, { reason: 'Send as “returnTo” the whole address of a page.' });
  const address = book.signing.addressFor(user, document, body.returnTo);
  if (!address) return refuse(403);
  return typeof address === 'string'
    ? { content: { url: address } }
    : refuseWith(address, asked, 409);
}

/** Handles requests about the submission, and returns its new state. */
const aboutSubmission = (work: (asked: AreaRequest) => void) => (asked: AreaRequest) => {
  const { book, company, parameters, language } = asked;
  if (book.tasksOf([taskNames.submit]).length === 0) return refuse(404);
  if (parameters['cltAcctNbr'] !== company.displayId)
    return refuse(400, { reason: '“cltAcctNbr” isn’t that of the company.' });
  work(asked);
  return book.submission.record(language);
};
/** After a failed submission, only the firm's staff can submit again. */
function submit(asked: AreaRequest): void {
  const { book, body, user } = asked;
  const { submission } = book;
  const hasPriorWages = body?.hasPriorWages ?? undefined;
  if (![undefined, true, false].includes(hasPriorWages))
    refuse(400, { reason: '“hasPriorWages” is true or false.' });
  if (user.kind === 'staff') {
    if (!submission.status) refuse(403);
    if (submission.status === 'FAILED') submission.repeat();
    return;
  }
  const refusal = book.whyNotSubmitted;
  if (refusal) refuseWith(refusal, asked, 409);
  submission.submit({ hasPriorWages });
}

function decideCoverage({ book, body }: AreaRequest): void {
  const { state, isAccepted, effectiveDate } = body ?? {};
  const isDecision = isAccepted === false || (isAccepted === true && isDay(effectiveDate));
  if (typeof state !== 'string' || !state || !isDecision)
    refuse(400, { reason: 'What is accepted has an “effectiveDate”.' });
  book.coverage.set(state, isAccepted ? effectiveDate : undefined);
}

/** These titles are printed in the documents, so they aren't translated. */
const titles = [
  'Owner',
  'President',
  'Vice President',
  'Chief Executive Officer',
  'Chief Financial Officer',
  'Partner',
  'Treasurer',
];

const client = '/onboarding-rem/copl/onboarding-clients/:caid';
const documents = `${client}/document-tasks`;

export const signingRoutes: Routes<'onboarding'> = {
  ...signingPages,
  [`GET ${documents}`]: ({ book, parameters }) => ({
    content: book.signing.tasks({ onlySelected: parameters['onlySelected'] === 'true' }),
  }),
  [`PUT ${documents}`]: (asked) => {
    const refusal = asked.book.signing.makeEnvelopes();
    return refusal ? refuseWith(refusal, asked, 409) : { content: asked.book.signing.tasks() };
  },
  [`PATCH ${documents}`]: withDocuments(({ book, body }) => {
    book.signing.select(body.taskIds);
    return { content: book.signing.tasks() };
  }),
  [`POST ${documents}/invitations`]: withDocuments(({ book }, chosen) =>
    book.signing.invite(chosen),
  ),
  [`POST ${documents}/:taskId/signing-address`]: addressOf,

  [`GET ${client}/signatory`]: ({ book }) => {
    const { current, purchaser, mainContact } = book.signing.signatories;
    return {
      current: recordOf(current),
      contacts: { purchaser: recordOf(purchaser), mainContact: recordOf(mainContact) },
    };
  },
  [`POST ${client}/signatory`]: saveSignatory,
  'GET /onboarding-rem/copl/signatory-titles': forUser(({ companies }) =>
    companies.length > 0
      ? { content: { titles: titles.map((title) => ({ title })) } }
      : refuse(403),
  ),
  [`GET ${client}/support-messages`]: ({ book, parameters }) => ({
    content: book.signing.messages.filter(({ type }) => type === parameters['type']),
  }),

  'GET /onboarding-rem/submission/:caid': aboutSubmission(() => undefined),
  'POST /onboarding-rem/submission/:caid': aboutSubmission(submit),
  'POST /onboarding-rem/submission/:caid/completion': ({ book, user }) => {
    if (user.kind !== 'staff') return refuse(403);
    return book.submission.status === 'SUCCESS' ? book.submission.complete() : refuse(409);
  },
  [`POST ${client}/policy-coverage`]: decideCoverage,
};
