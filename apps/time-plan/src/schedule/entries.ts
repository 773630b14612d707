import type { Span } from '@vandrel/schedule-grid/geometry';
import { withoutZone } from '@vandrel/time/clock';
import { laterBy } from '@vandrel/time/periods';
import type { UserId } from '@vandrel/time/records';
import type { ScheduleShift } from '@vandrel/time/schedule';
import type { ScheduledTimeOff } from '@vandrel/time/time-off';
import { isAway } from '@vandrel/time/time-off-status';
import { groupBy, sortBy } from 'es-toolkit';

/** What stands in somebody's row: a shift, or time off, which nobody plans here. */
export interface Entry extends Span {
  key: string;
  userId: UserId;
  shift?: ScheduleShift;
  timeOff?: ScheduledTimeOff;
}

const ofShift = (shift: ScheduleShift, key: string): Entry => ({
  key,
  userId: shift.UserID,
  start: withoutZone(shift.StartDateTime),
  end: withoutZone(shift.EndDateTime),
  shift,
});
export const ofTimeOff = (timeOff: ScheduledTimeOff): Entry => {
  const start = withoutZone(timeOff.StartDateTime);
  return {
    // A request may be for several days.
    key: `TOR${timeOff.TimeOffRequestID}-${start}`,
    userId: timeOff.UserID,
    start,
    end: timeOff.DurationSeconds === undefined ? withoutZone(timeOff.EndDateTime) : laterBy(timeOff.DurationSeconds, start),
    timeOff,
  };
};

/** By person, first what they have off. `keyOf` tells by which key a shift was known before it was moved. */
export function entriesOf(
  shifts: readonly ScheduleShift[],
  timeOff: readonly ScheduledTimeOff[],
  keyOf: (shift: ScheduleShift) => string,
): Readonly<Record<UserId, Entry[]>> {
  const away = timeOff.filter(({ StatusType, IsBuyoutRequest }) => !IsBuyoutRequest && isAway(StatusType));
  const sorted = [away.map(ofTimeOff), shifts.map((shift) => ofShift(shift, keyOf(shift)))].flatMap((some) =>
    sortBy(some, ['start', 'key']),
  );
  return groupBy(sorted, ({ userId }) => userId);
}

/** Colors that older records name, as they are drawn today. */
const renewed: Readonly<Record<string, string>> = {
  newColor_FFFFFF: '_FFFFFF',
  newColor_0369B1: '_1A72CB',
  newColor_B3375D: '_A42355',
  newColor_795D92: '_733BA3',
  newColor_F52F57: '_DA3224',
  newColor_30B5EA: '_1A72CB',
  newColor_BC6372: '_967D03',
  newColor_9C73D4: '_733BA3',
  newColor_F06449: '_DD7631',
  newColor_29BDBC: '_168A8D',
  newColor_EE9B94: '_A42355',
  newColor_6EADA1: '_3E9136',
  newColor_F79D5C: '_DD7631',
  newColor_A0DFB2: '_3E9136',
  newColor_FF93AC: '_DA3224',
  newColor_E4BE2D: '_967D03',
  newColor_D8D8D8: '_D8D8D8',
};

export function colorOf(code: string): string | undefined {
  const [, digits] = /^_([0-9a-f]{6})$/i.exec(renewed[code] ?? code) ?? [];
  return digits && `#${digits}`;
}

/** Some records write colours as the web does. */
export const shadeOf = (code = '') => colorOf(code === '#E2D4E4' ? 'newColor_9C73D4' : code.replace(/^#/, 'newColor_'));
