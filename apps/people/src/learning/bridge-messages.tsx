import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import type { TrainingsView } from './trainings';

/** The company is still to be connected to the learning system. */
const BridgeClientNotFound = () => (
  <QelEmptyStateMessage icon="time-repeat" title="people.training.client.title" description="people.training.client.text" />
);
/** The learner is. */
const BridgeUserNotFound = () => (
  <QelEmptyStateMessage icon="time-repeat" title="people.training.user.title" description="people.training.user.text" />
);

/** What there is to say in place of trainings. */
export function noTrainingsMessage({ clientNotFound, userNotFound, allTrainingsCompleted, noTrainings }: TrainingsView) {
  if (clientNotFound) return <BridgeClientNotFound />;
  if (userNotFound) return <BridgeUserNotFound />;
  if (!noTrainings) return undefined;
  return <QelEmptyStateMessage title={allTrainingsCompleted ? 'people.training.allDone' : 'people.training.none'} />;
}
