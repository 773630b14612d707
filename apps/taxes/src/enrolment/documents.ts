import { type Envelope, type EnvelopeState, envelopeStateOf, signedEnvelopeIds, signOutside } from '@vandrel/company/envelopes';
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

/** So soon a signature shows that has been given elsewhere, in milliseconds. */
const refreshAfter = 5000;

type AgencyKey = EnrolmentGuide['key'];

/** The outside address at which an envelope is signed. */
async function signingAddress(key: AgencyKey, envelopeId: string, returnTo: string): Promise<string> {
  const addresses = await taxAgencies.signingUrls(key, { envelopeIds: [envelopeId], returnTo });
  const address = addresses.find((one) => one.envelopeId === envelopeId)?.signingUrl?.trim();
  if (!address) throw new DataError(`Nobody says where the envelope ${envelopeId} is signed.`);
  return address;
}

/** Whom the documents wait for. */
export type DocumentsStatus = 'signed' | 'confirming' | 'mine' | 'others' | 'stopped' | 'none';

/** What has to be signed before the firm may pay an agency. */
export class AgencyDocuments {
  readonly envelopesLoad = new RefreshingLoad((key: AgencyKey) => this.read(key), refreshAfter, { follows: TAX_AGENCIES_CHANGED });
  readonly signing: Action<[Envelope]>;
  readonly sending: Action<[Envelope]>;
  readonly making: Action<[]>;
  /** One of them has gone out again: that is enough for now. */
  isSentAgain = false;
  /** With what the user has just come back. */
  private readonly back = signedEnvelopeIds();

  constructor(private readonly guide: EnrolmentGuide) {
    const { messageArea } = guide.steps;
    this.signing = new Action(({ envelopeId }) => signOutside((returnTo) => signingAddress(guide.key, envelopeId, returnTo)), messageArea);
    this.sending = new Action(async (envelope) => {
      const { envelopeId } = envelope;
      const hasGone = async () => {
        const now = (await taxAgencies.envelopes(guide.key)).find((one) => one.envelopeId === envelopeId);
        return now !== undefined && !isEqual(now, envelope);
      };
      await new IdempotentRequest().send(() => taxAgencies.sendAgain(guide.key, { envelopeId }), hasGone);
      this.isSentAgain = true;
    }, messageArea);
    this.making = new Action(() => taxAgencies.makeDocuments(guide.key, { signatory: guide.enrolment.signatory! }), messageArea);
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
    return envelopeStateOf(envelope, this.back);
  }
  /** Where the service doesn’t say whom they have gone to, whoever was named. */
  signerOf({ signer = this.guide.enrolment.signatory }: Envelope): Envelope['signer'] {
    return signer;
  }
  /** Where nobody says which user signs, whoever may change it does. */
  isMine(envelope: Envelope): boolean {
    const ueid = this.signerOf(envelope)?.ueid;
    return ueid === undefined || ueid === userInfo().guid;
  }
  /** Nobody signs for another one. The firm’s staff would come back without the client that they were at. */
  canSign(envelope: Envelope): boolean {
    const isHere = envelope.signingMethod !== 'EMAIL';
    return !isStaff() && isHere && this.guide.canChange && this.isMine(envelope) && this.stateOf(envelope) === 'unsigned';
  }

  /** Also whoever has lost the email. */
  canSendAgain(envelope: Envelope): boolean {
    const state = this.stateOf(envelope);
    const isWaitingForEmail = state === 'unsigned' && envelope.signingMethod === 'EMAIL';
    return this.guide.canChange && (isWaitingForEmail || ['declined', 'unverified', 'expired'].includes(state));
  }

  /** Before everything is signed there is nothing to go on with. */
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

  private read(key: AgencyKey): Promise<Envelope[]> {
    return timed('loadEnvelopes', key.caid, () => taxAgencies.envelopes(key));
  }
}
