import type { Envelope } from '@vandrel/company/envelopes';
import { asStrings, done, inLanguage, mapAnswer, record, rows } from '@vandrel/framework/answers';
import { del, get, patch, post, put, restService } from '@vandrel/framework/rest-service';
import { isNotNil, pick, pickBy } from 'es-toolkit';
import type { EnrolmentChange, FiskonEnrolment, Signatory, TaxAgency } from './agency-records';
import { purposeHeaders } from './client';

/** Whoever shows a company’s tax agencies follows this. */
export const TAX_AGENCIES_CHANGED = 'vandrel.app.taxcenter.agencies.changed';
const change = { changesClient: true, tells: TAX_AGENCIES_CHANGED };

type Answers = Pick<FiskonEnrolment, 'isAuthorized' | 'promptTax' | 'needsAddress' | 'address'>;
/** The service has names of its own for an agency whose number is on file, and for one that the firm can pay. */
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
  /** By their ids. */
  mergedAgencies?: Record<string, TaxAgencyAnswer>;
}
function agencyOf({ governmentAgencyId, governmentAgencyName, name = governmentAgencyName, number, ...one }: TaxAgencyAnswer): TaxAgency {
  const fiskon = one.fiskonEnrollmentStatus && enrolmentOf(one);
  const known = { agencyId: governmentAgencyId, agencyName: name, taxpayerIdNumber: number, fiskon };
  return { ...pickBy(known, isNotNil), ...one } as TaxAgency;
}
const enrolmentOf = ({ agencyWorkflowData, mergedAgencies = {}, ...one }: TaxAgencyAnswer): FiskonEnrolment => ({
  ...pick(one, ['isAuthorized', 'promptTax', 'needsAddress', 'address']),
  status: one.fiskonEnrollmentStatus,
  currentStep: one.fiskonEnablementWorkflow?.currentStep,
  activeDate: one.activeDate,
  agentId: one.agentId,
  requiresAuthorization: one.agencyRequiresAuthorization,
  requiresSignatory: one.agencyRequiresSignatory,
  signatory: agencyWorkflowData?.signatoryInformation,
  envelopes: agencyWorkflowData?.envelopeInformation,
  merged: Object.values(mergedAgencies).map(agencyOf),
});

const company = '/companytaxes-rem/company/:caid';
const agency = `${company}/agencies/:agencyId` as const;

const agencies = restService(
  'companytaxes',
  {
    all: mapAnswer(rows(get<TaxAgencyAnswer>()(`${company}/agencies`)), (all) => all.map(agencyOf)),
    one: mapAnswer(record(get<TaxAgencyAnswer>()(agency)), agencyOf),
    /** Refused with 422 where the agency’s own format isn’t kept. */
    saveNumber: done(put<unknown, { taxpayerIdNumber: string }>()(`${agency}/taxpayerId`, change)),
    deleteNumber: done(del()(`${agency}/taxpayerId`, change)),
    /** The company waits for a number that it has applied for. */
    applied: done(put<unknown, { appliedFor: NonNullable<TaxAgency['appliedFor']> }>()(`${agency}/application`, change)),

    enrol: done(patch<unknown, EnrolmentChange>()(`${agency}/fiskon`, { ...change, ...purposeHeaders('SaveOptInOptOutStatus') })),
    decline: done(
      post<unknown, { envelopeIds: string[] }>()(`${agency}/fiskon/decline`, { ...change, ...purposeHeaders('SaveOptInOptOutStatus') }),
    ),
    envelopes: rows(get<Envelope>()(`${agency}/envelopes`, purposeHeaders('GetFiskonEnvelopes'))),
    /** Makes what this signatory still lacks, and ends what a former one had: so it may be asked again. */
    makeDocuments: done(
      put<unknown, { signatory: Signatory }>()(`${agency}/envelopes`, { ...change, ...purposeHeaders('GenerateCodgsEnvelope') }),
    ),
    /** Sends an envelope once more that was declined, has run out, or whose signer couldn’t be verified. */
    sendAgain: done(post<unknown, { envelopeId: string }>()(`${agency}/envelopes/again`, change)),
    signingUrls: rows(
      post<{ envelopeId: string; signingUrl?: string }, { envelopeIds: string[]; returnTo: string }>()(
        `${agency}/envelopes/signingUrls`,
        purposeHeaders('RegenerateSigningUrls'),
      ),
    ),
  },
  { ...inLanguage, ...asStrings(/^id$|I[dD]s?$|[nN]umber$/) },
);

/** The state tax agencies of a company: its numbers there, and whether the firm pays them. Who may look or change, says the right `taxCenter`. */
export const taxAgencies = {
  ...agencies,
  /** With how far its documents are, which the agency itself may only name. */
  async one(key: { caid: string; agencyId: string }): Promise<TaxAgency> {
    const found = await agencies.one(key);
    const { envelopes = [] } = found.fiskon ?? {};
    if (envelopes.every(({ status, webhookInformation }) => status ?? webhookInformation)) return found;
    return { ...found, fiskon: { ...found.fiskon, envelopes: await agencies.envelopes(key) } };
  },
};
