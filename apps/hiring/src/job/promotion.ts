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
    if (isEasyApply && this.job.row?.questionnaireId && !(await askWithoutQuestions())) return;
    const forceCompanyCreation = !this.jobTarget.value?.isIntegrated;
    if (forceCompanyCreation && !(await askForAccount())) return;
    await this.act(async () => {
      await new IdempotentRequest().send(
        () => hiringService.advertise({ ...this.at, forceCompanyCreation, isEasyApply }),
        async () => Boolean((await hiringService.jobTarget(this.at)).url),
      );
      await this.jobTarget.again();
    });
  }

  async lookForPeople(): Promise<void> {
    const { isConnected } = this.findem.value!;
    const answer = isConnected ? undefined : await showMessage(connectQuestion);
    if (!isConnected && answer !== 'CONNECT' && answer !== 'ONLY_THIS') return;
    await this.act(async () => {
      if (answer === 'CONNECT') await this.connectCompany(true);
      const before = this.job.row?.findem?.pushedOn;
      await changeJob(
        this.at,
        () =>
          hiringService.pushToFindem({
            ...this.at,
            ignoreClientConnectionStatus: answer === 'ONLY_THIS',
          }),
        ({ findem }) => findem?.pushedOn !== before,
      );
    });
  }
  disconnect(): Promise<void> {
    return this.act(async () => {
      await this.connectCompany(false);
      void toast('hiring.findem.isOff');
    });
  }

  private get at() {
    return { caid: this.caid, jobPostId: this.job.id };
  }
  private async connectCompany(isFindemConnected: boolean) {
    await hiringService
      .connectFindem({ caid: this.caid, isFindemConnected })
      .finally(() => this.findem.again());
  }
  private act(work: () => Promise<unknown>) {
    return this.job.actions.run('hiring.promote.failed', this.job.row?.title ?? '', work);
  }
}
