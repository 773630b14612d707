import type { PropertyValues } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { BehaviorElement } from '../behavior/behavior';
import { requestTrigger } from '../trigger-request/trigger-request';

/** Returns the key names of a list. Only letters are kept, so "F1" becomes "F". */
const parse = (list: string) =>
  list
    .split(/[\s,]+/)
    .map((name) => name.replace(/[^a-z]/gi, ''))
    .filter(Boolean);

/**
 * Makes the element around it open or close when one of the listed keys is pressed in its control.
 * If an element handles the key, the control doesn't receive it.
 *
 * @fires zrtEventTrigger - detail: the element of the event, the source "key", the key, and whether the focus may move
 */
@customElement('zrt-trigger-keys')
export class ZrtTriggerKeys extends BehaviorElement {
  /** Keeps the focus on the trigger when the panel opens. */
  @property({ type: Boolean, attribute: 'no-focus' }) noFocus = false;
  /** Values of the event's `key`, separated by spaces or commas. */
  @property() keys = '';
  /** Values of the event's `code`, separated by spaces or commas. */
  @property() codes = '';

  private parsed = { keys: [] as string[], codes: [] as string[] };

  override connectedCallback(): void {
    super.connectedCallback();
    this.updateKeysAndCodes();
  }

  protected override willUpdate(changed: PropertyValues<this>): void {
    if (changed.has('keys') || changed.has('codes')) this.updateKeysAndCodes();
  }

  protected override bind(trigger: HTMLElement, _target: HTMLElement, signal: AbortSignal): void {
    // Runs before the control's own listeners, which must not get a key that was handled here.
    trigger.addEventListener('keydown', this.handleKeyDown, { capture: true, signal });
  }

  private updateKeysAndCodes() {
    this.parsed = { keys: parse(this.keys), codes: parse(this.codes) };
  }

  private readonly handleKeyDown = (event: KeyboardEvent) => {
    const detail =
      this.parsed.keys.find((key) => key === event.key) ??
      this.parsed.codes.find((code) => code === event.code);
    if (!detail || !requestTrigger(this, { from: event.target, source: 'key', detail })) return;
    event.preventDefault();
    event.stopPropagation();
  };
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-trigger-keys': ZrtTriggerKeys;
  }
}
