import { recordsOf } from '@vandrel/framework/answer-content';
import { dataOperationFactory } from '@vandrel/framework/data-operations';
import {
  type ApplicationInfo,
  type ClientPlatformGroup,
  ClientSelectionItem,
  GlobalStateService,
  type InternalClientSelection,
} from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { refuseUnavailable } from '@vandrel/framework/manifests';
import { serviceBase } from '@vandrel/framework/page';
import { ProgressService } from '@vandrel/framework/progress';
import { UserInfoHelper } from '@vandrel/framework/user';
import { openAppWithTrail } from '@vandrel/framework/way-back';
import { StageApplicationManagerService } from '../stage/stage-application-manager';
import { isMultiSelect } from '../state/definitions';
import { chooseClients } from './choose-clients';
import type { ClientChooserOptions } from './client-chooser-controller';

interface InternalClientRequest {
  /** What `input` contains: "PAYROLL_NUM", "HRIS_NUM" or "CLIENT_NAME". */
  criteria: string;
  /** Limits the search to clients with this application. */
  app?: string;
  input: string;
  advSecVersion?: string;
}

/**
 * A client in the search results. Members such as `v2enabled` are true for each version of the
 * security service that the client supports.
 */
export interface FoundClient {
  clientNumber: string;
  platformGroup: ClientPlatformGroup;
  [versionEnabled: string]: unknown;
}

export const isEnabled = (found: FoundClient, version: string) =>
  found[`${version.toLowerCase()}enabled`] === true;

/** Lets staff search for the client that they work for. */
export class InternalClientService {
  static readonly registeredName = 'InternalClientService';
  private readonly progress = inject(ProgressService);
  private readonly globalState = inject(GlobalStateService);

  constructor(
    private readonly search = dataOperationFactory({
      callType: 'rest',
      method: 'POST',
      url: `${serviceBase('tovlik.landing.remote.url')}/landing_remote/v1/client-search`,
    }),
  ) {}

  /** Searches for clients. Shows a loading indicator, unless `quiet` is set. */
  async doSearch(
    request: InternalClientRequest,
    quiet = false,
  ): Promise<{ clientList: FoundClient[] }> {
    const work = this.search({}, request);
    if (!quiet) this.progress.loading.registerActivity('vandrel.app.landing.clientSearch', work);
    const { data } = await work;
    const clientList = recordsOf<FoundClient>(data, 'clientList');
    // Leaves out clients without `platformGroup`, because they can't be opened.
    return { clientList: clientList.filter(({ platformGroup }) => platformGroup) };
  }

  /**
   * Lets staff select another client for the current application. If they close the dialog, the
   * client doesn't change.
   */
  async selectClient(): Promise<void> {
    const { app } = this.globalState.getState();
    if (!app?.systemAppCode) return;
    try {
      const { selectedClient } = await this.doInternalSearchAndGetClient(app.systemAppCode, app);
      inject(StageApplicationManagerService).cancelOpening();
      await this.globalState.setState({ selectedInternalClient: selectedClient });
    } catch {
      // The user closed the dialog, so nothing changes.
    }
  }

  /**
   * Opens an application for a client, by the client's number. For staff who see the client in a
   * list. `from` is the title of the page they come from.
   */
  async openClient(displayId: string, appId: string, from: string): Promise<void> {
    const app = UserInfoHelper.helper.getAllApplications().find(({ id }) => id === appId);
    const { clientList } = await this.doSearch({
      criteria: 'PAYROLL_NUM',
      app: app?.systemAppCode,
      input: displayId,
    });
    // The search also returns longer numbers that contain this one.
    const foundClient = clientList.find(
      ({ clientNumber }) => digitsOf(clientNumber) === digitsOf(displayId),
    );
    if (!app || !foundClient) throw refuseUnavailable({ app: appId });
    const version = newestVersion([foundClient]);
    const client = new ClientSelectionItem(foundClient.platformGroup);
    const selectedInternalClient = { selectedClients: [client], version, advSecVersion: version };
    await openAppWithTrail(from, { app, selectedInternalClient });
  }

  /** Opens a dialog in which the user searches for a client. Rejects if the user closes it. */
  async doInternalSearchAndGetClient(
    systemAppCode: string,
    app: ApplicationInfo,
  ): Promise<{ selectedClient: InternalClientSelection }> {
    const foundEntries = new Map<ClientSelectionItem, FoundClient>();
    const find = async (input: string) => {
      if (!input) return [];
      const criteria = /^[\d\s-]+$/.test(input) ? 'PAYROLL_NUM' : 'CLIENT_NAME';
      const { clientList } = await this.doSearch({ criteria, app: systemAppCode, input }, true);
      return clientList.map((entry) => {
        const client = new ClientSelectionItem(entry.platformGroup);
        foundEntries.set(client, entry);
        return client;
      });
    };
    const choice: ClientChooserOptions = {
      title: 'qel.core.button.clientSearch',
      find,
      multiple: isMultiSelect(app),
    };
    const selectedClients = [...(await chooseClients('client-search', choice))];
    const version = newestVersion(selectedClients.map((client) => foundEntries.get(client)!));
    return { selectedClient: { selectedClients, version, advSecVersion: version } };
  }
}

/** Returns only the digits, because some client numbers contain spaces or dashes. */
const digitsOf = (clientNumber: string) => clientNumber.replace(/\D/g, '');

function newestVersion(clients: readonly FoundClient[]): string {
  const versions = Object.keys(clients[0] ?? {}).flatMap(
    (member) => member.match(/^(.+)enabled$/)?.[1]?.toUpperCase() ?? [],
  );
  return (
    versions
      .filter((version) => clients.every((client) => isEnabled(client, version)))
      .sort()
      .at(-1) ?? ''
  );
}
