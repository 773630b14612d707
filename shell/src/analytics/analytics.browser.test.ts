import { ClientSelectionItem, GlobalStateService } from '@vandrel/framework/global-state';
import { inject, provide } from '@vandrel/framework/injector';
import { pageVariables } from '@vandrel/framework/page';
import { Tracker } from '@vandrel/framework/tracking';
import { UserInfoHelper, UserInfoService } from '@vandrel/framework/user';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setGlobalStateHandlers } from '../frame/steps/state';
import { trackMobileWebEvents } from './dimensions';
import { pendoStart, TourGuideService } from './outside-scripts';
import {
  initPendo,
  persistTimingData,
  setBuiltInTimings,
  startTourGuideService,
  trackGlobalFrameLoaded,
} from './steps';

const company = (displayId: string, branch: string, products: string[]) =>
  new ClientSelectionItem({
    displayId,
    displayName: displayId,
    branch,
    configurations: ['TIME', 'SOMETHING'],
    ...(branch === 'East' && { securityRoles: [{ securityRoleID: 'R1' }] }),
    products: Object.fromEntries([...products, 'UNTRACKED'].map((code) => [code, []])),
    clientPlatforms: [
      {
        platform: 'QEL-SSO',
        caid: displayId,
        clientId: displayId,
        applicationInfoInstances: [{ id: 'PAY' } as never],
      },
    ],
  });
const clients = [company('2', 'East', ['PAYROLL', 'HR']), company('1', 'West', ['PAYROLL'])];
const app = {
  id: 'PAY',
  name: 'Payroll',
  launchType: 'COMPONENT',
  availableDevices: ['all'],
  multiSelect: 'MULTI_SELECT',
} as const;
const user = {
  guid: 'g7',
  email: 'n@example.com',
  accountType: 'ADMIN',
  ldapType: 'EXTERNAL',
  clients,
  applications: { PAY: app },
};

const records: Record<string, any>[] = [];
let stop = () => undefined as unknown;
const run = (step: typeof initPendo) =>
  step.execute({} as never, { results: { loadUserInfo: user } });

beforeEach(() => {
  records.length = 0;
  stop = Tracker.collectors.add((record) => records.push(record));
  Tracker.collectors.enable();
  records.length = 0;
  provide(UserInfoService, { getUserInfo: async () => user } as never);
  UserInfoHelper.helper = new UserInfoHelper(user as never);
});
afterEach(() => {
  stop();
  Tracker.collectors.disable();
  pageVariables.publish({
    vandrelDynamic: undefined,
    pendo: undefined,
    deviceCategoryName: undefined,
  });
});
const dimension = (name: string) => Tracker.static.getDimension(name);
const setPendoSwitch = (value: unknown) =>
  pageVariables.publish({
    vandrelDynamic: { landing: { featureSwitches: { PENDO_TOGGLE: value } } },
  });

test('Analytics records contain the user’s company and application, even after a refused change', async () => {
  await run(setGlobalStateHandlers);
  const state = inject(GlobalStateService);
  const companiesSeen: unknown[] = [];
  const execute = () => void companiesSeen.push(Tracker.static.getDimension('Company'));
  state.registerStateChangeHandler('clients', { execute }, 50);
  await state.setState({ clients: ['2', '1'] });
  expect(dimension('Products')).toBe('HR, PAY, PAYROLL, TIME');
  expect(dimension('Product Count')).toBe(4);
  expect(dimension('Branch')).toBe('East, West');
  expect(dimension('Company Count')).toBe(2);
  expect(dimension('User Role ID')).toBe('R1');
  expect(Tracker.static.getContext('app')).toBe('PAY');
  expect(Tracker.static.getContext('screen')).toBe('default');
  state.registerStateChangeHandler(
    'clients',
    { execute: () => Promise.reject(new Error('Unsaved')) },
    60,
  );
  await expect(state.setState({ clients: ['1'] })).rejects.toThrow('Unsaved');
  expect(companiesSeen).toEqual(['2, 1', '1']);
  expect(Tracker.static.getDimension('Company')).toBe('2, 1');

  await run(trackGlobalFrameLoaded);
  expect(records.at(-1)).toMatchObject({
    label: 'Global Frame Loaded',
    data: {
      heap: true,
      'Account Type': 'ADMIN',
      Mode: 'admin',
      Company: '2, 1',
      'Total Client Count': 2,
      'Visit Count': 1,
    },
  });
});

test('Events reported during startup are sent five seconds later', () => {
  vi.useFakeTimers();
  Tracker.collectors.disable();
  run(persistTimingData);
  Tracker.events.fire('Early');
  vi.advanceTimersByTime(4999);
  expect(records).toEqual([]);
  vi.advanceTimersByTime(1);
  expect(records.map(({ label }) => label)).toEqual(['Early']);
});

test('The browser’s own timings are recorded, and one that never happened has no duration', () => {
  const timing = vi.spyOn(performance, 'timing', 'get');
  timing.mockReturnValue(
    Object.create({ navigationStart: 1000, domComplete: 1400, redirectEnd: 0, toJSON: () => ({}) }),
  );
  run(setBuiltInTimings);
  expect(records.map(({ label, start, stop }) => [label, start, stop])).toEqual([
    ['browser.navigationStart', 1000, 1000],
    ['browser.domComplete', 1000, 1400],
    ['browser.redirectEnd', 0, 0],
  ]);
  timing.mockReturnValue(undefined as never);
  run(setBuiltInTimings);
  expect(records).toHaveLength(3);
});

test.each([
  [true, true],
  ['true', true],
  ['yes', false],
  [undefined, false],
])('With its switch set to %s, the analytics agent receives the visitor: %s', (value, isOn) => {
  setPendoSwitch(value);
  run(initPendo);
  const queue = pageVariables.get<any>('pendo')?._q;
  expect(queue?.[0][0]).toBe(isOn ? 'initialize' : undefined);
  if (isOn)
    expect(queue[0][1]).toMatchObject({
      visitor: { id: 'g7', role: 'ADMIN', chatinvoked: false, conversationid: '' },
      account: {},
    });
});

test('The analytics agent gets its calls in the right order once its script has loaded', () => {
  setPendoSwitch(true);
  const firstScript = document.head.appendChild(document.createElement('script'));
  const address = new URL('/agent.js', location.href).href;
  pendoStart(address);
  const agent = pageVariables.get<any>('pendo');
  agent.identify('g7');
  agent.initialize({ visitor: 1 });
  expect(agent._q).toEqual([
    ['initialize', { visitor: 1 }],
    ['identify', 'g7'],
  ]);
  const script = document.querySelector<HTMLScriptElement>(`script[src="${address}"]`)!;
  expect(script).toEqual(document.querySelector('script'));
  expect(script.async).toBe(true);
  script.remove();
  firstScript.remove();
});

test.each([
  ['desktop', 1],
  ['phone', 0],
])(
  'On a %s, guided tours are loaded %i times, after the first completed change',
  async (device, times) => {
    pageVariables.publish({ deviceCategoryName: device });
    const loadTours = vi.fn();
    provide(TourGuideService, { loadTours });
    run(startTourGuideService);
    const state = inject(GlobalStateService);
    await Promise.resolve();
    expect(loadTours).not.toHaveBeenCalled();
    await state.setState({ mode: 'admin' });
    await state.setState({ mode: 'employee' });
    expect(loadTours).toHaveBeenCalledTimes(times);
  },
);

test.each([
  [{ platform: 'iPhone' }, 'iPhone', 'Apple'],
  [{ platform: 'MacIntel' }, 'iPhone', 'Apple'],
  [{ platform: 'Linux armv8l', userAgentData: { platform: 'Android' } }, 'Phone', 'Android'],
  [{ platform: 'Tizen' }, 'Other', 'None'],
])('A browser with %o is reported as %s by %s', (browser, model, maker) => {
  trackMobileWebEvents('Other', 'iPhone', 'Phone', browser);
  expect(dimension('Device Model')).toBe(model);
  expect(dimension('Device Manufacturer')).toBe(maker);
});
