import { httpStatusOf, isRefusal, ValidationError } from '@vandrel/framework/errors';
import { IdempotentRequests } from '@vandrel/framework/idempotent-requests';
import { Tracker } from '@vandrel/framework/tracking';
import type { Signature } from '@vandrel/people/forms';
import { observable } from 'mobx';
import { throwConflictIfFound } from '../data/person-service';
import type {
  AppliedSignature,
  DocumentRecord,
  SignatureImage,
  WorkerDocumentRecord,
} from '../data/records';

/** A document to sign, with the calls of the service that stores it. */
export interface Signable {
  caid: string;
  id: string;
  /**
   * Sends the picture of the signature. The document isn't signed yet; the returned ticket has to
   * be confirmed.
   */
  apply(image: SignatureImage): Promise<AppliedSignature>;
  /**
   * Confirms the ticket, which signs the document. A ticket can be confirmed again without a second
   * signature.
   */
  confirm(applied: AppliedSignature, signature: Signature): Promise<ConfirmedSignature>;
}

/**
 * Returns a `Signable` that throws if `findSigned` returns a document, because that was signed
 * meanwhile.
 */
export const unlessSignedMeanwhile = (
  signable: Signable,
  findSigned: () => Promise<DocumentRecord | undefined>,
): Signable => ({
  ...signable,
  async apply(image) {
    throwConflictIfFound(await findSigned());
    return signable.apply(image);
  },
});

const alreadySigned = 409;
const deleted = 410;
/** True if the signature was refused because the document needs none any more. */
export function isNoLongerToSign(refusal: unknown): boolean {
  const status = httpStatusOf(refusal);
  return status === alreadySigned || status === deleted;
}

export interface ConfirmedSignature extends AppliedSignature {
  /** The signed document. */
  document?: WorkerDocumentRecord;
}

/** The details of a signature that are known before it is applied. */
type SignatureFacts = Omit<Signature, 'signatureAppliedDateTime' | 'signatureConfirmedDateTime'>;
interface Order extends SignatureFacts {
  image: SignatureImage;
}

/**
 * The result of a signature. If both members are missing, the signature hasn't reached the service.
 */
export interface SignatureOutcome {
  signed?: ConfirmedSignature;
  refusal?: unknown;
}

const nameOf = ({ caid, id }: Signable) => `${caid} ${id}`;
/**
 * Some services refuse with a successful status and a list of errors. This turns such an answer
 * into a refusal.
 */
const refusedIfErrors = <T>(answer: Promise<T>): Promise<T> =>
  answer.catch((error: { message?: string; errors?: unknown }) => {
    throw error.errors ? new ValidationError(error.message, { errors: error.errors }) : error;
  });

const now = () => new Date().toISOString();

/**
 * Saves signatures. They are kept until the page is closed, so that nothing is signed twice. A
 * document only counts as signed when its service has confirmed that. If the response is lost, the
 * same ticket is confirmed again.
 */
export class DocumentSignatureService {
  static readonly registeredName = 'DocumentSignatureService';
  private readonly appliedSignatures = new Map<
    string,
    { ticket: AppliedSignature; signature: Signature }
  >();
  private readonly outcomes = observable.map<string, SignatureOutcome>([], { deep: false });
  private readonly signatures = new IdempotentRequests<Signable, Order, SignatureOutcome>({
    nameOf,
    send: async (signable, { image, ...facts }) => {
      this.appliedSignatures.delete(nameOf(signable));
      const ticket = await refusedIfErrors(signable.apply(image));
      const signatureAppliedDateTime = now();
      const signature = { ...facts, signatureAppliedDateTime, signatureConfirmedDateTime: now() };
      this.appliedSignatures.set(nameOf(signable), { ticket, signature });
      return { signed: await refusedIfErrors(signable.confirm(ticket, signature)) };
    },
    find: async (signable) => {
      const applied = this.appliedSignatures.get(nameOf(signable));
      // Without a ticket, nothing can have been signed.
      if (!applied) return {};
      try {
        return {
          signed: await refusedIfErrors(signable.confirm(applied.ticket, applied.signature)),
        };
      } catch (error) {
        // Status 401 means that the session has ended. It doesn't tell whether the document is
        // signed.
        if (!isRefusal(error) || httpStatusOf(error) === 401) throw error;
        return { refusal: error };
      }
    },
    hasArrived: ({ signed }) => signed !== undefined,
    onStanding: (signable, outcome) => this.settle(signable, outcome),
  });

  phaseOf = (signable: Signable) => this.signatures.phaseOf(signable);
  outcomeOf = (signable: Signable): SignatureOutcome | undefined =>
    this.outcomes.get(nameOf(signable));

  async sign(signable: Signable, order: Order): Promise<void> {
    this.forgetRefusal(signable);
    try {
      await this.signatures.send(signable, order);
    } catch (refusal) {
      this.settle(signable, { refusal });
    }
  }

  /** Asks the service for the result of a signature whose response was lost. */
  findOut = (signable: Signable): Promise<void> =>
    this.signatures.findOut(signable).catch(Tracker.errors.log);

  /** Removes the last refusal before a new try. */
  forgetRefusal(signable: Signable): void {
    if (!this.outcomeOf(signable)?.signed) this.forget(signable);
  }
  /**
   * Removes the result after the user has seen it. If the document needs another signature later,
   * they can sign again.
   */
  forget(signable: Signable): void {
    this.outcomes.delete(nameOf(signable));
  }

  private settle(signable: Signable, outcome: SignatureOutcome) {
    this.outcomes.set(nameOf(signable), outcome);
  }
}
