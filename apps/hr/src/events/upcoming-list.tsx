import './events.css';
import type { Day } from '@vandrel/core/day';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { dateFormat, useDates } from '@vandrel/framework/kit/dates';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { isStaff } from '@vandrel/framework/runtime-config';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { parseISO } from 'date-fns';
import { useRef, useState } from 'react';
import { eventKinds } from '../data/codes';
import type { Key } from '../texts/en';
import { type DayLine, eventKindDetails, isCustom } from './day-events';
import { useLineText } from './event-line';
import { openPersonOf, useMayOpenPeople } from './open-person';
import type { UpcomingDay } from './upcoming';

/** How many days are shown at first. Large companies have events on every day. */
const daysAtFirst = 7;

/**
 * Lists the next events by day. A line with several employees opens the day, and a raise opens the
 * employee's pay.
 */
export function UpcomingList({ days }: { days: readonly UpcomingDay[] }) {
  const [showsAll, setShowsAll] = useState(false);
  const shownDays = showsAll ? days : days.slice(0, daysAtFirst);
  const list = useRef<HTMLUListElement>(null);
  const showAll = () => {
    setShowsAll(true);
    // Moves the focus to the list, because the pressed button disappears.
    list.current!.focus({ preventScroll: true });
  };
  return (
    <>
      <ul ref={list} tabIndex={-1} className="hr-upcoming">
        {shownDays.map(({ day, lines }, index) => (
          <li key={day}>
            <DayBadge day={day} />
            <QelCardList>
              {lines.map((line) => (
                <UpcomingRow
                  key={line.kind}
                  day={day}
                  line={line}
                  autoId={`eventGridRow.${index}`}
                />
              ))}
            </QelCardList>
          </li>
        ))}
      </ul>
      {shownDays.length < days.length && (
        <QelButton size="small" text="hr.events.later" onClick={showAll} />
      )}
    </>
  );
}

function DayBadge({ day }: { day: Day }) {
  const dates = useDates();
  return (
    <div className="hr-day-badge">
      <span className="sr-only">{dates.day(day, 'weekday')}</span>
      <small aria-hidden>{dateFormat({ month: 'short' }).format(parseISO(day))}</small>
      <strong aria-hidden>{Number(day.slice(8))}</strong>
    </div>
  );
}

function UpcomingRow({ day, line, autoId }: { day: Day; line: DayLine; autoId: string }) {
  const text = useText<Key>();
  const lineText = useLineText();
  const { company } = usePlace();
  const mayOpenPeople = useMayOpenPeople();
  const { kind, events } = line;
  const [first] = events;
  const { icon, title } = eventKindDetails[kind];
  const openDay = () => {
    // Some portals show the day in a separate component, in which no events can be added.
    const isComponent = isSwitchedOn('CALENDAR_COMPONENT_TOGGLE');
    const id = isComponent
      ? 'EventsCalendarDrawer'
      : 'vandrel.app.humanresources.drawers.eventsCalendarViewDrawer';
    openDrawer(id, { day, events, canAdd: !isComponent && !isStaff() });
  };
  const canOpenPay = kind === eventKinds.nextRaise && mayOpenPeople && company && !isCustom(first);
  let open: (() => void) | undefined;
  if (events.length > 1) open = openDay;
  else if (canOpenPay) open = () => openPersonOf(first, company, 'pay');
  return (
    <QelRow onOpen={open} autoId={autoId}>
      <QelIcon name={icon} />
      <span className="zrt-lines">
        {lineText(line)}
        {title && events.length === 1 && <small>{text(title)}</small>}
      </span>
      {open && <QelIcon name="arrow-line-right" />}
    </QelRow>
  );
}
