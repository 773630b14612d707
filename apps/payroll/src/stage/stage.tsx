import './stage.css';
import { useController } from '@vandrel/framework/controller';
import { useMedia } from '@vandrel/framework/device';
import { inject } from '@vandrel/framework/injector';
import { useClock, useDates } from '@vandrel/framework/kit/dates';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { phoneQuery } from '@vandrel/zarnet/widths';
import { compact } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { NoAccess } from '../center/no-access';
import { PayrollCenter } from '../center/payroll-center';
import { deadlineKey, isPastDeadline } from '../model/pay-period';
import { PayrollState } from '../state/payroll-state';
import { clientOf, PayrollStage } from '../steps/payroll-stage';
import { StageActionsContext } from '../steps/stage-actions';
import type { Key } from '../texts/en';

export const Stage = observer(function Stage() {
  const stage = useController(() => inject(PayrollStage));
  const { company } = stage;
  const [place, setPlace] = useState<HTMLElement | null>(null);
  const isPhone = useMedia(phoneQuery);
  const actions = <div ref={setPlace} className="payroll-actions" />;
  const isRefused = inject(PayrollState).invalidClient || !company;
  return (
    <StageActionsContext value={place}>
      <QelSteps
        steps={stage}
        className="payroll-stage"
        header={<Header actions={!isPhone && actions} />}
        failedHeader="payroll.stage.failedTitle"
        failedText="payroll.stage.failedText"
        otherwise={
          isRefused ? <NoAccess /> : <PayrollCenter key={company.caid} client={clientOf(company)} />
        }
      >
        {isPhone && actions}
      </QelSteps>
    </StageActionsContext>
  );
});

const Header = observer(function Header({ actions }: { actions: ReactNode }) {
  const text = useText<Key>();
  const dates = useDates();
  const stage = inject(PayrollStage);
  const { selectedPayPeriod: payPeriod, isOpenForEntry } = inject(PayrollState);
  const hasPassed = useClock(() => payPeriod !== undefined && isPastDeadline(payPeriod));
  const toCenter = stage.place.subjectId && (
    <BackLink text="payroll.stage.toCenter" onClick={() => void stage.open()} />
  );
  if (!stage.currentStep || !payPeriod)
    return <QelUnifiedHeader titleKey="payroll.center.title" breadcrumb={toCenter} />;
  const information = [
    // The description, such as "Bonuses" or "Drivers". Another payroll may have the same dates.
    payPeriod.description,
    payPeriod.checkDate && text('payroll.checkDate', dates.day(payPeriod.checkDate, 'weekday')),
    isOpenForEntry &&
      payPeriod.submitDateTime &&
      text(deadlineKey(hasPassed), dates.deadline(payPeriod.submitDateTime)),
  ];
  return (
    <QelUnifiedHeader
      titleKey="payroll.stage.title"
      args={[dates.period(payPeriod)]}
      breadcrumb={toCenter}
      information={compact(information).join(' · ')}
      actions={actions}
    />
  );
});
