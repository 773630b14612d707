import { standardFormatName } from '@vandrel/core/person-name';
import { useText } from '@vandrel/framework/locale';
import { displayTime } from '@vandrel/time/clock';
import type { ColleaguesShift } from '@vandrel/time/operations';
import type { TimePreference } from '@vandrel/time/records';
import type { Key } from './texts/en';

export interface ShiftLineProps {
  shift: ColleaguesShift;
  preference: TimePreference | undefined;
}

export function ShiftOwnerName({ shift }: Pick<ShiftLineProps, 'shift'>) {
  const text = useText<Key>();
  const { IsOpenShift, FirstName, LastName } = shift;
  return (
    <strong>
      {IsOpenShift ? text('app.time.schedule.open') : standardFormatName(FirstName, LastName)}
    </strong>
  );
}

export const ShiftTimeAndPlace = ({ shift, preference }: ShiftLineProps) => (
  <span className="schedule-times">
    {displayTime(shift.StartDateTime, preference)} – {displayTime(shift.EndDateTime, preference)}
    {shift.LaborLevelDetailName && ` · ${shift.LaborLevelDetailName}`}
  </span>
);
