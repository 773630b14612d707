import { Failure } from '@vandrel/framework/kit/failure';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect } from 'react';
import type { Key } from '../texts/en';
import type { JobActions } from './job-actions';

const prefix = 'vandrel.app.candidatemanagement.views.cmJobView.jobViewTabsContentErrorInline';
const names: Partial<Record<Key, string>> = {
  'hiring.close.failed': 'deactivateJob',
  'hiring.duplicate.failed': 'duplicateJob',
  'hiring.delete.failed': 'deleteJob',
};

interface FailedActionProps {
  actions: JobActions;
  /** The tab of the job on which the error is shown. */
  tab?: string;
}

/** Shows the last failed action, with a button to retry. */
export const FailedAction = observer(function FailedAction({
  actions,
  tab = 'jobs',
}: FailedActionProps) {
  const { failedAction, watch } = actions;
  useLayoutEffect(watch, [watch]);
  if (!failedAction) return null;
  const { failedHeader, error, retry } = failedAction;
  const name = names[failedHeader] ?? 'manageJob';
  return (
    <div
      id={`${name}-inline-error-${tab}`}
      data-vndlautoid={`${prefix}.${name}.inline.error.${tab}`}
    >
      <Failure
        header={failedHeader}
        error={error}
        action={{ text: 'qel.core.label.retry', sends: true, run: retry }}
      />
    </div>
  );
});
