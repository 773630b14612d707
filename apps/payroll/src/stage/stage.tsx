import './stage.css';
import { useController } from '@vandrel/framework/controller';
import { useMedia } from '@vandrel/framework/device';
import { inject } from '@vandrel/framework/injector';
import { QelReusableErrorInline } from '@vandrel/framework/kit/reusable-error';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { ZrtStep } from '@vandrel/zarnet/react/step';
import { ZrtStepper } from '@vandrel/zarnet/react/stepper';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { PayrollCenter } from '../center/payroll-center';
import { useDates } from '../dates';
import { PayrollState } from '../state/payroll-state';
import type { Key } from '../texts/en';
import { NoAccess } from './no-access';
import { PayrollStage } from './payroll-stage';
import { ActionsPlace } from './stage-actions';
import { steps } from './views';

export const Stage = observer(function Stage() {
  const { client, place, view, hasFailed } = useController(() => inject(PayrollStage));
  const { invalidClient } = inject(PayrollState);
  const shown = (): [name: string, view: ReactNode] => {
    if (invalidClient) return ['refused', <NoAccess key="refused" />];
    if (hasFailed) return ['failed', <OpeningFailed key="failed" />];
    if (view) return [view.id, <OpenPayroll key="payroll" />];
    if (client && !place) return [client.caid, <PayrollCenter key={client.caid} client={client} />];
    return ['opening', <Opening key="opening" />];
  };
  const [name, content] = shown();
  return <Region name={name}>{content}</Region>;
});

/** Scrolls each new content to its top and, where the focus has gone with the old content, moves it there. */
function Region({ name, children }: { name: string; children: ReactNode }) {
  const region = useRef<HTMLDivElement>(null);
  const former = useRef(name);
  useLayoutEffect(() => {
    if (former.current === name) return;
    former.current = name;
    document.getElementById('appContainer')?.scrollTo({ top: 0 });
    if (document.activeElement === document.body) region.current?.focus({ preventScroll: true });
  }, [name]);
  return (
    <div ref={region} className="payroll-stage" tabIndex={-1}>
      {children}
    </div>
  );
}

function ToCenter() {
  return <BackLink text="payroll.stage.toCenter" onClick={() => void inject(PayrollStage).toCenter()} />;
}

function Opening() {
  const { place } = inject(PayrollStage);
  return (
    <div className="payroll-opening" role="status">
      <QelUnifiedHeader titleKey="payroll.center.title" breadcrumb={place && <ToCenter />} />
      <ZrtSkeletalLoader />
    </div>
  );
}

function OpeningFailed() {
  const { retry } = inject(PayrollStage);
  return (
    <>
      <QelUnifiedHeader titleKey="payroll.center.title" breadcrumb={<ToCenter />} />
      <QelReusableErrorInline header="payroll.stage.failedTitle" text="payroll.stage.failedText" onRetry={retry} />
    </>
  );
}

const OpenPayroll = observer(function OpenPayroll() {
  const text = useText<Key>();
  const dates = useDates();
  const { view, statusOf } = inject(PayrollStage);
  const { selectedPayPeriod: payPeriod, isOpenForEntry } = inject(PayrollState);
  const [place, setPlace] = useState<HTMLElement | null>(null);
  const isNarrow = useMedia('(max-width: 760px)');
  if (!view || !payPeriod) return null;
  const actions = <div ref={setPlace} className="payroll-actions" />;
  const information = [text('payroll.checkDate', dates.checkDate(payPeriod)), ...(isOpenForEntry ? [dates.deadline(payPeriod)] : [])];
  return (
    <ActionsPlace value={place}>
      <QelUnifiedHeader
        titleKey="payroll.stage.title"
        args={[dates.period(payPeriod)]}
        breadcrumb={<ToCenter />}
        information={information.join(' · ')}
        actions={!isNarrow && actions}
      />
      <ZrtStepper className="payroll-steps">
        {steps.map((step) => (
          <ZrtStep key={step} status={statusOf(step)}>
            <span slot="caption">{text(`payroll.step.${step}`)}</span>
          </ZrtStep>
        ))}
      </ZrtStepper>
      <view.View />
      {isNarrow && actions}
    </ActionsPlace>
  );
});
