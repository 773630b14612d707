import { EventingService, onEvent, topics } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { fillRegistry, htmlregistry, pageVariables } from '@vandrel/framework/page';
import { Tracker } from '@vandrel/framework/tracking';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { drawLoginHelp } from './login-help';

const { VANDREL_HELPCENTER_SHOW: show, VANDREL_HELPCENTER_HIDE: hide } = topics;
const { VANDREL_HELPCENTER_LOAD: load, VANDREL_HELPCENTER_UNLOAD: unload } = topics;
const paneOf = (name: string) => ({ module: { name, files: [] }, templateUrl: '' });
const announce = (topic: string, payload?: unknown) =>
  inject(EventingService).announce('test', topic, payload);

let events: [topic: string, payload: any][];
beforeEach(() => {
  document.body.insertAdjacentHTML('beforeend', '<div id="loginContainer"></div>');
  fillRegistry({
    fabContexts: {
      'vandrel.app.quonbot': paneOf('bot'),
      'vandrel.app.quonbot.consumer': paneOf('consumer'),
    },
  });
  events = [];
  for (const topic of [load, show, hide, unload]) {
    onEvent(topic, (payload) => void events.push([topic, payload]));
  }
});
afterEach(() => {
  document.getElementById('loginContainer')?.remove();
  history.replaceState(null, '', location.pathname);
  pageVariables.publish({ vandrelDynamic: undefined });
});

function draw(switches: Record<string, boolean>, address = '') {
  pageVariables.publish({ vandrelDynamic: { landing: { featureSwitches: switches } } });
  if (address) history.replaceState(null, '', address);
  drawLoginHelp();
  void announce('app.vandrel.landing.login.fab.remove.class', { className: 'hide' });
}
const button = () => page.getByRole('button', { name: 'login.help' });
const badge = () => document.getElementById('unreadMsgBadge')!;

test.each([
  [{ LOGIN_ASSISTANT_TOGGLE: true }, 'bot'],
  [{ LOGIN_ASSISTANT_TOGGLE_OVERRIDE: true, VCB_LOGIN_TOGGLE: true }, 'consumer'],
])(
  'With %o, the help button on the sign-in page opens and closes the enabled assistant',
  async (switches, name) => {
    draw(switches);
    await button().click();
    await expect.element(button()).toHaveAttribute('aria-expanded', 'true');
    expect(events).toEqual([
      [
        show,
        { ...paneOf(name), gaPayload: { dimension173: 'Explicit', dimension185: 'FAB Click' } },
      ],
    ]);
    await button().click();
    await expect.element(button()).toHaveAttribute('aria-expanded', 'false');
    expect(events.at(-1)).toEqual([hide, paneOf(name)]);
    // Another pane may be above the assistant now.
    await button().click();
    await expect.poll(() => events.slice(2).map(([topic]) => topic)).toEqual([load, show]);
    expect(events[2]![1]).toBe(
      htmlregistry.fabContexts[`vandrel.app.quonbot${name === 'bot' ? '' : '.consumer'}`],
    );
  },
);

test('Without an enabled assistant, the sign-in page has no help button', () => {
  draw({});
  expect(document.getElementById('chatFabContainer')!.checkVisibility()).toBe(false);
});

test('Help opens for a user coming from another site, and signing in closes and clears it', async () => {
  draw({ LOGIN_ASSISTANT_TOGGLE: true }, '?referrer=the%20site');
  await expect.poll(() => events).toHaveLength(1);
  expect(events[0]![1].gaPayload).toEqual({ dimension173: 'Implicit', dimension185: 'the site' });
  await announce('app.vandrel.landing.login.hide');
  expect(events.slice(1)).toEqual([
    [hide, undefined],
    [unload, { reset: true }],
  ]);
  await expect.poll(() => document.getElementById('chatFab')).toBeNull();
});

test('The badge shows the number of unread messages', async () => {
  draw({ LOGIN_ASSISTANT_TOGGLE: true });
  await announce(topics.LOGIN_BOT_UPDATE_UNREAD, { unreadCount: 3 });
  await expect.poll(() => badge().textContent).toBe('3');
  expect(badge().checkVisibility()).toBe(true);
  await announce(topics.LOGIN_BOT_UPDATE_UNREAD, { unreadCount: 0 });
  await expect.poll(() => badge().textContent).toBe('0');
  expect(badge().checkVisibility()).toBe(false);
});

test('If the assistant is missing from the registry, the user sees a message and the error is reported', async () => {
  const log = vi.spyOn(Tracker.errors, 'log').mockReturnValue(undefined);
  fillRegistry({});
  draw({ LOGIN_ASSISTANT_TOGGLE: true });
  await button().click();
  await expect.element(page.getByRole('status')).toHaveTextContent('login.help.failed');
  expect(String(log.mock.lastCall)).toContain('regEntry not found for id vandrel.app.quonbot');
});
