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
  day: { day, usualSeconds, start, seconds, reason, name },
  form,
}: {
  day: RequestedDay;
  form: TimeOffForm;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const { edit } = form;
  const { preference } = form.timeOffData!;
  const written = dates.day(day, 'shortWeekday');
  const why = reason === 'holiday' ? name : reason && text(`app.time.off.ask.${reason}`);
  const entered = edit.field(`hours ${day}`);
  const begins = edit.field(`start ${day}`);
  return (
    <div data-free={seconds === 0 || undefined}>
      <span className="time-off-day">
        {written}
        {why && <small>{why}</small>}
      </span>
      {reason !== 'blackout' && (
        <QelFigureField
          {...entered}
          value={entered.value ?? durationForInput(usualSeconds, preference)}
          label={text('app.time.off.ask.hoursOn', written)}
          error="app.time.off.ask.hoursWrong"
          read={(typed) => dayOffDurationIn(typed, preference)}
          inputMode={hoursInputMode(preference)}
          autoId={`timeOff.hours.${day}`}
        />
      )}
      {seconds > 0 && (
        <TimeField
          {...begins}
          value={begins.value ?? start}
          preference={preference}
          label={text('app.time.off.ask.startOn', written)}
          required
          autoId={`timeOff.start.${day}`}
        />
      )}
    </div>
  );
});
