import './events.css';
import { type Day, daysBetween, today } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { openDrawer } from '@vandrel/framework/drawers';
import { onBroadcast } from '@vandrel/framework/eventing';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { partition, sortBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { calendarAnalytics, eventAnalytics } from '../analytics/event-analytics';
import { EVENTS_CHANGED, type EventChange } from '../data/events-service';
import type { CalendarEvent, CustomEvent } from '../data/records';
import type { Key } from '../texts/en';
import { type DayLine, dayOf, eventKindDetails, isCustom, linesOf, withChange } from './day-events';
import { PersonRow } from './person-row';

export interface DayDrawerContext {
  day: Day;
  events: readonly CalendarEvent[];
  canAdd: boolean;
}

/** If more employees have the same type of event, a separate drawer lists the rest. */
const maxPeople = 10;

/**
 * Controls the drawer with one day. It adds events that were saved or deleted since the drawer was
 * opened.
 */
class DayController {
  readonly drawer = new DrawerBase<DayDrawerContext>();
  private changes: readonly EventChange[] = [];

  constructor() {
    observed(this);
  }
  connect(place: Place) {
    this.drawer.connect(place);
    return onBroadcast<EventChange>(EVENTS_CHANGED, (change) => {
      if (change.caid === place.company?.caid) this.changes = [...this.changes, change];
    });
  }
  get events(): readonly CalendarEvent[] {
    const { day, events = [] } = this.drawer.context ?? {};
    return this.changes.reduce(withChange, events).filter((event) => dayOf(event) === day);
  }
}

/** Shows one day of the calendar: first the events of employees by type, then the custom events. */
export const DayDrawer = observer(function DayDrawer() {
  const dates = useDates();
  const { drawer, events } = useController(() => new DayController());
  if (!drawer.context) return null;
  const { day, canAdd } = drawer.context;
  const [customEvents, peopleEvents] = partition(events, isCustom);
  const add = () => {
    eventAnalytics.begin('Calendar: Date Details', 'Footer');
    openDrawer('vandrel.app.humanresources.drawers.addEventDrawer', { day });
  };
  return (
    <DrawerFrame
      title={dates.day(day, 'weekday')}
      actions={
        canAdd && <QelButton kind="primary" text="hr.event.add" autoId="hr.day.add" onClick={add} />
      }
    >
      <div className="hr-day">
        {events.length === 0 && <QelEmptyStateMessage icon="calendar-event" title="hr.day.empty" />}
        {linesOf(peopleEvents).map((line) => (
          <PeopleCard key={line.kind} line={line} day={day} />
        ))}
        {customEvents.length > 0 && (
          <QelCard header="hr.events.planned">
            <QelCardList>
              {sortBy(customEvents, ['eventTitle']).map((event) => (
                <CustomRow key={event.eventId} event={event} day={day} />
              ))}
            </QelCardList>
          </QelCard>
        )}
      </div>
    </DrawerFrame>
  );
});

function PeopleCard({ line, day }: { line: DayLine; day: Day }) {
  const text = useText<Key>();
  const { kind, events } = line;
  const { icon, several, title: single } = eventKindDetails[kind];
  const people = events.filter((event) => !isCustom(event));
  const title = single && people.length === 1 ? text(single) : text(several, people.length);
  const showAll = () =>
    openDrawer('vandrel.app.humanresources.drawers.groupEventsDrawer', {
      day,
      title,
      events: people,
    });
  return (
    <QelCard
      collapsible
      header={
        <span className="hr-event-line">
          <QelIcon name={icon} />
          <span>{title}</span>
        </span>
      }
      onToggle={() => calendarAnalytics.foldEvent(title, people.length, daysBetween(today(), day))}
      actions={
        people.length > maxPeople && (
          <QelButton kind="tertiary" text="hr.events.all" onClick={showAll} />
        )
      }
    >
      <QelCardList>
        {people.slice(0, maxPeople).map((event, index) => (
          <PersonRow key={index} event={event} />
        ))}
      </QelCardList>
    </QelCard>
  );
}

function CustomRow({ event, day }: { event: CustomEvent; day: Day }) {
  const text = useText<Key>();
  const open = () => {
    calendarAnalytics.editEvent(
      daysBetween(today(), day),
      event.isCompanyWide === true,
      event.inviteeList?.length ?? 0,
    );
    openDrawer('vandrel.app.humanresources.drawers.editEventDrawer', { event });
  };
  return (
    <QelRow onOpen={open} autoId={`hr.day.event.${event.eventId}`}>
      <span className="zrt-lines">
        {event.eventTitle ?? text('hr.event.untitled')}
        {event.eventLocation && <small>{event.eventLocation}</small>}
      </span>
      <QelIcon name="arrow-line-right" />
    </QelRow>
  );
}
