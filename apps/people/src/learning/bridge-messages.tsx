import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import type { TrainingsView } from './trainings';

/** The company is still to be connected to the learning system. */
const BridgeClientNotFound = ({ isOwn }: { isOwn: boolean }) => (
  <QelEmptyStateMessage
    icon="time-repeat"
    title="people.training.client.title"
    description={isOwn ? 'people.assign.later' : 'people.training.client.text'}
  />
);
/** The learner is. */
const BridgeUserNotFound = ({ isOwn }: { isOwn: boolean }) => (
  <QelEmptyStateMessage
    icon="time-repeat"
    title="people.training.user.title"
    description={isOwn ? 'people.training.user.own' : 'people.training.user.text'}
  />
);

/** What there is to say in place of trainings. */
export function noTrainingsMessage({ clientNotFound, userNotFound, allTrainingsCompleted, noTrainings, employeeView }: TrainingsView) {
  if (clientNotFound) return <BridgeClientNotFound isOwn={employeeView} />;
  if (userNotFound) return <BridgeUserNotFound isOwn={employeeView} />;
  if (!noTrainings) return undefined;
  return <QelEmptyStateMessage title={allTrainingsCompleted ? 'people.training.allDone' : 'people.training.none'} />;
}
