import type { Day } from '@vandrel/core/day';
import { openApp } from '@vandrel/framework/global-state';

/** What the employee’s own screens can be opened with. */
export interface OwnTimePageContext {
  /** The day to complete. */
  day?: Day;
}

/** From the dashboard. */
export const openTimeCard = (context: OwnTimePageContext = {}) => openApp('TAHTML_EMP', context);
