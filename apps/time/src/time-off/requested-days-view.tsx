import { useDates } from '@vandrel/framework/kit/dates';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { useText } from '@vandrel/framework/locale';
import { durationForInput, hoursInputMode } from '@vandrel/time/clock';
import { TimeField } from '@vandrel/time/time-field';
import { dayOffDurationIn } from '@vandrel/time/time-off';
import { observer } from 'mobx-react-lite';
import type { RequestedDay, TimeOffForm } from './request-form';
import type { Key } from './texts/en';

/** Lists the requested days with the fields for their hours and start time. */
export const RequestedDays = observer(function RequestedDays({ form }: { form: TimeOffForm }) {
  const text = useText<Key>();
  const { days } = form;
  return (
    <div className="time-off-days sr-labels">
      <div className="time-off-days-head" aria-hidden="true">
        <span>{text('app.time.off.ask.day')}</span>
        <span>{text('app.time.off.ask.hours')}</span>
        <span>{text('app.time.off.ask.begins')}</span>
      </div>
      {days?.map((day) => (
        <Row key={day.day} day={day} form={form} />
      ))}
    </div>
  );
});

const Row = observer(function Row({
  day: { day, usualSeconds, start, seconds, noHoursReason, name },
  form,
}: {
  day: RequestedDay;
  form: TimeOffForm;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const { edit } = form;
  const { preference } = form.timeOffData!;
  const dayText = dates.day(day, 'shortWeekday');
  const reasonText =
    noHoursReason === 'holiday' ? name : noHoursReason && text(`app.time.off.ask.${noHoursReason}`);
  const hoursField = edit.field(`hours ${day}`);
  const startField = edit.field(`start ${day}`);
  return (
    <div data-free={seconds === 0 || undefined}>
      <span className="time-off-day">
        {dayText}
        {reasonText && <small>{reasonText}</small>}
      </span>
      {noHoursReason !== 'blackout' && (
        <QelFigureField
          {...hoursField}
          value={hoursField.value ?? durationForInput(usualSeconds, preference)}
          label={text('app.time.off.ask.hoursOn', dayText)}
          error="app.time.off.ask.hoursWrong"
          read={(typed) => dayOffDurationIn(typed, preference)}
          inputMode={hoursInputMode(preference)}
          autoId={`timeOff.hours.${day}`}
        />
      )}
      {seconds > 0 && (
        <TimeField
          {...startField}
          value={startField.value ?? start}
          preference={preference}
          label={text('app.time.off.ask.startOn', dayText)}
          required
          autoId={`timeOff.start.${day}`}
        />
      )}
    </div>
  );
});
