import { clientPlatform, type GlobalState } from '@vandrel/framework/global-state';
import { hashQuery } from '@vandrel/framework/hash-query';

export type UpdateUrl = (state: GlobalState) => void;

/** What the back button returns to: the mode follows from the application. */
const placeOf = (app: unknown, clients: unknown) => JSON.stringify([app, clients]);

/**
 * Writes the state into the address. Whoever goes on by the page's own controls can come back to where they were; a link, or a
 * step through the history, is a new entry already, in which only the words change.
 */
export function addressWriter(): UpdateUrl {
  let written: string | undefined;
  return ({ app, mode, clients }) => {
    if (!app && !mode && clients.length === 0) return;
    const caids = clients.flatMap((client) => clientPlatform(client, 'QEL-SSO')?.caid ?? []);
    const place = placeOf(app?.id, caids);
    const { app: shownApp, clients: shownClients = [] } = hashQuery.read();
    const isWhereWeLeftIt = written === placeOf(shownApp, [shownClients].flat());
    hashQuery.assign({ mode, app: app?.id, clients: caids }, isWhereWeLeftIt && place !== written ? 'push' : 'replace');
    written = place;
  };
}
