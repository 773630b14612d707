/*
 * Simulates how a company lets the firm pay one tax agency, from the authorization and the
 * signatures to the approval. It stores the step, the signer, the address, the documents and the
 * time of the authorization. The status is derived from these and the world's clock on each read,
 * so it can advance without a call. A new signer or address leads to `createMissingDocuments`,
 * which keeps valid documents and emails the signer about new ones. Methods that can refuse do so
 * before they change anything, and return `undefined` on success.
 */
import type { Envelope } from '@vandrel/company/envelopes';
import { StateGeoAreaType } from '@vandrel/company/geo-areas';
import { dayOf } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Company, World } from '@vandrel/sandbox/world';
import { isEqual } from 'es-toolkit';
import type { TaxAgencyAnswer } from '../src/shared/agency-client';
import {
  type EnrolmentChange,
  type EnrolmentStatus,
  enrolmentSteps,
  type PhysicalAddress,
  type Signatory,
} from '../src/shared/agency-records';
import { Documents } from './documents';
import type { FirstAgencyStatus } from './first-agency-statuses';
import type { Refusal } from './messages';
import { signingAddress } from './signing-page';
import type { StateAgency } from './state-agencies';

const day = 24 * 60 * 60 * 1000;

/**
 * How far the firm is with paying one agency. The status follows from the authorization and the
 * signatures.
 */
export class Enrolment {
  /**
   * Either empty or one for each name in `agency.documents`, in the same order. `settledAt` relies
   * on this, because it looks them up by index.
   */
  documents: readonly Documents[] = [];
  private isDeclined = false;
  private currentStep: string | undefined;
  private authorizedAt: number | undefined;
  private promptTax: string | undefined;
  private signatory: Signatory | undefined;
  private address: PhysicalAddress | undefined;

  constructor(
    private readonly agency: StateAgency,
    private readonly company: Company,
    private readonly world: World,
    private readonly isUnpaid: boolean,
    start: FirstAgencyStatus['enrolment'],
  ) {
    // The setup stops where the data ends: without `start` nothing has begun, without a signer the
    // step stays at the authorization, and without an event the documents stay open.
    if (!start) return;
    const { daysAgo, signatory, event, isDeclined = false } = start;
    this.isDeclined = isDeclined;
    if (isDeclined) return;
    this.currentStep = enrolmentSteps.authorization;
    if (!signatory) return;
    // An hour earlier, so that events of "0 days ago" lie in the past.
    const authorizedAt = this.now - daysAgo * day - day / 24;
    // Set even if the agency doesn't require an authorization. `settledAt` ignores it in that
    // case.
    this.authorizedAt = authorizedAt;
    this.currentStep = enrolmentSteps.documents;
    // Has to be set before the documents, because `createDocuments` reads it. The `!` holds only
    // if the first statuses name a valid signer, for example a user who has access to this
    // company.
    this.signatory = this.validSignerFrom(signatory)!;
    // Created directly instead of with `createMissingDocuments`, so no emails are sent when the
    // sandbox starts.
    this.documents = agency.documents.map((name) => this.createDocuments(name, authorizedAt));
    if (!event) return;
    for (const documents of this.documents) documents.end(event, authorizedAt);
  }

  get hasBegun(): boolean {
    return this.status !== 'NOT_STARTED';
  }
  private get status(): EnrolmentStatus {
    // Comes first, because a declined enrolment has no requirements left to look at.
    if (this.isDeclined) return 'DECLINED';
    // A new enrolment has no step yet, which counts as the decision step.
    const { settledAt, currentStep = enrolmentSteps.decision } = this;
    if (settledAt === undefined) {
      // A chosen signer is enough to count as begun, even if the step is still the decision.
      const hasBegun = currentStep !== enrolmentSteps.decision || this.signatory !== undefined;
      return hasBegun ? 'USER_ADMIN_ACTION_REQUIRED' : 'NOT_STARTED';
    }
    if (this.isUnpaid || this.world.book('payroll', this.company).payPeriods.length === 0)
      return 'PAYROLL_NEEDED';
    // The approval takes one day from the last requirement. If that was met an hour ago, 23 hours
    // remain.
    return this.now < settledAt + day ? 'VANDREL_APPROVAL_NEEDED' : 'ACTIVE';
  }
  /**
   * The moment at which the last requirement of the agency was met. Undefined while one is missing.
   */
  private get settledAt(): number | undefined {
    const { documents, requiresAuthorization } = this.agency;
    // Goes through the names that the agency needs, not the documents that exist. A document that
    // hasn't been created therefore gives `undefined` and keeps the enrolment unsettled.
    const times = documents.map((_, index) => this.documents[index]?.signedAt(this.now));
    if (requiresAuthorization) times.push(this.authorizedAt);
    // The latest time counts: with signatures at 9:00 and 12:00 and an authorization at 10:00, the
    // result is 12:00.
    return times.includes(undefined) ? undefined : Math.max(...(times as number[]));
  }

  /**
   * `activeDate` adds the same day to `settledAt` as `status` does, so both have to change
   * together. The `!` there holds because the status can't be `ACTIVE` while `settledAt` is
   * undefined.
   */
  get record(): TaxAgencyAnswer {
    const {
      status: fiskonEnrollmentStatus,
      currentStep,
      promptTax,
      signatory,
      address,
      agency,
      company,
    } = this;
    return {
      fiskonEnrollmentStatus,
      ...(currentStep && { fiskonEnablementWorkflow: { currentStep } }),
      ...(fiskonEnrollmentStatus === 'ACTIVE' && {
        activeDate: dayOf(new Date(this.settledAt! + day), company.zone),
      }),
      agencyRequiresAuthorization: agency.requiresAuthorization,
      agencyRequiresSignatory: agency.documents.length > 0,
      ...(agency.requiresAuthorization && { agentId: `AG-${agency.state.abbreviation}-4471` }),
      agencyWorkflowData: { signatoryInformation: signatory, envelopeInformation: this.envelopes },
      ...sandboxOnly({
        isAuthorized: this.authorizedAt !== undefined,
        promptTax,
        needsAddress: agency.needsAddress,
        address,
      }),
    };
  }

  get envelopes(): Envelope[] {
    return this.documents.map((one) => one.record(this.now));
  }

  change({ currentStep, isAuthorized, promptTax, address }: EnrolmentChange): Refusal | undefined {
    // Checked first, so that a refused address doesn't leave a new step or authorization behind.
    if (address && !isStreet(address)) return { id: 'TAXES313' };
    // Going on to another step than the decision resumes a declined enrolment. A change without a
    // step leaves it declined.
    if (currentStep && currentStep !== enrolmentSteps.decision) this.isDeclined = false;
    this.currentStep = currentStep ?? this.currentStep;
    this.promptTax = promptTax ?? this.promptTax;
    // Confirming again keeps the first time, otherwise the day of waiting for approval could start
    // over. `false` withdraws the authorization, and `undefined` leaves it as it is.
    if (isAuthorized !== undefined)
      this.authorizedAt = isAuthorized ? (this.authorizedAt ?? this.now) : undefined;
    // An address that is sent again unchanged has to stop here, or the signed documents would be
    // thrown away below.
    if (!address || isEqual(address, this.address)) return undefined;
    this.address = address;
    // The documents contain the address, so they have to be created again.
    this.documents = [];
    this.createMissingDocuments();
    return undefined;
  }

  /**
   * Selects who signs. If it is another person than before, all documents have to be signed again.
   */
  chooseSigner(sent: Signatory): Refusal | undefined {
    const signatory = this.validSignerFrom(sent);
    if (!signatory) return { id: 'TAXES312' };
    // Compares the keys and not the whole data. A user whose email address has changed is still
    // the same person, and what they signed stays valid.
    const isSame = this.signatory !== undefined && keyOf(signatory) === keyOf(this.signatory);
    this.isDeclined = false;
    if (!isSame) this.documents = [];
    // Has to be stored before the next call, which creates the documents for this signer.
    this.signatory = signatory;
    this.createMissingDocuments();
    return undefined;
  }
  sendAgain(envelopeId: string): Refusal | undefined {
    // Documents that are created again are new objects, so the id of a replaced one isn't found
    // here any more.
    const documents = this.documents.find((one) => one.envelopeId === envelopeId);
    if (!documents) return { id: 'TAXES311' };
    // The email goes out only if the documents were really sent again. If not, the caller still
    // gets `undefined`, not a refusal.
    if (documents.sendAgain(this.now)) this.emailSigner(documents);
    return undefined;
  }
  /**
   * Clears everything but the address, so a signer chosen later can get documents without the
   * address being entered again.
   */
  decline(): undefined {
    this.isDeclined = true;
    this.documents = [];
    this.currentStep = undefined;
    this.authorizedAt = undefined;
    this.promptTax = undefined;
    this.signatory = undefined;
  }

  /**
   * Creates the missing documents. Unsigned documents are sent again if the signer's email address
   * has changed.
   */
  private createMissingDocuments(): void {
    const { signatory, agency } = this;
    // Signer and address can arrive in either order. The call that brings the last missing one
    // creates the documents.
    if (!signatory || (agency.needsAddress && !this.address)) return;
    const isStillValid = (one: Documents) =>
      one.signedAt(this.now) !== undefined || one.signer.email === signatory.email;
    // The old list can be searched in the callback, because the new one is assigned only after the
    // last name.
    this.documents = agency.documents.map((name) => {
      const existing = this.documents.find((one) => one.name === name && isStillValid(one));
      if (existing) return existing;
      const created = this.createDocuments(name, this.now);
      this.emailSigner(created);
      return created;
    });
  }
  private createDocuments(name: string, at: number): Documents {
    return new Documents(name, this.signatory!, this.signsInPortal ? 'EMBEDDED' : 'EMAIL', at);
  }
  /** True if the person signs in the portal. All others get a link by email. */
  private get signsInPortal(): boolean {
    // Users who may not change the tax center get a link by email too, just like people without an
    // account.
    const user = this.userOf(this.signatory!);
    return (
      !this.agency.isOnPaper &&
      user !== undefined &&
      this.world.book('company', this.company).mayChange(user, 'taxCenter')
    );
  }
  private emailSigner(documents: Documents): void {
    const { name, email = '' } = documents.signer;
    const where = this.signsInPortal
      ? 'Sign in to the portal, and open “Tax payments”.'
      : `Read and sign it here: ${signingAddress(this.company, documents.createLink())}`;
    this.world.send({
      to: email,
      subject: `${this.company.name} asks you to sign: ${documents.name}`,
      text: `Hello ${name}, ${this.agency.agencyName} wants your signature before we may pay the company’s taxes. ${where}`,
    });
  }

  private readonly userOf = ({ ueid }: Signatory) =>
    this.world.users.find(({ guid, caids }) => guid === ueid && caids.includes(this.company.caid));
  /**
   * Returns the signer, or `undefined` if the data isn't valid. For a user, the name and email
   * address come from their account.
   */
  private validSignerFrom({
    contactId,
    ueid,
    title,
    name,
    email,
    phone,
  }: Signatory): Signatory | undefined {
    const user = this.userOf({ ueid });
    const person = user
      ? { name: `${user.firstName} ${user.lastName}`, email: user.email }
      : { name: name?.trim(), email: email?.trim() };
    const hasEmail = /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(person.email ?? '');
    // A `ueid` without a matching user is refused, even if a name and an email address were sent
    // with it.
    if (!person.name || !hasEmail || (ueid && !user)) return undefined;
    return {
      ...(contactId && { contactId }),
      ...(ueid && { ueid }),
      ...person,
      ...(title && { title }),
      ...(phone && { phone }),
    };
  }
  private get now(): number {
    return this.world.now().getTime();
  }
}

/**
 * The first key that exists identifies the person. Someone with neither `ueid` nor `contactId`
 * counts as another person once their email address changes.
 */
const keyOf = ({ ueid, contactId, email }: Signatory) => ueid ?? contactId ?? email;

/**
 * Accepts `12 Main St`, but neither `PO Box 12` nor `Box 12`. The digit is tested first, so
 * `addressLine1` exists where the `!` is used. The state may be a name, a value or an
 * abbreviation, and the ZIP code has five or nine digits.
 */
const isStreet = ({ addressLine1, city, state, zipCode }: Partial<PhysicalAddress>): boolean =>
  /\d/.test(addressLine1 ?? '') &&
  !/^\s*(p\.?\s*o\.?\s*)?box\b/i.test(addressLine1!) &&
  Boolean(city?.trim()) &&
  StateGeoAreaType.some(({ name, value, abbreviation }) =>
    [name, value, abbreviation].includes(state ?? ''),
  ) &&
  /^\d{5}(-?\d{4})?$/.test(zipCode ?? '');
