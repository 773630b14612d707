import { isEqual } from 'es-toolkit';
import { type GlobalState, GlobalStateService } from '../global-state/global-state';
import { type HistoryEntry, hashQuery } from '../hash-query/hash-query';
import { inject } from '../injector/injector';
import type { Place } from '../place/place';
import {
  formatRoute,
  nonContainerTargets,
  type Route,
  routesFromHash,
} from '../route-utils/route-utils';
import { keepScreenState, keptScreenState, pushWithTrail } from '../way-back/way-back';

/** A position in a wizard. */
export interface StepsPlace<V extends string = string> {
  /** The id of the record that the wizard edits, such as a payroll. */
  subjectId?: string;
  /** By default, `enter` chooses the step. */
  step?: V;
}

/** The name under which the routes are saved, for users who come back through a `QelBackLink`. */
const KEPT = 'routes';

/**
 * Keeps the current step of a wizard as a route in the URL. It is restored after a reload, from a
 * bookmark, with the browser's back and forward buttons, and through a `QelBackLink`. If a wizard is
 * part of another wizard's step, its route follows that of the other one. It never changes the
 * routes before its own.
 */
export class StepsAddress<V extends string> {
  /** The application that contains the wizard. Undefined while the wizard isn't on the page. */
  private screen: Place | undefined = undefined;
  /** The routes before its own, when the URL was last written. */
  private around: readonly Route[] = [];
  /** The entry in the browser's history for the current step. */
  private entry?: HistoryEntry | null;
  /** Undefined in browsers without the Navigation API. */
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
    this.navigation?.addEventListener('currententrychange', this.noteEntry, {
      signal: listening.signal,
    });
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

  /**
   * Returns the first position. It comes from the URL, or else from the saved routes, for example
   * when the user comes back through a `QelBackLink`.
   */
  initialPlace(state: GlobalState): StepsPlace<V> {
    // After staff have selected a client, the URL may still be about another one.
    return (!state.selectedInternalClient && this.read(state)) || this.placeIn(this.routesLeft);
  }

  /**
   * Writes the position to the URL. The routes after this one are removed, because they belong to
   * the content of the earlier step. If only the id of the record has changed, `keepsLaterRoutes`
   * keeps them.
   */
  write(
    history: 'push' | 'replace',
    {
      place: { subjectId, step } = this.current(),
      keepsLaterRoutes = false,
    }: { place?: StepsPlace<V>; keepsLaterRoutes?: boolean } = {},
  ): void {
    const { name, screen } = this;
    if (!name || !screen) return;
    const isOurs = this.isOurs(inject(GlobalStateService).getState());
    const routes = isOurs ? routesFromHash() : this.routesLeft;
    const { before, own } = this.split(routes);
    const isNowhere = subjectId === undefined && step === undefined;
    const route = isNowhere
      ? undefined
      : {
          target: name,
          component: step ?? null,
          ...(subjectId !== undefined && { context: subjectId }),
        };
    const after = keepsLaterRoutes ? routes.slice(before.length + 1) : [];
    const nextRoutes = isEqual(route, own)
      ? routes
      : [...before, ...(route ? [route] : []), ...after];
    if (isOurs) {
      this.around = before;
      const how = this.isOfOther ? 'replace' : history;
      const writeRoutes = () => hashQuery.assign({ route: nextRoutes.map(formatRoute) }, how);
      if (nextRoutes !== routes) pushWithTrail(screen, writeRoutes);
      window.history.replaceState({ ...window.history.state, company: screen.company?.caid }, '');
      this.noteEntry();
    }
    keepScreenState(KEPT, screen, nextRoutes);
  }

  /** Writes the URL once it contains the new application. */
  writeOnceHere(): void {
    const remove = inject(GlobalStateService).subscribe(({ app }) => {
      remove();
      if (app?.id === this.screen?.id) setTimeout(() => this.write('replace'));
    });
  }

  /**
   * Restores the URL if the user stays on the current step. The browser may have changed it
   * already.
   */
  restore(): void {
    const place = this.placeHere();
    if (place && !isEqual(place, this.current()) && !hashQuery.returnTo(this.entry))
      this.write('replace');
  }

  /**
   * Returns whether the URL is about this application and company. While these change, it may still
   * contain the earlier ones.
   */
  private isOurs({ clients }: GlobalState): boolean {
    const { app, clients: shown = [] } = hashQuery.read();
    const caids = clients.map(({ caid }) => caid);
    return this.screen !== undefined && app === this.screen.id && isEqual([shown].flat(), caids);
  }

  private readonly noteEntry = () => {
    if (isEqual(this.placeHere(), this.current())) this.entry = hashQuery.entry;
  };

  /**
   * Returns the position in the URL. It is undefined if a route before this one has changed,
   * because the wizard may then be closed or get a new route.
   */
  private placeHere(): StepsPlace<V> | undefined {
    const place = this.read(inject(GlobalStateService).getState());
    return place && isEqual(this.split(routesFromHash()).before, this.around) ? place : undefined;
  }

  /**
   * Returns the position in the URL. It is undefined if the URL is about something else, or if a
   * link with its own data is being opened.
   */
  private read(state: GlobalState): StepsPlace<V> | undefined {
    if (!this.isOurs(state) || hashQuery.read().appContext !== undefined) return undefined;
    return this.placeIn(this.isOfOther ? [] : routesFromHash());
  }
  /**
   * Returns whether staff have selected another client since this entry in the browser's history
   * was written. For staff, the URL doesn't contain the client.
   */
  private get isOfOther(): boolean {
    const { company = this.screen?.company?.caid } = history.state ?? {};
    return company !== this.screen?.company?.caid;
  }
  private placeIn(routes: readonly Route[]): StepsPlace<V> {
    const { component, context } = this.split(routes).own ?? {};
    return {
      subjectId: typeof context === 'string' ? context : undefined,
      step: this.isStep(component) ? component : undefined,
    };
  }

  /**
   * The saved routes of all wizards in the application. For staff, they are only saved here and not
   * in the URL.
   */
  private get routesLeft(): readonly Route[] {
    return (this.screen && keptScreenState<Route[]>(KEPT, this.screen)) ?? [];
  }
  private split(routes: readonly Route[]): { before: readonly Route[]; own: Route | undefined } {
    const index = routes.findIndex(({ target }) => target === this.name);
    return { before: index < 0 ? routes : routes.slice(0, index), own: routes[index] };
  }
}
