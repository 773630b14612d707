import './signing.css';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { FreshLoad } from '@vandrel/framework/fresh-load';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { observer } from 'mobx-react-lite';
import { type Task, useTask } from '../frame/task';
import { dashboard, openSetup } from '../open';
import { SIGNING, type Submission as Submitted, signingService } from './signing-service';
import type { Key } from './texts/en';

const refreshAfter = 8_000;

/** The whole set-up, on its way to the firm. */
class Submission {
  readonly fresh = new FreshLoad(() => this.read(), refreshAfter, { follows: SIGNING });
  readonly submitting: Action<[]>;

  constructor(private readonly task: Task) {
    this.submitting = new Action(() => this.submit());
    observed(this);
  }
  connect() {
    return this.fresh.start();
  }

  /** The client submits once. Staff repeat it after a failure. */
  private async submit(): Promise<void> {
    const { company } = this.task;
    const { hasPriorWages, overallStatus } = this.fresh.load.value ?? {};
    const { content } = await signingService.submit(company, hasPriorWages === undefined ? {} : { hasPriorWages });
    if (overallStatus === 'FAILED' && content?.overallStatus === 'SUCCESS') await signingService.completeSubmission({ caid: company.caid });
  }
  private async read(): Promise<Submitted> {
    const { content = {} } = await signingService.submission(this.task.company);
    // The list of what is left to do may not know it yet.
    if (content.overallStatus === 'SUCCESS') await this.task.settle();
    return content;
  }
}

/** The last thing that a client does, and what becomes of it. */
export const SubmitStep = observer(function SubmitStep() {
  const task = useTask();
  const submission = useController(() => new Submission(task));
  return (
    <QelLoad load={submission.fresh.load} skeleton={<QelSkeleton className="zrt-container" rows={3} />}>
      {(submitted) => <Standing submission={submission} {...submitted} isInternalUser={task.company.isInternalUser} />}
    </QelLoad>
  );
});

interface StandingProps extends Submitted {
  submission: Submission;
  isInternalUser: boolean;
}

const Standing = observer(function Standing({ submission, overallStatus, errors = [], isInternalUser }: StandingProps) {
  const text = useText<Key>();
  const { submitting } = submission;
  const status = overallStatus ?? 'NONE';
  const canSubmit = !overallStatus || (overallStatus === 'FAILED' && isInternalUser);
  return (
    <QelCard autoId="vandrel.cso.productdoc.submission">
      <QelEmptyStateMessage
        icon={status === 'SUCCESS' ? 'check' : 'ico_document_list'}
        title={`setup.submit.${status}`}
        description={`setup.submit.${status}.text`}
      >
        {isInternalUser && errors.length > 0 && (
          <ul className="setup-errors">
            {errors.map(({ errorCode, errorDescription }) => (
              <li key={errorCode}>{text('setup.submit.error', errorCode, errorDescription)}</li>
            ))}
          </ul>
        )}
        {canSubmit ? (
          <QelButton
            kind="primary"
            text={overallStatus ? 'setup.submit.again' : 'setup.submit'}
            loading={submitting.isOn}
            onClick={() => void submitting.run()}
          />
        ) : (
          <QelButton text="setup.toDashboard" onClick={() => openSetup(dashboard)} />
        )}
      </QelEmptyStateMessage>
    </QelCard>
  );
});
