import { isEqual } from 'es-toolkit';
import { type GlobalState, GlobalStateService } from '../global-state/global-state';
import { type HistoryEntry, hashQuery } from '../hash-query/hash-query';
import { inject } from '../injector/injector';
import type { Place } from '../place/place';
import { formatRoute, nonContainerTargets, type Route, routesFromHash } from '../route-utils/route-utils';
import { keepScreenState, keptScreenState, pushWithTrail } from '../way-back/way-back';

/** Where somebody is in a wizard, or wants to be. */
export interface StepsPlace<V extends string = string> {
  /** What it is about, by its key, such as a payroll. */
  subjectId?: string;
  /** Left out, `enter` decides. */
  step?: V;
}

/** Under this name the routes are kept for the way back. */
const KEPT = 'routes';

/**
 * Keeps the place of a wizard as a route in the address, so that a reload, a bookmark and the browser's buttons lead there, and for
 * whoever comes back by a trail. A wizard in a step of another one has its route after that one's, and leaves whatever stands before
 * it alone.
 */
export class StepsAddress<V extends string> {
  /** The application that it stands in, as long as it is on the page. */
  private screen: Place | undefined = undefined;
  /** The routes before its own, as of the last time it was written. */
  private around: readonly Route[] = [];
  /** The entry of the browser's history that stands for where the user is. */
  private entry?: HistoryEntry | null;
  /** Not every browser has it. */
  private readonly navigation = 'navigation' in window ? window.navigation : undefined;

  constructor(
    private readonly name: string | undefined,
    private readonly isStep: (id: unknown) => id is V,
    private readonly current: () => StepsPlace<V>,
  ) {}

  connect(screen: Place, follow: (place: StepsPlace<V>) => void): (() => void)[] {
    const { name } = this;
    if (!name) return [];
    this.screen = screen;
    nonContainerTargets.add(name);
    const listening = new AbortController();
    this.navigation?.addEventListener('currententrychange', this.noteEntry, { signal: listening.signal });
    return [
      hashQuery.watch(() => {
        const place = this.placeHere();
        if (place) follow(place);
      }),
      () => {
        listening.abort();
        nonContainerTargets.delete(name);
        this.screen = undefined;
      },
    ];
  }

  /** Where the address leads. Where it speaks of something else, as for whoever comes back by a trail: where they have been. */
  first(state: GlobalState): StepsPlace<V> {
    // Staff have just chosen a client: the address may speak of another one's.
    return (!state.selectedInternalClient && this.read(state)) || this.placeIn(this.routesLeft);
  }

  /** `isSame`: only what it is called has changed, so whatever stands after it stays. */
  write(history: 'push' | 'replace', { subjectId, step }: StepsPlace<V> = this.current(), isSame = false): void {
    const { name, screen } = this;
    if (!name || !screen) return;
    const isOurs = this.isOurs(inject(GlobalStateService).getState());
    const routes = isOurs ? routesFromHash() : this.routesLeft;
    const { before, own } = this.split(routes);
    const isNowhere = subjectId === undefined && step === undefined;
    const route = isNowhere ? undefined : { target: name, component: step ?? null, ...(subjectId !== undefined && { context: subjectId }) };
    // What stands after it belongs to what it shows.
    const after = isSame ? routes.slice(before.length + 1) : [];
    const next = isEqual(route, own) ? routes : [...before, ...(route ? [route] : []), ...after];
    if (isOurs) {
      this.around = before;
      const how = this.isOfOther ? 'replace' : history;
      if (next !== routes) pushWithTrail(screen, () => hashQuery.assign({ route: next.map(formatRoute) }, how));
      window.history.replaceState({ ...window.history.state, company: screen.company?.caid }, '');
      this.noteEntry();
    }
    keepScreenState(KEPT, screen, next);
  }

  /** Waits until the change that opens the application has reached the address. */
  writeOnceHere(): void {
    const remove = inject(GlobalStateService).subscribe(({ app }) => {
      remove();
      if (app?.id === this.screen?.id) setTimeout(() => this.write('replace'));
    });
  }

  /** The user stays where they are, though the address may have changed already. */
  restore(): void {
    const place = this.placeHere();
    if (place && !isEqual(place, this.current()) && !hashQuery.returnTo(this.entry)) this.write('replace');
  }

  /** As an application or a company changes, the address may still be the former one's. */
  private isOurs({ clients }: GlobalState): boolean {
    const { app, clients: shown = [] } = hashQuery.read();
    const caids = clients.map(({ caid }) => caid);
    return this.screen !== undefined && app === this.screen.id && isEqual([shown].flat(), caids);
  }

  private readonly noteEntry = () => {
    if (isEqual(this.placeHere(), this.current())) this.entry = hashQuery.entry;
  };

  /** None where something around it has changed: with that it goes, or gets its new place. */
  private placeHere(): StepsPlace<V> | undefined {
    const place = this.read(inject(GlobalStateService).getState());
    return place && isEqual(this.split(routesFromHash()).before, this.around) ? place : undefined;
  }

  /** None while the address speaks of something else, or a link with a context of its own is being followed. */
  private read(state: GlobalState): StepsPlace<V> | undefined {
    if (!this.isOurs(state) || hashQuery.read().appContext !== undefined) return undefined;
    return this.placeIn(this.isOfOther ? [] : routesFromHash());
  }
  /** Staff have turned to another client since this entry of the browser’s history was written: no address names it. */
  private get isOfOther(): boolean {
    const { company = this.screen?.company?.caid } = history.state ?? {};
    return company !== this.screen?.company?.caid;
  }
  private placeIn(routes: readonly Route[]): StepsPlace<V> {
    const { component, context } = this.split(routes).own ?? {};
    return { subjectId: typeof context === 'string' ? context : undefined, step: this.isStep(component) ? component : undefined };
  }

  /** Those of all wizards of the application, also for staff, whom no address follows. */
  private get routesLeft(): readonly Route[] {
    return (this.screen && keptScreenState<Route[]>(KEPT, this.screen)) ?? [];
  }
  private split(routes: readonly Route[]): { before: readonly Route[]; own: Route | undefined } {
    const at = routes.findIndex(({ target }) => target === this.name);
    return { before: at < 0 ? routes : routes.slice(0, at), own: routes[at] };
  }
}
