import { EventingService } from '@vandrel/framework/eventing';
import { inject, provide } from '@vandrel/framework/injector';
import { expect, test, vi } from 'vitest';
import { ClientAccessHandlers } from '../client-access/client-access-handlers';
import { goBackToClassic } from './back-to-classic';
import { LogoutService } from './logout';
import { LogoutListenersService } from './logout-listeners';

test('whoever is kept from leaving for the classic portal works on with their client open', async () => {
  const [resume, setGracefulExit, setNavigationPromptMuting] = [vi.fn(), vi.fn(), vi.fn()];
  provide(ClientAccessHandlers, { resume } as never);
  provide(LogoutService, { setGracefulExit } as never);
  provide(LogoutListenersService, { setNavigationPromptMuting } as never);
  inject(EventingService).subscribe('VANDREL_GLOBAL_NAVIGATION_REQUESTED', () => Promise.reject(new Error('Unsaved')));
  await goBackToClassic();
  expect(resume).toHaveBeenCalledOnce();
  expect([setGracefulExit.mock.calls, setNavigationPromptMuting.mock.calls]).toEqual([[], []]);
});
