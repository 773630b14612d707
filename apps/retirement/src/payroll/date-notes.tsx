import { QelAlert } from '@vandrel/framework/kit/alert';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { ChosenDate } from './chosen-date';
import type { Key } from './texts/en';

/** What there is to know about a check date before somebody goes on with it. */
export const DateNotes = observer(function DateNotes({ date: { isRepeated, isLate, formerYear } }: { date: ChosenDate }) {
  const text = useText<Key>();
  return (
    <>
      {isRepeated && <QelAlert status="WARNING" text={text('retirement.new.payroll.repeated')} />}
      {isLate && <QelAlert status="WARNING" text={text('retirement.new.payroll.late')} />}
      {formerYear && <QelAlert status="WARNING" text={text('retirement.new.payroll.formerYear', formerYear)} />}
    </>
  );
});
