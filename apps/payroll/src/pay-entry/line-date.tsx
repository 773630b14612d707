import { CalendarDate } from '@vandrel/framework/calendar-date';
import { QelDatePicker } from '@vandrel/framework/kit/date-picker';
import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { PayComponent } from '../model/pay-component';
import type { CheckEntries } from './check-entries';
import type { Key } from './texts/en';

export const LineDate = observer(function LineDate({
  block,
  line,
}: {
  block: CheckEntries;
  line: PayComponent;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const { lineDate } = line;
  if (!block.enableEditState) return lineDate && <small>{dates.day(lineDate)}</small>;
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the picker is its control.
    <label className="payroll-line-date">
      <span className="payroll-figure-label">{text('payroll.entry.dateOf', line.name)}</span>
      <QelDatePicker
        value={lineDate?.getDate() ?? null}
        onChange={(date) => block.enterDate(line, date && CalendarDate.from(date))}
      />
    </label>
  );
});
