import type { Envelope } from '@vandrel/company/envelopes';
import type { Day } from '@vandrel/core/day';

/** A tax agency. The list of numbers, the registration and the payments all use this record. */
export interface TaxAgency {
  agencyId: string;
  agencyName: string;
  taxStateFullName?: string;
  regulations?: { taxTypeName: string }[];
  taxpayerIdentificationTypeId?: string;
  /** The agency's own name for its number. */
  taxpayerIdName?: string;
  /** The company's number at the agency, if it is known. */
  taxpayerIdNumber?: string;
  /**
   * The formats of the number: "#" is a digit, "@" a letter, "*" either of them. All other
   * characters stand for themselves.
   */
  validFormatMasks?: string[];
  /** How long the agency takes to issue a number, such as "2 to 4 weeks". */
  turnaroundTime?: string;
  /** True if the agency issues the number within a day. */
  isGivenAtOnce?: boolean;
  /** Set if the company has applied for a number and is waiting for it. */
  appliedFor?: 'PENDING_APPLICATION' | 'PENDING_MID_DESK';
  /** "PEO_MANAGED" means that an employer organization manages the agency for the company. */
  peoFriendlyStatus?: string;
  /** Missing if the firm can't pay this agency. */
  fiskon?: FiskonEnrolment;
}

export const enrolmentStatuses = [
  'NOT_STARTED',
  'USER_ADMIN_ACTION_REQUIRED',
  'PAYROLL_NEEDED',
  'VANDREL_APPROVAL_NEEDED',
  'DECLINED',
  'ACTIVE',
] as const;
export type EnrolmentStatus = (typeof enrolmentStatuses)[number];

/** The steps of the guide, by the names under which the service stores them. */
export const enrolmentSteps = {
  decision: 'FISKON_DECISION_STEP',
  authorization: 'FISKON_AUTHORIZATION_INSTRUCTIONS_STEP',
  signatory: 'FISKON_CHOOSE_SIGNATORY_STEP',
  forms: 'FISKON_PREFILL_FORMS_STEP',
  documents: 'FISKON_DOCUMENT_STATUS_STEP',
  review: 'FISKON_REVIEW_STATUS_STEP',
} as const;

export interface Signatory {
  /** The id of the person among the company's contacts. */
  contactId?: string;
  /** The guid of the person, if they are a user of the portal. */
  ueid?: string;
  name?: string;
  title?: string;
  email?: string;
  phone?: string;
}
export interface PhysicalAddress {
  addressLine1: string;
  addressLine2?: string;
  city: string;
  state: string;
  zipCode: string;
}

/** How far the firm is with paying an agency for the company. */
export interface FiskonEnrolment {
  status?: EnrolmentStatus;
  /**
   * The step that the guide opens next, also on another device. Saved with each step and when the
   * user leaves the guide.
   */
  currentStep?: string;
  activeDate?: Day;
  requiresAuthorization?: boolean;
  requiresSignatory?: boolean;
  isAuthorized?: boolean;
  /**
   * Whether the company takes part in New York's program for large payers: "YES_ENROLLED" or
   * "NOT_ENROLLED".
   */
  promptTax?: string;
  agentId?: string;
  signatory?: Signatory;
  /**
   * True if the agency's forms need a street address, and the company only has a post-office box.
   */
  needsAddress?: boolean;
  address?: PhysicalAddress;
  envelopes?: Envelope[];
  /** Agencies that the state has merged into this one. */
  merged?: TaxAgency[];
}

/**
 * The fields of an enrollment that can be changed. The first change sets `currentStep`. Declining
 * has its own request.
 */
export type EnrolmentChange = Partial<
  Pick<FiskonEnrolment, 'currentStep' | 'isAuthorized' | 'promptTax' | 'address'>
>;
