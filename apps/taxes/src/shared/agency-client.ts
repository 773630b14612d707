import type { Envelope } from '@vandrel/company/envelopes';
import {
  asStrings,
  done,
  mapAnswer,
  record,
  rows,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { del, get, patch, post, put, restService } from '@vandrel/framework/rest-service';
import { isNotNil, pick, pickBy } from 'es-toolkit';
import type { EnrolmentChange, FiskonEnrolment, Signatory, TaxAgency } from './agency-records';
import { purposeHeaders } from './client';

/** Fired after the company's tax agencies have changed. Lists of agencies load again. */
export const TAX_AGENCIES_CHANGED = 'vandrel.app.taxcenter.agencies.changed';
const change = { changesClient: true, tells: TAX_AGENCIES_CHANGED };

type Answers = Pick<FiskonEnrolment, 'isAuthorized' | 'promptTax' | 'needsAddress' | 'address'>;
/**
 * An agency as the service sends it. Agencies with a number, and those that the firm can pay, have
 * other field names.
 */
export interface TaxAgencyAnswer extends Partial<Omit<TaxAgency, 'fiskon'>>, Answers {
  governmentAgencyId?: string;
  governmentAgencyName?: string;
  name?: string;
  number?: string;

  fiskonEnrollmentStatus?: FiskonEnrolment['status'];
  fiskonEnablementWorkflow?: { currentStep?: string };
  activeDate?: FiskonEnrolment['activeDate'];
  agentId?: string;
  agencyRequiresAuthorization?: boolean;
  agencyRequiresSignatory?: boolean;
  agencyWorkflowData?: { signatoryInformation?: Signatory; envelopeInformation?: Envelope[] };
  mergedAgencies?: Record<string, TaxAgencyAnswer>;
}
function agencyOf(answer: TaxAgencyAnswer): TaxAgency {
  const { governmentAgencyId, governmentAgencyName, name, number, ...sameFields } = answer;
  const renamedFields = {
    agencyId: governmentAgencyId,
    agencyName: name ?? governmentAgencyName,
    taxpayerIdNumber: number,
    fiskon: answer.fiskonEnrollmentStatus && enrolmentOf(answer),
  };
  return { ...pickBy(renamedFields, isNotNil), ...sameFields } as TaxAgency;
}
const enrolmentOf = (answer: TaxAgencyAnswer): FiskonEnrolment => ({
  ...pick(answer, ['isAuthorized', 'promptTax', 'needsAddress', 'address']),
  status: answer.fiskonEnrollmentStatus,
  currentStep: answer.fiskonEnablementWorkflow?.currentStep,
  activeDate: answer.activeDate,
  agentId: answer.agentId,
  requiresAuthorization: answer.agencyRequiresAuthorization,
  requiresSignatory: answer.agencyRequiresSignatory,
  signatory: answer.agencyWorkflowData?.signatoryInformation,
  envelopes: answer.agencyWorkflowData?.envelopeInformation,
  merged: Object.values(answer.mergedAgencies ?? {}).map(agencyOf),
});

const company = '/companytaxes-rem/company/:caid';
const agency = `${company}/agencies/:agencyId` as const;

const agencies = restService(
  'companytaxes',
  {
    all: mapAnswer(rows(get<TaxAgencyAnswer>()(`${company}/agencies`)), (all) => all.map(agencyOf)),
    one: mapAnswer(record(get<TaxAgencyAnswer>()(agency)), agencyOf),
    /** Answers 422 if the number doesn't have the agency's format. */
    saveNumber: done(put<unknown, { taxpayerIdNumber: string }>()(`${agency}/taxpayerId`, change)),
    deleteNumber: done(del()(`${agency}/taxpayerId`, change)),
    /** Saves that the company has applied for a number and is waiting for it. */
    applied: done(
      put<unknown, { appliedFor: NonNullable<TaxAgency['appliedFor']> }>()(
        `${agency}/application`,
        change,
      ),
    ),

    enrol: done(
      patch<unknown, EnrolmentChange>()(`${agency}/fiskon`, {
        ...change,
        ...purposeHeaders('SaveOptInOptOutStatus'),
      }),
    ),
    decline: done(
      post<unknown, { envelopeIds: string[] }>()(`${agency}/fiskon/decline`, {
        ...change,
        ...purposeHeaders('SaveOptInOptOutStatus'),
      }),
    ),
    envelopes: rows(get<Envelope>()(`${agency}/envelopes`, purposeHeaders('GetFiskonEnvelopes'))),
    /**
     * Creates the documents that this signer still has to sign, and cancels those of a former one.
     * It is safe to repeat the request.
     */
    makeDocuments: done(
      put<unknown, { signatory: Signatory }>()(`${agency}/envelopes`, {
        ...change,
        ...purposeHeaders('GenerateCodgsEnvelope'),
      }),
    ),
    /**
     * Sends an envelope again that was declined, has expired, or whose signer couldn't be verified.
     */
    sendAgain: done(post<unknown, { envelopeId: string }>()(`${agency}/envelopes/again`, change)),
    signingUrls: rows(
      post<
        { envelopeId: string; signingUrl?: string },
        { envelopeIds: string[]; returnTo: string }
      >()(`${agency}/envelopes/signingUrls`, purposeHeaders('RegenerateSigningUrls')),
    ),
  },
  { ...textsInUserLanguage, ...asStrings(/^id$|I[dD]s?$|[nN]umber$/) },
);

/**
 * The state tax agencies of a company, with its numbers and payments. The right `taxCenter` decides
 * who may see and change them.
 */
export const taxAgencies = {
  ...agencies,
  /**
   * Returns an agency with the status of its documents. The service may send only their names with
   * the agency, and the status is then loaded separately.
   */
  async one(key: { caid: string; agencyId: string }): Promise<TaxAgency> {
    const foundAgency = await agencies.one(key);
    const { envelopes = [] } = foundAgency.fiskon ?? {};
    const hasAllStatuses = envelopes.every(
      ({ status, webhookInformation }) => status ?? webhookInformation,
    );
    if (hasAllStatuses) return foundAgency;
    const envelopesWithStatus = await agencies.envelopes(key);
    return { ...foundAgency, fiskon: { ...foundAgency.fiskon, envelopes: envelopesWithStatus } };
  },
};
