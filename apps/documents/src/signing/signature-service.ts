import { httpStatusOf, isRefusal, ValidationError } from '@vandrel/framework/errors';
import { IdempotentRequests } from '@vandrel/framework/idempotent-requests';
import { Tracker } from '@vandrel/framework/tracking';
import type { Signature } from '@vandrel/people/forms';
import { observable } from 'mobx';
import { throwConflictIfFound } from '../data/person-service';
import type { AppliedSignature, DocumentRecord, SignatureImage, WorkerDocumentRecord } from '../data/records';

/** What somebody signs, and how the service that keeps it takes a signature. */
export interface Signable {
  caid: string;
  id: string;
  /** Answers a ticket, and signs nothing yet. */
  apply(image: SignatureImage): Promise<AppliedSignature>;
  /** Signs, and once, however often the same ticket is confirmed. */
  confirm(applied: AppliedSignature, signature: Signature): Promise<ConfirmedSignature>;
}

/** The same, unless `find` gives what has been signed meanwhile. */
export const unlessSignedMeanwhile = (what: Signable, find: () => Promise<DocumentRecord | undefined>): Signable => ({
  ...what,
  async apply(image) {
    throwConflictIfFound(await find());
    return what.apply(image);
  },
});

export interface ConfirmedSignature extends AppliedSignature {
  /** As the documents service has it then. */
  document?: WorkerDocumentRecord;
}

/** What is known before the signature is there. */
type SignatureFacts = Omit<Signature, 'signatureAppliedDateTime' | 'signatureConfirmedDateTime'>;
interface Order extends SignatureFacts {
  image: SignatureImage;
}

/** What has become of a signature. With neither, it has not arrived. */
export interface SignatureOutcome {
  signed?: ConfirmedSignature;
  refusal?: unknown;
}

const nameOf = ({ caid, id }: Signable) => `${caid} ${id}`;
/** Services may refuse with a status that says that all went well. */
const answered = <T>(answer: Promise<T>): Promise<T> =>
  answer.catch((error: { message?: string; errors?: unknown }) => {
    throw error.errors ? new ValidationError(error.message, { errors: error.errors }) : error;
  });

const now = () => new Date().toISOString();

/**
 * Signatures on their way, for as long as the page lives: nothing is signed twice, and nothing is called signed before its service has
 * confirmed it. Where an answer is lost, the same ticket is confirmed again.
 */
export class DocumentSignatureService {
  static readonly registeredName = 'DocumentSignatureService';
  private readonly applied = new Map<string, { ticket: AppliedSignature; signature: Signature }>();
  private readonly outcomes = observable.map<string, SignatureOutcome>([], { deep: false });
  private readonly signatures = new IdempotentRequests<Signable, Order, SignatureOutcome>({
    nameOf,
    send: async (what, { image, ...facts }) => {
      this.applied.delete(nameOf(what));
      const ticket = await answered(what.apply(image));
      const signatureAppliedDateTime = now();
      const signature = { ...facts, signatureAppliedDateTime, signatureConfirmedDateTime: now() };
      this.applied.set(nameOf(what), { ticket, signature });
      return { signed: await answered(what.confirm(ticket, signature)) };
    },
    find: async (what) => {
      const applied = this.applied.get(nameOf(what));
      // Nobody can sign without a ticket.
      if (!applied) return {};
      try {
        return { signed: await answered(what.confirm(applied.ticket, applied.signature)) };
      } catch (error) {
        // Without a session nobody is told what has become of it.
        if (!isRefusal(error) || httpStatusOf(error) === 401) throw error;
        return { refusal: error };
      }
    },
    hasArrived: ({ signed }) => signed !== undefined,
    onStanding: (what, outcome) => this.settle(what, outcome),
  });

  phaseOf = (what: Signable) => this.signatures.phaseOf(what);
  outcomeOf = (what: Signable): SignatureOutcome | undefined => this.outcomes.get(nameOf(what));

  async sign(what: Signable, order: Order): Promise<void> {
    this.forgetRefusal(what);
    try {
      await this.signatures.send(what, order);
    } catch (refusal) {
      this.settle(what, { refusal });
    }
  }

  /** What has become of a signature whose answer was lost. */
  findOut = (what: Signable): Promise<void> => this.signatures.findOut(what).catch(Tracker.errors.log);

  /** Whoever tries again begins anew. */
  forgetRefusal(what: Signable): void {
    if (!this.outcomeOf(what)?.signed) this.forget(what);
  }
  /** Once its signer has been told: where what they have signed is taken away again, they have to sign anew. */
  forget(what: Signable): void {
    this.outcomes.delete(nameOf(what));
  }

  private settle(what: Signable, outcome: SignatureOutcome) {
    this.outcomes.set(nameOf(what), outcome);
  }
}
