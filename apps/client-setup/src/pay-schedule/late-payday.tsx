import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { useDates } from '@vandrel/framework/kit/dates';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { filingService } from '../federal-filing/filing-service';
import { firstPayday } from './schedule-fields';
import type { Key } from './texts/en';

/** Some set-ups take longer than was thought: then nobody can be paid on the first payday. Where nobody can tell, it says nothing. */
export const LatePayday = observer(function LatePayday({ caid, children }: { caid: string; children?: ReactNode }) {
  const text = useText<Key>();
  const { day } = useDates();
  const { load } = useController(() => loadOnce(() => filingService.checkDate({ caid })));
  const { value: payday } = load;
  return (
    payday !== undefined &&
    payday < firstPayday() && (
      <QelAlert status="WARNING" header={text('setup.schedule.late', day(payday, 'full'))} text={'setup.schedule.late.text' satisfies Key}>
        {children}
      </QelAlert>
    )
  );
});
