import { normalStatus, SETUP_PROGRESS_CHANGED } from '@vandrel/company/setup-tasks';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { loadOnce } from '@vandrel/framework/load';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { onboardingService } from '../client';
import { useSetupController } from './setup-controller';

/** As the service names whom a task is given to. */
const firm = 'VANDREL';

/** Says so where a task of the client’s waits for the firm. Where nobody can tell, it says nothing. */
export const FirmsTurnNotice = observer(function FirmsTurn({ activity, task }: { activity: string; task: string }) {
  const { setup } = useSetupController();
  /** Of which task somebody has read it. */
  const [read, setRead] = useState<string>();
  const { load } = useController(() =>
    loadOnce((company) => activitiesOf(company?.caid ?? '', setup.template), { follows: SETUP_PROGRESS_CHANGED }),
  );
  const given = load.value?.find(({ activityName }) => activityName === activity)?.clientTasks?.find(({ taskName }) => taskName === task);
  const isWaiting =
    given?.internal === false && given.assignment === firm && ['CREATED', 'IN_PROGRESS'].includes(normalStatus(given.status));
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
