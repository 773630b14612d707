import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { onEvent } from '@vandrel/framework/eventing';
import type { GlobalStateService } from '@vandrel/framework/global-state';
import { hashQuery } from '@vandrel/framework/hash-query';
import { inject, provide } from '@vandrel/framework/injector';
import { htmlregistry } from '@vandrel/framework/page';
import { SideNav } from '@vandrel/framework/panels';
import { Tracker } from '@vandrel/framework/tracking';
import { beforeEach, expect, test, vi } from 'vitest';
import { signInTestUser, testApp, testCompany } from '../frame/fixture';
import { LeftNavAppsController } from './left-nav-apps-controller';

const apps = [
  testApp('TASKS', { displaySequence: 20 }),
  testApp('DASHBOARD_ADM', { displaySequence: 10, i18n: { en: { name: 'Home' } } }),
  testApp('LOCATIONS', { name: 'Company Locations', groupCode: 2, trackingLabel: 'Locations' }),
  testApp('NEWS', { launchType: 'NO_OP', groupCode: 10 }),
  testApp('GUIDE', { type: 'helpcenter', linkId: 'pane', linkContextId: '7', groupCode: 10 }),
  testApp('EMPLOYEES_ONLY', { modes: ['employee'] }),
  testApp('BASE', { launchType: 'BASE' }),
  testApp('INBOX', { isHidden: true }),
  testApp('PAYROLL_HTML', { displaySequence: 30 }),
  testApp('PAYROLL_REMEDIATION'),
];
const products = { HRPP: [{}] };

let state: GlobalStateService;
let nav: LeftNavAppsController;
let isLocked: boolean;
const closed = vi.fn();
const tracked = vi.fn();
const announced = vi.fn();

const texts = () =>
  nav.groups.map(({ label, items }) => [label, ...items.map((item) => item.text)]);
const item = (id: string) => nav.groups.flatMap(({ items }) => items).find((one) => one.id === id)!;

beforeEach(async () => {
  isLocked = false;
  provide(SideNav, { isLockedOpen: () => isLocked, isOpen: () => true, close: closed });
  state = await signInTestUser(apps, [
    testCompany('A', apps, { products }),
    testCompany('B', apps),
  ]);
  htmlregistry.paths['vandrel.app.mineral'] = 'https://library.example/';
  onEvent('VANDREL_GLOBAL_LEFT_NAV_APP_CLICK', (payload) => announced(payload.app.id));
  const stop = Tracker.collectors.add(
    (record) => record['label'] === 'Left Navigation' && tracked(record['data']),
  );
  Tracker.collectors.enable();
  nav = new LeftNavAppsController();
  const ends = nav.connect();
  await expect.poll(() => nav.groups).not.toEqual([]);
  for (const spy of [closed, tracked, announced]) spy.mockClear();
  return () => {
    for (const end of ends) end();
    stop();
    hashQuery.assign({ bulldozer: undefined, bulldozerContext: undefined });
  };
});

test('The navigation lists the company’s applications, and external links once permissions are known', async () => {
  const applications = [
    ['MAIN', 'Home', 'TASKS', 'PAYROLL_HTML'],
    ['COMPANY', 'Company Locations'],
  ];
  expect(texts()).toEqual([...applications, ['OTHER', 'NEWS', 'GUIDE']]);
  const library = { components: { '00K2YZNBHR0OVC18LK0J': { visible: true } } };
  inject(ClientEntitlementsService).setComponentPermissions({ A: library, B: library });
  await expect
    .poll(texts)
    .toEqual([...applications, ['OTHER', 'NEWS', 'GUIDE', 'Online HR Library']]);
  await state.setState({ clients: ['B'] });
  expect(texts()).toEqual([...applications, ['OTHER', 'NEWS', 'GUIDE']]);
});

test('The navigation closes when a link opens an application or another company', async () => {
  await state.setState({ app: 'TASKS' });
  expect(closed).toHaveBeenCalledOnce();
  await state.setState({ clients: ['B'] });
  expect(closed).toHaveBeenCalledTimes(2);
});

test('Opening an application in a new tab keeps the current company', async () => {
  await state.setState({ clients: ['B'] });
  expect(['TASKS', 'GUIDE'].map((id) => nav.addressOf(item(id)))).toEqual([
    '#?app=TASKS&clients=B',
    `#?${new URLSearchParams({ bulldozer: 'pane', bulldozerContext: '{"id":"7"}', clients: 'B' })}`,
  ]);
});

test('An application without its own navigation entry highlights the related one', async () => {
  await state.setState({ app: 'PAYROLL_REMEDIATION' });
  await expect.poll(() => nav.isActive(item('PAYROLL_HTML'))).toBe(true);
  expect(nav.isActive(item('DASHBOARD_ADM'))).toBe(false);
});

test.each([
  {
    id: 'LOCATIONS',
    openedApp: 'LOCATIONS',
    record: { label: 'Locations', category: 'Company', dimension32: 'DASHBOARD_ADM' },
    announcements: ['LOCATIONS'],
    closes: true,
  },
  {
    id: 'NEWS',
    openedApp: 'DASHBOARD_ADM',
    record: { label: 'NEWS', category: 'NEWS' },
    announcements: [],
    closes: true,
  },
  { id: 'GUIDE', openedApp: 'DASHBOARD_ADM', record: undefined, announcements: [], closes: false },
])(
  'Clicking $id in the navigation leads to $openedApp',
  async ({ id, openedApp, record, announcements, closes }) => {
    nav.appClicked(item(id));
    await expect.poll(() => state.getState().app?.id).toBe(openedApp);
    expect(tracked.mock.calls).toEqual(record ? [[expect.objectContaining(record)]] : []);
    expect(announced.mock.calls.flat()).toEqual(announcements);
    expect(closed.mock.calls.length > 0).toBe(closes);
    expect(hashQuery.read()['bulldozerContext']).toBe(id === 'GUIDE' ? '{"id":"7"}' : undefined);
  },
);
