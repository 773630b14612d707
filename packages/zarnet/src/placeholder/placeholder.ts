import { css, html, LitElement } from 'lit';
import { customElement, state } from 'lit/decorators.js';
import { tellOfValue } from '../component-utils/form-values';
import { elementStyles } from '../element-styles/element-styles';

/**
 * A hint in place of a value that is not there yet. In an input container it goes as soon as the control holds something.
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

      /* Over the end of the control, before its glyph, without taking room from it. */
      .over {
        display: flex;
        flex: none;
        justify-content: flex-end;
        width: 0;
        margin-inline-start: calc(-1 * var(--zrt-space-8));
        white-space: nowrap;
      }

      .over::after {
        flex: none;
        width: 32px;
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
    tellOfValue(control);
    this.connected = new AbortController();
    for (const name of ['input', 'change', 'value-set']) control.addEventListener(name, follow, { signal: this.connected.signal });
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
