import { useController } from '@vandrel/framework/controller';
import { openApp } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { retirementApps } from '../../shared/codes';
import type { CurrentSelection } from '../../shared/current-selection';
import { dayText } from '../../shared/typed-cell';
import { ids } from '../ids';
import { loadNewPayrollFacts, PAYROLLS_CHANGED } from '../payrolls';
import type { Key } from '../texts/en';
import { type PayrollImport, PayrollImports } from './payroll-import';

/** Links to a payroll that the user has started, but not sent. */
export const UnfinishedImport = observer(function UnfinishedImport({
  current,
}: {
  current: CurrentSelection;
}) {
  const [payroll] = useState(() => inject(PayrollImports).importOf(current));
  return payroll.isUnfinished ? <Unfinished payroll={payroll} /> : null;
});

const Unfinished = observer(function Unfinished({ payroll }: { payroll: PayrollImport }) {
  const text = useText<Key>();
  // Checks whether a colleague has already sent a payroll for this day. If the request fails, this
  // is checked again before sending.
  const { load } = useController(() =>
    loadOnce(() => loadNewPayrollFacts(payroll.current.company), { follows: PAYROLLS_CHANGED }),
  );
  const isRepeated = load.value?.priorCheckDates?.includes(payroll.draft!.checkDate);
  const draftState = isRepeated ? 'repeated' : 'text';
  const state = payroll.isRunning ? 'running' : draftState;
  const discard = async () => {
    const canDismiss = await payroll.askToDismiss();
    if (canDismiss) payroll.forget();
  };
  return (
    <QelAlert
      status="INFORMATION"
      autoId={ids.PAYROLL_APP.UNFINISHED}
      header={text('retirement.import.payroll.unfinished', dayText(payroll.draft!.checkDate))}
      text={`retirement.import.payroll.unfinished.${state}` satisfies Key}
    >
      <div className="retirement-actions">
        <QelButton
          text="retirement.import.payroll.unfinished.continue"
          onClick={() => openApp(retirementApps.importPayroll)}
        />
        <QelButton
          kind="tertiary"
          text="retirement.import.payroll.unfinished.forget"
          onClick={() => void discard()}
        />
      </div>
    </QelAlert>
  );
});
