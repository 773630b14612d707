import { QelCard } from '@vandrel/framework/kit/card';
import { QelCheck } from '@vandrel/framework/kit/field';
import { StepFoot } from '@vandrel/framework/kit/steps';
import { observer } from 'mobx-react-lite';
import { AgencyDetailsCard } from '../shared/agency-details-card';
import { useGuide } from './guide';
import { GuideForm } from './guide-form';
import { ids } from './ids';
import { MiddeskInstructions, RegistrationInstructions } from './instructions';

/** The step in which the user applies for the number and confirms it. */
export const ApplyStep = observer(function ApplyStep() {
  const guide = useGuide();
  return (
    <GuideForm step="apply">
      <AgencyDetailsCard agency={guide.agency} collapsible />
      {guide.step === 'middesk' ? <MiddeskInstructions /> : <RegistrationInstructions />}
      <QelCard autoId={ids.CONFIRMATION} header="taxes.registration.confirm">
        <QelCheck
          autoId={`${ids.CONFIRMATION}.checkbox`}
          name="isConfirmed"
          label="taxes.registration.confirmed"
          required
          error="taxes.registration.confirmMissing"
          value={guide.isConfirmed}
          onChange={guide.confirm}
        />
      </QelCard>
      <StepFoot work={guide.saveApplication} />
    </GuideForm>
  );
});
