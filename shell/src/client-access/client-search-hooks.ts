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

/** A verification returns this if the user must search for a client first. */
const NewSearchWithProposedAppRequired = 'NewSearchWithProposedAppRequired';
type Verification = (
  app: ApplicationInfo,
  current?: InternalClientSelection,
) => Promise<{ clientList: FoundClient[] } | typeof NewSearchWithProposedAppRequired>;

/** Checks whether the selected client can use the application, by searching for it. */
const verifyClient: Verification = async (app, current) => {
  const client = current?.selectedClients[0];
  if (!current || !client) return NewSearchWithProposedAppRequired;
  const isHris =
    clientPlatform(client, 'HRIS') !== undefined && clientPlatform(client, 'CA') === undefined;
  const criteria = isHris ? 'HRIS_NUM' : 'PAYROLL_NUM';
  const request = {
    criteria,
    app: app.systemAppCode,
    input: client.displayId,
    advSecVersion: current.advSecVersion,
  };
  return inject(InternalClientService).doSearch(request, true);
};

/**
 * Verifications by the `multiSelect` of an application. They apply to applications that staff open
 * for a client.
 */
const verifications = new Map<string | undefined, Verification>([
  ['CLIENT_SEARCH', verifyClient],
  ['USER_SEARCH', verifyClient],
]);

/**
 * Runs before an application for one client opens. If the current client can't use it, staff must
 * search for another.
 */
export function registerClientSearchHooks(): Remover {
  return inject(GlobalStateService).registerStateChangeHandler(
    'app',
    { execute: findClient },
    priority,
  );
}

async function findClient(change: StateChange, context: unknown): Promise<void> {
  const { current, proposed } = change;
  const { app, selectedInternalClient: selection } = proposed;
  const verify = verifications.get(app?.multiSelect);
  // Staff can open the dashboard without a client.
  if (!app || !verify || isDashboard(app)) return;
  const isCurrent = (client: ClientSelectionItem) =>
    current.selectedInternalClient?.selectedClients.includes(client);
  const hasNewClient = selection && !selection.selectedClients.every(isCurrent);
  if (hasNewClient) return;
  try {
    const searchResult = await verify(app, selection);
    const canKeepClient =
      searchResult !== NewSearchWithProposedAppRequired &&
      selection &&
      isAmong(searchResult.clientList, selection);
    if (canKeepClient) return;
    const { selectedClient } = await inject(InternalClientService).doInternalSearchAndGetClient(
      app.systemAppCode ?? '',
      app,
    );
    proposed.selectedInternalClient = selectedClient;
  } catch (cause) {
    // Shows no error if the user closed the search dialog.
    if (!isQuiet(cause)) inject(StageStore).setFailure(change, context, cause);
    throw new UserCancellationError('Search error cancelled global state.', { cause });
  }
}

const isAmong = (
  clientList: readonly FoundClient[],
  { selectedClients: [client], version }: InternalClientSelection,
) =>
  clientList.some((found) => found.clientNumber === client?.displayId && isEnabled(found, version));
