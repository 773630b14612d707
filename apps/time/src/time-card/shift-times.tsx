import { useText } from '@vandrel/framework/locale';
import { displayTime } from '@vandrel/time/clock';
import type { TimePreference, WallClock } from '@vandrel/time/records';
import type { TimeCardShift } from '@vandrel/time/time-cards';
import type { Key } from './texts/en';

/**
 * Shows times such as "4:02 AM – 8:01 AM", and marks missing ones. For time off, shows its name.
 */
export function ShiftTimes({
  shift,
  preference,
}: {
  shift: TimeCardShift;
  preference: TimePreference;
}) {
  const text = useText<Key>();
  const {
    RoundedDateTimeIn,
    RoundedDateTimeOut,
    MissingPunchTypeIn,
    MissingPunchTypeOut,
    IsWorkType,
    PayTypeName,
  } = shift;
  if (!IsWorkType) return <span>{PayTypeName}</span>;
  const timeText = (time: WallClock, missingPunchType: number) => {
    if (missingPunchType) return <em>{text('app.time.card.missing')}</em>;
    return time ? displayTime(time, preference) : text('app.time.card.now');
  };
  return (
    <span>
      {timeText(RoundedDateTimeIn, MissingPunchTypeIn)} –{' '}
      {timeText(RoundedDateTimeOut, MissingPunchTypeOut)}
    </span>
  );
}
