import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { Load } from '@vandrel/framework/load';
import { VandrelMessage } from '@vandrel/framework/messages';
import { agreedTo, showMessage } from '@vandrel/framework/notifications';
import type { Place } from '@vandrel/framework/place';
import { toast } from '@vandrel/framework/toasts';
import { hiringService } from '../client';
import { changeJob } from '../posting/job-actions';
import type { Key } from '../texts/en';
import type { JobController } from './job-controller';

const easyApplyDialog = 'vandrel.app.candidatemanagement.dialogs.jobTargetEasyApplyDialog';
const askWithoutQuestions = () =>
  agreedTo({
    id: easyApplyDialog,
    header: 'hiring.jobTarget.unasked',
    text: 'hiring.jobTarget.unaskedText',
    yes: 'hiring.jobTarget.anyway',
  });
const askForAccount = () =>
  agreedTo({
    id: easyApplyDialog,
    header: 'hiring.jobTarget.account',
    text: 'hiring.jobTarget.accountText',
    yes: 'hiring.jobTarget.openAccount',
    status: 'INFORMATION',
  });
const connectQuestion = new VandrelMessage(
  'hiring.findem.connect',
  'hiring.findem.connectText' satisfies Key,
  'INFORMATION',
  [
    { actionId: 'CANCEL', actionName: 'qel.core.label.cancel', isDefault: false },
    { actionId: 'ONLY_THIS', actionName: 'hiring.findem.onlyThis', isDefault: false },
    { actionId: 'CONNECT', actionName: 'hiring.findem.connectIt', isDefault: true },
  ],
  'hiring.findem.connect' satisfies Key,
);

/**
 * Controls the two partner services for a job: JobTarget advertises it, and Findem searches for
 * suitable people.
 */
export class Promotion {
  readonly jobTarget = new Load(async (caid: string) => ({
    isIntegrated: false,
    ...(await hiringService.jobTarget({ caid, jobPostId: this.job.id })),
  }));
  readonly findem = new Load(async (caid: string) => ({
    isEligible: false,
    isConnected: false,
    ...(await hiringService.findem({ caid })),
  }));
  private caid = '';

  constructor(private readonly job: JobController) {}

  connect({ company }: Place) {
    this.caid = company?.caid ?? '';
    return [this.jobTarget.start(this.caid), this.findem.start(this.caid)];
  }

  async advertise(isEasyApply: boolean): Promise<void> {
    const losesQuestions = isEasyApply && Boolean(this.job.row?.questionnaireId);
    const mayLoseQuestions = !losesQuestions || (await askWithoutQuestions());
    if (!mayLoseQuestions) return;
    const forceCompanyCreation = !this.jobTarget.value?.isIntegrated;
    const mayCreateAccount = !forceCompanyCreation || (await askForAccount());
    if (!mayCreateAccount) return;
    const send = () => hiringService.advertise({ ...this.key, forceCompanyCreation, isEasyApply });
    const isAdvertised = async () => {
      const { url } = await hiringService.jobTarget(this.key);
      return Boolean(url);
    };
    await this.run(async () => {
      await new IdempotentRequest().send(send, isAdvertised);
      await this.jobTarget.reload();
    });
  }

  async lookForPeople(): Promise<void> {
    const { isConnected } = this.findem.value!;
    const answer = isConnected ? undefined : await showMessage(connectQuestion);
    const isAgreed = isConnected || answer === 'CONNECT' || answer === 'ONLY_THIS';
    if (!isAgreed) return;
    const ignoreClientConnectionStatus = answer === 'ONLY_THIS';
    await this.run(async () => {
      if (answer === 'CONNECT') await this.changeConnection({ isFindemConnected: true });
      const pushedBefore = this.job.row?.findem?.pushedOn;
      await changeJob(
        this.key,
        () => hiringService.pushToFindem({ ...this.key, ignoreClientConnectionStatus }),
        ({ findem }) => findem?.pushedOn !== pushedBefore,
      );
    });
  }
  disconnect(): Promise<void> {
    return this.run(async () => {
      await this.changeConnection({ isFindemConnected: false });
      void toast('hiring.findem.isOff');
    });
  }

  private get key() {
    return { caid: this.caid, jobPostId: this.job.id };
  }
  private async changeConnection({ isFindemConnected }: { isFindemConnected: boolean }) {
    await hiringService
      .connectFindem({ caid: this.caid, isFindemConnected })
      .finally(() => this.findem.reload());
  }
  private run(work: () => Promise<unknown>) {
    return this.job.actions.run({
      failedHeader: 'hiring.promote.failed',
      jobTitle: this.job.row?.title ?? '',
      work,
    });
  }
}
