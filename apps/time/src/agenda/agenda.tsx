import './agenda.css';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { startMeasure } from '@vandrel/framework/measured';
import { dayIn, displayTime } from '@vandrel/time/clock';
import type { TimePreference } from '@vandrel/time/records';
import type { CalendarEntry } from '@vandrel/time/schedules';
import { groupBy } from 'es-toolkit';
import { when } from 'mobx';
import { agendaAnalytics, countsOf } from './agenda-analytics';
import { useNearDayNames } from './near-days';
import type { Key } from './texts/en';
import type { Upcoming, UpcomingWeek } from './upcoming';

interface AgendaProps {
  upcoming: Upcoming;
  onOpenCalendar(): void;
}

const mark = 'Load [TimeApp Agenda]';

/** Sends the event once, even if the agenda is loaded again. */
function report({ week }: Upcoming) {
  const connect = () => {
    const stop = startMeasure(mark, { category: 'TimeApp', tags: ['employee', 'agenda load'] });
    const tell = () => {
      agendaAnalytics.load(week.value ? 'Success' : 'Fail', countsOf(week.value?.events ?? []));
      stop();
    };
    return when(() => week.state !== 'loading', tell);
  };
  return { connect };
}

/** Shows the shifts and days off of the next week. */
export function Agenda({ upcoming, onOpenCalendar }: AgendaProps) {
  const text = useText<Key>();
  const { week } = upcoming;
  useController(() => report(upcoming));
  const showCalendar = () => {
    agendaAnalytics.openCalendar(countsOf(week.value?.events ?? []));
    onOpenCalendar();
  };
  return (
    <QelCard
      header="app.time.agenda.title"
      actions={
        <QelButton
          kind="tertiary"
          text="app.time.agenda.calendar"
          autoId="employeeAgenda.calendar"
          onClick={showCalendar}
        />
      }
      autoId="vandrel.app.time.employee.employeeAgenda"
    >
      <QelLoad load={week} header="app.time.agenda.failed">
        {(found) =>
          found.events.length > 0 ? <Days {...found} /> : <p>{text('app.time.agenda.none')}</p>
        }
      </QelLoad>
    </QelCard>
  );
}

const cell = (row: number, column: number) =>
  `vandrel.app.time.employee.employeeAgenda.event_row_${row}_column_${column}`;

function Days({ events, preference, now, until }: UpcomingWeek) {
  const text = useText<Key>();
  const dates = useDates();
  const near = useNearDayNames(now);
  let row = -1;
  return (
    <>
      <ul className="agenda">
        {Object.entries(groupBy(events, ({ start }) => dayIn(start))).map(([day, some]) => (
          <li key={day}>
            <span className="agenda-day" data-vndlautoid={cell(row + 1, 0)}>
              {near[day] && <strong>{near[day]}</strong>}
              <span>{dates.day(day, 'shortWeekday')}</span>
            </span>
            <ul className="agenda-events">
              {some.map((event) => {
                row += 1;
                return (
                  <Event
                    key={`${event.kind} ${event.id}`}
                    event={event}
                    preference={preference}
                    row={row}
                  />
                );
              })}
            </ul>
          </li>
        ))}
      </ul>
      <p className="agenda-until">{text('app.time.agenda.until', dates.day(until, 'weekday'))}</p>
    </>
  );
}

function Event({
  event,
  preference,
  row,
}: {
  event: CalendarEntry;
  preference: TimePreference;
  row: number;
}) {
  const text = useText();
  const { kind, start, end, name, color } = event;
  const title = () => {
    if (kind === 'shift')
      return `${text('app.time.Work')} · ${name || text('app.time.shared.unassigned')}`;
    return kind === 'timeOff' ? name : text('app.time.agenda.requested', name);
  };
  return (
    <li className="agenda-event" style={{ borderInlineStartColor: color }}>
      <span data-vndlautoid={cell(row, 1)}>
        {displayTime(start, preference)} – {displayTime(end, preference)}
      </span>
      <span data-vndlautoid={cell(row, 2)}>{title()}</span>
    </li>
  );
}
