import { EventingService } from '@vandrel/framework/eventing';
import { FormManager } from '@vandrel/framework/forms';
import { inject, provide } from '@vandrel/framework/injector';
import { pageVariables } from '@vandrel/framework/page';
import { Tracker } from '@vandrel/framework/tracking';
import { UserInfoHelper } from '@vandrel/framework/user';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ClientAccessService } from '../client-access/client-access';
import { IdleNotices } from './idle-notices';
import { IdleWatchService } from './idle-watch';
import { LogoutService } from './logout';
import { LogoutListenersService } from './logout-listeners';
import { OtherTabs } from './other-tabs';
import { StaffDay } from './staff-day';

const log: string[] = [];
let isGraceful: boolean;
let listeners: LogoutListenersService;

beforeEach(() => {
  log.length = 0;
  isGraceful = false;
  vi.useFakeTimers();
  provide(OtherTabs, { listen: () => () => undefined } as never);
  provide(ClientAccessService, { closeAllClients: async () => log.push('clients close') } as never);
  provide(IdleWatchService, { startWatch: () => log.push('watch'), stopWatch: () => undefined });
  provide(LogoutService, {
    isGracefulExit: () => isGraceful,
    tearDown: () => log.push('applications end'),
    async proceedWithLogout(redirect: boolean) {
      log.push(`sign out, ${redirect ? 'and go' : 'and stay'}`);
    },
  });
  pageVariables.publish({ jspVars: {} });
  UserInfoHelper.helper = new UserInfoHelper({} as never);
  listeners = inject(LogoutListenersService);
  listeners.attachHandlers();
  log.length = 0;
});
afterEach(() => {
  listeners.detachHandlers();
  document.body.hidden = false;
});

const asks = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }));

test('The browser asks before leaving the page, unless that is muted or the portal itself leaves', () => {
  expect(asks()).toBe(true);
  listeners.temporaryDetachNavigationChangeHandlers();
  expect(asks()).toBe(false);
  vi.runOnlyPendingTimers();
  expect(asks()).toBe(true);
  listeners.setNavigationPromptMuting(true);
  expect(asks()).toBe(false);
  listeners.setNavigationPromptMuting(false);
  isGraceful = true;
  expect(asks()).toBe(false);
});

test('Leaving the page ends its sessions and hides its content', () => {
  const hide = () => window.dispatchEvent(new PageTransitionEvent('pagehide', { persisted: true }));
  hide();
  expect(log).toEqual(['applications end', 'clients close']);
  expect(document.body.hidden).toBe(true);
  isGraceful = true;
  hide();
  expect(log).toHaveLength(2);
});

/** Simulates the messages for client users. The test gives the answers. */
function notices() {
  let answer!: (result: 'primary' | 'escape') => void;
  const fire = vi.spyOn(Tracker.events, 'fire').mockClear();
  const ask = (dialog: { testid?: string }) => {
    log.push(dialog.testid!);
    return new Promise<'primary' | 'escape'>((resolve) => {
      answer = resolve;
    });
  };
  const eventing = new EventingService();
  new IdleNotices(ask).connect(eventing);
  log.length = 0;
  const announce = async (type: string) => {
    await eventing.announce('test', 'VANDREL_IDLE_USER_EVENT', { type });
    await vi.advanceTimersByTimeAsync(0);
  };
  const reply = async (result: 'primary' | 'escape') => {
    answer(result);
    await vi.advanceTimersByTimeAsync(0);
  };
  return { announce, reply, fire };
}

test('Any answer to the inactivity warning restarts the timer, but only its button is reported', async () => {
  const { announce, reply, fire } = notices();
  await announce('warning');
  await reply('escape');
  expect(fire).not.toHaveBeenCalled();
  await announce('warning');
  await reply('primary');
  expect(log).toEqual(['session-warning', 'watch', 'session-warning', 'watch']);
  expect(fire).toHaveBeenCalledWith('Logout', {
    category: 'System Notification',
    action: 'Timeout Warning Selection: Ok',
    label: '25 Minutes of Inactivity',
    dimension32: 'No app selected yet.',
    dimension40: 'WEB134',
    dimension90: 'WEB134',
  });
});

test('The inactivity warning mentions unsaved work, and the timeout notice says that it was lost', async () => {
  const bodies: string[] = [];
  const eventing = new EventingService();
  new IdleNotices(async ({ body, testid }) => {
    bodies.push(body);
    // After this answer, the user leaves the page.
    return testid === 'session-timedOut' ? new Promise(() => undefined) : 'primary';
  }).connect(eventing);
  const warn = (type = 'warning') => eventing.announce('test', 'VANDREL_IDLE_USER_EVENT', { type });
  // This guard can only ask. It doesn't tell whether there are unsaved changes.
  inject(FormManager).registerGuard('piece', { prompt: async () => undefined });
  await warn();
  await vi.advanceTimersByTimeAsync(0);
  inject(FormManager).registerGuard('pay', { isDirty: () => true });
  await warn();
  await warn('timeout');
  await vi.advanceTimersByTimeAsync(0);
  expect(bodies).toEqual([
    'qel.landing.session.warning.text',
    'qel.landing.session.warning.unsaved',
    'qel.landing.session.timedOut.unsaved',
  ]);
});

test('After the timeout, the user is signed out before the notice appears', async () => {
  const { announce } = notices();
  await announce('warning');
  await announce('timeout');
  expect(log).toEqual(['session-warning', 'sign out, and stay', 'session-timedOut']);
});

test('Staff get no inactivity warning, but are signed out eight hours after signing in', async () => {
  provide(LogoutService, { proceedWithLogout: () => new Promise(() => log.push('sign out')) });
  new StaffDay(async () => 3 * 3_600_000).connect();
  await vi.advanceTimersByTimeAsync(0);
  vi.advanceTimersByTime(5 * 3_600_000 - 1000);
  expect(log).toEqual([]);
  vi.advanceTimersByTime(1000);
  expect(log).toEqual(['sign out']);
});

test('Staff with unsaved work are warned once before they are signed out', async () => {
  provide(LogoutService, { proceedWithLogout: () => new Promise(() => log.push('sign out')) });
  new StaffDay(
    async () => 0,
    async ({ testid }) => log.push(testid!),
  ).connect();
  await vi.advanceTimersByTimeAsync(0);
  inject(FormManager).registerGuard('pay', { isDirty: () => true });
  vi.advanceTimersByTime(8 * 3_600_000 - 5 * 60_000 - 1000);
  expect(log).toEqual([]);
  vi.advanceTimersByTime(5 * 60_000 + 1000);
  expect(log).toEqual(['session-dayEnds', 'sign out']);
});
