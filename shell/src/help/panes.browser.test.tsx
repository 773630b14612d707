import { broadcast, EventingService, topics } from '@vandrel/framework/eventing';
import { button } from '@vandrel/framework/fixtures';
import { inject } from '@vandrel/framework/injector';
import { addManifests, lazyScreen } from '@vandrel/framework/manifests';
import { fillRegistry, type HelpPane, htmlregistry } from '@vandrel/framework/page';
import { Tracker } from '@vandrel/framework/tracking';
import { UserInfoHelper } from '@vandrel/framework/user';
import { useHelpPane } from '@vandrel/quon/help-pane';
import { quon } from '@vandrel/quon/quon';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { listenForHelpRequests } from './help';

const { VANDREL_HELPCENTER_SHOW: show, VANDREL_HELPCENTER_HIDE: hide } = topics;
const { VANDREL_HELPCENTER_LOAD: load, VANDREL_HELPCENTER_UNLOAD: unload } = topics;
const home = 'vandrel.app.helpcenter.shared.fab.home';
const assistant = 'vandrel.app.quonassistant';

const announce = (topic: string, payload?: unknown, by = 'test') =>
  inject(EventingService).announce(by, topic, payload);
const entry = (id: string) => htmlregistry.fabContexts[id]!;
const paneOf = (name: string): HelpPane => ({ module: { name, files: [] }, templateUrl: '' });

const isOpen = () => document.body.classList.contains('fab-container-open');
/** Returns the texts of all panes from bottom to top, and whether help is visible. */
const stack = () => [
  ...[...document.querySelectorAll('.help-area-pane')].map((pane) => pane.textContent),
  isOpen(),
];

let events: string[];
let isOffline: boolean;
beforeEach(() => {
  UserInfoHelper.helper = new UserInfoHelper({ applications: {} } as never);
  document.body.insertAdjacentHTML(
    'beforeend',
    '<div id="helpContainer"></div><button>Page</button>',
  );
  const View = ({ name }: { name: string }) => {
    const { context } = useHelpPane<{ id: string }>()!;
    return <p>{[name, context?.id].filter(Boolean).join(' ')}</p>;
  };
  const screenOf = (name: string) =>
    lazyScreen(async () => {
      if (isOffline) throw new Error('Offline');
      return () => <View name={name} />;
    });
  addManifests({
    helpPanes: {
      [home]: screenOf('Home'),
      [assistant]: screenOf('Assistant'),
      article: screenOf('Article'),
    },
  });
  fillRegistry({
    fabContexts: Object.fromEntries([home, assistant, 'article'].map((id) => [id, paneOf(id)])),
  });
  events = [];
  isOffline = false;
  vi.spyOn(Tracker.events, 'fire').mockImplementation((action, record) => {
    events.push(
      [action, record?.['dimension173'], record?.['dimension185']].filter(Boolean).join(', '),
    );
  });
  listenForHelpRequests();
});
afterEach(() => {
  broadcast('VANDREL_USER_LEFT');
  document.body.replaceChildren();
});

const gaPayload = { dimension173: 'Explicit', dimension185: 'Fab Click' };

test('Help starts on its home pane, and keeps its open panes while it is closed', async () => {
  await announce(hide);
  await announce(unload, { reset: true });
  expect(events).toEqual([]);
  await announce(show, { gaPayload }, 'FabController');
  expect(stack()).toEqual(['Home', true]);
  await quon.api.loadBulldozer('article', { id: '7' });
  await quon.bus.fire(hide, { source: 'X' });
  expect(stack()).toEqual(['Home', 'Article 7', false]);
  await announce(show, entry(assistant));
  expect(stack()).toEqual(['Home', 'Article 7', true]);
  expect(events).toEqual([
    'Open Help Bulldozer, Explicit, Fab Click',
    'Open Help Bulldozer, Other',
    'Close Help Bulldozer',
    'Open Help Bulldozer, Other',
  ]);
});

test('Loading an article again updates the top pane, and a link from it opens a new pane', async () => {
  await quon.api.loadBulldozer('article', { id: '7' });
  await quon.api.loadBulldozer('article', { id: '8' });
  expect(stack()).toEqual(['Article 8', true]);
  await announce(load, { ...entry('article'), context: { id: '9' } });
  expect(stack()).toEqual(['Article 8', 'Article 9', true]);
});

test.each([
  {
    how: 'the home pane stays',
    openedPanes: [home],
    payload: { reset: true },
    shownPane: ['Home', false],
  },
  {
    how: 'the last pane leads to the home pane',
    openedPanes: ['article'],
    payload: undefined,
    shownPane: ['Home', true],
  },
  {
    how: 'resetting also removes the last pane',
    openedPanes: [assistant],
    payload: { reset: true },
    shownPane: [false],
  },
  {
    how: 'only one pane closes',
    openedPanes: [home, assistant, 'article'],
    payload: { reset: true },
    shownPane: ['Home', 'Assistant', false],
  },
])('Going back in help shows the right pane: $how', async ({ openedPanes, payload, shownPane }) => {
  for (const id of openedPanes) await announce(load, entry(id));
  await announce(unload, payload);
  await expect.poll(stack).toEqual(shownPane);
});

test('Going back in help is reported with the application’s name, without its “(beta)” note', async () => {
  const application = { PAY: { id: 'PAY', name: 'Payroll (beta)' } };
  UserInfoHelper.helper = new UserInfoHelper({ applications: application } as never);
  await announce(load, { ...entry(home), id: 'PAY' });
  await announce(load, entry(assistant));
  await announce(unload);
  expect(events).toEqual(['Return To Payroll']);
});

test('The assistant’s chat session starts and ends with its pane', async () => {
  await announce(show, entry(assistant));
  await announce(hide, { source: 'Header' }, 'vandrel.app.quon.assistant.header.controller');
  expect(events).toEqual([
    'Open Help Bulldozer, Other',
    'Start Chat Session',
    'Close Help Bulldozer',
    'End Chat Session',
  ]);
});

test('Help that can’t be loaded shows an error, can be closed and loads after a retry', async () => {
  isOffline = true;
  await announce(show);
  await button('Close').click();
  await expect.poll(isOpen).toBe(false);
  await announce(show);
  isOffline = false;
  await button('Try again').click();
  await expect.poll(stack).toEqual(['Home', true]);
});

test('Help closed while loading stays closed, and Escape closes it and returns the focus', async () => {
  const coming = announce(show);
  await announce(hide);
  expect(document.querySelector('.help-area.show-container')).toBeNull();
  await coming;
  expect(isOpen()).toBe(false);
  await button('Page').click();
  await announce(show);
  await expect.poll(() => document.activeElement?.className).toContain('help-area');
  await userEvent.keyboard('{Escape}');
  await expect.poll(isOpen).toBe(false);
  await expect.poll(() => document.activeElement?.textContent).toBe('Page');
});
