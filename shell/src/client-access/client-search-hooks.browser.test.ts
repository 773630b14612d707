import {
  type ApplicationInfo,
  ClientSelectionItem,
  GlobalStateService,
} from '@vandrel/framework/global-state';
import { inject, provide } from '@vandrel/framework/injector';
import { beforeEach, expect, test } from 'vitest';
import { StageStore } from '../stage/stage-store';
import { internalClientDefinition } from '../state/definitions';
import { registerClientSearchHooks } from './client-search-hooks';
import { InternalClientService } from './internal-client';

const client = (...platforms: string[]) =>
  new ClientSelectionItem({
    displayId: '0071',
    displayName: 'Bakery',
    configurations: [],
    securityRoles: [],
    clientPlatforms: platforms.map((platform) => ({ platform, caid: 'A', clientId: 'A' })),
  });
const selection = (...platforms: string[]) => ({
  selectedClients: [client(...platforms)],
  version: 'V2',
  advSecVersion: 'V2',
});
const chosenSelection = selection('CA');
const app = (id: string, multiSelect?: string): ApplicationInfo => ({
  id,
  name: id,
  launchType: 'LEGACY',
  availableDevices: ['all'],
  systemAppCode: `${id}-code`,
  multiSelect,
});

const searches: unknown[] = [];
let found: object[] | Error;
let state: GlobalStateService;

beforeEach(() => {
  searches.length = 0;
  provide(InternalClientService, {
    async doSearch(request: object) {
      searches.push(request);
      if (found instanceof Error) throw found;
      return { clientList: found };
    },
    async doInternalSearchAndGetClient(code: string) {
      searches.push(code);
      return { selectedClient: chosenSelection };
    },
  } as never);
  state = inject(GlobalStateService);
  registerClientSearchHooks();
});

const request = (criteria: string) => ({
  criteria,
  app: 'REPORTS-code',
  input: '0071',
  advSecVersion: 'V2',
});

test.each([
  {
    when: 'none is selected',
    selected: undefined,
    clientList: [],
    expectedSearches: ['REPORTS-code'],
  },
  {
    when: 'the selected one may stay',
    selected: selection('CA', 'HRIS'),
    clientList: [{ clientNumber: '0071', v2enabled: true }],
    expectedSearches: [request('PAYROLL_NUM')],
  },
  {
    when: 'it lacks the version',
    selected: selection('HRIS'),
    clientList: [{ clientNumber: '0071', v1enabled: true }],
    expectedSearches: [request('HRIS_NUM'), 'REPORTS-code'],
  },
])(
  'An application for one client opens the client search only if needed: $when',
  async ({ selected, clientList, expectedSearches }) => {
    found = clientList;
    if (selected) await state.setState({ selectedInternalClient: selected });
    await state.setState({ app: app('REPORTS', 'CLIENT_SEARCH') });
    expect(searches).toEqual(expectedSearches);
    expect(state.getState().selectedInternalClient).toBe(
      searches.at(-1) === 'REPORTS-code' ? chosenSelection : selected,
    );
  },
);

test('After working on several clients, an application for one client opens with the first of them', async () => {
  state.registerStateKeyDefinition(internalClientDefinition);
  found = [{ clientNumber: '0071', v2enabled: true }];
  const first = client('CA');
  const second = client('CA');
  await state.setState({
    app: app('TASKS', 'MULTI_SELECT'),
    selectedInternalClient: { ...chosenSelection, selectedClients: [first, second] },
  });
  await state.setState({ app: app('REPORTS', 'CLIENT_SEARCH') });
  expect(state.getState().selectedInternalClient?.selectedClients).toEqual([first]);
  expect(searches).toEqual([request('PAYROLL_NUM')]);
});

test('A failed client search keeps the current application and offers a retry', async () => {
  await state.setState({ app: app('DASHBOARD_ADMINT', 'CLIENT_SEARCH') });
  await state.setState({
    app: app('TASKS', 'MULTI_SELECT'),
    selectedInternalClient: selection('CA'),
  });
  expect(searches).toEqual([]);
  found = new Error('503');
  const refused = {
    name: 'UserCancellationError',
    severity: 'NONE',
    message: 'Search error cancelled global state.',
  };
  await expect(state.setState({ app: app('REPORTS', 'USER_SEARCH') })).rejects.toMatchObject(
    refused,
  );
  expect(state.getState().app?.id).toBe('TASKS');
  found = [];
  inject(StageStore).failure!.retry();
  await expect.poll(() => state.getState().app?.id).toBe('REPORTS');
});
