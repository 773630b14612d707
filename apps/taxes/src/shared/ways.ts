import { logAndSwallow } from '@vandrel/framework/errors';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';

const state = () => inject(GlobalStateService);

export const isOffered = (app: string): boolean => state().isAppAvailable(app);
export const openPage = (app: string, context?: object): void =>
  void state().setState({ app }, context).catch(logAndSwallow('The user stays with the taxes.'));
