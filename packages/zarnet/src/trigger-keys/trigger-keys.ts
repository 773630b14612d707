import type { PropertyValues } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { BehaviorElement } from '../behavior/behavior';
import { requestTrigger } from '../trigger-request/trigger-request';

/** Names are made of letters only: "F1" counts as "F". */
const parse = (list: string) =>
  list
    .split(/[\s,]+/)
    .map((name) => name.replace(/[^a-z]/gi, ''))
    .filter(Boolean);

/**
 * Asks the element around it to act when one of the named keys is pressed in a control. When an element does, the
 * control itself never hears of the key.
 *
 * @fires zrtEventTrigger - detail: where it happened, the source "key", the key, and whether the focus may move
 */
@customElement('zrt-trigger-keys')
export class ZrtTriggerKeys extends BehaviorElement {
  /** The focus should stay where it is. */
  @property({ type: Boolean, attribute: 'no-focus' }) noFocus = false;
  /** Values of a key event's `key`, separated by spaces or commas. */
  @property() keys = '';
  /** Values of a key event's `code`. */
  @property() codes = '';

  private known = { keys: [] as string[], codes: [] as string[] };

  override connectedCallback(): void {
    super.connectedCallback();
    this.updateKeysAndCodes();
  }

  protected override willUpdate(changed: PropertyValues<this>): void {
    if (changed.has('keys') || changed.has('codes')) this.updateKeysAndCodes();
  }

  protected override bind(trigger: HTMLElement, _target: HTMLElement, signal: AbortSignal): void {
    // Before the control's own listeners, which must not see a key that has been taken.
    trigger.addEventListener('keydown', this.handleKeyDown, { capture: true, signal });
  }

  private updateKeysAndCodes() {
    this.known = { keys: parse(this.keys), codes: parse(this.codes) };
  }

  private readonly handleKeyDown = (event: KeyboardEvent) => {
    const detail = this.known.keys.find((key) => key === event.key) ?? this.known.codes.find((code) => code === event.code);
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
