import './agenda.css';
import { addDays, type Day, today } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import type { TimeAccount } from '@vandrel/time/account';
import { dayIn, displayTime } from '@vandrel/time/clock';
import type { TimePreference } from '@vandrel/time/records';
import { isApprovedTimeOff, isShift, type Plan } from '@vandrel/time/schedules';
import { groupBy } from 'es-toolkit';
import { agendaAnalytics, countsOf } from './agenda-analytics';
import { AgendaController } from './agenda-controller';
import type { Key } from './texts/en';

interface AgendaProps {
  account: TimeAccount;
  /** Somebody wants to see more. */
  onCalendar(): void;
}

/** What the next week brings. */
export function Agenda({ account, onCalendar }: AgendaProps) {
  const text = useText<Key>();
  const { agenda } = useController(() => new AgendaController(account));
  const showCalendar = () => {
    agendaAnalytics.trackTileNavigation(countsOf(agenda.value?.events ?? []));
    onCalendar();
  };
  return (
    <QelCard
      header={text('app.time.agenda.title')}
      actions={<QelButton kind="tertiary" text="app.time.agenda.calendar" autoId="employeeAgenda.calendar" onClick={showCalendar} />}
      autoId="vandrel.app.time.employee.employeeAgenda"
    >
      <QelLoad load={agenda} header="app.time.agenda.failed">
        {({ events, preference }) =>
          events.length > 0 ? <Days events={events} preference={preference} /> : <p>{text('app.time.agenda.none')}</p>
        }
      </QelLoad>
    </QelCard>
  );
}

const cell = (row: number, column: number) => `vandrel.app.time.employee.employeeAgenda.event_row_${row}_column_${column}`;

function Days({ events, preference }: { events: readonly Plan[]; preference: TimePreference }) {
  let row = -1;
  return (
    <ul className="agenda">
      {Object.entries(groupBy(events, ({ start }) => dayIn(start))).map(([day, some]) => (
        <li key={day}>
          <DayName day={day} autoId={cell(row + 1, 0)} />
          <ul>
            {some.map((event) => {
              row += 1;
              return <Event key={`${event.eventType} ${event.id}`} event={event} preference={preference} row={row} />;
            })}
          </ul>
        </li>
      ))}
    </ul>
  );
}

function DayName({ day, autoId }: { day: Day; autoId: string }) {
  const text = useText<Key>();
  const dates = useDates();
  const near: Record<Day, Key> = {
    [addDays(today(), -1)]: 'app.time.agenda.yesterday',
    [today()]: 'app.time.agenda.today',
    [addDays(today(), 1)]: 'app.time.agenda.tomorrow',
  };
  return (
    <span className="agenda-day" data-vndlautoid={autoId}>
      {near[day] && <strong>{text(near[day])}</strong>}
      <span>{dates.day(day, 'shortWeekday')}</span>
    </span>
  );
}

function Event({ event, preference, row }: { event: Plan; preference: TimePreference; row: number }) {
  const text = useText();
  const { start, end, name, color } = event;
  const title = () => {
    if (isShift(event)) return `${text('app.time.Work')} · ${name || text('app.time.shared.unassigned')}`;
    return isApprovedTimeOff(event) ? name : text('app.time.agenda.requested' satisfies Key, name);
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
