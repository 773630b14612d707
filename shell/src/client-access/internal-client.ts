import { dataOperationFactory } from '@vandrel/framework/data-operations';
import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import {
  type ApplicationInfo,
  type ClientPlatformGroup,
  ClientSelectionItem,
  type InternalClientSelection,
} from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { serviceBase } from '@vandrel/framework/page';
import { ProgressService } from '@vandrel/framework/progress';
import type { ClientChoice } from './client-choice';

export interface InternalClientRequest {
  /** What the input is: "PAYROLL_NUM", "HRIS_NUM" or "CLIENT_NAME". */
  criteria: string;
  /** Finds only clients that have this application. */
  app?: string;
  input: string;
  advSecVersion?: string;
}

/** For each version of the advanced security that the client may be served with, a member such as `v2enabled` is true. */
export interface FoundClient {
  clientNumber: string;
  platformGroup: ClientPlatformGroup;
  [versionEnabled: string]: unknown;
}

export const isEnabled = (found: FoundClient, version: string) => found[`${version.toLowerCase()}enabled`] === true;

/** How the firm's own staff find the client that they work for. */
export class InternalClientService {
  static readonly registeredName = 'InternalClientService';

  constructor(
    private readonly search = dataOperationFactory<{ clientList?: FoundClient[] }>({
      callType: 'rest',
      method: 'POST',
      url: `${serviceBase('tovlik.landing.remote.url')}/landing_remote/v1/client-search`,
    }),
    private readonly dialogs = inject(IVandrelDialogService),
    private readonly progress = inject(ProgressService),
  ) {}

  /** Unless it is quiet, the page shows that it is loading. */
  async doSearch(request: InternalClientRequest, quiet = false): Promise<{ clientList: FoundClient[] }> {
    const work = this.search({}, request);
    if (!quiet) this.progress.loading.registerActivity('vandrel.app.landing.clientSearch', work);
    const { data } = await work;
    return { clientList: data.clientList ?? [] };
  }

  /** Lets the user search and choose; rejects when they close the dialog instead. */
  async doInternalSearchAndGetClient(systemAppCode: string, app: ApplicationInfo): Promise<{ selectedClient: InternalClientSelection }> {
    const found = new Map<ClientSelectionItem, FoundClient>();
    const find = async (input: string) => {
      if (!input) return [];
      const criteria = /^[\d\s-]+$/.test(input) ? 'PAYROLL_NUM' : 'CLIENT_NAME';
      const { clientList } = await this.doSearch({ criteria, app: systemAppCode, input }, true);
      return clientList.map((entry) => {
        const client = new ClientSelectionItem(entry.platformGroup);
        found.set(client, entry);
        return client;
      });
    };
    const { ClientChooser } = await import('./client-chooser');
    const selectedClients = await this.dialogs.show<ClientSelectionItem[]>({
      view: ClientChooser,
      data: { find, several: app.multiSelect === 'MULTI_SELECT' } satisfies ClientChoice,
      name: 'client-search',
      width: 480,
      showClose: true,
      closeByEscape: true,
    });
    const version = newestVersion(selectedClients.map((client) => found.get(client)!));
    return { selectedClient: { selectedClients, version, advSecVersion: version } };
  }
}

/** The newest that serves all of them. */
function newestVersion(clients: readonly FoundClient[]): string {
  const versions = Object.keys(clients[0] ?? {}).flatMap((member) => member.match(/^(.+)enabled$/)?.[1]?.toUpperCase() ?? []);
  return (
    versions
      .filter((version) => clients.every((client) => isEnabled(client, version)))
      .sort()
      .at(-1) ?? ''
  );
}
