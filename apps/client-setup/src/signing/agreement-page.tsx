import '../setup.css';
import { useController } from '@vandrel/framework/controller';
import { openApp } from '@vandrel/framework/global-state';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { ChatButton } from '../frame/chat-button';
import { TaskContext } from '../frame/task';
import { dashboardAppId } from '../open';
import { InviteButton, RoleButton } from '../roles/role-button';
import { AgreementWizard } from './agreement-wizard';

const id = 'vandrel.cso.CsoMsaApp';
const roleId = `${id}.csoAppLayout.roleActionButton`;

export function AgreementPage() {
  const agreement = useController(() => new AgreementWizard());
  return (
    <TaskContext value={agreement}>
      <QelSteps
        steps={agreement.steps}
        autoId={id}
        failedHeader="setup.failed"
        header={
          <QelUnifiedHeader
            titleKey="setup.agreement"
            autoId={`${id}.header`}
            breadcrumb={<BackLink text="setup.dashboard" onClick={() => openApp(dashboardAppId)} />}
            actions={
              <>
                <InviteButton autoId={roleId} fallback={<RoleButton autoId={roleId} />} />
                <ChatButton pageId={id} />
              </>
            }
          />
        }
      />
    </TaskContext>
  );
}
