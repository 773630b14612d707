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
    const reportLoaded = () => {
      agendaAnalytics.load(week.value ? 'Success' : 'Fail', countsOf(week.value?.events ?? []));
      stop();
    };
    return when(() => week.state !== 'loading', reportLoaded);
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
        {(loaded) =>
          loaded.events.length > 0 ? <Days week={loaded} /> : <p>{text('app.time.agenda.none')}</p>
        }
      </QelLoad>
    </QelCard>
  );
}

const cellId = ({ row, column }: { row: number; column: number }) =>
  `vandrel.app.time.employee.employeeAgenda.event_row_${row}_column_${column}`;

function Days({ week: { events, preference, now, until } }: { week: UpcomingWeek }) {
  const text = useText<Key>();
  const dates = useDates();
  const nearDayNames = useNearDayNames(now);
  const eventsByDay = groupBy(events, ({ start }) => dayIn(start));
  return (
    <>
      <ul className="agenda">
        {Object.entries(eventsByDay).map(([day, eventsOfDay]) => (
          <li key={day}>
            <span
              className="agenda-day"
              data-vndlautoid={cellId({ row: events.indexOf(eventsOfDay[0]!), column: 0 })}
            >
              {nearDayNames[day] && <strong>{nearDayNames[day]}</strong>}
              <span>{dates.day(day, 'shortWeekday')}</span>
            </span>
            <ul className="agenda-events">
              {eventsOfDay.map((event) => (
                <Event
                  key={`${event.kind} ${event.id}`}
                  event={event}
                  preference={preference}
                  row={events.indexOf(event)}
                />
              ))}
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
      <span data-vndlautoid={cellId({ row, column: 1 })}>
        {displayTime(start, preference)} – {displayTime(end, preference)}
      </span>
      <span data-vndlautoid={cellId({ row, column: 2 })}>{title()}</span>
    </li>
  );
}
