import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { observer } from 'mobx-react-lite';
import { ActivityWizard } from './activity-wizard';
import { ChatButton } from './chat-button';
import { FirmsTurnNotice } from './firms-turn-notice';
import { useSetupController } from './setup-controller';
import { TaskContext, TaskFoot } from './task';

export const ActivityView = observer(function ActivityView() {
  const { steps, isSubmitted } = useSetupController();
  const { subjectId: activityName = '' } = steps.place;
  // A colleague may submit the set-up while this user works on it. The new key then redraws the
  // activity as read-only.
  return <Activity key={`${activityName} ${isSubmitted}`} name={activityName} />;
});

const Activity = observer(function Activity({ name }: { name: string }) {
  const setup = useSetupController();
  const wizard = useController(() => new ActivityWizard(setup, name));
  const { title } = wizard.listedActivity ?? setup.area;
  const header = (
    <>
      <QelUnifiedHeader
        titleKey={title}
        autoId="vandrel.cso.activity"
        breadcrumb={<BackLink text={setup.area.title} onClick={() => void setup.open()} />}
        actions={<ChatButton pageId={setup.area.autoIds?.page} />}
      />
      <FirmsTurnNotice activity={name} task={wizard.name} />
      {wizard.isViewOnly && (
        <QelAlert
          status="INFORMATION"
          text={setup.isSubmitted ? 'setup.submitted.text' : 'setup.viewOnly.text'}
        />
      )}
    </>
  );
  return (
    <TaskContext value={wizard}>
      <QelSteps
        steps={wizard.steps}
        autoId="vandrel.cso.task"
        header={header}
        failedHeader="setup.failed"
        otherwise={
          <>
            {header}
            <QelEmptyStateMessage
              icon="ico_document_list"
              title="setup.none"
              description="setup.none.text"
            />
          </>
        }
      >
        {wizard.isViewOnly && <TaskFoot />}
      </QelSteps>
    </TaskContext>
  );
});
