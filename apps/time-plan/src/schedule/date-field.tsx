import { dayOf } from '@vandrel/core/day';
import { QelDatePicker } from '@vandrel/framework/kit/date-picker';
import { useText } from '@vandrel/framework/locale';
import { parseISO } from 'date-fns';
import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { scheduleAnalytics } from './schedule-analytics';
import type { ScheduleController } from './schedule-controller';
import type { Key } from './texts/en';

const firstDate = new Date(2000, 0, 1);

export const DateField = observer(function DateField({
  controller,
}: {
  controller: ScheduleController;
}) {
  const text = useText<Key>();
  const { day, shownSchedule, showDay } = controller;
  const dayBefore = useRef(day);
  const open = () => {
    dayBefore.current = day;
    scheduleAnalytics.openDates(day, shownSchedule);
  };
  const choose = (date: Date | null) => {
    if (!date) return;
    scheduleAnalytics.chooseDate(dayBefore.current, dayOf(date));
    showDay(dayOf(date));
  };
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the picker holds its field.
    <label
      className="time-schedule-date"
      onFocus={open}
      onBlur={() => dayBefore.current === day && scheduleAnalytics.cancelDates(day)}
    >
      <span className="sr-only">{text('vandrel.app.time.admin.schedule.date')}</span>
      <QelDatePicker value={parseISO(day)} min={firstDate} onChange={choose} />
    </label>
  );
});
