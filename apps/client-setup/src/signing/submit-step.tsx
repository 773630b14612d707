import './signing-controller.css';
import { SETUP_PROGRESS_CHANGED } from '@vandrel/company/setup-tasks';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { logAndSwallow } from '@vandrel/framework/errors';
import { tellChange } from '@vandrel/framework/eventing';
import { openApp } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { joinNames, useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { poll } from '@vandrel/framework/poll';
import { RefreshingLoad } from '@vandrel/framework/refreshing-load';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import { uniq, without } from 'es-toolkit';
import { when } from 'mobx';
import { observer } from 'mobx-react-lite';
import { templateNames } from '../codes';
import { isSubmitted, loadProgress } from '../frame/progress';
import { useSetupController } from '../frame/setup-controller';
import { type Task, useTask } from '../frame/task';
import { dashboardAppId } from '../open';
import { activityTitleOf } from '../setups';
import type { Key as SetupKey } from '../texts/en';
import { useHoldReason } from './hold-reason';
import { SIGNING_CHANGED, type Submission, signingService } from './signing-service';
import type { Key } from './texts/en';

/** How often the status reloads, in milliseconds. */
const refreshAfter = 8_000;
/** The maximum time to wait for the result, in milliseconds. The firm may need a while. */
const maxWait = 60 * 60_000;
const submissionMessageArea = 'setupSubmission';

type ShownStatus = 'PENDING' | 'SUCCESS' | 'FAILED' | 'NONE';

/**
 * True while the firm works on the submission. The service has several names for this status, so
 * everything except success and failure counts.
 */
function isRunning({ overallStatus, errors = [] }: Submission): boolean {
  const hasEnded = overallStatus === 'SUCCESS' || overallStatus === 'FAILED' || errors.length > 0;
  return overallStatus !== undefined && !hasEnded;
}

export class SubmissionController {
  readonly refreshingSubmission = new RefreshingLoad(() => this.read(), refreshAfter, {
    follows: SIGNING_CHANGED,
  });
  readonly submitting = new Action(() => this.submit(), submissionMessageArea);
  /**
   * True if staff have submitted the set-up again. After it succeeds, the remaining steps have to
   * be done.
   */
  private isCompletionDue = false;

  constructor(private readonly task: Task) {
    observed(this);
  }
  connect() {
    const leave = () => {
      if (this.isCompletionDue && this.task.company.isInternalUser)
        void this.completeLater().catch(
          logAndSwallow('The set-up has been submitted, but not completed.'),
        );
    };
    return [this.refreshingSubmission.start(), leave];
  }
  /**
   * Waits for a repeated submission and completes it after staff have left the page. Otherwise the
   * client would have no payroll.
   */
  private async completeLater(): Promise<void> {
    const { caid, cltAcctNbr } = this.task.company;
    await when(() => !this.submitting.isRunning);
    const submission = await poll(() => signingService.submission({ caid, cltAcctNbr }), {
      until: (latest) => !isRunning(latest ?? {}),
      maxDuration: maxWait,
    });
    // Staff who have opened the page again may have completed it already.
    const { overallStatus, isCompletionDue = this.isCompletionDue } = submission ?? {};
    if (overallStatus === 'SUCCESS' && isCompletionDue) await this.finish();
  }

  /**
   * `holdReason`: why the task is on hold. Sometimes the service says nothing else about the
   * submission.
   */
  statusWith(holdReason: string | undefined): ShownStatus {
    const submission = this.refreshingSubmission.load.value ?? {};
    const { overallStatus } = submission;
    if (overallStatus === 'SUCCESS') return this.isCompletionDue ? 'FAILED' : 'SUCCESS';
    if (overallStatus) return isRunning(submission) ? 'PENDING' : 'FAILED';
    if (holdReason === 'SUBMIT_FAIL') return 'FAILED';
    return holdReason === 'SUBMIT_SUCCESS' ? 'PENDING' : 'NONE';
  }

  /** Clients can submit once. Staff can repeat it after a failure. */
  private async submit(): Promise<void> {
    const { caid, cltAcctNbr, isInternalUser } = this.task.company;
    const present = (await signingService.submission({ caid, cltAcctNbr })) ?? {};
    const { overallStatus, hasPriorWages } = present;
    if (this.isCompletionDue && overallStatus === 'SUCCESS') return this.finish();
    // Another user may have submitted the set-up since the page was loaded.
    const isAlreadySubmitted = isInternalUser
      ? overallStatus === 'SUCCESS' || isRunning(present)
      : Boolean(overallStatus) || (await showsAsSubmitted(caid));
    if (isAlreadySubmitted) {
      tellChange(SETUP_PROGRESS_CHANGED);
      return tellChange(SIGNING_CHANGED);
    }
    this.isCompletionDue = isInternalUser;
    const submitted = await signingService.submit(
      { caid, cltAcctNbr },
      hasPriorWages === undefined ? {} : { hasPriorWages },
    );
    tellChange(SETUP_PROGRESS_CHANGED);
    if (this.isCompletionDue && submitted?.overallStatus === 'SUCCESS') await this.finish();
  }
  private async finish(): Promise<void> {
    await signingService.completeSubmission({ caid: this.task.company.caid });
    this.isCompletionDue = false;
    tellChange(SIGNING_CHANGED);
  }
  private async read(): Promise<Submission> {
    const { caid, cltAcctNbr, isInternalUser } = this.task.company;
    const submission = (await signingService.submission({ caid, cltAcctNbr })) ?? {};
    const { overallStatus: status, isCompletionDue = this.isCompletionDue } = submission;
    this.isCompletionDue = isCompletionDue;
    // The submission may have succeeded after its response was lost, or after staff had closed the
    // page. The remaining steps are done now.
    if (status === 'SUCCESS' && isCompletionDue && isInternalUser && !this.submitting.isRunning)
      await this.finish().catch(logAndSwallow('Staff may try it again.'));
    const isDone = status === 'SUCCESS' && !this.isCompletionDue;
    const hasArrived = isInternalUser ? isRunning(submission) : Boolean(status);
    // The submission has arrived after all, so its error message is removed.
    if (isDone || hasArrived) inject(ServerMessageService).areas.clear(submissionMessageArea);
    // The loaded progress may still show the task as open.
    if (isDone)
      await this.task.completeAndStay().catch(logAndSwallow('The task stays open for a while.'));
    return submission;
  }
}

/** The progress may show that the set-up is submitted before the submission itself does. */
async function showsAsSubmitted(caid: string): Promise<boolean> {
  const { templates } = await loadProgress(caid);
  return isSubmitted(templates);
}

export const SubmitStep = observer(function SubmitStep() {
  const task = useTask();
  const submission = useController(() => new SubmissionController(task));
  return (
    <>
      <QelMessages id={submissionMessageArea} />
      <QelLoad
        load={submission.refreshingSubmission.load}
        skeleton={<QelSkeleton className="zrt-container" rows={3} />}
      >
        {({ errors }) => (
          <Outcome
            submission={submission}
            errors={errors}
            isInternalUser={task.company.isInternalUser}
          />
        )}
      </QelLoad>
    </>
  );
});

/**
 * Returns the titles of the activities that the client hasn't completed yet. Only for components
 * that are observers.
 */
function useOpenActivityTitles(): SetupKey[] {
  const { templates = [] } = useSetupController().progress;
  const clientTemplates = templates.filter(
    ({ name }) => name !== templateNames.signing && name !== templateNames.vandrel,
  );
  const activities = clientTemplates.flatMap((template) => template.activities);
  const openActivities = activities.filter(({ status }) => status !== 'COMPLETED');
  const titles = openActivities.flatMap(({ name }) => activityTitleOf(name) ?? []);
  return without(uniq(titles), 'setup.firstSteps');
}

interface OutcomeProps extends Pick<Submission, 'errors'> {
  submission: SubmissionController;
  isInternalUser: boolean;
}

const Outcome = observer(function Outcome({
  submission,
  errors = [],
  isInternalUser,
}: OutcomeProps) {
  const text = useText<Key | SetupKey>();
  const { submitting } = submission;
  const status = submission.statusWith(useHoldReason());
  const openTitles = useOpenActivityTitles();
  const description = isInternalUser && status === 'NONE' ? 'setup.submit.staff' : undefined;
  const canSubmit = status === (isInternalUser ? 'FAILED' : 'NONE');
  return (
    <div className="setup-signing">
      {status === 'NONE' && openTitles.length > 0 && (
        <QelAlert
          status="WARNING"
          header={text('setup.submit.open', joinNames(openTitles.map((title) => text(title))))}
          text="setup.submit.open.text"
        >
          <QelButton
            kind="tertiary"
            size="small"
            text="setup.toDashboard"
            onClick={() => openApp(dashboardAppId)}
          />
        </QelAlert>
      )}
      <QelCard autoId="vandrel.cso.productdoc.submission">
        <QelEmptyStateMessage
          icon={status === 'SUCCESS' ? 'check' : 'ico_document_list'}
          title={`setup.submit.${status}`}
          description={description ?? `setup.submit.${status}.text`}
        >
          {isInternalUser && errors.length > 0 && (
            <ul className="setup-errors">
              {errors.map(({ errorCode, errorDescription }) => (
                <li key={`${errorCode} ${errorDescription}`}>
                  {text('setup.submit.error', errorCode, errorDescription)}
                </li>
              ))}
            </ul>
          )}
          {canSubmit ? (
            <QelButton
              kind="primary"
              text={isInternalUser ? 'setup.submit.again' : 'setup.submit'}
              loading={submitting.isRunning}
              onClick={() => void submitting.run()}
            />
          ) : (
            <QelButton text="setup.toDashboard" onClick={() => openApp(dashboardAppId)} />
          )}
        </QelEmptyStateMessage>
      </QelCard>
    </div>
  );
});
