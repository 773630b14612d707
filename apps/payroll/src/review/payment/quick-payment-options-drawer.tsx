import '../review.css';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelReusableError } from '@vandrel/framework/kit/reusable-error';
import { useText } from '@vandrel/framework/locale';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import { PaymentChoice } from './payment-choice';
import {
  QuickPaymentOptionsController,
  quickPaymentMessageArea,
} from './quick-payment-options-controller';

const textPrefix = 'qel.payroll.app.drawer.quickPaymentOptions';

export const QuickPaymentOptionsDrawer = observer(function QuickPaymentOptionsDrawer() {
  const text = useText<Key>();
  const options = useController(() => new QuickPaymentOptionsController());
  const { edit, isEligibilityDataLoading, isUnavailable, isChanged } = options;
  return (
    <EditDrawerFrame
      edit={edit}
      title={`${textPrefix}.title`}
      save={`${textPrefix}.cardHeader.updateBtn`}
      canSave={isChanged}
    >
      {() => (
        <QelReusableError id={quickPaymentMessageArea} onRetry={options.load}>
          <div className="payroll-review-drawer">
            <h3>{text(`${textPrefix}.cardHeader.myOptionsTitle`)}</h3>
            {isEligibilityDataLoading ? (
              <ZrtSkeletalLoader />
            ) : (
              <PaymentChoice {...edit.field('method')} isUnavailable={isUnavailable} />
            )}
            <h3>{text(`${textPrefix}.cardHeader.quickPaymentsTitle`)}</h3>
            <WorkerCounts options={options} />
          </div>
        </QelReusableError>
      )}
    </EditDrawerFrame>
  );
});

/** Shows how many workers' banks accept real-time payments. */
const WorkerCounts = observer(function WorkerCounts({
  options,
}: {
  options: QuickPaymentOptionsController;
}) {
  const text = useText<Key>();
  const {
    fpaRtpEligibleWorkerCount: eligible,
    fpaTotalWorkerCount: total,
    rtpEligibilityCallFailCount: failures,
  } = options;
  if (options.isRtpWorkerEligibilityDataLoading) return <ZrtSkeletalLoader />;
  if (failures > 0 && !options.canRetryCount)
    return <p>{text(`${textPrefix}.rtpWorkerEligibility.checkBackLater`)}</p>;
  if (failures > 0) {
    return (
      <QelButton
        kind="tertiary"
        text={`${textPrefix}.rtpWorkerEligibility.retryLink`}
        onClick={() => void options.getFPAWorkersEligibilityCount()}
      />
    );
  }
  if (!options.displayRTPEligibilityData) return null;
  if (eligible === total) return <p>{text('payroll.review.payment.allBanks')}</p>;
  const message = options.isIntelligentPayrollTileActive ? 'tileMessage' : 'reviewAndSubmitMessage';
  return (
    <p>{text(`${textPrefix}.rtpWorkerEligibility.infoIcon.${message}`, '', eligible, total)}</p>
  );
});
