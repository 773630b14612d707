import { normalStatus, SETUP_PROGRESS_CHANGED } from '@vandrel/company/setup-tasks';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { loadOnce } from '@vandrel/framework/load';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { onboardingService } from '../client';
import { useSetupController } from './setup-controller';

/** The value with which the service says that a task is assigned to the firm. */
const firmAssignment = 'VANDREL';

/**
 * Says that the client's task now waits for the firm. Shows nothing if the data can't be loaded.
 */
export const FirmsTurnNotice = observer(function FirmsTurn({
  activity,
  task,
}: {
  activity: string;
  task: string;
}) {
  const { area } = useSetupController();
  /** The task for which the user has closed this notice. */
  const [dismissedTask, setDismissedTask] = useState<string>();
  const { load } = useController(() =>
    loadOnce((company) => activitiesOf(company?.caid ?? '', area.templateName), {
      follows: SETUP_PROGRESS_CHANGED,
    }),
  );
  const clientActivity = load.value?.find(({ activityName }) => activityName === activity);
  const clientTask = clientActivity?.clientTasks?.find(({ taskName }) => taskName === task);
  const isWaiting =
    clientTask?.internal === false &&
    clientTask.assignment === firmAssignment &&
    ['CREATED', 'IN_PROGRESS'].includes(normalStatus(clientTask.status));
  return (
    isWaiting &&
    dismissedTask !== task && (
      <QelAlert
        status="INFORMATION"
        header="setup.firmsTurn"
        text="setup.firmsTurn.text"
        autoId="vandrel.cso.tasksHeader.hangTightBanner"
        onDismiss={() => setDismissedTask(task)}
      />
    )
  );
});

const activitiesOf = async (caid: string, templateName: string) => {
  const [template] = await onboardingService.templates({ caid, templateName, projection: 'tasks' });
  return template?.clientActivities;
};
