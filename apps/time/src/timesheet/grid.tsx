import { useDates } from '@vandrel/framework/kit/dates';
import { RowTool } from '@vandrel/framework/kit/icon-button';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { displayDuration } from '@vandrel/time/clock';
import { shownTimeFieldsOf } from '@vandrel/time/timesheets';
import { observer } from 'mobx-react-lite';
import { useId, useRef } from 'react';
import { flushSync } from 'react-dom';
import { dayId } from './choose-work-details';
import { EntryRow } from './entry-row';
import type { Sheet } from './sheet';
import type { SheetDay } from './sheet-day';
import type { Key } from './texts/en';
import type { TimesheetController } from './timesheet-controller';

interface GridProps {
  controller: TimesheetController;
  sheet: Sheet;
}

/** Shows all days, with a row for each entry. */
export const Grid = observer(function Grid({ controller, sheet }: GridProps) {
  const text = useText<Key>();
  const { timesheet, preference } = controller.card;
  const shownFields = shownTimeFieldsOf(timesheet.EntryFormatType);
  return (
    <div
      className="timesheet-grid"
      data-format={timesheet.EntryFormatType}
      data-places={sheet.hasWorkDetails || undefined}
    >
      {/* Hidden from screen readers, because each control has its own label. */}
      <div className="timesheet-columns" aria-hidden="true">
        <span>{text('app.time.timesheet.day')}</span>
        <div className="timesheet-row">
          <span>{text('app.time.timesheet.type')}</span>
          {shownFields.start && <span>{text('app.time.timesheet.start')}</span>}
          {shownFields.end && <span>{text('app.time.timesheet.end')}</span>}
          <span className={shownFields.hours ? undefined : 'timesheet-hours'}>
            {text('app.time.timesheet.hours')}
          </span>
          {sheet.hasWorkDetails && (
            <span>{preference.LLLabel || text('app.time.timesheet.place')}</span>
          )}
          <span>{text('app.time.timesheet.note')}</span>
        </div>
      </div>
      {sheet.days.map((day, index) => (
        <DayRows key={day.day} controller={controller} sheet={sheet} day={day} index={index} />
      ))}
    </div>
  );
});

const DayRows = observer(function DayRows({
  controller,
  sheet,
  day,
  index,
}: GridProps & { day: SheetDay; index: number }) {
  const text = useText<Key>();
  const dates = useDates();
  const id = useId();
  const rows = useRef<HTMLDivElement>(null);
  const add = () => {
    flushSync(() => sheet.add(controller.add(day)));
    rows.current?.querySelector<HTMLElement>(':scope > .timesheet-row:last-child input')?.focus();
  };
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset cannot be laid out as a row of the grid.
    <div role="group" id={dayId(index)} aria-labelledby={id} className="timesheet-day">
      <div>
        <strong id={id}>{dates.day(day.day, 'shortWeekday')}</strong>
        {sheet.canAdd(day) && day.entries.some((entry) => !entry.isBlank) && (
          <RowTool
            icon="cross-plus"
            label={text('app.time.timesheet.add')}
            className="timesheet-tool"
            data-vndlautoid={`timesheet.add.${day.day}`}
            onClick={add}
          />
        )}
        {day.seconds > 0 && (
          <small>
            {displayDuration(day.seconds, controller.card.preference)}{' '}
            {text('app.time.timesheet.hoursShort')}
          </small>
        )}
        {day.isMarked && (
          <QelStatusIndicator statusType="WARNING" text="app.time.timesheet.marked" />
        )}
      </div>
      <div ref={rows}>
        {day.entries.length === 0 && <p>{text('app.time.timesheet.empty')}</p>}
        {day.entries.map((entry) => (
          <EntryRow key={entry.id} controller={controller} sheet={sheet} entry={entry} />
        ))}
      </div>
    </div>
  );
});
