import '../setup.css';
import { autoIdProps } from '@vandrel/framework/auto-id';
import { useController } from '@vandrel/framework/controller';
import { openApp } from '@vandrel/framework/global-state';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { templateNames } from '../codes';
import { dashboardAppId, type SetupAppId } from '../open';
import { isLockedForUser, type SetupArea, setupAreas } from '../setups';
import { SetupContext, SetupController } from './setup-controller';

/** Sends users who opened the address directly to the dashboard, which shows what they can do. */
function BackToDashboard() {
  useSubappRegistration();
  useEffect(() => {
    const request = requestAnimationFrame(() => openApp(dashboardAppId));
    return () => cancelAnimationFrame(request);
  }, []);
  return <div {...autoIdProps('vandrel.cso.payroll.redirectToOnboarding')} />;
}

export function setupPage(id: SetupAppId) {
  const area: SetupArea = setupAreas[id];
  const Area = observer(function Area() {
    const setup = useController(() => new SetupController(area));
    // After the user selects another company, this area may not exist, because that company's
    // set-up has other areas.
    const isElsewhere = !setup.template && Boolean(setup.progress.templates?.length);
    // Documents can only be signed after the firm's review.
    const isTooEarly = area.templateName === templateNames.signing && setup.template?.isBlocked;
    if (isElsewhere || isTooEarly) return <BackToDashboard />;
    return (
      <SetupContext value={setup}>
        <div {...autoIdProps(area.autoIds?.application)}>
          <div {...autoIdProps(area.autoIds?.page)}>
            <QelSteps
              steps={setup.steps}
              header={
                !setup.steps.currentStep && (
                  <QelUnifiedHeader
                    titleKey={area.title}
                    breadcrumb={
                      <BackLink text="setup.dashboard" onClick={() => openApp(dashboardAppId)} />
                    }
                  />
                )
              }
              failedHeader="setup.failed"
              autoId={area.autoIds?.content}
            />
          </div>
        </div>
      </SetupContext>
    );
  });
  return () => (isLockedForUser(area) ? <BackToDashboard /> : <Area />);
}
