import { clientPlatform, type GlobalState } from '@vandrel/framework/global-state';
import { type HistoryEntry, hashQuery } from '@vandrel/framework/hash-query';
import { type Remover, remover } from '@vandrel/framework/remover';

/**
 * The state that the back button restores. The mode isn't included, because it depends on the
 * application.
 */
const stateKeyOf = (app: unknown, clients: unknown) => JSON.stringify([app, clients]);

/** Returns the ids by which the URL names the companies. */
export const caidsOf = ({ clients }: GlobalState) =>
  clients.flatMap((client) => clientPlatform(client, 'QEL-SSO')?.caid ?? []);

/**
 * Writes the global state into the URL. When the user opens another application or company, it adds
 * an entry to the browser's history.
 */
export class AddressWriter {
  static readonly registeredName = 'AddressWriter';
  /** The application and companies that were last written into the URL. */
  private writtenKey?: string;
  /** The entry of the current page in the browser's history. */
  private currentEntry?: HistoryEntry | null;

  /** The Navigation API isn't available in all browsers. */
  private readonly navigation = 'navigation' in window ? window.navigation : undefined;

  connect(): Remover {
    const onEntryChange = ({ from, navigationType }: NavigationCurrentEntryChangeEvent) => {
      const { currentEntry } = this.navigation!;
      // Handles the back and forward buttons, even if the new URL has the same application and
      // companies as the last one written.
      if (navigationType === 'traverse' && from.url !== currentEntry?.url) this.writtenKey = '';
      if (this.isUnchanged) this.currentEntry = currentEntry;
    };
    this.navigation?.addEventListener('currententrychange', onEntryChange);
    return remover(() => this.navigation?.removeEventListener('currententrychange', onEntryChange));
  }

  updateUrl(state: GlobalState): void {
    const { app, mode, clients } = state;
    if (!app && !mode && clients.length === 0) return;
    const caids = caidsOf(state);
    const stateKey = stateKeyOf(app?.id, caids);
    const isNewStep = this.isUnchanged && stateKey !== this.writtenKey;
    // Removes `route`, which belongs to the previous application. A link can name an application by
    // its id or its code.
    const { app: appInUrl = app?.id } = hashQuery.read();
    const isForOtherApp = appInUrl !== app?.id && appInUrl !== app?.systemAppCode;
    const parameters = { mode, app: app?.id, clients: caids };
    hashQuery.assign(
      isNewStep || isForOtherApp ? { ...parameters, route: undefined } : parameters,
      isNewStep ? 'push' : 'replace',
    );
    this.writtenKey = stateKey;
    this.currentEntry = hashQuery.entry;
  }

  /**
   * Updates the URL after each change. If the URL has changed in the meantime, it is still being
   * handled, and is updated afterwards.
   */
  writeSettledState(state: GlobalState): void {
    if (this.writtenKey === undefined || this.isUnchanged) this.updateUrl(state);
  }

  /**
   * Restores the URL after a link was refused. It goes back in the history to the entry of the
   * current page.
   */
  returnToCurrentState(state: GlobalState): void {
    if (this.isUnchanged) return;
    if (!hashQuery.returnTo(this.currentEntry)) this.updateUrl(state);
  }

  /** True if the URL still names what was last written. */
  private get isUnchanged(): boolean {
    const { app, clients = [] } = hashQuery.read();
    return this.writtenKey === stateKeyOf(app, [clients].flat());
  }
}
