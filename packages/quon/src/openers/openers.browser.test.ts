import { bus as createBus } from '@vandrel/core/events';
import { onEvent, topics } from '@vandrel/framework/eventing';
import { fillRegistry, type HelpPane, pageVariables } from '@vandrel/framework/page';
import { afterEach, expect, test, vi } from 'vitest';
import { createOpeners } from './openers';

const bus = createBus();
const { loadBulldozer, loadChatDialog } = createOpeners(bus);
const pane: HelpPane = { module: { name: 'help', files: [] }, templateUrl: '' };
afterEach(() => {
  fillRegistry({});
  pageVariables.publish({ vandrelDynamic: undefined });
});

test('A help pane gets its context before it opens, and an unknown pane is an error', async () => {
  fillRegistry({ fabContexts: { help: pane } });
  const log: unknown[] = [];
  const { VANDREL_HELPCENTER_LOAD: load, VANDREL_HELPCENTER_SHOW: show } = topics;
  onEvent<HelpPane>(load, async (payload) => {
    await Promise.resolve();
    log.push(payload === pane && payload.context);
  });
  onEvent(show, () => log.push('shows'));
  await loadBulldozer('help', { id: 'taxes' });
  expect(log).toEqual([{ id: 'taxes' }, 'shows']);
  await expect(loadBulldozer('toString')).rejects.toMatchObject({ pane: 'toString' });
});

test('Only the latest request for the chat is opened, once the chat is ready', async () => {
  pageVariables.publish({
    vandrelDynamic: { landing: { featureSwitches: { NEW_QUON_CHAT_UI_TOGGLE: true } } },
  });
  const open = vi.fn();
  bus.on('vandrel.app.landing.launch-chat-dialog', open);
  const requests = [
    loadChatDialog({ message: 'Hello' }),
    loadBulldozer('vandrel.app.quonbot.consumer', { consumer: 'CSO' }),
  ];
  await Promise.resolve();
  expect(open).not.toHaveBeenCalled();
  await bus.fire('vandrel.app.quonbot.deeplink.ready', true);
  await Promise.all(requests);
  expect(open.mock.calls).toEqual([[{ consumer: 'CSO' }]]);
});
