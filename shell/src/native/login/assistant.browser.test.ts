import { onEvent, topics } from '@vandrel/framework/eventing';
import { fillRegistry } from '@vandrel/framework/page';
import { expect, test } from 'vitest';
import { lockedUserAssistantOpener } from './assistant';

test('A locked-out user is offered the assistant only if it is available', async () => {
  const pane = {
    module: { name: 'vandrel.app.quonbot', files: [] },
    templateUrl: '/assistant.html',
  };
  const shown: object[] = [];
  const remove = onEvent(topics.VANDREL_HELPCENTER_SHOW, (payload) => void shown.push(payload));
  expect(lockedUserAssistantOpener()).toBeUndefined();
  fillRegistry({ fabContexts: { 'vandrel.app.quonbot': pane } });
  expect(await lockedUserAssistantOpener()!()).toBe(true);
  expect(shown).toEqual([
    { ...pane, gaPayload: { dimension173: 'Explicit', dimension185: 'FAB Click' } },
  ]);
  remove();
  expect(lockedUserAssistantOpener()).toBeUndefined();
});
