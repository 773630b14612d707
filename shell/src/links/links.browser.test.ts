import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { PortalError, UserCancellationError } from '@vandrel/framework/errors';
import { onEvent, topics } from '@vandrel/framework/eventing';
import {
  type ApplicationInfo,
  appContext,
  ClientSelectionItem,
  GlobalStateService,
  type StateChange,
  trustedContext,
} from '@vandrel/framework/global-state';
import { hashQuery } from '@vandrel/framework/hash-query';
import { inject, provide } from '@vandrel/framework/injector';
import { addManifests, lazyScreen, openToLinks } from '@vandrel/framework/manifests';
import type { MessageRequest } from '@vandrel/framework/notifications';
import { fillRegistry, pageVariables } from '@vandrel/framework/page';
import { UserInfoHelper, UserInfoService } from '@vandrel/framework/user';
import { quon } from '@vandrel/quon/quon';
import { delay } from 'es-toolkit';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { StageApplicationManagerService } from '../stage/stage-application-manager';
import { appDefinition } from '../state/app-definition';
import { clientsDefinition, modeDefinition } from '../state/definitions';
import { AddressWriter } from './address';
import { setUrlHandlers } from './steps';

const app = (id: string, more: Partial<ApplicationInfo> = {}): ApplicationInfo => ({
  id,
  name: id,
  launchType: 'COMPONENT',
  availableDevices: ['all'],
  ...more,
});
const home = app('DASHBOARD_ADM');
const pay = app('PAY', { systemAppCode: 'PAYCODE' });
const several = app('SEVERAL', { multiSelect: 'MULTI_SELECT' });
const onlyB = app('ONLY_B');
const onlyBC = app('ONLY_BC');
const severalBC = app('SEVERAL_BC', { multiSelect: 'MULTI_SELECT' });
const hr = app('HR', { filters: { products: ['HR'] } });
const searched = app('SEARCHED', { filters: { products: ['HR'] }, multiSelect: 'CLIENT_SEARCH' });
const unlinkableApps = [
  app('BASE', { launchType: 'BASE' }),
  app('ON_PHONE', { availableDevices: ['phone'] }),
  app('NOTES', { launchType: 'NO_OP' }),
];

const company = (name: string, apps: ApplicationInfo[], products = {}) =>
  new ClientSelectionItem({
    displayId: name.toLowerCase(),
    displayName: `Company ${name}`,
    ceid: `unique-${name}`,
    configurations: [],
    securityRoles: [],
    products,
    clientPlatforms: [
      { platform: 'QEL-SSO', caid: name, clientId: name, applicationInfoInstances: apps },
    ],
  });
const everywhere = [home, pay, several, hr, searched, ...unlinkableApps];
const companies = [
  company('C', [...everywhere, onlyBC, severalBC], { HR: [] }),
  company('A', everywhere),
  company('B', [...everywhere, onlyB, onlyBC, severalBC]),
];

const drawer = lazyScreen(async () => () => null);
addManifests({
  listPanels: { people: drawer },
  drawers: { person: openToLinks(drawer), unlisted: openToLinks(drawer), bankAccount: drawer },
  helpPanes: { 'help.module': drawer },
});

const log: unknown[] = [];
const said: string[] = [];
let state: GlobalStateService;
const stage = {
  choiceCount: 0,
  cancelOpening() {
    this.choiceCount += 1;
  },
};

beforeEach(() => {
  log.length = 0;
  said.length = 0;
  pageVariables.publish({ deviceCategoryName: 'desktop' });
  const user: any = {
    applications: Object.fromEntries(
      [...everywhere, onlyB, onlyBC, severalBC].map((one) => [one.id, one]),
    ),
  };
  // A company without applications is never the first one to open.
  user.clients = [company('EMPTY', []), ...companies];
  provide(UserInfoService, { getUserInfo: async () => user });
  UserInfoHelper.helper = new UserInfoHelper(user);
  state = inject(GlobalStateService);
  for (const definition of [clientsDefinition(), modeDefinition(), appDefinition()])
    state.registerStateKeyDefinition(definition);
  const displaySingleMessage = ({ message, options }: MessageRequest) => {
    const text = message.text.replace('qel.landing.link.', '');
    said.push(
      [options?.isUnasked && 'later:', text, message.messageArgs].flat().filter(Boolean).join(' '),
    );
    return new Promise(() => undefined);
  };
  provide('INotificationService', { displaySingleMessage });
  provide(StageApplicationManagerService, stage);
  provide('ListPanelManager', { openListPanel: async (id: string) => log.push(['panel', id]) });
  provide('DrawerManager', {
    LIST_PANEL_DRAWER: 'listPanelDrawer',
    navigateCheckAndCloseAll: async () => log.push('closed'),
    openDrawer: async (...opened: unknown[]) => log.push(['drawer', ...opened]),
  });
  fillRegistry({
    listPanels: { people: {}, broken: {} },
    drawers: { person: {}, bankAccount: {} },
    fabContexts: { help: { module: { name: 'help.module', files: [] }, templateUrl: '' } },
  });
});
afterEach(async () => {
  // Waits for pending updates of the URL.
  await delay(0);
  setUrlHandlers.rollback!(undefined);
  pageVariables.publish({ deviceCategoryName: undefined, vandrelDynamic: undefined });
});

async function start(hash: string) {
  history.replaceState(null, '', `#?${hash}`);
  const address = inject(AddressWriter);
  state.subscribe((settled) => address.writeSettledState(settled));
  await setUrlHandlers.execute({} as never, { results: {} });
}
/** The open application with its companies, such as "PAY A,B". */
const openPage = () =>
  `${state.getState().app?.id} ${state.getState().clients.map(({ caid }) => caid)}`;
const json = (value: unknown) => encodeURIComponent(JSON.stringify(value));

test.each([
  ['', 'DASHBOARD_ADM C'],
  ['app=PAY&clients=A', 'PAY A'],
  ['app=PAYCODE&clients=unique-B&mode=support', 'PAY B'],
  ['app=SEVERAL&clients=A%2C+B', 'SEVERAL A,B'],
  ['app=SEVERAL&clients=B&clients=A&clients=unique-B', 'SEVERAL B,A'],
  ['app=PAY&clients=A&clients=B', 'PAY A'],
  ['clients=B', 'DASHBOARD_ADM B'],
  ['clients=GONE', 'DASHBOARD_ADM C', 'client Company C (c)'],
  ['clients=EMPTY', 'DASHBOARD_ADM C', 'client Company C (c)'],
  ['app=GONE&clients=B', 'DASHBOARD_ADM B', 'invalid'],
  ['app', 'DASHBOARD_ADM C', 'invalid'],
  ['app=constructor', 'DASHBOARD_ADM C', 'invalid'],
  ['app=BASE', 'DASHBOARD_ADM C', 'invalid'],
  ['app=NOTES', 'DASHBOARD_ADM C', 'invalid'],
  ['app=ON_PHONE', 'DASHBOARD_ADM C', 'invalid'],
  ['app=ONLY_B', 'ONLY_B B'],
  ['app=ONLY_B&clients=A', 'ONLY_B B', 'client Company B (b)'],
  ['app=HR&clients=A', 'HR C', 'client Company C (c)'],
  ['app=SEVERAL_BC&clients=A', 'SEVERAL_BC B', 'client Company B (b)'],
  ['app=PAY&appContext=%7B%22worker', 'PAY C', 'invalid'],
  ['drawer=gone&panel=__proto__', 'DASHBOARD_ADM C', 'invalid'],
])('A bookmark with "%s" opens %s', async (hash, expected, message?: string) => {
  await start(hash);
  expect(openPage()).toBe(expected);
  expect(said).toEqual(message ? [message] : []);
  expect(Object.keys(hashQuery.read()).sort()).toEqual([
    'app',
    'clients',
    ...(state.getState().mode ? ['mode'] : []),
  ]);
});

test.each<[string, () => Promise<unknown>]>([
  ['an application', () => quon.api.loadApplication('GONE')],
  ['another user’s application', () => state.setState({ app: app('ELSEWHERE') })],
  ['a help pane', () => quon.api.loadBulldozer('gone')],
])(
  'A request for %s that isn’t available shows a message and keeps the current application',
  async (_what, ask) => {
    await start('app=PAY');
    await expect(ask()).rejects.toMatchObject({ severity: 'NONE' });
    expect(openPage()).toBe('PAY C');
    expect(said).toEqual(['unavailableText']);
  },
);

function signInWith({ isStaff, clients }: { isStaff: boolean; clients: ClientSelectionItem[] }) {
  pageVariables.publish({ jspVars: { isExternalUser: !isStaff } });
  onTestFinished(() => pageVariables.publish({ jspVars: undefined }));
  const user = { ...UserInfoHelper.helper.getUserInfo(), clients };
  UserInfoHelper.helper = new UserInfoHelper(user as never);
}

test.each([
  ['company A', 'A', []],
  ['company A', 'B', ['clientForStaff Company A (a)']],
  ['no company', 'B', []],
])(
  'Staff who select %s after a link to company %s see these messages: %s',
  async (selected, linked, messages) => {
    const [firm, companyA] = companies;
    signInWith({ isStaff: true, clients: [firm!] });
    const selectCompanyA = ({ proposed }: StateChange) => {
      const selection = { selectedClients: [companyA!], version: '', advSecVersion: '' };
      proposed.selectedInternalClient = selection;
    };
    if (selected === 'company A')
      state.registerStateChangeHandler('app', { execute: selectCompanyA }, 50);
    await start(`app=PAY&clients=${linked}`);
    expect(said).toEqual(messages);
  },
);

test.each([
  {
    what: 'opens for staff, who then search for a client',
    isStaff: true,
    openedPage: 'SEARCHED A',
    messages: [],
  },
  {
    what: 'is refused for client users',
    isStaff: false,
    openedPage: 'DASHBOARD_ADM A',
    messages: ['unavailableText'],
  },
])(
  'A linked application that none of the user’s companies have $what',
  async ({ isStaff, openedPage, messages }) => {
    signInWith({ isStaff, clients: [companies[1]!] });
    await start('app=SEARCHED');
    expect(openPage()).toBe(openedPage);
    expect(said).toEqual(messages);
  },
);

test('A link opens its application first, and then the panel, drawer and chat one after the other', async () => {
  pageVariables.publish({
    vandrelDynamic: { landing: { featureSwitches: { NEW_QUON_CHAT_UI_TOGGLE: true } } },
  });
  const ends = [
    quon.bus.on('vandrel.app.landing.launch-chat-dialog', (context) => log.push(['chat', context])),
  ];
  state.registerStateChangeHandler(
    'app',
    { execute: ({ proposed }, context) => log.push([proposed.app?.id, context]) },
    50,
  );
  const context = { drawerType: 'appDrawer', weid: 'W7' };
  const link = `app=PAY&clients=A&appContext=${json({ run: 3 })}&panel=people&drawer=person&drawerContext=${json(context)}`;
  await start(
    `${link}&bulldozer=vandrel.app.quonbot.consumer&bulldozerContext=${json({ topic: 'pay', message: 'Hello' })}`,
  );
  const openedTargets = [
    ['PAY', { appContext: { run: 3 } }],
    ['panel', 'people'],
    'closed',
    ['drawer', 'person', 'appDrawer', context],
  ];
  expect(log).toEqual(openedTargets);

  // The chat reports that it is ready only at the end.
  await quon.bus.fire('vandrel.app.quonbot.deeplink.ready', false);
  await quon.bus.fire('vandrel.app.quonbot.deeplink.ready', true);
  // The message of a link becomes a draft. Only the user can send it.
  await expect.poll(() => log.slice(4)).toEqual([['chat', { topic: 'pay', draft: 'Hello' }]]);
  hashQuery.replace({ chat: '1' });
  await expect.poll(() => log.slice(5)).toEqual([['chat', undefined]]);

  // The context for an unavailable application isn't passed to another one.
  hashQuery.replace({ app: 'GONE', appContext: { run: 4 } });
  await expect.poll(() => said).toEqual(['invalid']);
  expect(log).toHaveLength(6);
  for (const end of ends) end();
});

test('A link opens a help pane with its context, which is also stored for the consumer chat', async () => {
  const { VANDREL_HELPCENTER_LOAD: load, VANDREL_HELPCENTER_SHOW: show } = topics;
  for (const topic of [load, show]) onEvent(topic, (payload) => void log.push([topic, payload]));
  await start(`bulldozer=help&bulldozerContext=${json({ id: 'taxes' })}&panel=people`);
  const gaPayload = { dimension173: 'Implicit', dimension185: 'Deep Link' };
  expect(log).toEqual([
    [load, expect.objectContaining({ context: { id: 'taxes' } })],
    [show, { gaPayload }],
    ['panel', 'people'],
  ]);
  const storedValue = (name: string) =>
    localStorage.getItem(`vandrel.app.quonbot.consumer.${name}`);
  expect(storedValue('bulldozer')).toBe('"help"');
  expect(storedValue('bulldozerContext')).toEqual(JSON.stringify('{"id":"taxes"}'));
});

test('A link skips unknown panels and drawers without a valid context, and opens the rest', async () => {
  await start(`app=PAY&panel=people&drawer=unlisted`);
  hashQuery.replace({ panel: 'broken', drawer: 'person' });
  await expect.poll(() => log).toHaveLength(3);
  hashQuery.replace({ panel: 'people', drawer: 'person', drawerContext: '{"weid":' });
  await expect.poll(() => log).toHaveLength(4);
  expect(log).toEqual([
    ['panel', 'people'],
    'closed',
    ['drawer', 'person', 'listPanelDrawer', undefined],
    ['panel', 'people'],
  ]);
  // No second message is shown while the first is open.
  expect(said).toEqual(['invalid']);
});

test('A link can’t pass its own text to a screen that would show it as the firm’s', async () => {
  await start(`drawer=bankAccount&drawerContext=${json({ account: 'Somebody else’s' })}`);
  expect(log).toEqual([]);
  expect(said).toEqual(['invalid']);
});

test('A link with nothing valid in it keeps the user on the current page', async () => {
  await start('app=SEVERAL&clients=B');
  hashQuery.replace({ app: 'GONE', clients: 'GONE' });
  await expect.poll(() => said).toEqual(['invalid']);
  expect(openPage()).toBe('SEVERAL B');
});

test('If a linked application is refused, the page and its address stay, and no drawer opens', async () => {
  await start('app=PAY&clients=A');
  const address = location.hash;
  const refuse = () => Promise.reject(Object.assign(new Error('Unsaved'), { severity: 'NONE' }));
  const stop = state.registerStateChangeHandler('app', { execute: refuse }, 20);
  location.hash = '#?app=SEVERAL&drawer=person';
  await expect.poll(() => hashQuery.read()).toMatchObject({ app: 'PAY', clients: 'A' });
  expect(openPage()).toBe('PAY A');
  expect(log).toEqual([]);
  expect(said).toEqual([]);
  stop();
  hashQuery.replace({ app: 'SEVERAL' });
  await expect.poll(openPage).toBe('SEVERAL A');
  hashQuery.replace({ app: 'PAY' });
  await expect.poll(() => location.hash).toBe(address);
});

test.each([
  ['press it again', [1, 1]],
  ['have pressed it twice', [2]],
])(
  'If a user presses Back but stays on the page, the history is still right when they %s',
  async (_, presses) => {
    await start('app=PAY&clients=A');
    for (const id of ['HR', 'SEVERAL']) await state.setState({ app: id, clients: ['C'] });
    const { index } = navigation.currentEntry!;
    let stay!: () => void;
    const ask = vi.fn(
      () => new Promise((_resolve, reject) => (stay = () => reject(new UserCancellationError()))),
    );
    const stop = state.registerStateChangeHandler('app', { execute: ask }, 20);
    for (const times of presses) {
      ask.mockClear();
      for (let press = 1; press <= times; press += 1) {
        history.back();
        await expect.poll(() => navigation.currentEntry!.index).toBe(index - press);
      }
      for (let question = 1; question <= times; question += 1) {
        await expect.poll(() => ask).toHaveBeenCalledTimes(question);
        stay();
      }
      await expect.poll(() => navigation.currentEntry!.index).toBe(index);
      await expect.poll(() => hashQuery.read()['app']).toBe('SEVERAL');
    }
    stop();
    history.back();
    await expect.poll(openPage).toBe('HR C');
  },
);

test('Pressing Back while an application loads returns to the earlier page without a trace of it in the history', async () => {
  await start('app=PAY&clients=A');
  for (const id of ['SEVERAL', 'PAY']) await state.setState({ app: id });
  const { index } = navigation.currentEntry!;
  const slow = promiseWithResolvers();
  state.registerStateChangeHandler(
    'app',
    { execute: ({ proposed }) => proposed.app?.id === 'HR' && slow.promise },
    50,
  );
  const slowChange = state.setState({ app: 'HR', clients: ['C'] });
  for (const steps of [1, 2]) {
    history.back();
    await expect.poll(() => navigation.currentEntry!.index).toBe(index - steps);
  }
  slow.resolve();
  await slowChange;
  await expect.poll(openPage).toBe('PAY A');
  expect(navigation.currentEntry!.index).toBe(index - 2);
  expect(hashQuery.read()).toMatchObject({ app: 'PAY', clients: 'A' });
});

test('If a user opens something else while a linked application loads, Back returns to the page before', async () => {
  await start('app=PAY&clients=A');
  await state.setState({ app: 'SEVERAL' });
  const overtake = vi.fn();
  const onItsWay = () =>
    new Promise((_, reject) =>
      overtake.mockImplementation(() => reject(new UserCancellationError())),
    );
  state.registerStateChangeHandler(
    'app',
    { execute: ({ proposed }) => proposed.app === pay && onItsWay() },
    20,
  );
  history.back();
  await expect.poll(() => overtake.getMockImplementation()).toBeDefined();
  stage.cancelOpening();
  const nextChange = state.setState({ app: 'HR', clients: ['C'] });
  overtake();
  await nextChange;
  history.back();
  await expect.poll(openPage).toBe('SEVERAL A');
  expect(navigation.entries().at(-1)!.url).toContain('app=HR');
});

test('A link’s drawer doesn’t open if the user has chosen something else in the meantime', async () => {
  await start('app=PAY&clients=A');
  state.registerStateChangeHandler(
    'app',
    { execute: ({ proposed }) => proposed.app?.id === 'SEVERAL' && stage.cancelOpening() },
    50,
  );
  hashQuery.replace({ app: 'SEVERAL', drawer: 'person' });
  await expect.poll(() => hashQuery.read()).toMatchObject({ app: 'SEVERAL', clients: 'A' });
  expect(hashQuery.read()).not.toHaveProperty('drawer');
  expect(log).toEqual([]);
});

test('The view inside an application stays in its address, and is removed when the company changes', async () => {
  const route = 'main:summary';
  const pageAndRoute = () => [openPage(), hashQuery.read()['app'], hashQuery.read()['route']];
  await start(`app=PAYCODE&clients=A&route=${route}`);
  expect(pageAndRoute()).toEqual(['PAY A', 'PAY', route]);
  await state.setState({ clients: ['B'] });
  expect(pageAndRoute()).toEqual(['PAY B', 'PAY', undefined]);
  history.back();
  await expect.poll(pageAndRoute).toEqual(['PAY A', 'PAY', route]);
  hashQuery.replace({ app: 'GONE', route });
  await expect.poll(pageAndRoute).toEqual(['PAY A', 'PAY', undefined]);
});

test.each([
  { what: 'fails', error: new Error('500'), openedPage: 'DASHBOARD_ADM C', messages: ['invalid'] },
  {
    what: 'is cancelled by the user',
    error: new UserCancellationError(),
    openedPage: 'DASHBOARD_ADM C',
    messages: [],
  },
  {
    what: 'already shows that it couldn’t be loaded',
    error: new PortalError('', { severity: 'NONE' }),
    openedPage: undefined,
    messages: [],
  },
])(
  'The portal still starts if the linked application $what',
  async ({ error, openedPage, messages }) => {
    const execute = ({ proposed }: StateChange) => proposed.app === pay && Promise.reject(error);
    state.registerStateChangeHandler('app', { execute }, 50);
    await start('app=PAY');
    expect(state.getState().app && openPage()).toBe(openedPage);
    expect(said).toEqual(messages);
  },
);

test('If several companies have the linked application, the user chooses one and sees why', async () => {
  const show = vi.fn(async ({ data }) => data.find('company b'));
  provide('IVandrelDialogService', { show });
  await start('app=ONLY_BC&clients=A');
  expect(openPage()).toBe('ONLY_BC B');
  expect(said).toEqual([]);
  const { reason, find } = show.mock.calls[0]![0].data;
  expect(reason).toBe('qel.landing.link.chooseClient');
  const offered: ClientSelectionItem[] = await find('');
  expect(offered.map(({ caid }) => caid)).toEqual(['B', 'C']);
});

test('After working on several companies, an application for one company opens with the first that has it', async () => {
  await start('app=SEVERAL&clients=A&clients=B');
  await state.setState({ app: 'ONLY_B' });
  expect(openPage()).toBe('ONLY_B B');
});

test('Advisors are asked to choose a client only until they have opened one', async () => {
  UserInfoHelper.helper.getUserInfo().financialAdvisor = true;
  const show = vi.fn(async ({ data }) => (await data.find('company a')).slice(0, 1));
  provide('IVandrelDialogService', { show });
  await start('app=PAY');
  expect(openPage()).toBe('PAY A');
  hashQuery.replace({ app: 'SEVERAL' });
  await expect.poll(openPage).toBe('SEVERAL A');
  expect(show).toHaveBeenCalledOnce();
});

test('If the user doesn’t choose a company for a link, the portal starts on the dashboard', async () => {
  provide('IVandrelDialogService', { show: () => Promise.reject(new UserCancellationError()) });
  await start('app=ONLY_BC&clients=A&drawer=person');
  expect(openPage()).toBe('DASHBOARD_ADM C');
  expect(said).toEqual([]);
  expect(log).toEqual([]);
  expect(hashQuery.read()).not.toHaveProperty('drawer');
});

test('A newer link replaces one that is still loading', async () => {
  await start('app=PAY');
  const slow = promiseWithResolvers();
  state.registerStateChangeHandler(
    'app',
    { execute: ({ proposed }) => proposed.app?.id === 'SEVERAL' && slow.promise },
    50,
  );
  hashQuery.replace({ app: 'SEVERAL', drawer: 'person', drawerContext: { weid: 'early' } });
  hashQuery.replace({ app: 'PAY', drawer: 'person', drawerContext: { weid: 'late' } });
  slow.resolve();
  await expect
    .poll(() => log)
    .toEqual(['closed', ['drawer', 'person', 'listPanelDrawer', { weid: 'late' }]]);
  expect(hashQuery.read()).toMatchObject({ app: 'PAY' });
});

test('Each navigation adds exactly one step to the history, including links', async () => {
  await start('app=PAYCODE&clients=A');
  const steps = history.length;
  await state.setState({ app: 'SEVERAL' });
  expect(history.length).toBe(steps + 1);
  history.back();
  await expect.poll(openPage).toBe('PAY A');
  location.hash = '#?app=SEVERAL&clients=B';
  await expect.poll(openPage).toBe('SEVERAL B');
  expect(history.length).toBe(steps + 1);
  history.back();
  await expect.poll(openPage).toBe('PAY A');
});

test('An application in the page’s query replaces everything after the hash, and is then removed', async () => {
  history.replaceState(null, '', `?lang=en&chicklet%5B0%5D=PAY${location.hash}`);
  await start('app=SEVERAL&drawer=person');
  expect(openPage()).toBe('PAY C');
  expect(location.search).toBe('?lang=en');
  expect(log).toEqual([]);
});

test('Data passed by a link stays untrusted, even after the address has changed', async () => {
  const contexts: unknown[] = [];
  state.registerStateChangeHandler(
    'app',
    { execute: (_change, context) => contexts.push(context) },
    50,
  );
  const payee = { id: '1', name: 'Somebody else' };
  await start(`app=PAY&appContext=${json({ payee })}`);
  expect(hashQuery.read()).not.toHaveProperty('appContext');
  expect(contexts.map((context) => [appContext(context), trustedContext(context)])).toEqual([
    [{ payee }, undefined],
  ]);
});
