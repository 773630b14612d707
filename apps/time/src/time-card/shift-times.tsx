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
  const time = (at: WallClock, isMissing: boolean) =>
    isMissing ? (
      <em>{text('app.time.card.missing')}</em>
    ) : at ? (
      displayTime(at, preference)
    ) : (
      text('app.time.card.now')
    );
  return (
    <span>
      {time(RoundedDateTimeIn, Boolean(MissingPunchTypeIn))} –{' '}
      {time(RoundedDateTimeOut, Boolean(MissingPunchTypeOut))}
    </span>
  );
}
