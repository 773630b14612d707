import { optionalCall } from '@vandrel/company/optional-call';
import type { LegalAddress } from '@vandrel/company/profile';
import type { Day } from '@vandrel/core/day';
import {
  done,
  idsAsStrings,
  idsAsStringsAnd,
  optionalRecord,
  record,
  rows,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { get, patch, post, put, restService } from '@vandrel/framework/rest-service';

/** Sent when the documents or the signatory change. Screens that show them reload. */
export const SIGNING_CHANGED = 'vandrel.app.clientSetup.signing.changed';
const change = { changesClient: true, tells: SIGNING_CHANGED };

/** Documents of one kind that are signed together, in one envelope. */
export interface DocumentTask {
  id: string;
  /** The start of the type says what the documents are for: see `documentTypePrefixes`. */
  type: string;
  details?: {
    documentTaskDetails?: {
      envelopeStatus?: string;
      envelopeId?: string;
      /**
       * The names of the documents in the envelope, as users know them. Only the sandbox sends
       * them.
       */
      documentNames?: string[];
    };
    supportDetails?: { authenticationStatus?: string; authenticationFailures?: number };
    /** Set if staff have settled the task in another way. */
    overrideDetails?: { overrideStatus?: string };
    isEnvelopeSelected?: boolean;
  };
}

/** The person who signs for the company. */
export interface Signatory {
  /**
   * True if this is the person who bought the firm's services. They sign in the portal. All others
   * get an invitation by email.
   */
  purchasingAuthority?: boolean;
  companyContactType?: string;
  title?: string;
  firstName?: string;
  lastName?: string;
  emailAddress?: string;
  /** Digits only. */
  phoneNumber?: string;
  /**
   * The guid of the signatory's user account. No other user can sign for them. Only the sandbox
   * sends it.
   */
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
  /** Missing if no signatory was chosen yet. */
  current?: Signatory;
  /** The people whom the company can choose without entering a new one. */
  contacts?: { purchaser?: SignatoryContact; mainContact?: SignatoryContact };
}
export type NewSignatory = { caid: string; authorizedSignatory: true; title: string } & (
  | { contactId: string }
  | Required<Pick<SignatoryContact, 'firstName' | 'lastName' | 'emailAddress'>>
) & { phoneNumber?: string };

/** A message from the firm to the client. */
export interface SupportMessage {
  type: string;
  status: string;
}

interface SubmissionError {
  errorCode: string;
  errorDescription: string;
}
/** The state of the whole set-up after it was submitted. */
export interface Submission {
  /**
   * If the status is `FAILED`, `errors` contains the reasons. Missing until the set-up is
   * submitted.
   */
  overallStatus?: 'PENDING' | 'SUCCESS' | 'FAILED';
  errors?: SubmissionError[];
  hasPriorWages?: boolean;
  /**
   * True if staff have submitted the set-up again, and the remaining steps still have to be done:
   * see `completeSubmission`. Only the sandbox sends it.
   */
  isCompletionDue?: boolean;
}

/** How far a client is with the service agreement. */
export interface UserRegistrationGroup {
  id: string;
  touAck?: boolean;
  legalInformationComplete?: boolean;
  signatorySelectionComplete?: boolean;
  msaSigningComplete?: boolean;
}

/** The company data that is printed in the agreement. */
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
    /**
     * Creates the envelopes of the selected documents. A signatory who isn't a portal user gets
     * them by email.
     */
    makeEnvelopes: done(put()(`${client}/document-tasks`, change)),
    /**
     * Saves which documents the company wants to sign, by the ids of their tasks. The service
     * agreement is always included.
     */
    select: done(
      patch<unknown, { taskIds: readonly string[] }>()(`${client}/document-tasks`, change),
    ),
    /**
     * Returns the address of the outside page on which the signatory signs. That page leads back to
     * `returnTo`.
     */
    signingAddress: record(
      post<string, { returnTo: string }>()(`${client}/document-tasks/:taskId/signing-address`),
      'url',
    ),
    resendInvitation: done(
      post<unknown, { taskIds: readonly string[] }>()(
        `${client}/document-tasks/invitations`,
        change,
      ),
    ),
    signatory: optionalRecord(get<SignatoryAnswer>()(`${client}/signatory`)),
    saveSignatory: done(post<unknown, NewSignatory>()(`${client}/signatory`, change)),
    /** If the list is empty, users type their title. */
    titles: optionalCall(rows(get<{ title: string }>()('/copl/signatory-titles'), 'titles'), []),
    messages: rows(get<SupportMessage>()(`${client}/support-messages?type=:type`)),
    /**
     * Saves whether the company is covered by a policy, such as one that a state requires. A new
     * answer replaces the previous one.
     */
    decideCoverage: done(
      post<unknown, { state: string; isAccepted: boolean; effectiveDate?: Day }>()(
        `${client}/policy-coverage`,
        change,
      ),
    ),
    submission: optionalRecord(get<Submission>()('/submission/:caid?cltAcctNbr=:cltAcctNbr')),
    /** Submits the set-up. Clients do this once, and staff repeat it after a failure. */
    submit: optionalRecord(
      post<Submission, { hasPriorWages?: boolean }>()(
        '/submission/:caid?cltAcctNbr=:cltAcctNbr',
        change,
      ),
    ),
    /**
     * Does the remaining steps after a repeated submission has succeeded. It sends no change event,
     * because after a failure, the reload would immediately try it again.
     */
    completeSubmission: done(post()('/submission/:caid/completion', { changesClient: true })),
  },
  { ...textsInUserLanguage, ...idsAsStringsAnd(/^phoneNumber$/) },
);

const group = '/user-registration-groups';
/**
 * The service for a new client's service agreement. Requests that change something may return the
 * whole group, a part of it, or nothing.
 */
export const agreementService = restService(
  ['quon.userregistration.remote.url', '/user-registration-rem'],
  {
    /** Returns status 404 if the client signed the agreement on paper long ago. */
    group: record(get<UserRegistrationGroup>()(`${group}/:caid`)),
    acknowledge: optionalRecord(
      patch<Partial<UserRegistrationGroup>, { touAck: true }>()(
        `${group}/:caid/tou-ack/:id`,
        change,
      ),
    ),
    /** The legal data of the companies, as this service has stored it. */
    legalInformation: rows(
      post<LegalInformation, { caids: readonly string[] }>()(`${group}/:caid/legal-information`),
    ),
    saveLegalInformation: done(
      patch<unknown, LegalInformation>()(`${group}/:caid/legal-information`, change),
    ),
    completeLegal: optionalRecord(
      patch<Partial<UserRegistrationGroup>, { caid: string }>()(
        `${group}/groups/legal-information-complete`,
        change,
      ),
    ),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);
