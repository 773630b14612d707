import { type Day, dayOf, daysBetween, today } from '@vandrel/core/day';
import { openDrawer } from '@vandrel/framework/drawers';
import { logAndSwallow } from '@vandrel/framework/errors';
import { onBroadcast } from '@vandrel/framework/eventing';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { isStaff } from '@vandrel/framework/runtime-config';
import { keep, kept } from '@vandrel/framework/way-back';
import { addMonths, daysOf, type Month, monthOf } from '@vandrel/schedule-grid/month-grid';
import { countBy } from 'es-toolkit';
import { reaction } from 'mobx';
import { calendarReports, eventReports, eventTimings, type MonthShown } from '../analytics/event-reports';
import { logErrors } from '../data/event-errors';
import { EVENTS_CHANGED, type EventChange, events } from '../data/events-service';
import { ownChoices } from '../data/own-choices';
import type { CalendarEvent, EventError } from '../data/records';
import { byDay, isCustom, type Line, linesOf, type PeopleKind, peopleKinds, withChange } from '../events/day-events';

/** Whole months around the one in sight: who turns to the next one does not wait. */
const monthsAround = 2;
const MONTH = 'hr.calendar.month';
const SHOWN = 'calendar';

interface Loaded {
  /** The month in the middle. */
  around: Month;
  events: readonly CalendarEvent[];
  errors: readonly EventError[];
  /** How many of the changes made here the service knew of by then. */
  known: number;
}

/** A company's events by month. */
export class CalendarController {
  readonly load = new Load(() => this.find());
  month: Month = monthOf(today());
  /** Kinds that the user does not want to see. What the company has planned always shows. */
  hidden: readonly PeopleKind[] = [];
  /** Nobody plans for a company that they have left, and the firm's staff for none. */
  canAdd = false;
  private changes: readonly EventChange[] = [];
  private place: Place | undefined = undefined;
  private isFirst = true;
  /** Somebody has pressed it before its events were there. */
  private wanted: Day | undefined = undefined;

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.place = place;
    this.month = kept<Month>(MONTH, place) ?? monthOf(today());
    this.changes = [];
    this.canAdd = false;
    eventTimings.begin();
    void this.load.run();
    void this.askWhetherToAdd(place.company);
    return [this.load.end, onBroadcast<EventChange>(EVENTS_CHANGED, this.take), reaction(() => this.isLoading, this.openWanted)];
  }

  get isLoading(): boolean {
    return this.load.state === 'loading';
  }
  get errors(): readonly EventError[] {
    return this.load.value?.errors ?? [];
  }
  /** By the kinds that are chosen. */
  get filters(): readonly PeopleKind[] {
    return peopleKinds.filter((kind) => !this.hidden.includes(kind));
  }

  /** What each day says. Read it where the screen observes: the grid draws its days by itself. */
  get lines(): ReadonlyMap<Day, readonly Line[]> {
    return new Map(Array.from(this.days, ([day, found]) => [day, linesOf(found)]));
  }

  turnTo(month: Month) {
    const shown = this.monthShown(this.month);
    if (month === addMonths(this.month, 1)) calendarReports.next(shown);
    else if (month === addMonths(this.month, -1)) calendarReports.previous(shown);
    else calendarReports.today({ ...this.monthShown(month), month: Number(month.slice(5)) - 1 });
    this.show(month);
  }
  pick(day: Date | null) {
    if (!day) return;
    calendarReports.openDateSelector();
    this.show(monthOf(dayOf(day)));
  }

  filter(shown: readonly PeopleKind[]) {
    this.hidden = peopleKinds.filter((kind) => !shown.includes(kind));
    calendarReports.applyFilters(this.filters);
    void ownChoices.write(SHOWN, Object.fromEntries(peopleKinds.map((kind) => [kind, shown.includes(kind)])));
  }

  openDay(day: Day) {
    if (this.isLoading) {
      this.wanted = day;
      return;
    }
    calendarReports.openEvent(daysBetween(today(), day), this.filters);
    openDrawer('vandrel.app.humanresources.drawers.eventsCalendarViewDrawer', {
      day,
      events: this.days.get(day) ?? [],
      canAdd: this.canAdd,
    });
  }
  private openWanted() {
    const day = this.wanted;
    this.wanted = undefined;
    if (day && this.load.state === 'loaded') this.openDay(day);
  }
  addEvent() {
    eventReports.begin('Calendar', 'Stage Header');
    openDrawer('vandrel.app.humanresources.drawers.addEventDrawer', {});
  }

  /** With what has been saved or deleted since: the service need not be asked for that. */
  private get events(): readonly CalendarEvent[] {
    const { events: found = [], known } = this.load.value ?? {};
    return this.changes.slice(known).reduce(withChange, found);
  }
  private get days(): ReadonlyMap<Day, readonly CalendarEvent[]> {
    return byDay(this.events.filter((event) => isCustom(event) || !this.hidden.includes(event.type)));
  }
  private monthShown(month: Month): MonthShown {
    const [year = 0, at = 0] = month.split('-').map(Number);
    return { month: at, year, filters: this.filters };
  }

  private show(month: Month) {
    this.month = month;
    if (this.place) keep(MONTH, this.place, month);
    const { value } = this.load;
    // The weeks at its beginning and end show days of the months beside it.
    const isThere = value && [-1, 0, 1].some((by) => addMonths(value.around, by) === month);
    // What is on its way may be for a month that nobody looks at anymore.
    if (!isThere || this.isLoading) void this.load.replace();
  }

  private take(change: EventChange) {
    if (change.caid === this.place?.company?.caid) this.changes = [...this.changes, change];
  }

  private async find(): Promise<Loaded> {
    const { month, place, isFirst } = this;
    const { length: known } = this.changes;
    const company = place?.company;
    if (!company) return { around: month, events: [], errors: [], known };
    const from = `${addMonths(month, -monthsAround)}-01`;
    const to = daysOf(addMonths(month, monthsAround)).at(-1)!;
    const [found, chosen] = await Promise.all([
      events.find(company, { from, to }).catch((error) => {
        logErrors(error);
        throw error;
      }),
      isFirst ? ownChoices.read<Record<PeopleKind, boolean>>(SHOWN) : undefined,
    ]);
    logErrors(found.errors);
    if (chosen) {
      this.hidden = peopleKinds.filter((kind) => chosen[kind] === false);
      this.isFirst = false;
      eventTimings.end();
    }
    const none = { Birthday: 0, Anniversary: 0, NextRaise: 0, Custom: 0 };
    const counts = { all: found.events.length, ...none, ...countBy(found.events, ({ type }) => type) };
    calendarReports.shown(this.filters, new Date(`${month}-01T00:00`), counts);
    return { around: month, ...found, known };
  }

  private async askWhetherToAdd(company: ClientSelectionItem | undefined) {
    if (!company || isStaff()) return;
    const hasLeft = await events.hasLeft(company).catch(logAndSwallow('Whether the user still works there is not known.'));
    if (this.place?.company === company) this.canAdd = !hasLeft;
  }
}
