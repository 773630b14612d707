import { optionalCall } from '@vandrel/company/optional-call';
import type { LegalAddress } from '@vandrel/company/profile';
import type { Day } from '@vandrel/core/day';
import { done, idsAsStrings, idsAsStringsAnd, inLanguage, optionalRecord, record, rows } from '@vandrel/framework/answers';
import { get, patch, post, put, restService } from '@vandrel/framework/rest-service';

/** Whoever shows what is to be signed, or by whom, follows this. */
export const SIGNING_CHANGED = 'vandrel.app.clientSetup.signing.changed';
const change = { changesClient: true, tells: SIGNING_CHANGED };

/** Documents of one kind that the client signs together, in one envelope. */
export interface DocumentTask {
  id: string;
  /** Its beginning says what it is for: see `signingTypes`. */
  type: string;
  details?: {
    documentTaskDetails?: {
      envelopeStatus?: string;
      envelopeId?: string;
      /** Ours. What is in it, as people know it. */
      documentNames?: string[];
    };
    supportDetails?: { authenticationStatus?: string; authenticationFailures?: number };
    /** The firm’s staff have settled it otherwise. */
    overrideDetails?: { overrideStatus?: string };
    isEnvelopeSelected?: boolean;
  };
}

/** Who signs for the company. */
export interface Signatory {
  /** Whoever has bought the firm’s services: they sign in the portal. Anybody else is invited. */
  purchasingAuthority?: boolean;
  companyContactType?: string;
  title?: string;
  firstName?: string;
  lastName?: string;
  emailAddress?: string;
  /** Digits only. */
  phoneNumber?: string;
  /** Ours. Of the portal’s user who it is, by their guid: nobody else signs in their place. */
  ueid?: string;
}
export interface SignatoryContact {
  contactId: string;
  firstName?: string;
  lastName?: string;
  emailAddress?: string;
  phoneNumber?: string;
  ueid?: string;
}
export interface SignatoryAnswer {
  /** None yet. */
  current?: Signatory;
  /** Whom the company can choose without naming somebody new. */
  contacts?: { purchaser?: SignatoryContact; mainContact?: SignatoryContact };
}
export type NewSignatory = { caid: string; authorizedSignatory: true; title: string } & (
  | { contactId: string }
  | Required<Pick<SignatoryContact, 'firstName' | 'lastName' | 'emailAddress'>>
) & { phoneNumber?: string };

/** What the firm has to tell the client. */
export interface SupportMessage {
  type: string;
  status: string;
}

interface SubmissionError {
  errorCode: string;
  errorDescription: string;
}
/** What has become of the whole set-up, once it was submitted. */
export interface Submission {
  /** `FAILED`: `errors` says why. Left out before anybody has submitted it. */
  overallStatus?: 'PENDING' | 'SUCCESS' | 'FAILED';
  errors?: SubmissionError[];
  hasPriorWages?: boolean;
  /** Ours. Staff have submitted it again, and what comes after that isn’t done: see `completeSubmission`. */
  isCompletionDue?: boolean;
}

/** How far somebody is with the service agreement. */
export interface UserRegistrationGroup {
  id: string;
  touAck?: boolean;
  legalInformationComplete?: boolean;
  signatorySelectionComplete?: boolean;
  msaSigningComplete?: boolean;
}

/** What the agreement is made out to. */
export interface LegalInformation {
  caid: string;
  legalName: string;
  dbaName: string;
  address: LegalAddress['clientPostalAddress'];
}

const client = '/copl/onboarding-clients/:caid';

export const signingService = restService(
  ['quon.onboarding.remote.url', '/onboarding-rem'],
  {
    documents: rows(get<DocumentTask>()(`${client}/document-tasks?onlySelected=:onlySelected`)),
    /** Makes the envelopes of what has been selected, and sends them to a signatory who is invited. */
    makeEnvelopes: done(put()(`${client}/document-tasks`, change)),
    /** Which documents the company wants, by the ids of their tasks; the service agreement always. */
    select: done(patch<unknown, { taskIds: readonly string[] }>()(`${client}/document-tasks`, change)),
    /** Where the signed-in signatory signs, on a page of an outside service. It leads back to `returnTo`. */
    signingAddress: record(post<string, { returnTo: string }>()(`${client}/document-tasks/:taskId/signing-address`), 'url'),
    resendInvitation: done(post<unknown, { taskIds: readonly string[] }>()(`${client}/document-tasks/invitations`, change)),
    signatory: optionalRecord(get<SignatoryAnswer>()(`${client}/signatory`)),
    saveSignatory: done(post<unknown, NewSignatory>()(`${client}/signatory`, change)),
    /** Without any, people write their own. */
    titles: optionalCall(rows(get<{ title: string }>()('/copl/signatory-titles'), 'titles'), []),
    messages: rows(get<SupportMessage>()(`${client}/support-messages?type=:type`)),
    /** Whether the company is covered by a policy, such as one that a state asks for. The last word counts. */
    decideCoverage: done(post<unknown, { state: string; isAccepted: boolean; effectiveDate?: Day }>()(`${client}/policy-coverage`, change)),
    submission: optionalRecord(get<Submission>()('/submission/:caid?cltAcctNbr=:cltAcctNbr')),
    /** The client’s own, and that of staff after a failure. */
    submit: optionalRecord(post<Submission, { hasPriorWages?: boolean }>()('/submission/:caid?cltAcctNbr=:cltAcctNbr', change)),
    /** What comes after a submission that has gone through at last. It tells nobody by itself: a failure would be tried again at once. */
    completeSubmission: done(post()('/submission/:caid/completion', { changesClient: true })),
  },
  { ...inLanguage, ...idsAsStringsAnd(/^phoneNumber$/) },
);

const group = '/user-registration-groups';
/** The way of a new client through its service agreement. Changes may answer with the group as it is then, or with a part of it. */
export const agreementService = restService(
  ['quon.userregistration.remote.url', '/user-registration-rem'],
  {
    /** 404 where a client has agreed long ago, on paper. */
    group: record(get<UserRegistrationGroup>()(`${group}/:caid`)),
    acknowledge: optionalRecord(patch<Partial<UserRegistrationGroup>, { touAck: true }>()(`${group}/:caid/tou-ack/:id`, change)),
    /** Who the companies are by law, as this service has it. */
    legalInformation: rows(post<LegalInformation, { caids: readonly string[] }>()(`${group}/:caid/legal-information`)),
    saveLegalInformation: done(patch<unknown, LegalInformation>()(`${group}/:caid/legal-information`, change)),
    completeLegal: optionalRecord(
      patch<Partial<UserRegistrationGroup>, { caid: string }>()(`${group}/groups/legal-information-complete`, change),
    ),
  },
  { ...inLanguage, ...idsAsStrings },
);
