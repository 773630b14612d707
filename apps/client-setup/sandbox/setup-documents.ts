import { envelopeEvents } from '@vandrel/company/envelopes';
import { StateGeoAreaType } from '@vandrel/company/geo-areas';
import { markSandboxOnly } from '@vandrel/sandbox/area';
import {
  DocumentsToSign,
  type Signer,
  type SigningEvent,
} from '@vandrel/sandbox/documents-to-sign';
import type { Company } from '@vandrel/sandbox/world';
import { documentTypePrefixes, envelopeStatuses, failedIdentityStatus } from '../src/signing/codes';
import type { DocumentTask } from '../src/signing/signing-service';
import { sampleProgressByCaid } from './plan';

const { sent, signed, declined, unverified } = envelopeEvents;
const twoMinutes = 2 * 60 * 1000;

/**
 * A document to sign. After a failed identity check, the signer can try again once the firm has
 * reviewed the case.
 */
class Envelope extends DocumentsToSign {
  failures = 0;

  constructor(
    name: string,
    signer: Signer,
    now: number,
    /** Called once the document is signed, to store it with the company's documents. */
    private readonly storeSignedDocument: (name: string, at: number) => void,
  ) {
    super(name, signer, now);
  }
  override stateAt(now: number) {
    const state = super.stateAt(now);
    return state === unverified && now >= this.reportedAt + twoMinutes ? sent : state;
  }
  override end(event: SigningEvent, at: number): void {
    super.end(event, at);
    if (event === 'id_check_failed') this.failures += 1;
    if (event === 'signing_complete') this.storeSignedDocument(this.name, at);
  }
  override sendAgain(now: number): boolean {
    return this.stateAt(now) !== unverified && super.sendAgain(now);
  }
}

/**
 * Documents of one type. Except for the service agreement, the client chooses whether to sign them.
 */
export class SetupDocument {
  isSelected: boolean;
  envelope: Envelope | undefined;
  private isFiled = false;

  constructor(
    readonly id: string,
    private readonly type: string,
    readonly name: string,
    /** True if the documents were signed on paper long ago. */
    private readonly isSettled: boolean,
  ) {
    this.isSelected = this.isAgreement;
  }
  get isAgreement(): boolean {
    return this.type === documentTypePrefixes.agreement[0];
  }
  isSigned = (now: number): boolean => this.isSettled || this.envelope?.signedAt(now) !== undefined;

  choose(isSelected: boolean, now: number): void {
    this.isSelected = this.isAgreement || isSelected || this.isSigned(now);
    if (!this.isSelected) this.withdraw(now);
  }
  /**
   * Removes the document, unless it is signed. The signature counts even before the firm is
   * notified of it.
   */
  withdraw(now: number): void {
    if (this.envelope?.stateAt(now) !== signed) this.envelope = undefined;
  }
  /** Creates the envelope if the document is selected. Returns true if the envelope is new. */
  makeEnvelope(
    signer: Signer,
    now: number,
    storeSignedDocument: (name: string, at: number) => void,
  ): boolean {
    if (this.isSettled && !this.isFiled) {
      this.isFiled = true;
      storeSignedDocument(this.name, now);
    }
    if (!this.isSelected || this.isSettled || this.envelope) return false;
    this.envelope = new Envelope(this.name, signer, now, storeSignedDocument);
    return true;
  }

  /** `isInvited`: the signatory gets the documents by email. */
  record(now: number, { isInvited }: { isInvited: boolean }): DocumentTask {
    const { id, type, name, envelope, isSettled, isSelected } = this;
    const state = envelope?.knownAt(now);
    const statuses: Readonly<Record<string, string>> = {
      [signed]: envelopeStatuses.completed,
      [declined]: envelopeStatuses.declined,
      [unverified]: envelopeStatuses.unverified,
    };
    const envelopeStatus = state && (statuses[state] ?? (isInvited ? 'SENT' : 'CREATED'));
    return {
      id,
      type,
      details: {
        documentTaskDetails: markSandboxOnly(
          {
            ...(envelope && { envelopeId: envelope.envelopeId, envelopeStatus }),
            documentNames: [name],
          },
          'documentNames',
        ),
        ...(envelope?.failures && {
          supportDetails: {
            ...(state === unverified && { authenticationStatus: failedIdentityStatus }),
            authenticationFailures: envelope.failures,
          },
        }),
        ...(isSettled && { overrideDetails: { overrideStatus: envelopeStatuses.completed } }),
        isEnvelopeSelected: isSelected,
      },
    };
  }
}

/** The full-service client has employees in many states. */
const workStatesByCaid: Readonly<Record<string, string>> = {
  A10171: 'PA NJ NY DE MD OH WV VA CT MA RI NH ME',
};
/** The documents that each state needs. */
const stateDocuments = [
  { type: documentTypePrefixes.taxPayments[0], title: 'tax payments' },
  { type: documentTypePrefixes.paperChecks[0], title: 'paper checks' },
  { type: documentTypePrefixes.stateUnemployment[0], title: 'state unemployment service' },
];

/**
 * The service agreement, and the documents that are required by each state where the company pays
 * taxes.
 */
export class SetupDocuments {
  /** By document type, in the order in which they were first requested. */
  private readonly documentsByType = new Map<string, SetupDocument>();

  constructor(private readonly company: Company) {}

  /** Signed documents stay, even if the company doesn't pay taxes in that state after all. */
  documentsFor(taxedStates: readonly string[], now: number): readonly SetupDocument[] {
    const { caid } = this.company;
    const progress = sampleProgressByCaid[caid];
    if (!progress) return [];
    const stateCodes = workStatesByCaid[caid]?.split(' ') ?? taxedStates;
    const states = StateGeoAreaType.filter(({ value, abbreviation }) =>
      stateCodes.some((code) => code === value || code === abbreviation),
    );
    const agreement = this.findOrCreate(documentTypePrefixes.agreement[0], 'Service agreement', {
      isSettled: !progress.agreesInPortal,
    });
    const requiredDocuments = states.flatMap(({ name, value }) =>
      stateDocuments.map(({ type, title }) =>
        this.findOrCreate(`${type}_${value}`, `${name}: ${title}`),
      ),
    );
    return [...this.documentsByType.values()].filter(
      (document) =>
        document === agreement || requiredDocuments.includes(document) || document.isSigned(now),
    );
  }
  private findOrCreate(type: string, name: string, { isSettled = false } = {}): SetupDocument {
    const document =
      this.documentsByType.get(type) ??
      new SetupDocument(
        `${this.company.clientId}-D${this.documentsByType.size}`,
        type,
        name,
        isSettled,
      );
    this.documentsByType.set(type, document);
    return document;
  }
}
