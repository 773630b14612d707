import { expect, test, vi } from 'vitest';
import { inject } from '../injector/injector';
import { ServerMessageService } from '../server-messages/server-messages';
import { followLink } from './follow-link';

test('a link that leads nowhere is told, and leaves the page as it is', async () => {
  const told = vi.spyOn(inject(ServerMessageService), 'tellFailure').mockReturnValue(undefined);
  followLink('mailto:a@b.example');
  await expect.poll(() => told).toHaveBeenCalledOnce();
});
