import { emit } from '../runtime/runtime';

export type TriggerRequest = {
  /** The element where it happened. */
  from: EventTarget | null;
  source: 'hover' | 'key' | 'event';
  /** Whether the element that answers may move the focus into itself. */
  delegateFocus: boolean;
  /** Which key or event it was. */
  detail?: string;
};

/** Asks the elements around a trigger behaviour to act. Returns true when one of them did: it then cancelled the request. */
export function requestTrigger(behavior: HTMLElement & { noFocus: boolean }, request: Omit<TriggerRequest, 'delegateFocus'>): boolean {
  return !emit(behavior, 'zrtEventTrigger', { ...request, delegateFocus: !behavior.noFocus });
}

declare global {
  interface HTMLElementEventMap {
    zrtEventTrigger: CustomEvent<TriggerRequest>;
  }
}
