import { envelopeEvents } from '@vandrel/company/envelopes';
import { StateGeoAreaType } from '@vandrel/company/geo-areas';
import { markSandboxOnly } from '@vandrel/sandbox/area';
import { DocumentsToSign, type Signer, type SigningEvent } from '@vandrel/sandbox/documents-to-sign';
import type { Company } from '@vandrel/sandbox/world';
import { documentTypePrefixes, envelopeStatuses, failedIdentityStatus } from '../src/signing/codes';
import type { DocumentTask } from '../src/signing/signing-service';
import { sampleProgressByCaid } from './plan';

const { sent, signed, declined, unverified } = envelopeEvents;
const twoMinutes = 2 * 60 * 1000;

/** Whoever has failed the identity check can sign once the firm has seen to it. */
class Envelope extends DocumentsToSign {
  failures = 0;

  constructor(
    name: string,
    signer: Signer,
    now: number,
    /** Once it is signed. */
    private readonly file: (name: string, at: number) => void,
  ) {
    super(name, signer, now);
  }
  override stateAt(now: number) {
    const state = super.stateAt(now);
    return state === unverified && now >= this.heardAt + twoMinutes ? sent : state;
  }
  override end(event: SigningEvent, at: number): void {
    super.end(event, at);
    if (event === 'id_check_failed') this.failures += 1;
    if (event === 'signing_complete') this.file(this.name, at);
  }
  override sendAgain(now: number): boolean {
    return this.stateAt(now) !== unverified && super.sendAgain(now);
  }
}

/** Documents of one kind, which the client may want or not. */
export class SetupDocument {
  isSelected: boolean;
  envelope: Envelope | undefined;
  private isFiled = false;

  constructor(
    readonly id: string,
    private readonly type: string,
    readonly name: string,
    /** On paper, long ago. */
    private readonly isSettled = false,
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
  /** What is signed already stays, even if the firm hasn’t heard of it. */
  withdraw(now: number): void {
    if (this.envelope?.stateAt(now) !== signed) this.envelope = undefined;
  }
  /** Whether it is new. */
  make(signer: Signer, now: number, file: (name: string, at: number) => void): boolean {
    if (this.isSettled && !this.isFiled) {
      this.isFiled = true;
      file(this.name, now);
    }
    if (!this.isSelected || this.isSettled || this.envelope) return false;
    this.envelope = new Envelope(this.name, signer, now, file);
    return true;
  }

  record(now: number, isInvited: boolean): DocumentTask {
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
          { ...(envelope && { envelopeId: envelope.envelopeId, envelopeStatus }), documentNames: [name] },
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

/** One of them has people in many states. */
const workplaces: Readonly<Record<string, string>> = { A10171: 'PA NJ NY DE MD OH WV VA CT MA RI NH ME' };
const kinds = [
  [documentTypePrefixes.taxPayments[0], 'tax payments'],
  [documentTypePrefixes.paperChecks[0], 'paper checks'],
  [documentTypePrefixes.stateUnemployment[0], 'state unemployment service'],
] as const;

/** The agreement, and what a state wants signed where the company pays taxes. */
export class SetupDocuments {
  /** By their types, in the order in which somebody has first asked for them. */
  private readonly made = new Map<string, SetupDocument>();

  constructor(private readonly company: Company) {}

  /** What is signed stays, also of a state in which the company pays no taxes after all. */
  documentsFor(taxed: readonly string[], now: number): readonly SetupDocument[] {
    const { caid } = this.company;
    const stage = sampleProgressByCaid[caid];
    if (!stage) return [];
    const there = workplaces[caid]?.split(' ') ?? taxed;
    const states = StateGeoAreaType.filter(({ value, abbreviation }) => there.some((one) => one === value || one === abbreviation));
    const agreement = this.find(documentTypePrefixes.agreement[0], 'Service agreement', !stage.agreesInPortal);
    const wanted = states.flatMap(({ name, value }) => kinds.map(([type, what]) => this.find(`${type}_${value}`, `${name}: ${what}`)));
    return [...this.made.values()].filter((one) => one === agreement || wanted.includes(one) || one.isSigned(now));
  }
  private find(type: string, name: string, isSettled?: boolean): SetupDocument {
    const known = this.made.get(type) ?? new SetupDocument(`${this.company.clientId}-D${this.made.size}`, type, name, isSettled);
    this.made.set(type, known);
    return known;
  }
}
