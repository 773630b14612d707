import { onePress } from '@vandrel/framework/double-click-guard';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import type { TimeCardDay } from '@vandrel/time/admin-time-card';
import { dayIn } from '@vandrel/time/clock';
import { observer } from 'mobx-react-lite';
import type { EntryTools } from './entry-tools';

export const NextDayActionButton = observer(function NextDayActionButton({
  day,
  tools,
}: {
  day: TimeCardDay;
  tools: Pick<EntryTools, 'nextActionOf'>;
}) {
  const dates = useDates();
  const step = tools.nextActionOf?.(day);
  const date = dayIn(day.ApplyToDate);
  if (!step) return null;
  return (
    <QelButton
      size="small"
      kind={step.isOptional ? 'tertiary' : 'secondary'}
      text={step.text}
      autoId={`vandrel.app.time.timecarddetails.stage.daystep.${date}`}
      loading={step.isRunning}
      waiting={step.isWaiting}
      onClick={onePress(() => step.run())}
    >
      <span className="sr-only">{dates.day(date, 'weekday')}</span>
    </QelButton>
  );
});
