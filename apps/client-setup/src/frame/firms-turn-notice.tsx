import { normalStatus, SETUP_PROGRESS_CHANGED } from '@vandrel/company/setup-tasks';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { loadOnce } from '@vandrel/framework/load';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { onboardingService } from '../client';
import { useSetupController } from './setup-controller';

/** The value with which the service says that a task is assigned to the firm. */
const firm = 'VANDREL';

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
  const { setup } = useSetupController();
  /** The task for which the user has closed this notice. */
  const [read, setRead] = useState<string>();
  const { load } = useController(() =>
    loadOnce((company) => activitiesOf(company?.caid ?? '', setup.template), {
      follows: SETUP_PROGRESS_CHANGED,
    }),
  );
  const given = load.value
    ?.find(({ activityName }) => activityName === activity)
    ?.clientTasks?.find(({ taskName }) => taskName === task);
  const isWaiting =
    given?.internal === false &&
    given.assignment === firm &&
    ['CREATED', 'IN_PROGRESS'].includes(normalStatus(given.status));
  return (
    isWaiting &&
    read !== task && (
      <QelAlert
        status="INFORMATION"
        header="setup.firmsTurn"
        text="setup.firmsTurn.text"
        autoId="vandrel.cso.tasksHeader.hangTightBanner"
        onDismiss={() => setRead(task)}
      />
    )
  );
});

const activitiesOf = async (caid: string, templateName: string) => {
  const [template] = await onboardingService.templates({ caid, templateName, projection: 'tasks' });
  return template?.clientActivities;
};
