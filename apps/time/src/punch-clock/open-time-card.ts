import type { Day } from '@vandrel/core/day';
import { openApp } from '@vandrel/framework/global-state';

/** The context for opening the employee's own time screens. */
export interface OwnTimePageContext {
  /** The day with missing punches. */
  day?: Day;
}

/** Opens the employee's own time card from the dashboard. */
export const openTimeCard = (context: OwnTimePageContext = {}) => openApp('TAHTML_EMP', context);
