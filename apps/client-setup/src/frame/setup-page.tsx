import '../setup.css';
import { idProps } from '@vandrel/framework/auto-id';
import { useController } from '@vandrel/framework/controller';
import { openApp } from '@vandrel/framework/global-state';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useSubapp } from '@vandrel/framework/subapps';
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { templates } from '../codes';
import { dashboard, type SetupId } from '../open';
import { isFirmsOnly, type Setup, setups } from '../setups';
import { SetupContext, SetupFrame } from './setup-frame';

/** Whoever has its address is led to what is theirs to do. */
function BackToDashboard() {
  useSubapp();
  useEffect(() => {
    const frame = requestAnimationFrame(() => openApp(dashboard));
    return () => cancelAnimationFrame(frame);
  }, []);
  return <div {...idProps('vandrel.cso.payroll.redirectToOnboarding')} />;
}

/** The application of one area of the set-up. */
export function setupPage(id: SetupId) {
  const setup: Setup = setups[id];
  const [appId, pageId, contentId] = setup.autoIds ?? [];
  const Area = observer(function Area() {
    const frame = useController(() => new SetupFrame(setup));
    // Whoever turns to another company may find it divided into other areas.
    const isElsewhere = !frame.template && Boolean(frame.progress.templates?.length);
    // Until the firm has looked through everything, nothing is signed.
    const isTooEarly = setup.template === templates.signing && frame.template?.isBlocked;
    if (isElsewhere || isTooEarly) return <BackToDashboard />;
    return (
      <SetupContext value={frame}>
        <div {...idProps(appId)}>
          <div {...idProps(pageId)}>
            <QelSteps
              steps={frame.steps}
              header={
                !frame.steps.shown && (
                  <QelUnifiedHeader
                    titleKey={setup.title}
                    breadcrumb={<BackLink text="setup.dashboard" onClick={() => openApp(dashboard)} />}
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
  return () => (isFirmsOnly(setup) ? <BackToDashboard /> : <Area />);
}
