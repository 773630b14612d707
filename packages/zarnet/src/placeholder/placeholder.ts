import { css, html, LitElement } from 'lit';
import { customElement, state } from 'lit/decorators.js';
import { followValue } from '../component-utils/form-values';
import { elementStyles } from '../element-styles/element-styles';

/**
 * A hint in place of a value that is not there yet. In an input container it goes as soon as the
 * control holds something.
 *
 * @slot - the hint
 */
@customElement('zrt-placeholder')
export class ZrtPlaceholder extends LitElement {
  static override styles = [
    elementStyles,
    css`
      /* An input container stretches the boxes that stand in it. */
      :host {
        display: contents !important;
      }

      span {
        color: var(--zrt-ink-3);
        pointer-events: none;
      }

      /* Over the end of the control, before its glyph, without taking room from it. What a date writes itself stays free. */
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

      /* A hint that does not fit behind this goes to a second line, which is cut off. */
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
  @state() private filled = false;
  private connected?: AbortController;

  override connectedCallback(): void {
    super.connectedCallback();
    this.container = this.closest('zrt-input-container');
    const control = this.container?.querySelector<HTMLInputElement>('input, select, textarea');
    if (!control) return;
    const follow = () => {
      this.filled = control.value !== '';
    };
    follow();
    this.connected = new AbortController();
    followValue(control, follow, this.connected.signal);
  }

  override disconnectedCallback(): void {
    super.disconnectedCallback();
    this.connected?.abort();
  }

  protected override render() {
    return html`<span class=${this.filled ? 'filled' : this.container ? 'over' : ''}><slot></slot></span>`;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-placeholder': ZrtPlaceholder;
  }
}
