import { error } from '@vandrel/core/errors';
import { isEqual, uniqBy } from 'es-toolkit';

/** The component that a container on the page shows, and the data for it. */
export interface Route {
  /** The `routeId` of the container. */
  target: string;
  /** Null empties the container. */
  component: string | null;
  context?: unknown;
}

/** What to do with a container that isn't mentioned in the new route. */
export type BackupRoute = Partial<Omit<Route, 'target'>>;
/** The container stays as it is. */
export const EMPTY_ROUTE: BackupRoute = Object.freeze({});
/** The container becomes empty. Use it if the URL describes everything on the page. */
export const UNLOAD_ROUTE: BackupRoute = Object.freeze({ component: null });

const SYNTAX = /^([^:]+):([^:]*)(?::(.*))?$/s;

/**
 * Reads a route from a string such as `main:payroll.summary`, or `main:payroll.summary:{"id":7}`
 * with data as JSON.
 */
export function parseRoute(text: string): Route {
  const [, target, component, context] = SYNTAX.exec(text) ?? [];
  if (!target) throw error('This is no route.', { text });
  return {
    target: decodeURIComponent(target),
    component: decodeURIComponent(component!) || null,
    ...(context && { context: JSON.parse(context) }),
  };
}

export function formatRoute({ target, component, context }: Route): string {
  const route = [target, component ?? ''].map(encodeURIComponent).join(':');
  return context === undefined ? route : `${route}:${JSON.stringify(context)}`;
}

/**
 * Routes are a query parameter after the hash, together with other parameters of the page:
 * `#?app=PAYROLL&route=main:payroll.summary`.
 */
const KEY = 'route';
const isQuery = (hash: string) => /^(#?|#\/?\?.*)$/s.test(hash);
const queryOf = (hash: string) =>
  new URLSearchParams(isQuery(hash) ? hash.replace(/^#\/?\??/, '') : '');
const routesOf = (hash: string) =>
  uniqBy(queryOf(hash).getAll(KEY).map(parseRoute), ({ target }) => target);

/**
 * Returns whether the hash contains valid routes. Links to a position in the page and damaged links
 * don't.
 */
export function isValidHash(hash: string): boolean {
  try {
    routesOf(hash);
    return isQuery(hash);
  } catch {
    return false;
  }
}

export const routesFromHash = (): Route[] =>
  isValidHash(location.hash) ? routesOf(location.hash) : [];

/**
 * Targets that aren't containers, but keep their state in the URL in the same way. Routers ignore
 * these routes.
 */
export const nonContainerTargets = new Set<string>();

/** Returns the current hash with new routes for the containers. */
export function hashWith(routes: readonly Route[]): string {
  const others = routesFromHash().filter(({ target }) => nonContainerTargets.has(target));
  const query = queryOf(location.hash);
  query.delete(KEY);
  for (const route of [...others, ...routes]) query.append(KEY, formatRoute(route));
  return query.size > 0 ? `#?${query}` : '';
}

/** Returns whether the hash has other routes than the current page. */
export const isDifferentHash = (hash: string): boolean =>
  !isEqual(queryOf(hash).getAll(KEY), queryOf(location.hash).getAll(KEY));

/**
 * Returns whether the second URL opens another application or company than the first. The shell
 * handles such changes.
 */
export function leavesApplication(from: string, to: string): boolean {
  const [before, after] = [from, to].map((address) => queryOf(new URL(address).hash));
  return ['app', 'clients'].some((key) => !isEqual(before!.getAll(key), after!.getAll(key)));
}
