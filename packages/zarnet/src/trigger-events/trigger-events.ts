import type { PropertyValues } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { BehaviorElement } from '../behavior/behavior';
import { requestTrigger } from '../trigger-request/trigger-request';

/**
 * Makes the element around it open or close when its control receives one of the listed events.
 *
 * @fires zrtEventTrigger - detail: the element of the event, the source "event", the name of the event, and whether the focus may move
 */
@customElement('zrt-trigger-events')
export class ZrtTriggerEvents extends BehaviorElement {
  /** Keeps the focus on the trigger when the panel opens. */
  @property({ type: Boolean, attribute: 'no-focus' }) noFocus = false;
  /** The names of the events, separated by spaces. */
  @property() events = '';

  private trigger?: HTMLElement;
  private listening?: AbortController;

  protected override bind(trigger: HTMLElement, _target: HTMLElement, signal: AbortSignal): void {
    this.trigger = trigger;
    this.listen();
    signal.addEventListener('abort', () => this.listening?.abort());
  }

  protected override updated(changed: PropertyValues<this>): void {
    if (changed.has('events')) this.listen();
  }

  private listen() {
    this.listening?.abort();
    if (!this.isConnected) return;
    this.listening = new AbortController();
    const { signal } = this.listening;
    for (const name of this.events.split(/\s+/).filter(Boolean))
      this.trigger?.addEventListener(name, this.handleEvent, { signal });
  }

  private readonly handleEvent = (event: Event) => {
    // Ignores a touch that ends a scroll, because it isn't a tap.
    if (event.type === 'touchend' && event.isTrusted && !event.cancelable) return;
    // Prevents the click that follows a touch, because it would trigger a second request.
    if (requestTrigger(this, { from: event.target, source: 'event', detail: event.type }))
      event.preventDefault();
  };
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-trigger-events': ZrtTriggerEvents;
  }
}
