/*
 * Shows shifts of several people in a timeline, over part of a day or over a whole week. Both
 * states use the same component and choose steps and headings by the window they get. Moved or
 * resized shifts are kept in the component's state, so each mounted grid has its own copy and
 * starts again from the fixed data.
 */
import { TimelineGrid, type TimeSpan, type TimeWindow } from '@vandrel/schedule-grid/timeline-grid';
import { useState } from 'react';
import type { Page } from '../page';

interface Shift extends TimeSpan {
  id: number;
  person: string;
  /**
   * Time off is drawn in grey and can be neither moved nor resized.
   */
  isTimeOff?: boolean;
}

const people = ['Amara Cole', 'Ben Ortiz', 'Chloé Marin', 'Dev Patel'];
const at = (day: number, hour: string) => `2026-12-${day}T${hour}:00`;
/**
 * Two shifts cross midnight, so in the day view one begins before the window and the other ends
 * after it. The last two overlap from 12:00 to 14:00 in one row.
 */
const shifts: Shift[] = [
  { id: 1, person: 'Amara Cole', start: at(16, '08:00'), end: at(16, '16:30') },
  { id: 2, person: 'Ben Ortiz', start: at(15, '22:00'), end: at(16, '07:00') },
  { id: 3, person: 'Ben Ortiz', start: at(16, '18:00'), end: at(17, '02:00') },
  { id: 4, person: 'Chloé Marin', start: at(16, '12:00'), end: at(16, '16:00'), isTimeOff: true },
  { id: 5, person: 'Chloé Marin', start: at(16, '09:00'), end: at(16, '14:00') },
];
/**
 * Runs from 6:00 to 20:00.
 */
const day: TimeWindow = { day: '2026-12-16', startHour: 6, hours: 14 };
const week: TimeWindow = { day: '2026-12-13', startHour: 0, hours: 168 };
/**
 * Repeats the start and length of the day window, giving 6:00 to 19:00; keep the numbers in step.
 */
const hours = Array.from({ length: 14 }, (_, hour) => `${hour + 6}:00`);
const days = ['Sun 13', 'Mon 14', 'Tue 15', 'Wed 16', 'Thu 17', 'Fri 18', 'Sat 19'];
const timesOf = ({ start, end }: TimeSpan) => `${start.slice(11, 16)} – ${end.slice(11, 16)}`;

/**
 * The last person has a blocked stretch in the day view and takes no shifts in either view. A
 * change replaces the matching shift with a copy that has the new times and person. The match is
 * by identity, so the grid has to hand back the very object it got from items. Column 3 is the
 * current one in both views: Wed 16 in the week, 9:00 in the day.
 */
function Shifts({ window }: { window: TimeWindow }) {
  const [all, setAll] = useState(shifts);
  // Compares identity, so an equal copy of the week window would be treated as a day.
  const isWeek = window === week;
  return (
    <TimelineGrid
      label="Shifts"
      rows={people}
      rowKey={(person) => person}
      rowHeader={(person) => person}
      rowName={(person) => person}
      items={(person) => all.filter((shift) => shift.person === person)}
      itemKey={({ id }) => id}
      span={(shift) => shift}
      window={window}
      step={isWeek ? 1440 : 15}
      columns={isWeek ? days : hours}
      currentColumn={3}
      timesText={timesOf}
      render={({ item }) => (
        <span
          style={{
            display: 'block',
            height: '100%',
            padding: 8,
            borderRadius: 6,
            whiteSpace: 'nowrap',
            background: item.isTimeOff ? '#d8d8d8' : '#cfe3f7',
          }}
        >
          {timesOf(item)}
        </span>
      )}
      background={(person) =>
        isWeek || person !== 'Dev Patel' ? [] : [{ from: 0, to: 240, kind: 'unavailable' }]
      }
      canMove={({ isTimeOff }) => !isTimeOff}
      canResize={({ isTimeOff }) => !isTimeOff}
      canTake={(_, person) => person !== 'Dev Patel'}
      onChange={(shift, to, person) =>
        setAll((old) => old.map((one) => (one === shift ? { ...one, ...to, person } : one)))
      }
      onAdd={() => undefined}
      onOpen={() => undefined}
    />
  );
}

export const page: Page = {
  states: {
    'A day, with time off that can’t be moved': () => <Shifts window={day} />,
    'A week': () => <Shifts window={week} />,
  },
};
