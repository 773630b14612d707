import { logAndSwallow } from '@vandrel/framework/errors';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { openFrom } from '@vandrel/framework/way-back';
import { retirementApps } from './codes';

export const isOffered = (app: string): boolean => inject(GlobalStateService).isAppAvailable(app);
export const openPage = (app: string, context?: object): void =>
  void inject(GlobalStateService).setState({ app }, context).catch(logAndSwallow('The user stays with the plan.'));

/** To choose another company, with the way back to where somebody is: a key or a ready text. */
export const openCompanies = (from: string): void =>
  void openFrom(from, { app: retirementApps.landing }).catch(logAndSwallow('The user stays.'));
