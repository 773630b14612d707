import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { inject, provide } from '@vandrel/framework/injector';
import { pageVariables } from '@vandrel/framework/page';
import { UserInfoHelper } from '@vandrel/framework/user';
import { delay } from 'es-toolkit';
import { beforeEach, expect, test, vi } from 'vitest';
import { ClientSessionManager } from '../client-access/client-session-manager';
import { LogoutService } from './logout';
import { OtherTabs } from './other-tabs';
import { SessionRenewal } from './session-renewal';
import { watchTyping } from './typing';

watchTyping(document);
const log: string[] = [];
/** The age of the session on the server. Undefined if there is none. */
let age: number | undefined;
let renewal: SessionRenewal;
let signIn: (guid: string) => void;
let closeForm: () => void;

beforeEach(() => {
  log.length = 0;
  age = undefined;
  pageVariables.publish({ jspVars: {} });
  UserInfoHelper.helper = new UserInfoHelper({ guid: 'nora', username: 'nora' } as never);
  vi.spyOn(globalThis, 'fetch').mockImplementation(async () => {
    log.push('ask');
    return age === undefined
      ? new Response('', { status: 401 })
      : Response.json({ age, guid: 'nora' });
  });
  provide(LogoutService, { isLoggingOut: false });
  provide(OtherTabs, { send: () => undefined });
  provide(ClientSessionManager, { resume: async () => log.push('open client') } as never);
  provide(IVandrelDialogService, {
    open({ data }: { data: { onSignedIn: typeof signIn } }) {
      log.push('sign-in?');
      signIn = data.onSignedIn;
      const { promise: closePromise, resolve: close } = promiseWithResolvers();
      closeForm = close;
      return { closePromise, close };
    },
  } as never);
  renewal = inject(SessionRenewal);
});

const refusal = Object.assign(new Error('Unauthorized'), { response: { status: 401 } });
const wait = (ms = 5) => delay(ms);

/** Saves something, and is rejected as many times as given. */
function save(name: string, { refusals = 1, request = {}, lasts = 0 } = {}) {
  let refusalsLeft = refusals;
  const send = async () => {
    log.push(name);
    await wait(lasts);
    refusalsLeft -= 1;
    if (refusalsLeft >= 0) throw refusal;
    return { status: 200, data: name, meta: { headers: {} } };
  };
  return renewal.aroundRequest({ url: '/save', method: 'POST', ...request }, send).then(
    ({ data }) => data as string,
    () => `${name} failed`,
  );
}

test('Requests refused in an ended session are repeated once after the user signs in again', async () => {
  await wait();
  const saves = [save('a'), save('b', { lasts: 20 })];
  await expect.poll(() => log).toContain('sign-in?');
  // This request is sent while the user is asked to sign in. It must wait, because another user may
  // sign in.
  const later = save('c', { refusals: 0 });
  await wait(30);
  expect(log).toEqual(['a', 'b', 'ask', 'sign-in?']);
  signIn('nora');
  expect(await Promise.all([...saves, later])).toEqual(['a', 'b', 'c']);
  expect(log.slice(4, 5)).toEqual(['open client']);
  expect(log.slice(5).sort()).toEqual(['a', 'b', 'c']);
});

test('A request from before the new sign-in that is refused later is repeated without asking', async () => {
  await wait();
  const lateSave = save('late', { lasts: 60 });
  await wait();
  renewal.handleSignIn('nora');
  expect(await lateSave).toBe('late');
  expect(log).toEqual(['late', 'open client', 'late']);
});

test('A request refused in a valid session fails without asking the user to sign in', async () => {
  age = 60_000;
  await wait();
  expect(await save('a')).toBe('a failed');
  expect(log).toEqual(['a', 'ask']);
});

test('After the user declines to sign in again, only their next action asks again', async () => {
  await wait();
  const saves = [save('a'), save('b', { lasts: 60 })];
  await expect.poll(() => log).toContain('sign-in?');
  closeForm();
  expect(await Promise.all(saves)).toEqual(['a failed', 'b failed']);
  expect(log).toEqual(['a', 'b', 'ask', 'sign-in?']);
  expect(await save('follows')).toBe('follows failed');
  await wait();
  document.body.click();
  const nextSave = save('c');
  await expect.poll(() => log.slice(5)).toEqual(['c', 'ask', 'sign-in?']);
  signIn('nora');
  expect(await nextSave).toBe('c');
});

test('A request needed for signing in fails at once, but still opens the sign-in dialog', async () => {
  await wait();
  expect(await save('open', { request: { ignore: { session: true } } })).toBe('open failed');
  await expect.poll(() => log).toEqual(['open', 'ask', 'sign-in?']);
});

test('A sign-in that completes after its dialog was closed still counts', async () => {
  await wait();
  const firstSave = save('a');
  await expect.poll(() => log).toContain('sign-in?');
  closeForm();
  expect(await firstSave).toBe('a failed');
  // Waits a moment, so that the new session is later than the declined sign-in.
  await wait();
  signIn('nora');
  await expect.poll(() => log).toEqual(['a', 'ask', 'sign-in?', 'open client']);
});
