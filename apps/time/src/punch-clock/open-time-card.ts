import type { Day } from '@vandrel/core/day';
import { logAndSwallow } from '@vandrel/framework/errors';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';

/** What the employee’s own screens can be opened with. */
export interface OwnTimeContext {
  /** The day to complete. */
  day?: Day;
}

/** From the dashboard. */
export const openTimeCard = (context: OwnTimeContext = {}) =>
  void inject(GlobalStateService).setState({ app: 'TAHTML_EMP' }, context).catch(logAndSwallow('The time card was not opened.'));
