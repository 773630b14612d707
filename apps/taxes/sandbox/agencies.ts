import { area, refuse, type SandboxRequest } from '@vandrel/sandbox/area';
import { forClientChanges } from '@vandrel/sandbox/refusals';
import { isReturnAddress } from '@vandrel/sandbox/signing-page';
import { type EnrolmentChange, enrolmentSteps } from '../src/shared/agency-records';
import { taxApps } from '../src/shared/codes';
import { type Agency, AgencyBook } from './agency-book';
import type { Refusal } from './messages';
import { forEditors, forViewers, taxAppDefaults } from './requests';
import { signingAddress, signingPages } from './signing-page';

type AreaRequest = SandboxRequest<'taxAgencies'>;
type Handler = (agency: Agency, request: AreaRequest) => unknown;
type Save = (agency: Agency, body: any) => Refusal | undefined;

/** Returns a route for the agency in the address. */
const forAgency =
  (handle: Handler) =>
  (request: AreaRequest): unknown => {
    const agency = request.book.find(request.parameters['agencyId']) ?? refuse(404);
    return handle(agency, request);
  };
const recordOf: Handler = (agency, { language, user }) => agency.record(language, user);
const envelopesOf: Handler = ({ enrolment }) => ({ content: enrolment.envelopes });
const answerNothing: Handler = () => undefined;

/** Returns a route that saves a change. It answers with the refusal, or with the changed record. */
const saving = (save: Save, answer = recordOf) =>
  forEditors(
    forClientChanges<AreaRequest>(
      forAgency((agency, request) => save(agency, request.body ?? {}) ?? answer(agency, request)),
    ),
  );
const enrolling = (save: Save, answer = envelopesOf) =>
  saving((agency, body) => agency.paymentRefusal ?? save(agency, body), answer);

const isEnrolmentChange = ({ currentStep, isAuthorized, promptTax }: EnrolmentChange): boolean =>
  [undefined, ...Object.values<string>(enrolmentSteps)].includes(currentStep) &&
  [undefined, true, false].includes(isAuthorized) &&
  [undefined, 'YES_ENROLLED', 'NOT_ENROLLED'].includes(promptTax);

const company = '/companytaxes-rem/company/:caid';
const agency = `${company}/agencies/:agencyId` as const;

/** The state tax agencies of a company: its numbers there, and which of them the firm pays. */
export const agencies = area('taxAgencies', {
  book: (company, world) => new AgencyBook(company, world),
  sometimesMissing: [
    'taxStateFullName',
    'taxpayerIdName',
    'validFormatMasks',
    'turnaroundTime',
    'regulations',
  ],
  routes: {
    ...signingPages,
    [`GET ${company}/agencies`]: forViewers(({ book, language, user }) =>
      book.agencies.map((one) => one.row(language, user)),
    ),
    [`GET ${agency}`]: forViewers(forAgency(recordOf)),
    [`PUT ${agency}/taxpayerId`]: saving((agency, { taxpayerIdNumber }) =>
      agency.saveNumber(`${taxpayerIdNumber ?? ''}`.trim()),
    ),
    [`DELETE ${agency}/taxpayerId`]: saving((agency) => agency.deleteNumber(), answerNothing),
    [`PUT ${agency}/application`]: saving((agency, { appliedFor }) =>
      ['PENDING_APPLICATION', 'PENDING_MID_DESK'].includes(appliedFor)
        ? agency.saveApplication(appliedFor)
        : refuse(400, { reason: 'See `appliedFor`.' }),
    ),

    [`PATCH ${agency}/fiskon`]: enrolling(
      ({ enrolment }, body) =>
        isEnrolmentChange(body)
          ? enrolment.change(body)
          : refuse(400, { reason: 'See `EnrolmentChange`.' }),
      recordOf,
    ),
    [`POST ${agency}/fiskon/decline`]: enrolling(
      ({ enrolment }) => enrolment.decline(),
      answerNothing,
    ),
    [`GET ${agency}/envelopes`]: forViewers(forAgency(envelopesOf)),
    [`PUT ${agency}/envelopes`]: enrolling(({ enrolment }, { signatory }) =>
      enrolment.chooseSigner(signatory ?? {}),
    ),
    [`POST ${agency}/envelopes/again`]: enrolling(({ enrolment }, { envelopeId }) =>
      enrolment.sendAgain(envelopeId),
    ),
    // Returns only the addresses of documents that the user has to sign.
    [`POST ${agency}/envelopes/signingUrls`]: forViewers(
      forAgency(({ enrolment }, { body, company, world, user }) => {
        const { envelopeIds, returnTo } = body ?? {};
        if (!Array.isArray(envelopeIds) || !isReturnAddress(returnTo))
          return refuse(400, {
            reason: 'Send “envelopeIds”, and as “returnTo” the whole address of a page.',
          });
        const documents = enrolment.documents.filter((one) => envelopeIds.includes(one.envelopeId));
        if (documents.some(({ signer }) => signer.ueid !== user.guid)) return refuse(403);
        const now = world.now().getTime();
        return {
          content: documents.map((one) => ({
            envelopeId: one.envelopeId,
            ...(one.canBeSigned(now) && {
              signingUrl: signingAddress(company, one.createLink(returnTo)),
            }),
          })),
        };
      }),
    ),
  },
  applications: [
    {
      ...taxAppDefaults,
      id: taxApps.agencies,
      name: 'State tax agencies',
      es: 'Agencias tributarias estatales',
    },
    { ...taxAppDefaults, id: taxApps.payments, name: 'Tax payments', es: 'Pago de impuestos' },
  ],
});
