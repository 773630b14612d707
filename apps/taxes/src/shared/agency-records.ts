import type { Envelope } from '@vandrel/company/envelopes';
import type { Day } from '@vandrel/core/day';

/** One agency for the list of numbers, for the registration and for the tax-payment service. */
export interface TaxAgency {
  agencyId: string;
  agencyName: string;
  taxStateFullName?: string;
  regulations?: { taxTypeName: string }[];
  taxpayerIdentificationTypeId?: string;
  /** What the agency calls its number. */
  taxpayerIdName?: string;
  /** On file. */
  taxpayerIdNumber?: string;
  /** The forms of a number: "#" is a digit, "@" a letter, "*" either, all else stands for itself. */
  validFormatMasks?: string[];
  /** How long the agency takes to give a number, such as "2 to 4 weeks". */
  turnaroundTime?: string;
  /** It takes less than a day. */
  isGivenAtOnce?: boolean;
  /** The company has applied for a number, and waits for it. */
  appliedFor?: 'PENDING_APPLICATION' | 'PENDING_MID_DESK';
  /** "PEO_MANAGED": an employer organization sees to it. */
  peoFriendlyStatus?: string;
  /** Left out where the firm can’t pay this agency. */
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

/** The steps of the guide, by the names under which the service remembers them. */
export const enrolmentSteps = {
  decision: 'FISKON_DECISION_STEP',
  authorization: 'FISKON_AUTHORIZATION_INSTRUCTIONS_STEP',
  signatory: 'FISKON_CHOOSE_SIGNATORY_STEP',
  forms: 'FISKON_PREFILL_FORMS_STEP',
  documents: 'FISKON_DOCUMENT_STATUS_STEP',
  review: 'FISKON_REVIEW_STATUS_STEP',
} as const;

export interface Signatory {
  /** Of the company’s contacts. */
  contactId?: string;
  /** Of a user of the portal. */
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
  /** Saved with each step and when somebody leaves the guide: it goes on there, on another device, too. */
  currentStep?: string;
  activeDate?: Day;
  requiresAuthorization?: boolean;
  requiresSignatory?: boolean;
  isAuthorized?: boolean;
  /** New York’s own program: "YES_ENROLLED", "NOT_ENROLLED". */
  promptTax?: string;
  agentId?: string;
  signatory?: Signatory;
  /** Where the forms ask for one: the company’s own is a post-office box. */
  needsAddress?: boolean;
  address?: PhysicalAddress;
  envelopes?: Envelope[];
  /** Agencies that the state has joined to this one. */
  merged?: TaxAgency[];
}

/** What of an enrolment can be changed. It begins with `currentStep`, and ends with `declined`. */
export type EnrolmentChange = Partial<Pick<FiskonEnrolment, 'currentStep' | 'isAuthorized' | 'promptTax' | 'address'>>;
