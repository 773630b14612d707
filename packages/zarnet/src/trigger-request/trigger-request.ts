import { emit } from '../runtime/runtime';

export type TriggerRequest = {
  /** The element in which the event occurred. */
  from: EventTarget | null;
  source: 'hover' | 'key' | 'event';
  /** True if the opened element may take the focus. */
  delegateFocus: boolean;
  /** The name of the key or event. */
  detail?: string;
};

/**
 * Asks the elements around a trigger behaviour to open or close. Returns true if one of them has
 * handled the request by preventing the event.
 */
export function requestTrigger(
  behavior: HTMLElement & { noFocus: boolean },
  request: Omit<TriggerRequest, 'delegateFocus'>,
): boolean {
  return !emit(behavior, 'zrtEventTrigger', { ...request, delegateFocus: !behavior.noFocus });
}

declare global {
  interface HTMLElementEventMap {
    zrtEventTrigger: CustomEvent<TriggerRequest>;
  }
}
