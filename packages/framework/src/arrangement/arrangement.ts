import { map, type Observable } from 'rxjs';
import { inject } from '../injector/injector';
import { UserPreferencesService } from '../preferences/preferences';

/**
 * How the user has arranged the tiles of a page: their order, and which are hidden. It applies to
 * all companies of the user.
 */
export interface Arrangement {
  order: readonly string[];
  hidden: readonly string[];
}

/** A tile in the dialog where the user arranges them. */
export interface TileChoice {
  id: string;
  /** A translation key. */
  title: string;
}

/** The user preference that stores the arrangement of each page. */
const key = 'dashboard.tiles';
type Stored = Record<string, Partial<Arrangement> | undefined> | null | undefined;

const idsIn = (ids: unknown) =>
  Array.isArray(ids) ? ids.filter((id): id is string => typeof id === 'string') : [];
const arrangementIn = (stored: Stored, page: string): Arrangement => {
  const { order, hidden } = stored?.[page] ?? {};
  return { order: idsIn(order), hidden: idsIn(hidden) };
};

/**
 * Returns the user's arrangement of a page, or the default if there is none or it couldn't be
 * loaded.
 */
export const arrangementOf = (page: string): Observable<Arrangement> =>
  inject(UserPreferencesService)
    .get<Stored>(key)
    .pipe(map((stored) => arrangementIn(stored, page)));

/**
 * Like `arrangementOf`, but rejects if the arrangement can't be loaded. Use it before saving a
 * change: otherwise the default would overwrite the user's arrangement.
 */
export const readArrangement = async (page: string): Promise<Arrangement> =>
  arrangementIn(await inject(UserPreferencesService).read<Stored>(key), page);

export const saveArrangement = (page: string, arrangement: Arrangement): Promise<void> =>
  inject(UserPreferencesService).merge(key, { [page]: arrangement });

/**
 * Returns all tiles in the user's order. A tile that is new since then follows the same tile as in
 * the default order.
 */
export function arranged(defaultOrder: readonly string[], order: readonly string[]): string[] {
  const ids = order.filter((id) => defaultOrder.includes(id));
  for (const [index, id] of defaultOrder.entries()) {
    if (ids.includes(id)) continue;
    const position = index === 0 ? 0 : ids.indexOf(defaultOrder[index - 1]!) + 1;
    ids.splice(position, 0, id);
  }
  return ids;
}

/**
 * Returns the arrangement after the user has changed it. The dialog only offered the tiles of the
 * current company: tiles that only other companies have keep their places.
 */
export function rearranged(
  former: Arrangement,
  offeredIds: readonly string[],
  shownIds: readonly string[],
): Arrangement {
  const hidden = offeredIds.filter((id) => !shownIds.includes(id));
  const hiddenElsewhere = former.hidden.filter((id) => !offeredIds.includes(id));
  const idsToPlace = [...shownIds, ...hidden];
  const order = former.order.map((id) => (offeredIds.includes(id) ? idsToPlace.shift()! : id));
  return { order: [...order, ...idsToPlace], hidden: [...hiddenElsewhere, ...hidden] };
}
