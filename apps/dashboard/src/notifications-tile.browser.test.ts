import { expect, test } from 'vitest';
import type { Communication } from './communications';
import { NotificationsTileController } from './notifications-tile';

test('an answer for the company that the user has left does not come over the present one’s', async () => {
  const answers: ((updates: Communication[]) => void)[] = [];
  const updates = () => new Promise((resolve) => answers.push(resolve));
  const tile = new NotificationsTileController(undefined, { updates } as never, { getState: () => ({}) } as never);
  const loads = [tile.load(), tile.load()];
  const [former, present] = ['A', 'B'].map((id) => ({ id }) as Communication);
  answers[1]!([present!]);
  answers[0]!([former!]);
  await Promise.all(loads);
  expect(tile.newest).toEqual([present]);
});
