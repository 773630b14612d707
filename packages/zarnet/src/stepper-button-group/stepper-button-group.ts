import { css, html, LitElement } from 'lit';
import { customElement } from 'lit/decorators.js';
import { elementStyles } from '../element-styles/element-styles';

/**
 * The buttons below a step, with the names of the previous and the next step.
 *
 * @slot caption-prev - such as "Return to:"
 * @slot description-prev - the name of the previous step
 * @slot bottom-prev - the back button
 * @slot caption-next - such as "Next up:"
 * @slot description-next - the name of the next step
 * @slot bottom-next - the buttons to continue
 * @slot action-next - the same, for a single button
 */
@customElement('zrt-stepper-button-group')
export class ZrtStepperButtonGroup extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: block;
        container-type: inline-size;
      }

      .sides {
        display: flex;
        align-items: end;
        justify-content: space-between;
        gap: var(--zrt-space-16);
      }

      .side {
        display: flex;
        flex-direction: column;
        align-items: start;
        min-width: 0;
      }

      .next {
        align-items: end;
        margin-inline-start: auto;
        text-align: end;
      }

      .actions {
        display: flex;
        flex-wrap: wrap;
        gap: var(--zrt-space-12);
      }

      slot[name^='caption'] {
        color: var(--zrt-ink-2);
        font-size: var(--zrt-font-size-small);
      }

      slot[name^='description'] {
        font-weight: 600;
      }

      :is(slot[name^='bottom'], slot[name^='action'])::slotted(*) {
        margin-block-start: var(--zrt-space-8);
      }

      @container (max-width: 450px) {
        .sides {
          flex-direction: column;
          align-items: stretch;
          gap: 0;
        }

        .side,
        .next {
          align-items: stretch;
          margin: 0;
          text-align: start;
        }

        .actions {
          flex-direction: column;
          gap: 0;
        }

        slot[name='bottom-prev']::slotted(*) {
          margin-block-end: var(--zrt-space-16);
        }
      }
    `,
  ];

  protected override render() {
    return html`
      <div class="sides">
        <div class="side">
          <slot name="caption-prev"></slot>
          <slot name="description-prev"></slot>
          <div class="actions"><slot name="bottom-prev"></slot></div>
        </div>
        <div class="side next">
          <slot name="caption-next"></slot>
          <slot name="description-next"></slot>
          <div class="actions"><slot name="bottom-next"></slot><slot name="action-next"></slot></div>
        </div>
      </div>
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-stepper-button-group': ZrtStepperButtonGroup;
  }
}
