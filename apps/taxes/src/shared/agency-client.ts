import type { Envelope } from '@vandrel/company/envelopes';
import { answers, withoutAnswer } from '@vandrel/framework/answers';
import { del, get, patch, post, put, restService } from '@vandrel/framework/rest-service';
import { pick, pickBy } from 'es-toolkit';
import type { EnrolmentChange, Signatory, TaxAgency } from './agency-records';

/** Whoever shows a company’s tax agencies follows this. */
export const TAX_AGENCIES = 'vandrel.app.taxcenter.agencies.changed';
const change = { changesClient: true, tells: TAX_AGENCIES };

/** As the service may call it, too: in the list of those that the firm can pay, and in that of the numbers on file. */
function agencyOf(one: any): TaxAgency {
  const { agencyWorkflowData: { signatoryInformation, envelopeInformation } = {} as any } = one;
  const enrolment = one.fiskonEnrollmentStatus && {
    ...pick(one, ['activeDate', 'agentId']),
    status: one.fiskonEnrollmentStatus,
    currentStep: one.fiskonEnablementWorkflow?.currentStep,
    requiresAuthorization: one.agencyRequiresAuthorization,
    requiresSignatory: one.agencyRequiresSignatory,
    signatory: signatoryInformation,
    envelopes: envelopeInformation,
    merged: Object.values(one.mergedAgencies ?? {}).map(agencyOf),
  };
  const known = {
    agencyId: one.governmentAgencyId,
    agencyName: one.name ?? one.governmentAgencyName,
    taxpayerIdNumber: one.number,
    fiskon: enrolment,
  };
  return { ...pickBy(known, Boolean), ...one };
}
function agenciesIn(answer: unknown): unknown {
  if (Array.isArray(answer)) return answer.map(agencyOf);
  return 'content' in (answer as object) ? answer : agencyOf(answer);
}

const company = '/companytaxes-rem/company/:caid';
const agency = `${company}/agencies/:agencyId` as const;

/** The state tax agencies of a company: its numbers there, and whether the firm pays them. Who may look or change, says the right `taxCenter`. */
export const taxAgencies = {
  ...restService(
    'companytaxes',
    {
      all: get<TaxAgency[]>()(`${company}/agencies`),
      one: get<TaxAgency>()(agency),
      /** Refused with 422 where the agency’s own format isn’t kept. */
      saveNumber: put<TaxAgency, { taxpayerIdNumber: string }>()(`${agency}/taxpayerId`, change),
      /** The company waits for a number that it has applied for. */
      applied: put<TaxAgency, { appliedFor: NonNullable<TaxAgency['appliedFor']> }>()(`${agency}/application`, change),

      enrol: patch<TaxAgency, EnrolmentChange>()(`${agency}/fiskon`, change),
      envelopes: get<{ content?: Envelope[] }>()(`${agency}/envelopes`),
      /** Makes what this signatory still lacks, ends what a former one had, and answers all: so it may be asked again. */
      makeDocuments: put<{ content?: Envelope[] }, { signatory: Signatory }>()(`${agency}/envelopes`, change),
      /** Sends an envelope once more that was declined, has run out, or whose signer couldn’t be verified. */
      sendAgain: post<{ content?: Envelope[] }, { envelopeId: string }>()(`${agency}/envelopes/again`, change),
      signingUrls: post<{ content?: { envelopeId: string; signingUrl?: string }[] }, { envelopeIds: string[]; returnTo: string }>()(
        `${agency}/envelopes/signingUrls`,
      ),
    },
    { ...answers, read: (response) => agenciesIn(answers.read!(response)) },
  ),
  ...restService(
    'companytaxes',
    {
      deleteNumber: del()(`${agency}/taxpayerId`, change),
      decline: post<unknown, { envelopeIds: string[] }>()(`${agency}/fiskon/decline`, change),
    },
    withoutAnswer,
  ),
};
