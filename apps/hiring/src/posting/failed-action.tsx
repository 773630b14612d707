import { statusOf } from '@vandrel/framework/errors';
import { Failure } from '@vandrel/framework/kit/failure';
import { observer } from 'mobx-react-lite';
import type { JobActions } from './job-actions';

/** What has failed of what can be done with a job, and another try. */
export const FailedAction = observer(function FailedAction({ actions }: { actions: JobActions }) {
  const { failed } = actions;
  if (!failed) return null;
  const { header, error, retry } = failed;
  // No other try brings it back.
  if (statusOf(error) === 404) return <Failure header="hiring.gone" text="hiring.goneText" />;
  return <Failure header={header} error={error} action={{ text: 'qel.core.label.retry', run: retry }} />;
});
