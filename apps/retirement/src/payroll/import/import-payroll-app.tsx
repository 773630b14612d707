import '../payroll.css';
import { useController } from '@vandrel/framework/controller';
import { openApp } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { useText } from '@vandrel/framework/locale';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { observer } from 'mobx-react-lite';
import { retirementApps } from '../../shared/codes';
import type { CurrentSelection } from '../../shared/current-selection';
import { RetirementPageFrame } from '../../shared/page-frame';
import { ManualPayrollOnly } from '../manual-payroll-only';
import type { Key } from '../texts/en';
import { Confirmation } from './confirmation';
import { PayrollImports } from './payroll-import';
import { ImportWizard, WizardContext } from './wizard';

/** The page that sends the contributions of a payroll, step by step. */
export function ImportPayrollApp() {
  useSubappRegistration();
  return (
    <RetirementPageFrame>
      {(current) => (
        <ManualPayrollOnly company={current.company}>
          <Import current={current} />
        </ManualPayrollOnly>
      )}
    </RetirementPageFrame>
  );
}

const Import = observer(function Import({ current }: { current: CurrentSelection }) {
  const { draft } = inject(PayrollImports).importOf(current);
  if (!draft) return <NothingBegun />;
  const isSent = draft.confirmationNumber !== undefined;
  return isSent ? <Confirmation draft={draft} /> : <Wizard current={current} />;
});

const NothingBegun = () => (
  <QelEmptyStateMessage
    className="zrt-container"
    icon="quon-i-money-coins-01"
    title="retirement.import.payroll.none"
    description="retirement.import.payroll.noneText"
  >
    <QelButton
      kind="primary"
      text="retirement.page.newPayroll"
      onClick={() => openApp(retirementApps.newPayroll)}
    />
  </QelEmptyStateMessage>
);

const Wizard = observer(function Wizard({ current }: { current: CurrentSelection }) {
  const text = useText<Key>();
  const wizard = useController(() => new ImportWizard(current));
  const { way, currentStep } = wizard.steps;
  return (
    <WizardContext value={wizard}>
      <QelSteps
        className="retirement-payroll-steps"
        steps={wizard.steps}
        header={
          currentStep && (
            <p className="retirement-payroll-count">
              {text(
                'retirement.import.payroll.select.stepper.stepOfSteps',
                way.indexOf(currentStep.id) + 1,
                way.length,
              )}
            </p>
          )
        }
      />
    </WizardContext>
  );
});
