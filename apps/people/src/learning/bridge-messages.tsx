import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import type { TrainingsView } from './trainings';

/** Shown if the company isn't connected to the learning system yet. */
const BridgeClientNotFound = ({ isOwn }: { isOwn: boolean }) => (
  <QelEmptyStateMessage
    icon="time-repeat"
    title="people.training.client.title"
    description={isOwn ? 'people.assign.later' : 'people.training.client.text'}
  />
);
/** Shown if the person doesn't have an account in the learning system yet. */
const BridgeUserNotFound = ({ isOwn }: { isOwn: boolean }) => (
  <QelEmptyStateMessage
    icon="time-repeat"
    title="people.training.user.title"
    description={isOwn ? 'people.training.user.own' : 'people.training.user.text'}
  />
);

export function noTrainingsMessage({
  clientNotFound,
  userNotFound,
  allTrainingsCompleted,
  noTrainings,
  employeeView,
}: TrainingsView) {
  if (clientNotFound) return <BridgeClientNotFound isOwn={employeeView} />;
  if (userNotFound) return <BridgeUserNotFound isOwn={employeeView} />;
  if (!noTrainings) return undefined;
  return (
    <QelEmptyStateMessage
      title={allTrainingsCompleted ? 'people.training.allDone' : 'people.training.none'}
    />
  );
}
