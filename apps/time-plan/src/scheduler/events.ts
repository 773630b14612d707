import type { Day } from '@vandrel/core/day';
import { tracked } from '@vandrel/framework/tracking';
import { quon } from '@vandrel/quon/quon';
import type { UserId } from '@vandrel/time/records';

/** The events that other components, such as drawers, send to the scheduler. */
export interface SchedulerEvents {
  TAA_ADVANCED_SCHEDULER_SCROLL_TO_ROW: { userID: UserId } | { rowIndex: number };
  /** Sent when something has changed on the shown days. */
  TAA_ADVANCED_SCHEDULER_REFRESH_GRID: undefined;
  TAA_ADVANCED_SCHEDULER_CLOSE_DRAWER: undefined;
  /** Sent when there may be new drafts to publish. */
  TAA_ADVANCED_SCHEDULER_RECHECK_DRAFT_WORKER_SHIFTS: undefined;
  TAA_ADVANCED_SCHEDULER_UPDATE_DATE: Day;
}

export const tellScheduler = <Event extends keyof SchedulerEvents>(
  event: Event,
  payload: SchedulerEvents[Event],
): void => void tracked(() => quon.bus.fire(event, payload));
export const onSchedulerEvent = <Event extends keyof SchedulerEvents>(
  event: Event,
  listener: (payload: SchedulerEvents[Event]) => void,
) => quon.bus.on(event, listener);
