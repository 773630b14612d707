import { UserCancellationError } from '@vandrel/framework/errors';
import { onEvent } from '@vandrel/framework/eventing';
import { provide } from '@vandrel/framework/injector';
import { expect, test, vi } from 'vitest';
import { ClientSessionManager } from '../client-access/client-session-manager';
import { StageApplicationManagerService } from '../stage/stage-application-manager';
import { goBackToClassic } from './back-to-classic';
import { LogoutService } from './logout';
import { LogoutListenersService } from './logout-listeners';

const refuse = () => Promise.reject(new UserCancellationError());

test.each<[string, () => Promise<void>, () => Promise<void>]>([
  ['a listener on the page', refuse, async () => undefined],
  ['the user’s unsaved work', async () => undefined, refuse],
])(
  'If %s stops the user from leaving for the classic portal, their client stays open',
  async (_by, answer, unload) => {
    const resume = vi.fn();
    const setGracefulExit = vi.fn();
    const setNavigationPromptMuting = vi.fn();
    provide(StageApplicationManagerService, { unloadAppBeforeNavigating: unload });
    provide(ClientSessionManager, { resume });
    provide(LogoutService, { setGracefulExit });
    provide(LogoutListenersService, { setNavigationPromptMuting });
    onEvent('VANDREL_GLOBAL_NAVIGATION_REQUESTED', answer);
    await goBackToClassic();
    expect(resume).toHaveBeenCalledOnce();
    expect(setGracefulExit.mock.calls).toEqual([]);
    expect(setNavigationPromptMuting.mock.calls).toEqual([]);
  },
);
