/*
 * Shows a hint that depends on the field it shares a container with. When connected, the element
 * looks up the container and its control, and then follows the value until it is disconnected.
 * Both results are reactive state, from which `render` picks the class that hides the hint, lays
 * it over the field or leaves it as plain text.
 */
import { css, html, LitElement } from 'lit';
import { customElement, state } from 'lit/decorators.js';
import { followValue } from '../component-utils/form-values';
import { elementStyles } from '../element-styles/element-styles';

/**
 * A hint in an empty field. In an input container, it is hidden when the field has a value.
 *
 * @slot - the hint
 */
@customElement('zrt-placeholder')
export class ZrtPlaceholder extends LitElement {
  static override styles = [
    elementStyles,
    css`
      /* Without a box, because input containers stretch the boxes in them. */
      :host {
        display: contents !important;
      }

      span {
        color: var(--zrt-ink-3);
        pointer-events: none;
      }

      /* Covers the end of the control before its icon, but not the browser's own text in a date
         field. It takes no space. */
      .over {
        --room: max(0px, 100% - 11em - 32px);

        display: flex;
        flex: none;
        flex-wrap: wrap;
        justify-content: flex-end;
        width: var(--room);
        height: 1.25rem;
        margin-inline: calc(-1 * var(--room) - 32px - var(--zrt-space-8)) 32px;
        overflow: hidden;
        white-space: nowrap;
      }

      /* If the hint doesn't fit, it wraps to a second line, which is cut off. */
      .over::before {
        width: 1px;
        height: 100%;
        content: '';
      }

      .filled {
        display: none;
      }
    `,
  ];

  @state() private container?: Element | null;
  @state() private hasValue = false;
  private connected?: AbortController;

  override connectedCallback(): void {
    super.connectedCallback();
    this.container = this.closest('zrt-input-container');
    // Takes the first match, once per connection, so the control must already be in the container
    // by then.
    const control = this.container?.querySelector<HTMLInputElement>('input, select, textarea');
    if (!control) return;
    const update = () => {
      this.hasValue = control.value !== '';
    };
    // The field may have a value from the start, before anything changes.
    update();
    // An aborted controller can't be used again, so each connection gets a new one, for example
    // after the hint was moved.
    this.connected = new AbortController();
    followValue(control, update, this.connected.signal);
  }

  override disconnectedCallback(): void {
    super.disconnectedCallback();
    // Stays undefined if there was no control to follow.
    this.connected?.abort();
  }

  protected override render() {
    // Outside a container there is nothing to cover, so the hint is ordinary text in the flow.
    const emptyClass = this.container ? 'over' : '';
    return html`<span class=${this.hasValue ? 'filled' : emptyClass}><slot></slot></span>`;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-placeholder': ZrtPlaceholder;
  }
}
