import '../setup.css';
import { useController } from '@vandrel/framework/controller';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { observer } from 'mobx-react-lite';
import type { SetupId } from '../open';
import { setups } from '../setups';
import { SetupContext, SetupFrame } from './setup-frame';

/** The application of one area of the set-up. */
export const setupPage = (id: SetupId) =>
  observer(function SetupPage() {
    const frame = useController(() => new SetupFrame(setups[id]));
    return (
      <SetupContext value={frame}>
        <QelSteps
          steps={frame.steps}
          header={!frame.steps.shown && <QelUnifiedHeader titleKey={setups[id].title} />}
          failedHeader="setup.failed"
        />
      </SetupContext>
    );
  });
