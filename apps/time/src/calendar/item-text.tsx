import { useText } from '@vandrel/framework/locale';
import { displayTime, displayTimes } from '@vandrel/time/clock';
import type { TimePreference } from '@vandrel/time/records';
import { stretchNames } from '../schedule/stretch-names';
import type { CalendarItem } from './calendar-items';

interface ItemTextProps {
  item: CalendarItem;
  preference: TimePreference;
  /** True if shifts need a label, because the calendar also shows other kinds of entries. */
  withWorkLabel?: boolean;
}

export function ItemText({ item, preference, withWorkLabel }: ItemTextProps) {
  const text = useText();
  const { kind, start, end, name = '' } = item;
  const words = () => {
    if (kind === 'available') return text('app.time.calendar.available');
    if (kind === 'timeOff') return name;
    if (kind === 'requested') return text('app.time.calendar.requested', name);
    const times = (
      <span>
        {kind === 'transfer'
          ? displayTime(start, preference)
          : displayTimes(start, end, preference)}
      </span>
    );
    if (kind === 'work' && !withWorkLabel) return times;
    return (
      <>
        {text(stretchNames[kind])} {times}
      </>
    );
  };
  return (
    <span className="calendar-item" data-kind={kind}>
      {words()}
    </span>
  );
}
