import { useDates } from '@vandrel/framework/kit/dates';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { displayDuration } from '@vandrel/time/clock';
import { observer } from 'mobx-react-lite';
import { openSheetDay, type SheetDayDrawerContext } from './day-drawer-context';
import { entrySummary } from './entry-summary';
import { faultTextsOf } from './fault-texts';
import type { Key } from './texts/en';

/** The list of days on phones. Each day opens in a drawer. */
export const DayList = observer(function DayList({
  controller,
  sheet,
}: Omit<SheetDayDrawerContext, 'day'>) {
  return (
    <QelCardList className="time-card-days">
      {sheet.days.map((day) => (
        <DayRow key={day.day} controller={controller} sheet={sheet} day={day} />
      ))}
    </QelCardList>
  );
});

const DayRow = observer(function DayRow({ controller, sheet, day }: SheetDayDrawerContext) {
  const text = useText<Key>();
  const dates = useDates();
  const { preference } = controller.card;
  const entries = day.entries.filter((entry) => !entry.isBlank);
  const isFaulty = entries.some((entry) => faultTextsOf(entry).length > 0);
  return (
    <QelRow
      isFaulty={isFaulty}
      autoId={`timesheet.day.${day.day}`}
      onOpen={() => void openSheetDay({ controller, sheet, day })}
    >
      <strong>{dates.day(day.day, 'shortWeekday')}</strong>
      <span className="time-card-times">
        {entries.length === 0 && text('app.time.timesheet.empty')}
        {entries.map((entry) => (
          <span key={entry.id}>{entrySummary(entry, preference)}</span>
        ))}
      </span>
      <span className="time-card-hours">
        {day.seconds > 0 && (
          <>
            {displayDuration(day.seconds, preference)}{' '}
            <small>{text('app.time.timesheet.hoursShort')}</small>
          </>
        )}
      </span>
      <span>
        {(isFaulty || day.isMarked) && (
          <QelStatusIndicator
            statusType={isFaulty ? 'ERROR' : 'WARNING'}
            text="app.time.timesheet.marked"
          />
        )}
      </span>
      <QelIcon name="chevron-right" />
    </QelRow>
  );
});
