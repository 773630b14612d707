import { QelButton } from '@vandrel/framework/kit/button';
import { StepFoot, type StepFootProps } from '@vandrel/framework/kit/steps';
import { observer } from 'mobx-react-lite';
import { useManyPeople } from './many-people';

/** The buttons of each step. On the first one, "Back" leads to the list of actions. */
export const ManyPeopleStepFoot = observer(function ManyPeopleStepFoot(
  props: Omit<StepFootProps<void>, 'children'>,
) {
  const { steps } = useManyPeople();
  return (
    <StepFoot {...props}>
      {!steps.hasBack && (
        <QelButton
          text="qel.core.label.back"
          disabled={steps.isBusy}
          onClick={() => void steps.open()}
        />
      )}
    </StepFoot>
  );
});
