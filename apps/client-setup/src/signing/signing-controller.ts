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
  readonly refreshingDocuments = new RefreshingLoad(() => this.read(), refreshAfter, {
    follows: SIGNING_CHANGED,
  });
  /** Opens the page on which the user signs a document. */
  readonly opening = new Action(
    (task: DocumentTask) => signOutside((returnTo) => this.loadSigningAddress(task, returnTo)),
    signingMessageArea,
  );
  readonly resending = new Action(() => this.resend(), signingMessageArea);
  /** The envelopes that the user has just signed on the signing service's page. */
  private readonly justSignedEnvelopeIds = signedEnvelopeIds();

  constructor(
    private readonly company: WorkingCompany,
    /** True while only the service agreement has to be signed. */
    private readonly isAgreementOnly: boolean,
  ) {
    observed(this);
  }
  connect() {
    return this.refreshingDocuments.start();
  }

  get tasks(): readonly DocumentTask[] {
    return this.refreshingDocuments.load.value?.tasks ?? [];
  }
  get signatory() {
    return this.refreshingDocuments.load.value?.signatory;
  }
  get signatoryName(): string {
    const { firstName, lastName } = this.signatory ?? {};
    const name = compact([firstName, lastName]).join(' ');
    return name || textOf('setup.signatory.somebody');
  }
  get isUserSigner(): boolean {
    return isSigner(this.company, this.signatory);
  }
  get isSigned(): boolean {
    const statuses = this.tasks.map((task) => this.signingStatusOf(task));
    return statuses.length > 0 && statuses.every((status) => status === 'signed');
  }
  /** True if the signer has returned, and only the service's confirmation is missing. */
  get isConfirming(): boolean {
    const statuses = this.tasks.map((task) => this.signingStatusOf(task));
    const unsigned = statuses.filter((status) => status !== 'signed');
    return unsigned.length > 0 && unsigned.every((status) => status === 'confirming');
  }
  /** The documents for which the signatory can still do something. */
  get openTasks(): readonly DocumentTask[] {
    return this.tasks.filter((task) =>
      ['unsigned', 'unverified', 'declined'].includes(this.signingStatusOf(task)),
    );
  }
  signingStatusOf(task: DocumentTask): SigningStatus {
    return signingStatusOf(task, this.justSignedEnvelopeIds);
  }
  canSign(task: DocumentTask): boolean {
    return this.isUserSigner && canBeSigned(task, this.tasks, this.justSignedEnvelopeIds);
  }

  /** Resolves to true if the user leaves the documents for later. */
  async finish(): Promise<boolean> {
    if (this.isSigned) return false;
    const isPostponed = await agreedToPostponeDocuments(
      'unsigned',
      unsignedByKind(this.tasks),
      this.signatoryName,
    );
    if (!isPostponed) throw new UserCancellationError('The documents are still to be signed.');
    return true;
  }

  private async resend(): Promise<void> {
    await signingService.resendInvitation(
      { caid: this.company.caid },
      { taskIds: this.openTasks.map(({ id }) => id) },
    );
    if (!this.signatory?.purchasingAuthority) await toast('setup.documents.resent');
  }
  private loadSigningAddress({ id }: DocumentTask, returnTo: string): Promise<string> {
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
    const isActive = messages.some(({ status }) => status === failedIdentityMessage.active);
    return {
      tasks: this.isAgreementOnly ? documents.filter(isAgreement) : documents,
      signatory: signatory?.current,
      /** Undefined if the firm has never sent a message about it. */
      hasFailedIdentity: messages.length > 0 ? isActive : undefined,
    };
  }
}
