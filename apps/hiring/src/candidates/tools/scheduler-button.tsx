import { QelLoad } from '@vandrel/framework/kit/load';
import { observer } from 'mobx-react-lite';
import { createElement } from 'react';
import type { Scheduling } from './scheduling';

const interviewMinutes = 45;

/** Shows the scheduler's own button, which opens its dialog. */
export const CronofySchedulerButton = observer(function CronofySchedulerButton({
  scheduling,
}: {
  scheduling: Scheduling;
}) {
  const { data, token, record } = scheduling;
  if (!token.load.value) return null;
  return createElement('cronofy-scheduler-button', {
    id: data.schedulerId,
    class: 'candidate-scheduler',
    'embed-token': token.load.value,
    'correlation-id': data.applicantId,
    'recipient-email': data.applicantEmail,
    'recipient-name': `${data.firstName} ${data.lastName}`,
    'recipient-organization-name': data.companyName,
    'event-summary': data.jobTitle,
    'event-duration-minutes': `${interviewMinutes}`,
    oncronofyschedulerrequestcreated: record,
  });
});

/** Shows why the button couldn't be loaded, with a button to retry. */
export const SchedulerFailure = observer(function SchedulerFailure({
  scheduling: { token },
}: {
  scheduling: Scheduling;
}) {
  return (
    token.load.state === 'failed' && (
      <QelLoad load={token.load} header="candidate.interview.failed">
        {() => null}
      </QelLoad>
    )
  );
});
