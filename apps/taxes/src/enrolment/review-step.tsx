import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { AgencyDetails } from './agency-details';
import { Banner } from './banner';
import { useGuide } from './guide';
import { ids } from './ids';
import { progressStepsOf } from './progress';
import type { Key } from './texts/en';

/**
 * The step that shows what happens next: either the firm checks the enrollment, or the company has
 * to run a payroll first.
 */
export const ReviewStep = observer(function ReviewStep() {
  const text = useText<Key>();
  const { enrolment } = useGuide();
  const needsPayroll = enrolment.status === 'PAYROLL_NEEDED';
  return (
    <div className="taxes-payments-step">
      <Banner
        icon={needsPayroll ? 'quon-i-money-coins-01' : 'quon-i-time-calendar-01'}
        name={needsPayroll ? 'payroll' : 'review'}
      />
      <QelCard autoId={ids.review} header="taxes.payments.stages">
        <QelAlert
          autoId={`${ids.review}.warningNotification`}
          status="WARNING"
          header="taxes.payments.notActive"
          text="taxes.payments.notActiveText"
        />
        <ol className="taxes-payments-stages" data-testid={ids.stages}>
          {progressStepsOf(enrolment).map((stage, index) => (
            <li
              key={stage.text}
              data-testid={`${ids.stages}.${index + 1}`}
              data-state={stage.state}
              aria-current={stage.state === 'active' ? 'step' : undefined}
            >
              <span className="taxes-payments-mark">
                {stage.state === 'complete' && (
                  <QelIcon
                    name="control-checkmark"
                    autoId={`${ids.stages}.${index + 1}.completedIcon`}
                  />
                )}
              </span>
              <span>
                {text(stage.text)}
                <small>{text(stage.description)}</small>
              </span>
            </li>
          ))}
        </ol>
      </QelCard>
      <AgencyDetails />
    </div>
  );
});
