import { type Day, dayOf, daysBetween, today } from '@vandrel/core/day';
import { openDrawer } from '@vandrel/framework/drawers';
import { logAndSwallow } from '@vandrel/framework/errors';
import { onBroadcast } from '@vandrel/framework/eventing';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { isStaff } from '@vandrel/framework/runtime-config';
import { keepScreenState, keptScreenState } from '@vandrel/framework/way-back';
import { daysOf, type Month, moveMonth, yearMonthOf } from '@vandrel/schedule-grid/month-grid';
import { countBy } from 'es-toolkit';
import { reaction } from 'mobx';
import {
  calendarAnalytics,
  eventAnalytics,
  eventTimings,
  type MonthShown,
} from '../analytics/event-analytics';
import { logErrors } from '../data/event-errors';
import { EVENTS_CHANGED, type EventChange, events } from '../data/events-service';
import { hrPreferences } from '../data/hr-preferences';
import type { CalendarEvent, EventError } from '../data/records';
import {
  byDay,
  type DayLine,
  isCustom,
  linesOf,
  type PersonEventKind,
  personEventKinds,
  withChange,
} from '../events/day-events';

/**
 * How many months before and after the visible month are loaded, too. The next month then opens
 * without waiting.
 */
const monthsAround = 2;
const MONTH = 'hr.calendar.month';
const SHOWN_KINDS = 'calendar';

interface LoadedEvents {
  /** The month that was visible when the events were requested. */
  month: Month;
  events: readonly CalendarEvent[];
  errors: readonly EventError[];
  /** How many of the `changes` were made before the request, and are in the response. */
  knownChanges: number;
}

export class CalendarController {
  readonly load = new Load(() => this.loadEvents());
  month: Month = yearMonthOf(today());
  /** The event types that the user has hidden. Custom events are always visible. */
  hiddenKinds: readonly PersonEventKind[] = [];
  /** False for users who have left the company, and for the firm's staff. */
  canAdd = false;
  private changes: readonly EventChange[] = [];
  private place: Place | undefined = undefined;
  private isFirst = true;
  /** The day that the user pressed while the events were loading. It opens once they are loaded. */
  private dayToOpen: Day | undefined = undefined;

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.place = place;
    this.month = keptScreenState<Month>(MONTH, place) ?? yearMonthOf(today());
    this.changes = [];
    this.canAdd = false;
    eventTimings.begin();
    void this.load.clearAndLoad();
    void this.checkWhetherUserCanAdd(place.company);
    return [
      this.load.end,
      onBroadcast<EventChange>(EVENTS_CHANGED, this.addChange),
      reaction(() => this.isLoading, this.openWaitingDay),
    ];
  }

  get isLoading(): boolean {
    return this.load.state === 'loading';
  }
  get errors(): readonly EventError[] {
    return this.load.value?.errors ?? [];
  }
  get shownKinds(): readonly PersonEventKind[] {
    return personEventKinds.filter((kind) => !this.hiddenKinds.includes(kind));
  }

  /**
   * The lines of each day. Read it in the observer component, because the grid renders its days by
   * itself.
   */
  get linesByDay(): ReadonlyMap<Day, readonly DayLine[]> {
    return new Map(Array.from(this.days, ([day, events]) => [day, linesOf(events)]));
  }

  turnTo(month: Month) {
    const shown = this.monthShown(this.month);
    if (month === moveMonth(this.month, 1)) calendarAnalytics.next(shown);
    else if (month === moveMonth(this.month, -1)) calendarAnalytics.previous(shown);
    else calendarAnalytics.today({ ...this.monthShown(month), month: Number(month.slice(5)) - 1 });
    this.show(month);
  }
  pick(day: Date | null) {
    if (!day) return;
    calendarAnalytics.openDateSelector();
    this.show(yearMonthOf(dayOf(day)));
  }

  filter(shownKinds: readonly PersonEventKind[]) {
    this.hiddenKinds = personEventKinds.filter((kind) => !shownKinds.includes(kind));
    calendarAnalytics.applyFilters(this.shownKinds);
    const isShown = Object.fromEntries(
      personEventKinds.map((kind) => [kind, shownKinds.includes(kind)]),
    );
    void hrPreferences.write(SHOWN_KINDS, isShown);
  }

  openDay(day: Day) {
    if (this.isLoading) {
      this.dayToOpen = day;
      return;
    }
    calendarAnalytics.openEvent(daysBetween(today(), day), this.shownKinds);
    openDrawer('vandrel.app.humanresources.drawers.eventsCalendarViewDrawer', {
      day,
      events: this.days.get(day) ?? [],
      canAdd: this.canAdd,
    });
  }
  private openWaitingDay() {
    const day = this.dayToOpen;
    this.dayToOpen = undefined;
    if (day && this.load.state === 'loaded') this.openDay(day);
  }
  addEvent() {
    eventAnalytics.begin('Calendar', 'Stage Header');
    openDrawer('vandrel.app.humanresources.drawers.addEventDrawer', {});
  }

  /** The loaded events with all changes since then, so that a save needs no new request. */
  private get events(): readonly CalendarEvent[] {
    const { events: loaded = [], knownChanges } = this.load.value ?? {};
    return this.changes.slice(knownChanges).reduce(withChange, loaded);
  }
  private get days(): ReadonlyMap<Day, readonly CalendarEvent[]> {
    const shownEvents = this.events.filter(
      (event) => isCustom(event) || !this.hiddenKinds.includes(event.type),
    );
    return byDay(shownEvents);
  }
  private monthShown(month: Month): MonthShown {
    const [year = 0, monthNumber = 0] = month.split('-').map(Number);
    return { month: monthNumber, year, filters: this.shownKinds };
  }

  private show(month: Month) {
    this.month = month;
    if (this.place) keepScreenState(MONTH, this.place, month);
    const { value } = this.load;
    // The first and last weeks also show days of the months before and after.
    const isLoaded = value && [-1, 0, 1].some((by) => moveMonth(value.month, by) === month);
    // The running request may be for a month that the user has already left.
    if (!isLoaded || this.isLoading) void this.load.keepAndLoad();
  }

  private addChange(change: EventChange) {
    if (change.caid === this.place?.company?.caid) this.changes = [...this.changes, change];
  }

  private async loadEvents(): Promise<LoadedEvents> {
    const { month, place, isFirst } = this;
    const knownChanges = this.changes.length;
    const company = place?.company;
    if (!company) return { month, events: [], errors: [], knownChanges };
    const from = `${moveMonth(month, -monthsAround)}-01`;
    const to = daysOf(moveMonth(month, monthsAround)).at(-1)!;
    const [found, isShown] = await Promise.all([
      events.find(company, { from, to }).catch((error) => {
        logErrors(error);
        throw error;
      }),
      isFirst ? hrPreferences.read<Record<PersonEventKind, boolean>>(SHOWN_KINDS) : undefined,
    ]);
    logErrors(found.errors);
    if (isShown) {
      this.hiddenKinds = personEventKinds.filter((kind) => isShown[kind] === false);
      this.isFirst = false;
      eventTimings.end();
    }
    const noEvents = { Birthday: 0, Anniversary: 0, NextRaise: 0, Custom: 0 };
    const counts = {
      all: found.events.length,
      ...noEvents,
      ...countBy(found.events, ({ type }) => type),
    };
    calendarAnalytics.shown(this.shownKinds, new Date(`${month}-01T00:00`), counts);
    return { month, ...found, knownChanges };
  }

  private async checkWhetherUserCanAdd(company: ClientSelectionItem | undefined) {
    if (!company || isStaff()) return;
    const hasLeft = await events
      .hasUserLeft(company)
      .catch(logAndSwallow('Whether the user still works there is not known.'));
    if (this.place?.company === company) this.canAdd = !hasLeft;
  }
}
