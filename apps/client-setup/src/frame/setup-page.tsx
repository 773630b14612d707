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
    const frame = requestAnimationFrame(() => openApp(dashboardAppId));
    return () => cancelAnimationFrame(frame);
  }, []);
  return <div {...autoIdProps('vandrel.cso.payroll.redirectToOnboarding')} />;
}

export function setupPage(id: SetupAppId) {
  const setup: SetupArea = setupAreas[id];
  const [appId, pageId, contentId] = setup.autoIds ?? [];
  const Area = observer(function Area() {
    const frame = useController(() => new SetupController(setup));
    // After the user selects another company, this area may not exist, because that company's
    // set-up has other areas.
    const isElsewhere = !frame.template && Boolean(frame.progress.templates?.length);
    // Documents can only be signed after the firm's review.
    const isTooEarly = setup.template === templateNames.signing && frame.template?.isBlocked;
    if (isElsewhere || isTooEarly) return <BackToDashboard />;
    return (
      <SetupContext value={frame}>
        <div {...autoIdProps(appId)}>
          <div {...autoIdProps(pageId)}>
            <QelSteps
              steps={frame.steps}
              header={
                !frame.steps.shown && (
                  <QelUnifiedHeader
                    titleKey={setup.title}
                    breadcrumb={
                      <BackLink text="setup.dashboard" onClick={() => openApp(dashboardAppId)} />
                    }
                  />
                )
              }
              failedHeader="setup.failed"
              autoId={contentId}
            />
          </div>
        </div>
      </SetupContext>
    );
  });
  return () => (isLockedForUser(setup) ? <BackToDashboard /> : <Area />);
}
