import { isQuiet, UserCancellationError } from '@vandrel/framework/errors';
import {
  type ApplicationInfo,
  type ClientSelectionItem,
  clientPlatform,
  GlobalStateService,
  type InternalClientSelection,
  type StateChange,
} from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import type { Remover } from '@vandrel/framework/remover';
import { StageStore } from '../stage/stage-store';
import { isDashboard } from '../state/app-definition';
import { type FoundClient, InternalClientService, isEnabled } from './internal-client';

const priority = 10;

/** What a verification answers when there is nothing yet that could be verified. */
const NewSearchWithProposedAppRequired = 'NewSearchWithProposedAppRequired';
type Verification = (
  app: ApplicationInfo,
  current?: InternalClientSelection,
) => Promise<{ clientList: FoundClient[] } | typeof NewSearchWithProposedAppRequired>;

/** Looks the client up that is selected, in the version that it is served with, among those that have the application. */
const verifyClient: Verification = async (app, current) => {
  const client = current?.selectedClients[0];
  if (!current || !client) return NewSearchWithProposedAppRequired;
  const isHris = clientPlatform(client, 'HRIS') !== undefined && clientPlatform(client, 'CA') === undefined;
  const criteria = isHris ? 'HRIS_NUM' : 'PAYROLL_NUM';
  const request = { criteria, app: app.systemAppCode, input: client.displayId, advSecVersion: current.advSecVersion };
  return inject(InternalClientService).doSearch(request, true);
};

/** By an application's `multiSelect`: those that staff open for a client which they have searched. */
const verifications = new Map<string | undefined, Verification>([
  ['CLIENT_SEARCH', verifyClient],
  ['USER_SEARCH', verifyClient],
]);

/** Before an application that works for one client: the client selected already may do, else staff search for another. */
export function registerClientSearchHooks(): Remover {
  return inject(GlobalStateService).registerStateChangeHandler('app', { execute: findClient }, priority);
}

async function findClient(change: StateChange, context: unknown): Promise<void> {
  const { current, proposed } = change;
  const { app, selectedInternalClient: selection } = proposed;
  const verify = verifications.get(app?.multiSelect);
  const isKnown = (client: ClientSelectionItem) => current.selectedInternalClient?.selectedClients.includes(client);
  // Staff can be at home without a client; and whoever proposes one along with the application has searched already.
  if (!app || !verify || isDashboard(app) || (selection && !selection.selectedClients.every(isKnown))) return;
  try {
    const found = await verify(app, selection);
    if (found !== NewSearchWithProposedAppRequired && selection && mayStay(selection, found.clientList)) return;
    const { selectedClient } = await inject(InternalClientService).doInternalSearchAndGetClient(app.systemAppCode ?? '', app);
    proposed.selectedInternalClient = selectedClient;
  } catch (cause) {
    // Whoever has closed the search knows why nothing opens.
    if (!isQuiet(cause)) inject(StageStore).setFailure(change, context, cause);
    throw new UserCancellationError('Search error cancelled global state.', { cause });
  }
}

const mayStay = ({ selectedClients: [client], version }: InternalClientSelection, clientList: readonly FoundClient[]) =>
  clientList.some((found) => found.clientNumber === client?.displayId && isEnabled(found, version));
