import { signedEnvelopeIds, signOutside } from '@vandrel/company/envelopes';
import type { WorkingCompany } from '@vandrel/company/identity';
import { Action } from '@vandrel/framework/action';
import { UserCancellationError } from '@vandrel/framework/errors';
import { translator } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { RefreshingLoad } from '@vandrel/framework/refreshing-load';
import { toast } from '@vandrel/framework/toasts';
import { compact } from 'es-toolkit';
import { failedIdentityMessage } from './codes';
import {
  canBeSigned,
  isAgreement,
  type SigningStatus,
  signingStatusOf,
  unsignedByKind,
} from './envelopes';
import { agreedToPostponeDocuments } from './missing';
import { isSigner } from './signer';
import { type DocumentTask, SIGNING_CHANGED, signingService } from './signing-service';
import type { Key } from './texts/en';

const textOf = translator<Key>();

/**
 * How often the list reloads, in milliseconds. A signature appears within ten seconds after the
 * service knows of it.
 */
const refreshAfter = 8_000;

export const signingMessageArea = 'setupSigning';

export class SigningController {
  readonly fresh = new RefreshingLoad(() => this.read(), refreshAfter, {
    follows: SIGNING_CHANGED,
  });
  readonly signing = new Action(
    (task: DocumentTask) => signOutside((returnTo) => this.addressOf(task, returnTo)),
    signingMessageArea,
  );
  readonly resending = new Action(() => this.resend(), signingMessageArea);
  /** The envelopes that the user has just signed on the signing service's page. */
  private readonly back = signedEnvelopeIds();

  constructor(
    private readonly company: WorkingCompany,
    /** True while only the service agreement has to be signed. */
    private readonly isAgreementOnly: boolean,
  ) {
    observed(this);
  }
  connect() {
    return this.fresh.start();
  }

  get tasks(): readonly DocumentTask[] {
    return this.fresh.load.value?.tasks ?? [];
  }
  get signatory() {
    return this.fresh.load.value?.signatory;
  }
  get signatoryName(): string {
    const name = compact([this.signatory?.firstName, this.signatory?.lastName]).join(' ');
    return name || textOf('setup.signatory.somebody');
  }
  get isUserSigner(): boolean {
    return isSigner(this.company, this.signatory);
  }
  get isSigned(): boolean {
    return (
      this.tasks.length > 0 && this.tasks.every((task) => this.signingStatusOf(task) === 'signed')
    );
  }
  /** True if the signer has returned, and only the service's confirmation is missing. */
  get isConfirming(): boolean {
    const standings = this.tasks.map((task) => this.signingStatusOf(task));
    return (
      standings.includes('confirming') &&
      standings.every((one) => one === 'confirming' || one === 'signed')
    );
  }
  /** The documents for which the signatory can still do something. */
  get openTasks(): readonly DocumentTask[] {
    return this.tasks.filter((task) =>
      ['unsigned', 'unverified', 'declined'].includes(this.signingStatusOf(task)),
    );
  }
  signingStatusOf(task: DocumentTask): SigningStatus {
    return signingStatusOf(task, this.back);
  }
  canSign(task: DocumentTask): boolean {
    return this.isUserSigner && canBeSigned(task, this.tasks, this.back);
  }

  /** Resolves to true if the user leaves the documents for later. */
  async finish(): Promise<boolean> {
    if (this.isSigned) return false;
    if (await agreedToPostponeDocuments('unsigned', unsignedByKind(this.tasks), this.signatoryName))
      return true;
    throw new UserCancellationError('The documents are still to be signed.');
  }

  private async resend(): Promise<void> {
    await signingService.resendInvitation(
      { caid: this.company.caid },
      { taskIds: this.openTasks.map(({ id }) => id) },
    );
    if (!this.signatory?.purchasingAuthority) await toast('setup.documents.resent');
  }
  private addressOf({ id }: DocumentTask, returnTo: string): Promise<string> {
    return signingService.signingAddress({ caid: this.company.caid, taskId: id }, { returnTo });
  }
  private async read() {
    const { caid } = this.company;
    const [documents, signatory, messages] = await Promise.all([
      signingService.documents({ caid, onlySelected: true }),
      signingService.signatory({ caid }),
      // This message only explains a status that is visible anyway, so the page works without it.
      signingService.messages({ caid, type: failedIdentityMessage.type }).catch(() => []),
    ]);
    const tasks = documents.filter((task) => !this.isAgreementOnly || isAgreement(task));
    return {
      tasks,
      signatory: signatory?.current,
      /** Undefined if the firm has never sent a message about it. */
      hasFailedIdentity:
        messages.length > 0
          ? messages.some(({ status }) => status === failedIdentityMessage.active)
          : undefined,
    };
  }
}
