import { QelCard } from '@vandrel/framework/kit/card';
import { StepFoot } from '@vandrel/framework/kit/steps';
import { observer } from 'mobx-react-lite';
import { ChosenWorkers } from './chosen-workers';
import { useGuide } from './codes-guide';
import { ids } from './ids';
import { OccupationDetails } from './occupation-details';
import { titleOf } from './occupation-search';

/** The step that shows the code and the workers once more before saving. */
export const CheckStep = observer(function CheckStep() {
  const guide = useGuide();
  const { occupation } = guide;
  return (
    <div className="taxes-codes-step">
      <QelCard autoId={ids.check} header="taxes.codes.check.question">
        {occupation && (
          <>
            <strong data-testid={`${ids.occupation}.code.${occupation.code}`}>
              {titleOf(occupation)}
            </strong>
            <OccupationDetails occupation={occupation} />
          </>
        )}
      </QelCard>
      <ChosenWorkers title="taxes.codes.chosen" />
      <StepFoot work={guide.saveCodes} onDone={guide.markSaved} text="taxes.codes.save" />
    </div>
  );
});
