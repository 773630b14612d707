import { error } from '../errors/errors';

export type Params = Record<string, any>;

/**
 * Replaces the tokens of a URL, such as `:caid`, with their values. The other parameters become the
 * query.
 */
export function tokenize(address = '', params: Params = {}): string {
  const queryParams = { ...params };
  // The pattern doesn't match a port such as `:8080`, because parameter names never begin with a
  // digit.
  const filled = address.replace(/:([A-Za-z_$][\w$]*)/g, (token, name: string) => {
    if (!Object.hasOwn(params, name) || params[name] === undefined) return token;
    delete queryParams[name];
    return pathValue(params[name]);
  });
  return withQuery(filled, new URLSearchParams(buildParams(queryParams)).toString());
}

export const withQuery = (address: string, query: string): string =>
  query === '' ? address : `${address}${address.includes('?') ? '&' : '?'}${query}`;

/** Returns a value as part of a path. The elements of a list are joined by commas. */
function pathValue(value: unknown): string {
  const text = [value]
    .flat()
    .map((part) => encodeURIComponent(String(part)))
    .join(',');
  // Encoding doesn't change "." and "..", so such a value would lead to another path.
  if (text === '.' || text === '..')
    throw error('A value in a path must not be a relative step.', { value });
  return text;
}

/**
 * Returns the query parameters. A list gives one parameter for each element, and undefined values
 * are left out.
 */
export function buildParams(record: Params): [name: string, value: string][] {
  return Object.entries(record).flatMap(([name, value]) => {
    const values = [value].flat().filter((each) => each !== undefined);
    return values.map((each): [string, string] => [name, String(each)]);
  });
}

export interface UrlProperties {
  /** Empty for the default port of the protocol. */
  port?: string;
  hostname?: string;
  /** Includes the colon, such as "https:". */
  protocol?: string;
}

/**
 * Returns the port, host and protocol of a URL, which may be relative to the page. Returns an empty
 * object outside of a browser.
 */
export function getUrlProperties(address: string): UrlProperties {
  if (typeof document === 'undefined') return {};
  const { port, hostname, protocol } = Object.assign(document.createElement('a'), {
    href: address,
  });
  return { port, hostname, protocol };
}
