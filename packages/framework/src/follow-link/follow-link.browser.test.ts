import { expect, test, vi } from 'vitest';
import { inject } from '../injector/injector';
import { ServerMessageService } from '../server-messages/server-messages';
import { followLink } from './follow-link';

test('An invalid link shows an error and leaves the page unchanged', async () => {
  const reportFailure = vi
    .spyOn(inject(ServerMessageService), 'reportFailure')
    .mockReturnValue(undefined);
  followLink('mailto:a@b.example');
  await expect.poll(() => reportFailure).toHaveBeenCalledOnce();
});
