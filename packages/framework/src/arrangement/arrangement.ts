import { map, type Observable } from 'rxjs';
import { inject } from '../injector/injector';
import { UserPreferencesService } from '../preferences/preferences';

/** How somebody has arranged a page, for all their companies: the ids of its tiles in their order, and those that they have left out. */
export interface Arrangement {
  order: readonly string[];
  hidden: readonly string[];
}

/** A tile as it is spoken of where somebody arranges them. */
export interface TileChoice {
  id: string;
  /** A key. */
  title: string;
}

/** By page. */
const key = 'dashboard.tiles';
type Stored = Record<string, Partial<Arrangement> | undefined> | null | undefined;

const idsIn = (ids: unknown) => (Array.isArray(ids) ? ids.filter((id): id is string => typeof id === 'string') : []);
const arrangementIn = (stored: Stored, page: string): Arrangement => {
  const { order, hidden } = stored?.[page] ?? {};
  return { order: idsIn(order), hidden: idsIn(hidden) };
};

/** The usual one, where somebody has none of their own or it could not be read. */
export const arrangementOf = (page: string): Observable<Arrangement> =>
  inject(UserPreferencesService)
    .get<Stored>(key)
    .pipe(map((stored) => arrangementIn(stored, page)));

/** For whoever changes it: rejects when it cannot be read, since the usual one would take its place. */
export const readArrangement = async (page: string): Promise<Arrangement> =>
  arrangementIn(await inject(UserPreferencesService).read<Stored>(key), page);

export const saveArrangement = (page: string, arrangement: Arrangement): Promise<void> =>
  inject(UserPreferencesService).merge(key, { [page]: arrangement });

/** A tile that had not been there to be arranged stands behind the same one as usual. */
export function arranged(usual: readonly string[], order: readonly string[]): string[] {
  const ids = order.filter((id) => usual.includes(id));
  for (const [at, id] of usual.entries()) {
    if (!ids.includes(id)) ids.splice(at === 0 ? 0 : ids.indexOf(usual[at - 1]!) + 1, 0, id);
  }
  return ids;
}

/** What somebody has made of the tiles that they were `offered`. Those that only other companies have stay as they were. */
export function rearranged(former: Arrangement, offered: readonly string[], shown: readonly string[]): Arrangement {
  const hidden = offered.filter((id) => !shown.includes(id));
  const coming = [...shown, ...hidden];
  const order = former.order.map((id) => (offered.includes(id) ? coming.shift()! : id));
  return { order: [...order, ...coming], hidden: [...former.hidden.filter((id) => !offered.includes(id)), ...hidden] };
}
