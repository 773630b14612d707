import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { retirementApps } from '../../shared/codes';
import type { Current } from '../../shared/current';
import { dayText } from '../../shared/typed-cell';
import { openPage } from '../../shared/ways';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import { PayrollImports } from './payroll-import';

/** The way back to a payroll that somebody has begun, and not sent. */
export const UnfinishedImport = observer(function UnfinishedImport({ current }: { current: Current }) {
  const text = useText<Key>();
  const [payroll] = useState(() => inject(PayrollImports).of(current));
  if (!payroll.isUnfinished) return null;
  const drop = async () => {
    if (await payroll.mayDismiss()) payroll.forget();
  };
  return (
    <QelAlert
      status="INFORMATION"
      autoId={ids.PAYROLL_APP.UNFINISHED}
      header={text('retirement.import.payroll.unfinished', dayText(payroll.draft!.checkDate))}
      text={text(payroll.isRunning ? 'retirement.import.payroll.unfinished.running' : 'retirement.import.payroll.unfinished.text')}
    >
      <div className="retirement-actions">
        <QelButton
          text={'retirement.import.payroll.unfinished.continue' satisfies Key}
          onClick={() => openPage(retirementApps.importPayroll)}
        />
        <QelButton kind="tertiary" text={'retirement.import.payroll.unfinished.forget' satisfies Key} onClick={() => void drop()} />
      </div>
    </QelAlert>
  );
});
