import '../schedule/schedule.css';
import { QelButton } from '@vandrel/framework/kit/button';
import { dateFormat } from '@vandrel/framework/kit/dates';
import { RowTool } from '@vandrel/framework/kit/icon-button';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { type MinuteRange, type TimeWindow, timeAt } from '@vandrel/schedule-grid/geometry';
import { TimelineGrid } from '@vandrel/schedule-grid/timeline-grid';
import { displayTime, displayTimes } from '@vandrel/time/clock';
import type { LaborLevels } from '@vandrel/time/labor-levels';
import type { TimePreference } from '@vandrel/time/records';
import { parseISO } from 'date-fns';
import { range } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { CSSProperties } from 'react';
import { Parts, shortTimes } from '../schedule/shift-block';
import { shiftColor } from '../schedule/shift-color';
import { dayNumbered, daysOf, type Template } from '../shifts/template-shift';
import { rowDay, type TemplateShiftPiece } from './template-grid';
import { type TemplatesController, windowHours } from './templates-controller';
import type { Key } from './texts/en';

const idPrefix = 'vandrel.app.time.admin.schedule.template';
const stepOfHours = 2;

interface DayRow {
  number: number;
  weekday: string;
}

function daysIn(template: Template): DayRow[] {
  const weekday = dateFormat({ weekday: 'long' });
  const nameOf = (number: number) =>
    weekday.format(parseISO(dayNumbered(daysOf(template), number)));
  return range(1, template.NoOfDays + 1).map((number) => ({ number, weekday: nameOf(number) }));
}

interface ViewProps {
  templates: TemplatesController;
  template: Template;
}

/** Shows each day of a template as a row. Shifts can be moved by dragging. */
export const TemplateGrid = observer(function TemplateGrid({ templates, template }: ViewProps) {
  const text = useText<Key>();
  const { pieces, startHour, host, canEditShifts, levels, moveShift, openShift, addShift } =
    templates;
  const { preference } = host;
  const window: TimeWindow = { day: rowDay, startHour, hours: windowHours };
  const canChange = () => canEditShifts;
  return (
    <div className="time-template-grid">
      <TimelineGrid
        label={text(`${idPrefix}.shifts`, template.ScheduleTempName)}
        rows={daysIn(template)}
        rowKey={({ number }) => number}
        rowHeader={(day) => <DayHeader {...day} />}
        rowName={({ weekday, number }) => `${weekday}, ${text(`${idPrefix}.day`, number)}`}
        corner={<HourButtons templates={templates} />}
        items={({ number }) => pieces.filter(({ day }) => day === number)}
        itemKey={({ key }) => key}
        span={(piece) => piece}
        itemHeight={() => 44}
        window={window}
        step={15}
        columns={range(windowHours).map((hour) => {
          const time = timeAt(hour * 60, window);
          return shortTimes(displayTime(time, preference));
        })}
        timesText={({ start, end }) => displayTimes(start, end, preference)}
        render={({ item, ...visibleRange }) => (
          <TemplateBlock
            piece={item}
            preference={preference}
            levels={levels.value}
            visible={{ window, visibleRange }}
          />
        )}
        canMove={canChange}
        canResize={canChange}
        canTake={canChange}
        canOpen={canChange}
        onChange={(piece, to, { number }) => moveShift(piece, to, number)}
        onOpen={({ shift }) => openShift(shift)}
        addAutoId={({ number }) =>
          `vandrel.app.time.admin.schedule.grid.emptyshiftblock.${number - 1}`
        }
        onAdd={canEditShifts ? ({ number }) => addShift(number) : undefined}
      />
    </div>
  );
});

function DayHeader({ number, weekday }: DayRow) {
  const text = useText<Key>();
  return (
    <span className="time-template-day">
      <strong data-vndlautoid={`${idPrefix}.grid.day.name.${number - 1}`}>{weekday}</strong>
      <small data-vndlautoid={`${idPrefix}.grid.day.number.${number - 1}`}>
        {text(`${idPrefix}.day`, number)}
      </small>
    </span>
  );
}

const HourButtons = observer(function HourButtons({
  templates,
}: {
  templates: TemplatesController;
}) {
  const text = useText<Key>();
  const { startHour, moveHours } = templates;
  return (
    <span className="time-schedule-hours">
      <span>{text(`${idPrefix}.days`)}</span>
      <RowTool
        icon="chevron-left"
        label={text(`${idPrefix}.earlier`)}
        disabled={startHour === 0}
        onClick={() => moveHours(-stepOfHours)}
      />
      <RowTool
        icon="chevron-right"
        label={text(`${idPrefix}.later`)}
        disabled={startHour + windowHours === 24}
        onClick={() => moveHours(stepOfHours)}
      />
    </span>
  );
});

interface BlockProps {
  piece: TemplateShiftPiece;
  preference: TimePreference;
  /** Undefined while they are loading. */
  levels: LaborLevels | undefined;
  visible?: { window: TimeWindow; visibleRange: MinuteRange };
}

function TemplateBlock({ piece, preference, levels, visible }: BlockProps) {
  const text = useText<Key>();
  const { start, end, day, shift, pauses, transfers } = piece;
  const times = displayTimes(start, end, preference);
  const transferTexts = transfers.map((one) => {
    const time = displayTime(one.start, preference);
    const unitName = levels?.nameOf(one.details) || '–';
    return text(`${idPrefix}.transfer`, time, unitName);
  });
  return (
    <span
      className="time-shift"
      data-shift-id={shift.ShiftID}
      data-day-index-in-id={day}
      style={{ '--shift': shiftColor(shift.ColorCode) } as CSSProperties}
      title={[times, ...transferTexts].join('\n')}
    >
      {visible && <Parts parts={transfers} look="transfer" {...visible} />}
      {visible && <Parts parts={pauses} {...visible} />}
      <strong>{shortTimes(times)}</strong>
      {transferTexts.length > 0 && <small>{shortTimes(transferTexts.join(', '))}</small>}
    </span>
  );
}

/** Shows the template as a list of days, on screens that are too narrow for a grid. */
export const TemplateDayList = observer(function TemplateDays({ templates, template }: ViewProps) {
  const text = useText<Key>();
  const { pieces, host, canEditShifts, levels, openShift, addShift } = templates;
  const shiftsStartingOn = (number: number) =>
    pieces.filter(({ day, shift }) => day === number && shift.DayIndexIn === number);
  return (
    <ul
      className="time-schedule-people"
      aria-label={text(`${idPrefix}.shifts`, template.ScheduleTempName)}
    >
      {daysIn(template).map((day) => (
        <li key={day.number}>
          <div className="time-schedule-head">
            <DayHeader {...day} />
            {canEditShifts && (
              <QelButton
                kind="tertiary"
                size="small"
                icon="cross-plus"
                onClick={() => addShift(day.number)}
              >
                <span className="sr-only">
                  {text(`${idPrefix}.addOn`, day.weekday, day.number)}
                </span>
              </QelButton>
            )}
          </div>
          {shiftsStartingOn(day.number).length === 0 && <p>{text(`${idPrefix}.free`)}</p>}
          <QelCardList>
            {shiftsStartingOn(day.number).map((piece) => (
              <QelRow
                key={piece.key}
                onOpen={canEditShifts ? () => openShift(piece.shift) : undefined}
              >
                <TemplateBlock piece={piece} preference={host.preference} levels={levels.value} />
              </QelRow>
            ))}
          </QelCardList>
        </li>
      ))}
    </ul>
  );
});
