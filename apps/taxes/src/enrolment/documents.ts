import {
  type Envelope,
  type EnvelopeState,
  envelopeStateOf,
  signedEnvelopeIds,
  signOutside,
} from '@vandrel/company/envelopes';
import { Action } from '@vandrel/framework/action';
import { DataError, UserCancellationError } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { agreedTo } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import { RefreshingLoad } from '@vandrel/framework/refreshing-load';
import { isStaff } from '@vandrel/framework/runtime-config';
import { userInfo } from '@vandrel/framework/user';
import { isEqual } from 'es-toolkit';
import { TAX_AGENCIES_CHANGED, taxAgencies } from '../shared/agency-client';
import { timed } from '../shared/timings';
import type { EnrolmentGuide } from './guide';
import { ids } from './ids';

/** The time between two checks whether a document was signed elsewhere, in milliseconds. */
const refreshAfter = 5000;

type AgencyKey = EnrolmentGuide['key'];

async function signingAddress(
  key: AgencyKey,
  envelopeId: string,
  returnTo: string,
): Promise<string> {
  const addresses = await taxAgencies.signingUrls(key, { envelopeIds: [envelopeId], returnTo });
  const address = addresses.find((one) => one.envelopeId === envelopeId)?.signingUrl?.trim();
  if (!address)
    throw new DataError(`The service has sent no address for signing the envelope ${envelopeId}.`);
  return address;
}

/** The common status of all documents. `mine` means that the signed-in user has to sign. */
export type DocumentsStatus = 'signed' | 'confirming' | 'mine' | 'others' | 'stopped' | 'none';

/** The documents that have to be signed before the firm may pay an agency. */
export class AgencyDocuments {
  readonly envelopesLoad = new RefreshingLoad(
    (key: AgencyKey) => this.loadEnvelopes(key),
    refreshAfter,
    {
      follows: TAX_AGENCIES_CHANGED,
    },
  );
  readonly signing: Action<[Envelope]>;
  readonly sendingAgain: Action<[Envelope]>;
  readonly creatingDocuments: Action<[]>;
  /** True if a document was sent again, so the button isn't offered any more. */
  isSentAgain = false;
  /** The envelopes that the user has signed just before returning from the signing page. */
  private readonly justSignedIds = signedEnvelopeIds();

  constructor(private readonly guide: EnrolmentGuide) {
    const { messageArea } = guide.steps;
    this.signing = new Action(
      ({ envelopeId }) =>
        signOutside((returnTo) => signingAddress(guide.key, envelopeId, returnTo)),
      messageArea,
    );
    this.sendingAgain = new Action(async (envelope) => {
      const { envelopeId } = envelope;
      const isSent = async () => {
        const envelopes = await taxAgencies.envelopes(guide.key);
        const currentEnvelope = envelopes.find((one) => one.envelopeId === envelopeId);
        return currentEnvelope !== undefined && !isEqual(currentEnvelope, envelope);
      };
      await new IdempotentRequest().send(
        () => taxAgencies.sendAgain(guide.key, { envelopeId }),
        isSent,
      );
      this.isSentAgain = true;
    }, messageArea);
    this.creatingDocuments = new Action(async () => {
      // A colleague may have chosen another signer.
      await guide.reloadAgency();
      await taxAgencies.makeDocuments(guide.key, { signatory: guide.enrolment.signatory! });
    }, messageArea);
    observed(this);
  }
  connect() {
    return this.envelopesLoad.start(this.guide.key);
  }

  get status(): DocumentsStatus {
    const envelopes = this.envelopesLoad.load.value ?? [];
    const states = envelopes.map(this.stateOf);
    if (envelopes.length === 0) return 'none';
    if (states.every((state) => state === 'signed')) return 'signed';
    if (envelopes.some(this.canSign)) return 'mine';
    if (states.every((state) => state === 'signed' || state === 'confirming')) return 'confirming';
    return states.includes('unsigned') ? 'others' : 'stopped';
  }
  stateOf(envelope: Envelope): EnvelopeState {
    return envelopeStateOf(envelope, this.justSignedIds);
  }
  /**
   * Returns the recipient of an envelope. If the service doesn't send one, it is the chosen signer.
   */
  signerOf({ signer = this.guide.enrolment.signatory }: Envelope): Envelope['signer'] {
    return signer;
  }
  /**
   * True if the signed-in user has to sign. If the signer isn't known as a user, everybody may who
   * can change the enrollment.
   */
  isMine(envelope: Envelope): boolean {
    const ueid = this.signerOf(envelope)?.ueid;
    return ueid === undefined || ueid === userInfo().guid;
  }
  /**
   * True if the user can sign now. Nobody can sign for another person. Staff can't sign, because
   * they would return without their selected client.
   */
  canSign(envelope: Envelope): boolean {
    const isSignedInPortal = envelope.signingMethod !== 'EMAIL';
    return (
      !isStaff() &&
      isSignedInPortal &&
      this.guide.canChange &&
      this.isMine(envelope) &&
      this.stateOf(envelope) === 'unsigned'
    );
  }

  /** True if the document can be sent again. This includes emails that the signer may have lost. */
  canSendAgain(envelope: Envelope): boolean {
    const state = this.stateOf(envelope);
    const isWaitingForEmail = state === 'unsigned' && envelope.signingMethod === 'EMAIL';
    return (
      this.guide.canChange &&
      (isWaitingForEmail || ['declined', 'unverified', 'expired'].includes(state))
    );
  }

  /**
   * Asks before the user leaves while signatures are missing, because the firm can't continue
   * without them.
   */
  async confirmLeavingUnsigned(): Promise<void> {
    const { status } = this;
    if (status !== 'mine' && status !== 'others') return;
    const isAgreed = await agreedTo({
      header: 'taxes.payments.unsigned',
      text: status === 'mine' ? 'taxes.payments.unsigned.mine' : 'taxes.payments.unsigned.others',
      yes: 'taxes.payments.unsigned.leave',
      id: ids.unsigned,
    });
    if (!isAgreed) throw new UserCancellationError('The user stays with the documents.');
  }

  private loadEnvelopes(key: AgencyKey): Promise<Envelope[]> {
    return timed('loadEnvelopes', key.caid, () => taxAgencies.envelopes(key));
  }
}
