import './schedule.css';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { useDates } from '@vandrel/framework/kit/dates';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelTrackingMark } from '@vandrel/framework/kit/tracking-mark';
import { observer } from 'mobx-react-lite';
import { ColleaguesOff } from './colleagues-off';
import { ColleaguesShifts } from './colleagues-shifts';
import {
  type DayDetailsDrawerContext,
  dayDetailsMeasureName,
  dayDetailsMeasureRecord,
} from './open-day-details';
import { OwnDay } from './own-day';

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.time.employee.drawers.EmployeeCalendarDetailsDrawer': DayDetailsDrawerContext;
  }
}

/** Shows one day with the user's own shifts and those of colleagues. */
export const EmployeeCalendarDetailsDrawer = observer(function EmployeeCalendarDetailsDrawer() {
  const dates = useDates();
  const { context } = useController(() => new DrawerBase<DayDetailsDrawerContext>());
  return (
    <DrawerFrame
      title={
        context && (
          <span data-vndlautoid="app.time.employee.drawers.employeeCalendarDetailsDrawer.drawerheader">
            {dates.day(context.selectedDate, 'shortWeekday')}
          </span>
        )
      }
    >
      {context && (
        <Day
          key={`${context.account.caid} ${context.account.userGuid} ${context.selectedDate}`}
          {...context}
        />
      )}
    </DrawerFrame>
  );
});

/** The keys reset the content when another day is opened. */
function Day({ account, selectedDate, isOthersMobileView }: DayDetailsDrawerContext) {
  const day = { account, selectedDate };
  const own = <OwnDay key="own" {...day} />;
  const others = [<ColleaguesShifts key="shifts" {...day} />, <ColleaguesOff key="off" {...day} />];
  return (
    <div data-vndlautoid="vandrel.app.time.employee.drawers.employeeCalendarDetailsDrawer">
      <div className="schedule-cards" data-vndlautoid="app.time.employee.employeeCalendarDetails">
        {isOthersMobileView ? [...others, own] : [own, ...others]}
      </div>
      <QelTrackingMark mark={dayDetailsMeasureName} record={dayDetailsMeasureRecord} />
    </div>
  );
}
