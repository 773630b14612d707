import './start-payroll.css';
import { useController } from '@vandrel/framework/controller';
import { inject } from '@vandrel/framework/injector';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelReusableError } from '@vandrel/framework/kit/reusable-error';
import { QelVisualPickerGroup } from '@vandrel/framework/kit/visual-picker-group';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { observer } from 'mobx-react-lite';
import { PayrollStage } from '../steps/payroll-stage';
import type { Key } from '../texts/en';
import { TimeCardsButton } from '../time-cards/time-cards-button';
import {
  type StartPayrollOption,
  StartPayrollViewController,
  startPayrollDisplayArea,
} from './start-payroll-controller';

export const StartPayrollView = observer(function StartPayrollView() {
  const text = useText<Key>();
  const start = useController(() => new StartPayrollViewController());
  const { autoChecks, startPayrollOptions } = start;
  const descriptions: Record<StartPayrollOption, string | undefined> = {
    autoCreateChecks: start.checksText,
    aiImport: 'payroll.start.aiImportText',
    enterChecksMyself: 'payroll.start.enterChecksMyselfText',
  };
  const proceed = (
    <ZrtButton
      data-variant="primary"
      aria-busy={inject(PayrollStage).isBusy}
      onClick={start.continueToPayroll}
    >
      {text('payroll.start.continue')}
    </ZrtButton>
  );
  return (
    <QelReusableError id={startPayrollDisplayArea} onRetry={start.load} className="payroll-start">
      {start.shouldShowAIBanner && !startPayrollOptions.includes('aiImport') && (
        <ImportBanner onImport={start.importTime} />
      )}
      <QelCard
        header="payroll.start.title"
        headerActions={start.hasTimeCards && <TimeCardsButton />}
        actions={autoChecks && proceed}
      >
        {autoChecks ? (
          <QelVisualPickerGroup
            name="start-payroll"
            label="payroll.start.title"
            columns={startPayrollOptions.length}
            value={start.selectedStartPayrollOption}
            options={startPayrollOptions.map((value) => ({
              value,
              header: `payroll.start.${value}` satisfies Key,
              description: descriptions[value],
            }))}
            onChange={(option) => start.select(option as StartPayrollOption)}
          />
        ) : (
          <ZrtSkeletalLoader />
        )}
      </QelCard>
    </QelReusableError>
  );
});

function ImportBanner({ onImport }: { onImport(): void }) {
  const text = useText<Key>();
  const action = <ZrtButton onClick={onImport}>{text('payroll.start.aiImport')}</ZrtButton>;
  return (
    <QelCard
      header="payroll.start.aiImport"
      description="payroll.start.aiImportText"
      headerActions={action}
    />
  );
}
