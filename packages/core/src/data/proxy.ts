import { merge } from 'es-toolkit';
import { isMatch } from 'es-toolkit/compat';
import { error } from '../errors/errors';
import { mergeDeep } from '../merge-deep/merge-deep';
import { withQuery } from './address';
import type { DataDefinition } from './data';

interface Place {
  protocol?: string;
  /** Empty: the page's own. */
  host?: string;
  port?: string | number;
  path?: string;
  url?: string | null;
  origin?: string;
}

/** Where matching requests go, and with which further settings. Its path goes before the request's own. */
export type ProxyRule = { match: Record<string, unknown> } & Place & Omit<DataDefinition, 'path' | 'url'>;

/** The one place that knows which host serves a logical service name. Of rules that match alike, the one added later wins. */
export interface DataProxy {
  use(...rules: (ProxyRule | readonly ProxyRule[])[]): void;
  /** The address of a request, or of a path of a service. */
  url(subject: Place & Record<string, any>): string;
  url(base: string, ...path: string[]): string;
  /** Puts the settings of the rules into the request itself. Address and path stay: they are the business of `url`. */
  apply<T extends object>(request: T): T;
}

export function createProxy(): DataProxy {
  const rules: ProxyRule[] = [];
  const settingsFor = (subject: object) => mergeDeep(...rules.filter(({ match }) => isMatch(subject, match)));

  return {
    use(...added) {
      rules.push(...added.flat());
    },

    url(subject: string | (Place & Record<string, any>), ...pieces: string[]) {
      const asked: Place = typeof subject === 'string' ? { port: 80, protocol: '', base: subject, path: pieces.join('/') } : subject;
      const settings: Place = settingsFor({ ...asked, path: joined(asked.path) });
      return written({ ...asked, ...settings, path: joined(settings.path, asked.path) });
    },

    apply(request) {
      const { match, protocol, host, port, path, url, origin, ...settings } = settingsFor(request);
      merge(request, settings);
      return request;
    },
  };
}

/** One slash between the pieces, and never two; a query keeps its own. */
const joined = (...pieces: (string | undefined)[]) =>
  pieces
    .filter(Boolean)
    .join('/')
    .replace(/^[^?]*/, (path) => path.replace(/\/+/g, '/'));

function written(place: Place): string {
  const field = place.url ? 'url' : 'origin';
  const absolute = place[field];
  if (absolute) {
    const target = URL.canParse(absolute) ? new URL(absolute) : undefined;
    if (!target?.host) throw error(`invalid ${field} in proxy rules`, { [field]: absolute });
    const { protocol, host, port, pathname, search } = target;
    return withQuery(written({ protocol, host, port, path: joined(pathname, place.path) }), search.slice(1));
  }
  const path = joined('/', place.path);
  if (!place.host) return path;
  const protocol = place.protocol?.replace(/:?\/*$/, '') ?? '';
  return `${protocol && `${protocol}:`}//${place.host}${shownPort(protocol, place.host, place.port)}${path}`;
}

function shownPort(protocol: string, host: string, port: Place['port'] = '') {
  const isUsual = ['', '80', protocol === 'https' && '443'].includes(String(port));
  return isUsual || /:\d+$/.test(host) ? '' : `:${port}`;
}
