import { QelCard } from '@vandrel/framework/kit/card';
import { QelRadios } from '@vandrel/framework/kit/field';
import { StepFoot } from '@vandrel/framework/kit/steps';
import { observer } from 'mobx-react-lite';
import { ChosenWorkers } from './chosen-workers';
import { useGuide } from './codes-guide';
import { GuideForm } from './guide-form';
import { ids } from './ids';
import type { Key } from './texts/en';

/** The step that asks whether the user knows the code or wants to search for it. */
export const WayStep = observer(function WayStep() {
  const guide = useGuide();
  return (
    <GuideForm step="way" autoId={ids.way}>
      <ChosenWorkers title="taxes.codes.chosen" startsCollapsed />
      <QelCard autoId={`${ids.way}.optionsCard`}>
        <QelRadios
          name="soc-code-options"
          label="taxes.codes.way.question"
          required
          error="taxes.codes.way.missing"
          value={guide.entryMode}
          options={[
            ['type', 'taxes.codes.way.type' satisfies Key],
            ['search', 'taxes.codes.way.search' satisfies Key],
          ]}
          onChange={guide.chooseEntryMode}
        />
      </QelCard>
      <StepFoot />
    </GuideForm>
  );
});
