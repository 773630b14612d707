import { onePress } from '@vandrel/framework/double-click-guard';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import type { TimeCardDay } from '@vandrel/time/admin-time-card';
import { dayIn } from '@vandrel/time/clock';
import { observer } from 'mobx-react-lite';
import type { EntryTools } from './entry-tools';

/** What a day waits for, in one press. */
export const DayStepButton = observer(function DayStepButton({ day, tools }: { day: TimeCardDay; tools: Pick<EntryTools, 'stepOf'> }) {
  const dates = useDates();
  const step = tools.stepOf?.(day);
  const at = dayIn(day.ApplyToDate);
  if (!step) return null;
  return (
    <QelButton
      size="small"
      kind={step.isQuiet ? 'tertiary' : 'secondary'}
      text={step.text}
      autoId={`vandrel.app.time.timecarddetails.stage.daystep.${at}`}
      loading={step.isOn}
      waiting={step.isWaiting}
      onClick={onePress(() => step.take())}
    >
      <span className="sr-only">{dates.day(at, 'weekday')}</span>
    </QelButton>
  );
});
