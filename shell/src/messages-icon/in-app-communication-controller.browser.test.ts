import { COMMUNICATIONS_CHANGED } from '@vandrel/framework/application-constants';
import { tellChange } from '@vandrel/framework/eventing';
import type { GlobalStateService } from '@vandrel/framework/global-state';
import { provide } from '@vandrel/framework/injector';
import { RuntimeConfigService } from '@vandrel/framework/runtime-config';
import { quon } from '@vandrel/quon/quon';
import { delay } from 'es-toolkit';
import { beforeEach, expect, test, vi } from 'vitest';
import { signInTestUser, testApp, testCompany } from '../frame/fixture';
import { InAppCommunicationController } from './in-app-communication-controller';

const inboxes = [
  testApp('InAppCommNotificationsAdmApp', { isHidden: true }),
  testApp('InAppCommNotificationsApp', { modes: ['employee'], isHidden: true }),
];
const apps = [
  testApp('DASHBOARD_ADM'),
  testApp('DASHBOARD_EMP', { modes: ['employee'] }),
  testApp('ASSIST', { modes: ['support'] }),
  ...inboxes,
];

let state: GlobalStateService;
let icon: InAppCommunicationController;
let answer: (unread: boolean | Error) => void;
const loadUnread = vi.fn();

const settled = () => delay(0);
const connect = () => {
  icon = new InAppCommunicationController(loadUnread);
  return icon.connect();
};

beforeEach(() => {
  loadUnread.mockReset().mockImplementation(
    () =>
      new Promise((resolve, reject) => {
        answer = (unread) =>
          unread instanceof Error
            ? reject(unread)
            : resolve({ data: { hasUnreadNotifications: unread } });
      }),
  );
  return quon.bus.on('vandrel.app.inappcomm.has_unread_messages.event', () => undefined);
});

test('The messages icon shares one request, and ignores a response for the previous company', async () => {
  state = await signInTestUser(apps, [testCompany('A', apps), testCompany('B', apps)]);
  const end = connect();
  await expect.poll(() => loadUnread).toHaveBeenCalledOnce();
  expect(icon.getCommunications(state.getState())).toBe(
    icon.getCommunications(state.getState(), true),
  );
  await state.setState({ clients: ['B'] });
  expect(loadUnread.mock.calls).toEqual([[{ commTypes: ['MESSAGE'], mode: 'ADMIN', caid: 'A' }]]);
  answer(true);
  await expect.poll(() => loadUnread).toHaveBeenCalledTimes(2);
  expect(icon.hasBadge).toBe(false);
  expect(loadUnread.mock.lastCall![0].caid).toBe('B');
  answer(true);
  await expect.poll(() => icon.hasBadge).toBe(true);

  // The inbox marks messages as read, so the count is loaded again when the user leaves it.
  await state.setState({ app: 'InAppCommNotificationsAdmApp' });
  await settled();
  expect(icon.hasBadge).toBe(false);
  expect(loadUnread.mock.calls).toHaveLength(2);
  await state.setState({ mode: 'employee' });
  expect(loadUnread.mock.lastCall![0]).toMatchObject({ mode: 'PERSONAL', caid: 'B' });
  const failed = icon.getCommunications(state.getState());
  answer(new Error('500'));
  expect(await failed).toEqual({});
  expect(icon.hasBadge).toBe(false);
  expect(icon.badgeIsLoading).toBe(false);
  end();
});

test('The unread mark follows each change, and stays until the new response has arrived', async () => {
  state = await signInTestUser(apps, [testCompany('A', apps)]);
  const end = connect();
  await expect.poll(() => loadUnread).toHaveBeenCalledOnce();
  tellChange(COMMUNICATIONS_CHANGED);
  tellChange(COMMUNICATIONS_CHANGED);
  expect(loadUnread).toHaveBeenCalledOnce();
  answer(true);
  await expect.poll(() => loadUnread).toHaveBeenCalledTimes(2);
  expect(icon.hasBadge).toBe(true);
  answer(false);
  await expect.poll(() => icon.hasBadge).toBe(false);
  await settled();
  expect(loadUnread).toHaveBeenCalledTimes(2);
  end();
  tellChange(COMMUNICATIONS_CHANGED);
  expect(loadUnread).toHaveBeenCalledTimes(2);
});

test.each([
  ['an administrator', {}, {}, true],
  ['an accountant', { securityRoles: [{ securityRoleID: 'ACCOUNTANT' }] }, {}, false],
  ['a company being set up', { products: { ONBOARDING: [] } }, {}, false],
  ['an adviser', {}, { financialAdvisor: true }, false],
  ['staff', {}, { isStaff: true }, false],
  ['another mode', {}, { mode: 'support' as const }, false],
  ['a company without an inbox', {}, { without: inboxes }, false],
])(
  'The messages icon is shown only to users with an inbox: %s',
  async (_who, more, {
    isStaff = false,
    mode = 'admin' as const,
    without = [],
    ...user
  }: any, isVisible) => {
    provide(RuntimeConfigService, {
      isInternalUser: () => isStaff,
      isExternalUser: () => !isStaff,
    });
    const ownApps = apps.filter((one) => !without.includes(one));
    state = await signInTestUser(ownApps, [testCompany('A', ownApps, more)], user);
    await state.setState({ mode });
    const end = connect();
    await settled();
    expect(icon.isVisible).toEqual(isVisible);
    expect(loadUnread.mock.calls).toHaveLength(isVisible ? 1 : 0);
    end();
  },
);
