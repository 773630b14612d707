import '../time-off.css';
import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { useDates } from '@vandrel/framework/kit/dates';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelLoad } from '@vandrel/framework/kit/load';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { onNotice } from '@vandrel/time/notices';
import type { ScheduledTimeOff } from '@vandrel/time/time-off';
import { observer } from 'mobx-react-lite';
import { calendarAnalytics } from '../calendar-analytics';
import type { TimeOffEnvironment } from '../environment';
import { countsOf, readDays, type TimeOffGroup } from '../month-days';
import { taskDrawerArgumentsOf, trackRequestOpening } from '../requests/open-request';
import { DayRequests } from './day-requests';

export interface DayDrawerContext {
  environment: TimeOffEnvironment;
  day: Day;
  /** The time off as the calendar shows it. A filter may hide some of it. */
  groups: readonly TimeOffGroup[];
}

class DayDrawerController {
  readonly drawer = new DrawerBase<DayDrawerContext>();
  readonly groups = new Load<readonly TimeOffGroup[], [known?: readonly TimeOffGroup[]]>(
    async (knownGroups) => knownGroups ?? this.read(),
  );

  connect({ id }: Place) {
    const open = () => {
      const { environment, day, groups } = this.drawer.context!;
      const counts = countsOf(
        { groups: { [day]: [...groups] }, holidays: {}, blackouts: {} },
        { from: day, to: day },
      );
      calendarAnalytics.showDay(day, environment.today, counts);
      return this.groups.clearAndLoad(groups);
    };
    void this.drawer.register(this, { id, init: open, resume: () => undefined });
    return [onNotice('TIME_OFF_CHANGED', () => void this.groups.clearAndLoad()), this.groups.end];
  }

  readonly open = (request: ScheduledTimeOff) => {
    const { environment } = this.drawer.context!;
    trackRequestOpening(request, environment);
    void this.drawer.open(...taskDrawerArgumentsOf(request, environment));
  };

  /**
   * Loads all time off of the day without the calendar's filter. The filter could hide a request
   * that was just decided.
   */
  private async read() {
    const { environment, day } = this.drawer.context!;
    const { groups } = await readDays(environment.account, { from: day, to: day });
    return groups[day] ?? [];
  }
}

/** The drawer with all employees who are off on one day, or have asked for it. */
export const TimeOffRequestsSummaryDrawer = observer(function TimeOffRequestsSummaryDrawer() {
  const dates = useDates();
  const { drawer, groups, open } = useController(() => new DayDrawerController());
  const { context } = drawer;
  return (
    <DrawerFrame
      title={context && dates.day(context.day, 'weekday')}
      subtitle="vandrel.app.time.admin.timeOff.away"
    >
      <div className="days-off-drawer">
        <QelLoad load={groups}>
          {(loadedGroups) => (
            <DayRequests
              groups={loadedGroups}
              preference={context!.environment.preference}
              onOpen={open}
            />
          )}
        </QelLoad>
      </div>
    </DrawerFrame>
  );
});
