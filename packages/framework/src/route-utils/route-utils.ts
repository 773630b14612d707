import { error } from '@vandrel/core/errors';
import { isEqual, uniqBy } from 'es-toolkit';

/** Which component a route container shows, and what that is loaded with. */
export interface Route {
  /** The `routeId` of the container. */
  target: string;
  /** Null takes away what is there. */
  component: string | null;
  context?: unknown;
}

/** What a container gets that a navigation says nothing about. */
export type BackupRoute = Partial<Omit<Route, 'target'>>;
/** It goes on showing what it shows. */
export const EMPTY_ROUTE: BackupRoute = Object.freeze({});
/** It shows nothing: the address tells all that is on the page. */
export const UNLOAD_ROUTE: BackupRoute = Object.freeze({ component: null });

const SYNTAX = /^([^:]+):([^:]*)(?::(.*))?$/s;

/** Reads a route from its text: `main:payroll.summary`, or with a context as JSON `main:payroll.summary:{"id":7}`. */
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
  const parts = [target, component ?? ''].map(encodeURIComponent);
  return [...parts, ...(context === undefined ? [] : [JSON.stringify(context)])].join(':');
}

/** Routes stand beside the page's own keys, in the query after the hash: `#?app=PAYROLL&route=main:payroll.summary`. */
const KEY = 'route';
const isQuery = (hash: string) => /^(#?|#\/?\?.*)$/s.test(hash);
const queryOf = (hash: string) => new URLSearchParams(isQuery(hash) ? hash.replace(/^#\/?\??/, '') : '');
const routesOf = (hash: string) => uniqBy(queryOf(hash).getAll(KEY).map(parseRoute), ({ target }) => target);

/** Whether the hash can be followed. One that leads to a place in the page, or that somebody has garbled, cannot. */
export function isValidHash(hash: string): boolean {
  try {
    routesOf(hash);
    return isQuery(hash);
  } catch {
    return false;
  }
}

export const routesFromHash = (): Route[] => (isValidHash(location.hash) ? routesOf(location.hash) : []);

/** Targets that are no container's, but another's that keeps its place in the address. Routers leave these routes alone. */
export const nonContainerTargets = new Set<string>();

/** The page's present hash with these routes in place of those that its containers had. */
export function hashWith(routes: readonly Route[]): string {
  const others = routesFromHash().filter(({ target }) => nonContainerTargets.has(target));
  const query = queryOf(location.hash);
  query.delete(KEY);
  for (const route of [...others, ...routes]) query.append(KEY, formatRoute(route));
  return query.size > 0 ? `#?${query}` : '';
}

/** Whether the hash has other routes than the page's present one. */
export const isDifferentHash = (hash: string): boolean => !isEqual(queryOf(hash).getAll(KEY), queryOf(location.hash).getAll(KEY));

/** Whether the way from one address to the other leads to another application or company, which the shell sees to. */
export function leavesApplication(from: string, to: string): boolean {
  const [before, after] = [from, to].map((address) => queryOf(new URL(address).hash));
  return ['app', 'clients'].some((key) => !isEqual(before!.getAll(key), after!.getAll(key)));
}
