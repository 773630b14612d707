import { error, ignore } from '@vandrel/core/errors';
import { isQuiet } from '@vandrel/framework/errors';
import {
  type BackupRoute,
  EMPTY_ROUTE,
  hashWith,
  isDifferentHash,
  isValidHash,
  leavesApplication,
  type Route,
  routesFromHash,
  UNLOAD_ROUTE,
} from '@vandrel/framework/route-utils';
import { Tracker } from '@vandrel/framework/tracking';
import { boxlessStyles } from '@vandrel/zarnet/element-styles';
import { emit } from '@vandrel/zarnet/runtime';
import { isEqual } from 'es-toolkit';
import { html, LitElement } from 'lit';
import { customElement } from 'lit/decorators.js';
import { type QuonRouteContainer, routeContainersIn } from '../route-container/route-container';

export interface NavigateDetail extends Route {
  /** Called when the component is shown and the URL is updated. */
  resolve(): void;
  reject(reason: unknown): void;
}

type Vote = () => unknown;
type Routes = readonly Readonly<Route>[];

export interface RouterNavigateDetail {
  /**
   * Adds functions that can stop the navigation. They are called one after the other. If one throws
   * or rejects, nothing changes.
   */
  register(...votes: Vote[]): number;
  proposed: Routes;
  current: Routes;
}

/**
 * Shows components in its route containers, as requested by other components or by the URL.
 *
 * @fires quonEventRouterNavigate - before components are replaced; detail: `register` for votes, the proposed and the current routes
 * @slot - the page, with its `quon-route-container` elements
 */
@customElement('quon-router')
export class QuonRouter extends LitElement {
  static override styles = boxlessStyles;

  private lastRoutes: readonly Route[] = [];
  private latestNavigation: Promise<unknown> = Promise.resolve();
  private currentNavigation?: AbortController;
  /** Routes that events have requested and that aren't all shown yet. */
  private requestedRoutes: readonly Route[] = [];
  /** A URL hash that wasn't applied, because the user chose to stay. */
  private refusedHash?: string;

  constructor() {
    super();
    // Waits until all other listeners have seen the event, because they may prevent it.
    this.addEventListener('navigate', (event) =>
      queueMicrotask(() => this.onNavigationRequested(event)),
    );
  }

  override connectedCallback(): void {
    super.connectedCallback();
    window.addEventListener('hashchange', this.onHashChange);
  }

  override disconnectedCallback(): void {
    super.disconnectedCallback();
    window.removeEventListener('hashchange', this.onHashChange);
  }

  /**
   * Shows the routes in their containers. Containers without a route get the backup. Only one
   * navigation runs at a time. A new one cancels the previous one, unless that is already replacing
   * components.
   */
  navigate(routes: readonly Route[], backup: BackupRoute): Promise<void> {
    const current = this.lastRoutes;
    if (isEqual(routes, current)) return Promise.resolve();
    this.lastRoutes = routes;
    this.currentNavigation?.abort();
    this.currentNavigation = new AbortController();
    const { signal } = this.currentNavigation;
    const routeOf = (container: QuonRouteContainer) =>
      routes.find(({ target }) => target === container.routeId) ?? backup;

    const run = async (previous: Promise<unknown>) => {
      await previous.catch(() => undefined);
      await nextFrame();
      if (!signal.aborted) await this.confirmNavigation(routes, current);
      if (!signal.aborted)
        await invokeBeforeUnloadsBottomUp(routeContainersIn(this), routeOf, signal);
      if (!signal.aborted) await invokeNavigatesTopDown(routeContainersIn(this), routeOf);
    };
    const navigation = run(this.latestNavigation);
    this.latestNavigation = navigation;
    return navigation;
  }

  protected override firstUpdated(): void {
    setTimeout(() => {
      // A navigation that has already started includes the routes of the URL.
      if (this.isConnected && this.lastRoutes.length === 0) this.onBrowserNavigation();
    });
  }

  protected override render() {
    return html`<slot></slot>`;
  }

  private readonly onHashChange = ({ oldURL, newURL }: HashChangeEvent) => {
    if (!leavesApplication(oldURL, newURL)) this.onBrowserNavigation();
  };

  /**
   * Applies the routes of the URL. The URL isn't changed, even if the user refuses to leave a
   * component.
   */
  private onBrowserNavigation() {
    if (!isValidHash(location.hash)) return;
    const { hash } = location;
    this.requestedRoutes = [];
    this.navigate(routesFromHash(), UNLOAD_ROUTE).catch((reason) => {
      this.refusedHash = hash;
      if (!isQuiet(reason)) Tracker.errors.log(reason);
    });
  }

  private async onNavigationRequested({ detail, defaultPrevented }: CustomEvent<NavigateDetail>) {
    if (defaultPrevented) {
      detail.reject(error('Default `navigate` behavior prevented.', ignore()));
      return;
    }
    this.enqueueRoute(detail);
    const routes = this.requestedRoutes;
    const isLatest = () => this.lastRoutes === routes;
    try {
      await this.navigate(routes, EMPTY_ROUTE).finally(() => {
        if (isLatest()) this.requestedRoutes = [];
      });
      if (isLatest()) this.updateHashWithCurrentRoutes();
      detail.resolve();
    } catch (reason) {
      detail.reject(reason);
    }
  }

  /**
   * Adds a route to the requested ones. Other containers keep the route from the URL, or their
   * current one if the URL wasn't applied.
   */
  private enqueueRoute(route: Route) {
    const otherRoutes = () =>
      location.hash === this.refusedHash ? mirroredRoutes(this) : routesFromHash();
    const queue = this.requestedRoutes.length > 0 ? this.requestedRoutes : otherRoutes();
    const index = queue.findIndex(({ target }) => target === route.target);
    this.requestedRoutes = index < 0 ? [...queue, route] : queue.with(index, route);
  }

  private async confirmNavigation(proposed: Routes, current: Routes) {
    const votes: Vote[] = [];
    const register = (...added: Vote[]) => votes.push(...added);
    emit(
      this,
      'quonEventRouterNavigate',
      { register, proposed: readOnly(proposed), current: readOnly(current) },
      { cancelable: false },
    );
    for (const vote of [...votes]) await vote();
  }

  private updateHashWithCurrentRoutes() {
    if (!this.isConnected) return;
    const hash = hashWith(mirroredRoutes(this));
    // `pushState` fires no `hashchange` event, so the router doesn't react to its own change.
    if (isDifferentHash(hash))
      history.pushState(null, '', Object.assign(new URL(location.href), { hash }));
  }
}

const nextFrame = () =>
  new Promise<unknown>((resolve) => {
    // Browsers don't call `requestAnimationFrame` in a hidden tab.
    if (document.hidden) setTimeout(resolve);
    else requestAnimationFrame(resolve);
  });

const readOnly = (routes: Routes): Routes =>
  Object.freeze(routes.map((route) => Object.freeze({ ...route })));

const mirroredRoutes = (parent: Element): Route[] =>
  routeContainersIn(parent).flatMap((container) => [
    ...(container.mirrored && container.route ? [container.route] : []),
    ...mirroredRoutes(container),
  ]);

type RouteOf = (container: QuonRouteContainer) => BackupRoute;

/**
 * Asks all components that will be removed whether they can be left, one after the other. This
 * includes components inside a removed one.
 */
async function invokeBeforeUnloadsBottomUp(
  containers: QuonRouteContainer[],
  routeOf: RouteOf,
  signal: AbortSignal,
  isParentReplaced = false,
) {
  for (const container of containers) {
    const isReplaced = isParentReplaced || container.changes(routeOf(container));
    await invokeBeforeUnloadsBottomUp(routeContainersIn(container), routeOf, signal, isReplaced);
    if (signal.aborted) return;
    if (isReplaced) await container.mayLeave();
  }
}

/**
 * Shows the components of outer containers first, because they may contain the inner containers.
 */
async function invokeNavigatesTopDown(
  containers: QuonRouteContainer[],
  routeOf: RouteOf,
): Promise<void> {
  const outcomes = await Promise.allSettled(
    containers.map(async (container) => {
      const { component, context } = routeOf(container);
      await container.navigate(component, context);
      await invokeNavigatesTopDown(routeContainersIn(container), routeOf);
    }),
  );
  const failure = outcomes.find((outcome) => outcome.status === 'rejected');
  if (failure) throw failure.reason;
}

declare global {
  interface HTMLElementTagNameMap {
    'quon-router': QuonRouter;
  }
  interface HTMLElementEventMap {
    navigate: CustomEvent<NavigateDetail>;
    quonEventRouterNavigate: CustomEvent<RouterNavigateDetail>;
  }
}
