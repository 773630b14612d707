import { logAndSwallow } from '@vandrel/framework/errors';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';

const app = 'ONBOARDING';

/** Whether the user has such a page, where what new hires have to sign is found. */
export const hasFirstTasks = (): boolean =>
  inject(GlobalStateService)
    .getAvailable('app')
    .some(({ id }) => id === app);
export const openFirstTasks = () =>
  void inject(GlobalStateService).setState({ app }).catch(logAndSwallow('The first tasks were not opened.'));
