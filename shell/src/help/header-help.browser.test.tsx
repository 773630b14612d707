import { EventingService, type EventRecord, topics } from '@vandrel/framework/eventing';
import { button, draw } from '@vandrel/framework/fixtures';
import { inject } from '@vandrel/framework/injector';
import { addManifests, lazyScreen } from '@vandrel/framework/manifests';
import { fillRegistry, pageVariables } from '@vandrel/framework/page';
import { Tracker } from '@vandrel/framework/tracking';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { HeaderHelp } from './header-help';

const home = 'vandrel.app.helpcenter.shared.fab.home';

function drawHelp({ isExternalUser = true, isFloating = false }) {
  pageVariables.publish({
    jspVars: { isExternalUser },
    vandrelDynamic: {
      landing: { featureSwitches: { GLOBAL_CONTEXTUAL_HELP_FLOATING_FAB: isFloating } },
    },
  });
  fillRegistry({ fabContexts: { [home]: { module: { name: home, files: [] }, templateUrl: '' } } });
  addManifests({
    helpPanes: { [home]: lazyScreen(async () => () => null) },
    components: { DefaultHelpOverlayContent: lazyScreen(async () => () => <p>Call Desmond</p>) },
  });
  draw(<HeaderHelp />);
}
afterEach(() => {
  pageVariables.publish({ jspVars: undefined, vandrelDynamic: undefined });
});

const help = () => button('qel.landing.help');
const contacts = () => button('qel.landing.help.contacts');

test('The help button shows whether help is open, even if something else opens or closes it', async () => {
  drawHelp({});
  const events: unknown[] = [];
  const { VANDREL_HELPCENTER_SHOW: show, VANDREL_HELPCENTER_HIDE: hide } = topics;
  const hear = ({ topic, source, payload }: EventRecord) =>
    void events.push([topic, source, payload?.gaPayload]);
  for (const topic of [show, hide]) inject(EventingService).subscribe(topic, hear);
  await help().dblClick();
  await expect.element(help()).toHaveAttribute('aria-expanded', 'true');
  await help().click();
  const byButton = ['FabController', { dimension173: 'Explicit', dimension185: 'Fab Click' }];
  expect(events).toEqual([
    [show, ...byButton],
    [hide, ...byButton],
  ]);
  await inject(EventingService).announce('link', show);
  await expect.element(help()).toHaveAttribute('aria-expanded', 'true');
});

test('The floating help button can be moved by mouse, touch and keyboard, but not off the screen', async () => {
  drawHelp({ isFloating: true });
  await expect.element(help()).toHaveClass('help-button-floating');
  const place = () => help().element().getBoundingClientRect();
  await expect.poll(() => getComputedStyle(help().element()).position).toBe('fixed');
  const before = place();
  await vi.waitFor(async () => {
    help().element().focus();
    await userEvent.keyboard('{ArrowLeft}{ArrowUp}');
    expect(before.x - place().x).toBeGreaterThanOrEqual(24);
    expect(before.y - place().y).toBeGreaterThanOrEqual(24);
  });
  await userEvent.keyboard('{ArrowLeft>60/}');
  expect(place().x).toBe(0);

  // A touch moves the button without a delay. Without movement, it counts as a click.
  const touch = (type: string, x: number) => {
    const target = help().element();
    const changedTouches = [new Touch({ identifier: 1, target, clientX: x, clientY: 300 })];
    return target.dispatchEvent(
      new TouchEvent(type, { changedTouches, bubbles: true, cancelable: true }),
    );
  };
  touch('touchstart', 10);
  touch('touchmove', 110);
  touch('touchend', 110);
  expect(place().x).toBe(100);
  touch('touchstart', 110);
  expect(touch('touchend', 110)).toBe(true);
});

test('Client users see their support contacts, and each click on the button is reported', async () => {
  drawHelp({});
  const fire = vi.spyOn(Tracker.events, 'fire');
  await contacts().click();
  await expect.element(page.getByText('Call Desmond')).toBeVisible();
  expect(document.body).toHaveClass('help-overlay-open');
  expect(fire.mock.calls).toEqual([
    [
      'Header Navigation',
      { category: 'Help', tags: ['icon'], label: 'Help', dimension32: 'No app selected yet.' },
    ],
  ]);
  await inject(EventingService).announce('toggleHelpOverlay', 'VANDREL_TOGGLE_HELP_OVERLAY');
  await expect.poll(() => document.body).not.toHaveClass('help-overlay-open');
});

test('Staff don’t see a contacts button', async () => {
  drawHelp({ isExternalUser: false });
  await expect.element(help()).toBeVisible();
  expect(contacts().elements()).toEqual([]);
});
