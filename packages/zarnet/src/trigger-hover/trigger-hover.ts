import { customElement, property } from 'lit/decorators.js';
import { BehaviorElement } from '../behavior/behavior';
import { requestTrigger } from '../trigger-request/trigger-request';

/**
 * Makes the element around it open when the pointer rests on its control.
 *
 * @fires zrtEventTrigger - detail: the element of the event, the source "hover", and whether the focus may move
 */
@customElement('zrt-trigger-hover')
export class ZrtTriggerHover extends BehaviorElement {
  /** Keeps the focus on the trigger when the panel opens. */
  @property({ type: Boolean, attribute: 'no-focus' }) noFocus = false;
  /** How long the pointer must be on the trigger, in milliseconds. */
  @property({ type: Number }) delay = 1000;

  private timer = 0;

  protected override bind(trigger: HTMLElement, _target: HTMLElement, signal: AbortSignal): void {
    trigger.addEventListener('mouseover', this.handleMouseOver, { signal });
    trigger.addEventListener('mouseout', this.handleMouseOut, { signal });
    signal.addEventListener('abort', this.handleMouseOut);
  }

  private readonly handleMouseOver = ({ target }: Event) => {
    clearTimeout(this.timer);
    this.timer = window.setTimeout(
      () => requestTrigger(this, { from: target, source: 'hover' }),
      this.delay,
    );
  };

  private readonly handleMouseOut = () => clearTimeout(this.timer);
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-trigger-hover': ZrtTriggerHover;
  }
}
