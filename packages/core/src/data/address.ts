import { error } from '../errors/errors';

export type Params = Record<string, any>;

/** Fills the tokens of an address, such as `:caid`, and appends the parameters that are left as its query. */
export function tokenize(address = '', params: Params = {}): string {
  const left = { ...params };
  // A port is no token, since no parameter's name begins with a digit.
  const filled = address.replace(/:([A-Za-z_$][\w$]*)/g, (token, name: string) => {
    if (!Object.hasOwn(params, name) || params[name] === undefined) return token;
    delete left[name];
    return pathValue(params[name]);
  });
  return withQuery(filled, new URLSearchParams(buildParams(left)).toString());
}

export const withQuery = (address: string, query: string): string =>
  query === '' ? address : `${address}${address.includes('?') ? '&' : '?'}${query}`;

/** A list is one value: its elements, joined by commas. */
function pathValue(value: unknown): string {
  const text = [value]
    .flat()
    .map((part) => encodeURIComponent(String(part)))
    .join(',');
  // No encoding keeps these two from climbing to another path.
  if (text === '.' || text === '..') throw error('A value in a path must not be a relative step.', { value });
  return text;
}

/** A list gives one parameter for each element, and what is undefined none. */
export function buildParams(record: Params): [name: string, value: string][] {
  return Object.entries(record).flatMap(([name, value]) =>
    [value].flat().flatMap((each): [string, string][] => (each === undefined ? [] : [[name, String(each)]])),
  );
}

export interface UrlProperties {
  /** Empty for the protocol's own port. */
  port?: string;
  hostname?: string;
  /** With its colon. */
  protocol?: string;
}

/** Where an address leads, seen from the page; without a page it can't be told. */
export function getUrlProperties(address: string): UrlProperties {
  if (typeof document === 'undefined') return {};
  const { port, hostname, protocol } = Object.assign(document.createElement('a'), { href: address });
  return { port, hostname, protocol };
}
