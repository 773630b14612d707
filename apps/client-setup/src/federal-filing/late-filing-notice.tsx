import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { useDates } from '@vandrel/framework/kit/dates';
import { loadOnce } from '@vandrel/framework/load';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { beginsAfter, formOf } from './filing-form';
import { filingService } from './filing-service';

/**
 * Returns the first payday if it is before the firm starts to file taxes. This happens if the pay
 * schedule was changed later.
 */
export async function paydayBeforeFiling(caid: string): Promise<Day | undefined> {
  const [filing, payday] = await Promise.all([
    filingService.filing({ caid }),
    filingService.firstCheckDate({ caid }),
  ]);
  return filing && payday && beginsAfter(formOf(filing), payday) ? payday : undefined;
}

/**
 * Warns that the tax filing starts too late, with a button to correct it. Shows nothing if the data
 * can't be loaded.
 */
export const LateFilingNotice = observer(function LateFiling({
  caid,
  children,
}: {
  caid: string;
  children?: ReactNode;
}) {
  const { day } = useDates();
  const { load } = useController(() => loadOnce(() => paydayBeforeFiling(caid)));
  return (
    load.value && (
      <QelAlert
        status="WARNING"
        header="setup.filing.late"
        text="setup.filing.late.text"
        args={[day(load.value, 'full')]}
      >
        {children}
      </QelAlert>
    )
  );
});
