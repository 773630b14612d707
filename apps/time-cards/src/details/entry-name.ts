import { useText } from '@vandrel/framework/locale';
import type { AdminShift } from '@vandrel/time/admin-time-card';
import { displayTime } from '@vandrel/time/clock';
import type { TimePreference } from '@vandrel/time/records';
import type { Key } from './texts/en';

/**
 * Returns a function that names an entry, such as "Work, 8:00 AM – 4:30 PM". The name distinguishes
 * it from the other entries of the day.
 */
export function useEntryNameFormatter(preference: TimePreference): (entry: AdminShift) => string {
  const text = useText<Key>();
  return ({
    TypeName,
    RoundedDateTimeIn: begin,
    RoundedDateTimeOut: end,
    HasMissingPunchShiftInType,
    HasMissingPunchShiftOutType,
  }) => {
    const time = (at: string | null, isMissing: boolean) => {
      if (at) return displayTime(at, preference);
      return text(isMissing ? 'vandrel.app.time.card.missing' : 'vandrel.app.time.card.running');
    };
    return `${TypeName}, ${time(begin, HasMissingPunchShiftInType)} – ${time(end, HasMissingPunchShiftOutType)}`;
  };
}
