import { clientPlatform, type GlobalState } from '@vandrel/framework/global-state';
import { type HistoryEntry, hashQuery } from '@vandrel/framework/hash-query';
import { type Remover, remover } from '@vandrel/framework/remover';

/**
 * The state that the back button restores. The mode isn't included, because it depends on the
 * application.
 */
const placeOf = (app: unknown, clients: unknown) => JSON.stringify([app, clients]);

/** Returns the ids by which the URL names the companies. */
export const caidsOf = ({ clients }: GlobalState) =>
  clients.flatMap((client) => clientPlatform(client, 'QEL-SSO')?.caid ?? []);

/**
 * Writes the global state into the URL. When the user opens another application or company, it adds
 * an entry to the browser's history.
 */
export class AddressWriter {
  static readonly registeredName = 'AddressWriter';
  private written?: string;
  private home?: HistoryEntry | null;

  /** The Navigation API isn't available in all browsers. */
  private readonly navigation = 'navigation' in window ? window.navigation : undefined;

  connect(): Remover {
    const note = ({ from, navigationType }: NavigationCurrentEntryChangeEvent) => {
      const { currentEntry } = this.navigation!;
      // Handles the back and forward buttons, even if the new URL has the same application and
      // companies as the last one written.
      if (navigationType === 'traverse' && from.url !== currentEntry?.url) this.written = '';
      if (this.isWhereWeLeftIt) this.home = currentEntry;
    };
    this.navigation?.addEventListener('currententrychange', note);
    return remover(() => this.navigation?.removeEventListener('currententrychange', note));
  }

  updateUrl(state: GlobalState): void {
    const { app, mode, clients } = state;
    if (!app && !mode && clients.length === 0) return;
    const caids = caidsOf(state);
    const place = placeOf(app?.id, caids);
    const isStep = this.isWhereWeLeftIt && place !== this.written;
    // Removes `route`, which belongs to the previous application. A link can name an application by
    // its id or its code.
    const { app: named = app?.id } = hashQuery.read();
    const isOfAnother = named !== app?.id && named !== app?.systemAppCode;
    const ended = isStep || isOfAnother ? { route: undefined } : {};
    hashQuery.assign({ mode, app: app?.id, clients: caids, ...ended }, isStep ? 'push' : 'replace');
    this.written = place;
    this.home = hashQuery.entry;
  }

  /**
   * Updates the URL after each change. If the URL has changed in the meantime, it is still being
   * handled, and is updated afterwards.
   */
  writeSettledState(state: GlobalState): void {
    if (this.written === undefined || this.isWhereWeLeftIt) this.updateUrl(state);
  }

  /**
   * Restores the URL after a link was refused. It goes back in the history to the entry of the
   * current page.
   */
  returnToCurrentState(state: GlobalState): void {
    if (this.isWhereWeLeftIt) return;
    if (!hashQuery.returnTo(this.home)) this.updateUrl(state);
  }

  private get isWhereWeLeftIt(): boolean {
    const { app, clients = [] } = hashQuery.read();
    return this.written === placeOf(app, [clients].flat());
  }
}
