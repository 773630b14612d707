import './calendar.css';
import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { type DayMark, MonthGrid } from '@vandrel/schedule-grid/month-grid';
import type { TimeAccount } from '@vandrel/time/account';
import { observer } from 'mobx-react-lite';
import { AvailabilityButton } from '../availability/availability-button';
import { CalendarController, type CalendarSettings, loadSettings } from './calendar-controller';
import type { CalendarItem } from './calendar-items';
import { ItemText } from './item-text';
import type { Key } from './texts/en';
import { WeekView } from './week-view';

const views = [
  { id: 'month', text: 'app.time.calendar.month', autoId: 'employeeCalendar.month' },
  { id: 'week', text: 'app.time.calendar.week', autoId: 'employeeCalendar.week' },
] as const satisfies readonly { id: string; text: Key; autoId: string }[];

export const Calendar = observer(function Calendar({ account }: { account: TimeAccount }) {
  const { load } = useController(() => loadOnce(() => loadSettings(account)));
  const sync = () =>
    openDrawer('vandrel.app.time.employee.drawers.CalendarSettingsDrawer', {
      account,
      hasReminders: load.value?.hasReminders ?? false,
    });
  return (
    <QelCard
      header="app.time.calendar.title"
      headerActions={
        <div className="calendar-actions">
          <AvailabilityButton account={account} />
          <QelButton
            kind="tertiary"
            text="app.time.sync.open"
            autoId="employeeCalendar.sync"
            onClick={sync}
          />
        </div>
      }
      autoId="employeeCalendar"
    >
      <QelLoad load={load} header="app.time.calendar.failed">
        {(settings) => <Views account={account} settings={settings} />}
      </QelLoad>
    </QelCard>
  );
});

const Views = observer(function Views({
  account,
  settings,
}: {
  account: TimeAccount;
  settings: CalendarSettings;
}) {
  const text = useText<Key>();
  const controller = useController(() => new CalendarController(account, settings));
  const { view, turnTo, content, month, showMonth, shownContent, openDay } = controller;
  const { preference, weekStart, today } = settings;
  const isLoading = content.state === 'loading';
  const mark = (day: Day): DayMark | undefined => {
    const { holiday, isBlackout } = shownContent?.factsOf(day) ?? {};
    const reasons = [holiday, isBlackout && text('app.time.calendar.blackout')].filter(Boolean);
    if (reasons.length === 0) return undefined;
    return { text: reasons.join(' · '), isBlocked: isBlackout };
  };
  const days = {
    label: text('app.time.calendar.title'),
    today,
    items: (day: Day) => shownContent?.itemsOn(day) ?? [],
    render: (item: CalendarItem) => <ItemText item={item} preference={preference} />,
    mark,
    onOpen: openDay,
  };
  return (
    <QelTabs label="app.time.calendar.views" tabs={views} value={view} onChange={turnTo}>
      <div aria-busy={isLoading}>
        {/* The grid stays visible while its days are loading, and if that fails, so that keyboard users keep the focus. */}
        <QelLoad load={content} header="app.time.calendar.failed" className="time-calendar-failure">
          {() => null}
        </QelLoad>
        {view === 'month' ? (
          <MonthGrid
            {...days}
            isLoading={isLoading}
            month={month}
            onMonthChange={showMonth}
            weekStart={weekStart}
            moreText={(count) => text('app.time.calendar.more', count)}
          />
        ) : (
          <WeekView {...days} controller={controller} preference={preference} />
        )}
      </div>
    </QelTabs>
  );
});
