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
  private readonly progress = inject(ProgressService);
  private readonly globalState = inject(GlobalStateService);

  constructor(
    private readonly search = dataOperationFactory({
      callType: 'rest',
      method: 'POST',
      url: `${serviceBase('tovlik.landing.remote.url')}/landing_remote/v1/client-search`,
    }),
  ) {}

  /** Unless it is quiet, the page shows that it is loading. */
  async doSearch(request: InternalClientRequest, quiet = false): Promise<{ clientList: FoundClient[] }> {
    const work = this.search({}, request);
    if (!quiet) this.progress.loading.registerActivity('vandrel.app.landing.clientSearch', work);
    const { data } = await work;
    const clientList = recordsOf<FoundClient>(data, 'clientList');
    // Without its applications there is nothing to open a client with.
    return { clientList: clientList.filter(({ platformGroup }) => platformGroup) };
  }

  /** Staff turn to a client with the present application. Whoever closes the search stays with theirs. */
  async selectClient(): Promise<void> {
    const { app } = this.globalState.getState();
    if (!app?.systemAppCode) return;
    try {
      const { selectedClient } = await this.doInternalSearchAndGetClient(app.systemAppCode, app);
      inject(StageApplicationManagerService).giveWay();
      await this.globalState.setState({ selectedInternalClient: selectedClient });
    } catch {
      // Nothing has changed.
    }
  }

  /** Staff have a client before them, by its number, and open one of its applications. `from` is the title of where they come from. */
  async openClient(displayId: string, appId: string, from: string): Promise<void> {
    const app = UserInfoHelper.helper.getAllApplications().find(({ id }) => id === appId);
    const { clientList } = await this.doSearch({ criteria: 'PAYROLL_NUM', app: app?.systemAppCode, input: displayId });
    // The search also finds numbers that only contain this one.
    const found = clientList.find(({ clientNumber }) => digitsOf(clientNumber) === digitsOf(displayId));
    if (!app || !found) throw refuseUnavailable({ app: appId });
    const version = newestVersion([found]);
    const client = new ClientSelectionItem(found.platformGroup);
    const selectedInternalClient = { selectedClients: [client], version, advSecVersion: version };
    await openAppWithTrail(from, { app, selectedInternalClient });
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
    const choice: ClientChooserOptions = { title: 'qel.core.button.clientSearch', find, multiple: isMultiSelect(app) };
    const selectedClients = [...(await chooseClients('client-search', choice))];
    const version = newestVersion(selectedClients.map((client) => found.get(client)!));
    return { selectedClient: { selectedClients, version, advSecVersion: version } };
  }
}

/** Some write a client's number in groups. */
const digitsOf = (clientNumber: string) => clientNumber.replace(/\D/g, '');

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
