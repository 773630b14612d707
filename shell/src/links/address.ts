import { clientPlatform, type GlobalState } from '@vandrel/framework/global-state';
import { type HistoryEntry, hashQuery } from '@vandrel/framework/hash-query';
import { type Remover, remover } from '@vandrel/framework/remover';

/** What the back button returns to: the mode follows from the application. */
const placeOf = (app: unknown, clients: unknown) => JSON.stringify([app, clients]);

/** How an address names the companies of a state. */
export const caidsOf = ({ clients }: GlobalState) => clients.flatMap((client) => clientPlatform(client, 'QEL-SSO')?.caid ?? []);

/** Writes the global state into the address, as a step to come back from where the user has gone on by the page's own controls. */
export class AddressWriter {
  static readonly registeredName = 'AddressWriter';
  private written?: string;
  /** The entry of the browser's history that stands for where the user is. */
  private home?: HistoryEntry | null;

  /** Not every browser has it. */
  private readonly navigation = 'navigation' in window ? window.navigation : undefined;

  connect(): Remover {
    const note = ({ from, navigationType }: NavigationCurrentEntryChangeEvent) => {
      const { currentEntry } = this.navigation!;
      // Back or forward is followed, also to an entry that says the same as the one written last.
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
    // What an application shows of itself goes with it. A link may name it by either of its names.
    const { app: named = app?.id } = hashQuery.read();
    const isOfAnother = named !== app?.id && named !== app?.systemAppCode;
    const ended = isStep || isOfAnother ? { route: undefined } : {};
    hashQuery.assign({ mode, app: app?.id, clients: caids, ...ended }, isStep ? 'push' : 'replace');
    this.written = place;
    this.home = hashQuery.entry;
  }

  /** For every settled state. An address that has changed meanwhile is being followed, and is written when it has been. */
  writeSettledState(state: GlobalState): void {
    if (this.written === undefined || this.isWhereWeLeftIt) this.updateUrl(state);
  }

  /** What the address asked for has been refused: the browser goes back to where the user still is, and leads on from there. */
  returnToCurrentState(state: GlobalState): void {
    if (this.isWhereWeLeftIt) return;
    if (!hashQuery.returnTo(this.home)) this.updateUrl(state);
  }

  private get isWhereWeLeftIt(): boolean {
    const { app, clients = [] } = hashQuery.read();
    return this.written === placeOf(app, [clients].flat());
  }
}
