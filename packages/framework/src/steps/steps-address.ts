import { isEqual } from 'es-toolkit';
import { type GlobalState, GlobalStateService } from '../global-state/global-state';
import { hashQuery } from '../hash-query/hash-query';
import { inject } from '../injector/injector';
import { format, otherTargets, type Route, routesFromHash } from '../route-utils/route-utils';

/** Where somebody is in a wizard, or wants to be. */
export interface StepsPlace<V extends string = string> {
  /** What it is about, by its key, such as a payroll. */
  of?: string;
  /** Left out, `enter` decides. */
  step?: V;
}

/**
 * Keeps the place of a wizard as a route in the address, so that a reload, a bookmark and the browser's buttons lead there. A
 * wizard in a step of another one has its route after that one's, and leaves whatever stands before it alone.
 */
export class StepsAddress<V extends string> {
  private app = '';
  /** The routes before its own, as of the last time it was written. */
  private around: readonly Route[] = [];
  /** The entry of the browser's history that stands for where the user is. */
  private home?: NavigationHistoryEntry | null;
  /** Not every browser has it. */
  private readonly navigation = 'navigation' in window ? window.navigation : undefined;

  constructor(
    private readonly name: string | undefined,
    private readonly isStep: (id: unknown) => id is V,
    private readonly current: () => StepsPlace<V>,
  ) {}

  connect(app: string, follow: (place: StepsPlace<V>) => void): (() => void)[] {
    const { name } = this;
    if (!name) return [];
    this.app = app;
    otherTargets.add(name);
    const listening = new AbortController();
    this.navigation?.addEventListener('currententrychange', this.noteHome, { signal: listening.signal });
    return [
      hashQuery.watch(() => {
        const place = this.placeHere();
        if (place) follow(place);
      }),
      () => {
        listening.abort();
        otherTargets.delete(name);
        this.app = '';
      },
    ];
  }

  /** None while the address speaks of something else, or a link with a context of its own is being followed. */
  read(state: GlobalState = inject(GlobalStateService).getComingState()): StepsPlace<V> | undefined {
    if (!this.isOurs(state) || hashQuery.read().appContext !== undefined) return undefined;
    const { component, context } = this.split().own ?? {};
    return { of: typeof context === 'string' ? context : undefined, step: this.isStep(component) ? component : undefined };
  }

  write(history: 'push' | 'replace', { of, step }: StepsPlace<V> = this.current()): void {
    if (!this.name || !this.isOurs(inject(GlobalStateService).getState())) return;
    const { before, own } = this.split();
    const isNowhere = of === undefined && step === undefined;
    const route = isNowhere ? undefined : { target: this.name, component: step ?? null, ...(of !== undefined && { context: of }) };
    this.around = before;
    // What stands after it belongs to what it shows.
    if (!isEqual(route, own)) hashQuery.assign({ route: [...before, ...(route ? [route] : [])].map(format) }, history);
    this.noteHome();
  }

  /** Waits until the change that opens the application has reached the address. */
  writeOnceHere(): void {
    const remove = inject(GlobalStateService).subscribe(({ app }) => {
      remove();
      if (app?.id === this.app) setTimeout(() => this.write('replace'));
    });
  }

  /** The user stays where they are, though the address may have changed already. */
  restore(): void {
    const place = this.placeHere();
    if (place && !isEqual(place, this.current()) && !hashQuery.returnTo(this.home)) this.write('replace');
  }

  /** As an application or a company changes, the address may still be the former one's. */
  private isOurs({ clients }: GlobalState): boolean {
    const { app, clients: shown = [] } = hashQuery.read();
    const caids = clients.map(({ caid }) => caid);
    return this.app !== '' && app === this.app && isEqual([shown].flat(), caids);
  }

  private readonly noteHome = () => {
    if (isEqual(this.placeHere(), this.current())) this.home = this.navigation?.currentEntry;
  };

  /** None where something around it has changed: with that it goes, or gets its new place. */
  private placeHere(): StepsPlace<V> | undefined {
    const place = this.read(inject(GlobalStateService).getState());
    return place && isEqual(this.split().before, this.around) ? place : undefined;
  }

  private split(): { before: readonly Route[]; own: Route | undefined } {
    const routes = routesFromHash();
    const at = routes.findIndex(({ target }) => target === this.name);
    return { before: at < 0 ? routes : routes.slice(0, at), own: routes[at] };
  }
}
