import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import { observer } from 'mobx-react-lite';
import { allocationTotals } from '../../allocations/rows';
import { SumFoot } from '../../shared/sum-foot';
import { amountText } from '../../shared/typed-cell';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import { CorrectionFoot } from './correction-foot';
import { CorrectionEmployeeTable } from './employee-table';
import { useCorrection } from './wizard';

const id = ids.ADP_ACP.STEP_TWO;
const banner = 'retirement.verifyStepPage.distribute.banner';

/** The step that shows the required contribution, and the amount for each employee. */
export const QnecFundingStep = observer(function QnecFundingStep() {
  const text = useText<Key>();
  const wizard = useCorrection();
  const { load } = useController(() => loadOnce(wizard.loadAllocation));
  const allocation = load.value;
  // If the amounts for the employees aren't loaded, the total is still known.
  const sum = allocation ? allocationTotals(allocation).total : wizard.amountFor(wizard.method);
  const amount = sum === undefined ? text(`${banner}.title.fundQnec.placeholder`) : amountText(sum);
  const title = [
    text(`${banner}.title.fundQnec.partOne`),
    amount,
    text(`${banner}.title.fundQnec.partTwo`),
  ].join(' ');
  return (
    <div className="correction-step" data-testid={id.QNEC_TO_BE_FUNDED_SECTION}>
      <PictureBanner
        icon="quon-i-money-coins-01"
        title={title}
        text={`${banner}.message.fundQnec`}
      />
      <QelLoad load={load} skeleton={<QelSkeleton className="zrt-container" />}>
        {(loaded) => loaded && <CorrectionEmployeeTable rows={wizard.rowsOf(loaded)} />}
      </QelLoad>
      <SumFoot label={text('retirement.correction.gifts')} sum={amountText(sum)} />
      <CorrectionFoot
        back="retirement.verifyStepPage.distribute.button.back.label"
        backId={id.BACK_BTN}
        next="retirement.verifyStepPage.distribute.button.continue.label"
      >
        <QelButton
          kind="primary"
          text="retirement.verifyStepPage.button.continue"
          autoId={id.CONTINUE_BTN}
          disabled={load.state !== 'loaded' || sum === undefined}
          loading={wizard.steps.isBusy}
          onClick={() => void wizard.steps.next()}
        />
      </CorrectionFoot>
    </div>
  );
});
