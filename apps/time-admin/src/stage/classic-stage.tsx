import './stage.css';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { openStage } from '../open-stage';
import { ClassicFrames } from './classic-frames';
import type { Key } from './texts/en';

const area = 'vandrel.app.time.admin.classicblendedexperience.stage';

/**
 * The complete classic application, for users who have switched back to it. It has a link to the
 * new screens.
 */
export function ClassicStage() {
  useSubappRegistration();
  const text = useText<Key>();
  return (
    <div id="SubApp_TimeAppAdminStage_ClassicBlendedExperience" className="time-stage">
      <QelUnifiedHeader
        titleKey="app.time.shared.title.timeAndAttendance"
        autoId={`${area}.header`}
        actions={
          <div
            className="time-classic-controls"
            data-vndlautoid="app.time.admin.unifiedheaderctrl.classicblendedexperience.header.controls"
          >
            <QelIcon name="quon-i-shape-starshining-01" />
            <span data-vndlautoid={`${area}.do.everything.in.one.place`}>
              {text(`${area}.label.do.everything.in.one.place`)}
            </span>
            <QelButton
              kind="tertiary"
              text={`${area}.label.check.out.blended`}
              autoId={`${area}.check.out.blended`}
              onClick={openStage}
            />
          </div>
        }
      />
      <div data-vndlautoid={`${area}.standard.iframe`}>
        <ClassicFrames page="HOME" />
      </div>
    </div>
  );
}
