import { EventingService, onEvent } from '@vandrel/framework/eventing';
import { ClientSelectionItem, GlobalStateService } from '@vandrel/framework/global-state';
import { hashQuery } from '@vandrel/framework/hash-query';
import { inject, provide } from '@vandrel/framework/injector';
import { pageVariables } from '@vandrel/framework/page';
import { UserInfoHelper, UserInfoService } from '@vandrel/framework/user';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { announceStateChangeEvents, closePanelForApp, setGlobalStateHandlers } from './state';

const companyOf = (name: string, displayId: string) =>
  new ClientSelectionItem({
    displayId,
    displayName: name,
    configurations: [],
    securityRoles: [],
    clientPlatforms: [
      {
        platform: 'QEL-SSO',
        caid: name,
        clientId: name,
        applicationInfoInstances: [{ id: 'PAY' }, { id: 'ADVISE' }] as never,
      },
    ],
  });
const app = { launchType: 'COMPONENT', availableDevices: ['all'], multiSelect: 'MULTI_SELECT' };
const applications = {
  PAY: { ...app, id: 'PAY', name: 'Payroll' },
  ADVISE: { ...app, id: 'ADVISE', name: 'Clients', appShowCode: 'A' },
};
const user: any = {
  guid: 'g7',
  clients: [companyOf('First', '1'), companyOf('Second', '2')],
  applications,
};
const run = (step: typeof closePanelForApp) => step.execute({} as never, { results: {} });
const { title } = document;

beforeEach(() => {
  provide(UserInfoService, { getUserInfo: async () => user });
  UserInfoHelper.helper = new UserInfoHelper(user);
});
afterEach(() => {
  document.title = title;
  pageVariables.publish({ jspVars: undefined });
});

const openForBothCompanies = (id: string) =>
  inject(GlobalStateService).setState({ app: id, clients: ['First', 'Second'] });

test('The page title and address match the application and companies of a client user', async () => {
  pageVariables.publish({ jspVars: { isExternalUser: true } });
  run(setGlobalStateHandlers);
  await openForBothCompanies('PAY');
  expect(document.title).toBe('First (1), Second (2), Payroll');
  await openForBothCompanies('ADVISE');
  expect(document.title).toBe('Advisor Console, Clients');
  expect(hashQuery.read()).toEqual({
    app: 'ADVISE',
    clients: ['First', 'Second'],
    mode: expect.anything(),
  });
});

test('For staff, the page title and address never change', async () => {
  pageVariables.publish({ jspVars: { isExternalUser: false } });
  run(setGlobalStateHandlers);
  await openForBothCompanies('PAY');
  await openForBothCompanies('ADVISE');
  expect(document.title).toBe(title);
  expect(hashQuery.read()).toEqual({});
});

test('An announced change waits for its listeners, but none of them can stop it', async () => {
  run(setGlobalStateHandlers);
  run(announceStateChangeEvents);
  const state = inject(GlobalStateService);
  const log: unknown[] = [];
  onEvent('VANDREL_GLOBAL_APPLICATION_SELECTED', async (payload) => {
    log.push(payload.proposed.app.id);
    await Promise.resolve();
    log.push('answered');
    throw new Error('No');
  });
  state.registerStateChangeHandler('app', { execute: () => log.push('loading') }, 1);
  await state.setState({ app: 'ADVISE' });
  expect(log).toEqual(['ADVISE', 'answered', 'loading']);
});

test('One event closes all panels, even if closing one of them fails', async () => {
  const closed: unknown[] = [];
  const close = (name: string) => {
    closed.push(name);
    return Promise.reject(new Error('Nothing is open.'));
  };
  provide('ListPanelManager', { closeListPanel: () => close('panel') });
  provide('DrawerManager', {
    APP_DRAWER: 'appDrawer',
    LIST_PANEL_DRAWER: 'listPanelDrawer',
    closeDrawer: close,
  });
  run(closePanelForApp);
  const eventing = inject(EventingService);
  onEvent('VANDREL_GLOBAL_LISTPANEL_CLOSE_REQUESTED', (payload) => closed.push(payload.slideoutId));
  await eventing.announce('test', 'VANDREL_CLOSE_ALL_PANELS');
  await expect.poll(() => closed).toEqual(['leftNav', 'panel', 'appDrawer', 'listPanelDrawer']);
});
