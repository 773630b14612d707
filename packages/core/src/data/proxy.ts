import { merge } from 'es-toolkit';
import { isMatch } from 'es-toolkit/compat';
import { error } from '../errors/errors';
import { mergeDeep } from '../merge-deep/merge-deep';
import { withQuery } from './address';
import type { DataDefinition } from './data';

interface Place {
  protocol?: string;
  /** The host of the service. Empty for the host of the page. */
  host?: string;
  port?: string | number;
  path?: string;
  url?: string | null;
  origin?: string;
}

/**
 * Says on which host matching requests are sent, and with which other settings. The path of the
 * rule comes before the path of the request.
 */
export type ProxyRule = { match: Record<string, unknown> } & Place &
  Omit<DataDefinition, 'path' | 'url'>;

/**
 * Knows which host serves each logical service name. If several rules match equally well, the one
 * added last is used.
 */
export interface DataProxy {
  use(...rules: (ProxyRule | readonly ProxyRule[])[]): void;
  url(subject: Place & Record<string, any>): string;
  url(base: string, ...path: string[]): string;
  /**
   * Copies the settings of matching rules into the request. It doesn't change the URL and the path:
   * use `url` for these.
   */
  apply<T extends object>(request: T): T;
}

export function createProxy(): DataProxy {
  const rules: ProxyRule[] = [];
  const settingsFor = (subject: object) =>
    mergeDeep(...rules.filter(({ match }) => isMatch(subject, match)));

  return {
    use(...added) {
      rules.push(...added.flat());
    },

    url(subject: string | (Place & Record<string, any>), ...pieces: string[]) {
      const asked: Place =
        typeof subject === 'string'
          ? { port: 80, protocol: '', base: subject, path: pieces.join('/') }
          : subject;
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

/** Joins parts of a URL with single slashes. The query isn't changed. */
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
    const address = written({ protocol, host, port, path: joined(pathname, place.path) });
    return withQuery(address, search.slice(1));
  }
  const path = joined('/', place.path);
  if (!place.host) return path;
  const protocol = place.protocol?.replace(/:?\/*$/, '') ?? '';
  const scheme = protocol && `${protocol}:`;
  const port = shownPort(protocol, place.host, place.port);
  return `${scheme}//${place.host}${port}${path}`;
}

function shownPort(protocol: string, host: string, port: Place['port'] = '') {
  const isUsual = ['', '80', protocol === 'https' && '443'].includes(String(port));
  return isUsual || /:\d+$/.test(host) ? '' : `:${port}`;
}
