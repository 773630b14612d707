import { EventingService } from '@vandrel/framework/eventing';
import type { GlobalStateService } from '@vandrel/framework/global-state';
import { inject, provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { ToastFactory } from '@vandrel/framework/toasts';
import { beforeEach, expect, test, vi } from 'vitest';
import { signInTestUser, testApp, testCompany } from '../frame/fixture';
import { texts } from '../texts/texts';
import { CompanyUsers } from './company-users';
import { ListUsersDataService, type UsersList } from './list-users';

const apps = [
  testApp('DASHBOARD_ADM'),
  testApp('DASHBOARD_CPA'),
  testApp('PAY'),
  testApp('DASHBOARD_EMP', { modes: ['employee'] }),
];
const user = (userLoginName: string) => ({ userLoginName });
/** The users and processes of a company, which also include the current user. */
const listOf = (
  colleagues: string[],
  { processes = [] as string[], hasStaff = false } = {},
): UsersList => ({
  users: ['nora', ...colleagues].map(user),
  runningProcesses: processes.map((processName) => ({ processName, userFirstName: 'System' })),
  vandrelUsers: hasStaff,
});

let state: GlobalStateService;
let users: CompanyUsers;
let ends: (() => void)[];
let lists: Record<string, UsersList>;
const getList = vi.fn(async (displayId: string) => lists[displayId]!);
const toast = vi.fn();

const tilesHaveLoaded = () =>
  inject(EventingService).announce('test', 'VANDREL_TILE_LOAD_COMPLETED');
const shownMessages = () => toast.mock.calls.map(([text]) => text);

beforeEach(async () => {
  getList.mockClear();
  toast.mockClear();
  lists = { A: listOf(['cole']), B: listOf([]) };
  provide(ToastFactory, { showSimpleToast: toast });
  provide(ListUsersDataService, { getList });
  inject(LocaleService).addTranslationPath(texts);
  const withoutClientSessions = {
    clientPlatforms: [
      { platform: 'QEL-SSO', caid: 'C', clientId: 'C', applicationInfoInstances: apps },
    ],
  };
  state = await signInTestUser(apps, [
    testCompany('A', apps),
    testCompany('B', apps),
    testCompany('C', apps, withoutClientSessions),
  ]);
  ends = showUsers();
  return () => {
    for (const end of ends) end();
  };
});

function showUsers() {
  users = new CompanyUsers();
  return users.connect();
}

test('The user is told once which colleagues are working on the company, and again when another one joins', async () => {
  await expect.poll(() => users.users).toEqual(['cole']);
  expect(shownMessages()).toEqual([]);
  await tilesHaveLoaded();
  const first = 'cole is working on Company A, too.';
  await expect.poll(shownMessages).toEqual([first]);
  // After a reload, the same message doesn't appear again.
  for (const end of ends.splice(0)) end();
  ends = showUsers();
  await state.setState({ app: 'PAY' });
  await expect.poll(() => getList).toHaveBeenCalledTimes(3);
  lists['A'] = listOf(['cole'], { processes: ['Tax forms', 'Audit'], hasStaff: true });
  await state.setState({ app: 'DASHBOARD_ADM' });
  await expect
    .poll(shownMessages)
    .toEqual([first, '2 others are working on Company A, too. 2 background tasks are running.']);
});

test('A notice about colleagues at a previous company waits until the user returns to it', async () => {
  await expect.poll(() => users.users).toEqual(['cole']);
  lists['B'] = listOf(['ines']);
  await state.setState({ clients: ['B'] });
  expect(users.drawerContext?.caid).not.toBe('A');
  await tilesHaveLoaded();
  await expect.poll(shownMessages).toEqual(['ines is working on Company B, too.']);
  await state.setState({ clients: ['A'] });
  await tilesHaveLoaded();
  await expect.poll(shownMessages).toContain('cole is working on Company A, too.');
});

test.each([{ mode: 'employee' as const }, { clients: ['C'] }, { app: 'DASHBOARD_CPA' }])(
  'Other users of the company are neither requested nor shown after switching to %o',
  async (place) => {
    await expect.poll(() => users.users).toEqual(['cole']);
    await state.setState(place);
    expect(users.users).toEqual([]);
    expect(users.drawerContext).toBeUndefined();
    expect(getList.mock.calls).toEqual([['A']]);
  },
);
