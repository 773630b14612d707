import './shifts.css';
import type { Day } from '@vandrel/core/day';
import { lastNameFirst } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { useDates } from '@vandrel/framework/kit/dates';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { displayTimes } from '@vandrel/time/clock';
import type { TimePreference } from '@vandrel/time/records';
import type { ScheduleEmployee, ScheduleShift } from '@vandrel/time/schedule';
import { observer } from 'mobx-react-lite';

export interface ShiftListDrawerContext {
  employee: ScheduleEmployee;
  day: Day;
  shifts: readonly ScheduleShift[];
  preference: TimePreference | undefined;
  /** Missing if the user can't edit shifts. */
  onOpen?(shift: ScheduleShift): void;
}

/** Lists all shifts of an employee on a day, if the schedule has no room for them. */
export const ScheduleShiftListDrawer = observer(function ScheduleShiftListDrawer() {
  const dates = useDates();
  const { context } = useController(() => new DrawerBase<ShiftListDrawerContext>());
  const { employee, day, shifts = [], preference, onOpen } = context ?? {};
  return (
    <DrawerFrame
      title={lastNameFirst(employee?.LastName, employee?.FirstName)}
      subtitle={dates.day(day, 'weekday')}
    >
      {shifts.length === 0 && (
        <QelEmptyStateMessage title="vandrel.app.time.admin.shift.list.none" />
      )}
      <QelCardList className="shift-list">
        {shifts.map((shift) => (
          <QelRow key={shift.ScheduleID} onOpen={onOpen && (() => onOpen(shift))}>
            <span>
              {displayTimes(shift.StartDateTime, shift.EndDateTime, preference)}
              <small>{shift.LLDetailDisplayName}</small>
            </span>
          </QelRow>
        ))}
      </QelCardList>
    </DrawerFrame>
  );
});
