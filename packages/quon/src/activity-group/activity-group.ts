import { setDefaultAttribute } from '@vandrel/zarnet/component-utils';
import { elementStyles } from '@vandrel/zarnet/element-styles';
import { css, html, LitElement } from 'lit';
import { customElement } from 'lit/decorators.js';
import { LightDomObserver } from '../light-dom-observer/light-dom-observer';
import { captionStyles } from '../shared-styles/shared-styles';

/**
 * An entry of a timeline, such as a day, with its activities.
 *
 * @slot start - a glyph in place of the dot
 * @slot caption - the time or the subject
 * @slot description - secondary text
 * @slot - the activities
 */
@customElement('quon-activity-group')
export class QuonActivityGroup extends LitElement {
  static override styles = [
    elementStyles,
    captionStyles,
    css`
      :host {
        position: relative;
        display: grid;
        grid-template-columns: 20px minmax(0, 1fr);
        column-gap: var(--zrt-space-12);
        padding-block-end: var(--zrt-space-20);
        color: var(--zrt-ink);
        font: 400 var(--zrt-font-size) / 1.25rem var(--zrt-font);
      }

      .line {
        position: absolute;
        inset-block: 0;
        inset-inline-start: 9px;
        border-inline-start: 2px solid var(--zrt-line);
      }

      :host(:first-of-type) .line {
        inset-block-start: 0.625rem;
      }

      :host(:last-of-type) {
        padding-block-end: 0;
      }

      .start {
        position: relative;
        display: grid;
        place-items: center;
        height: 1.25rem;
        color: var(--zrt-brand);
      }

      .start ::slotted(*) {
        background: var(--zrt-surface);
      }

      .dot {
        width: 10px;
        height: 10px;
        border-radius: 50%;
        background: currentcolor;
        box-shadow: 0 0 0 3px var(--zrt-surface);
      }

      .header ::slotted(*) {
        display: block;
      }

      .activities {
        display: grid;
        grid-column: 2;
        gap: var(--zrt-space-8);
        margin-block-start: var(--zrt-space-8);
      }

      .activities[hidden] {
        display: none;
      }
    `,
  ];

  private readonly content = new LightDomObserver(this);

  override connectedCallback(): void {
    super.connectedCallback();
    if (this.closest('quon-activity-timeline')) setDefaultAttribute(this, 'role', 'listitem');
  }

  protected override render() {
    return html`
      <div class="line"></div>
      <div class="start"><slot name="start"><span class="dot"></span></slot></div>
      <div class="header"><slot name="caption"></slot><slot name="description"></slot></div>
      <div class="activities" ?hidden=${!this.content.has('')}><slot></slot></div>
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'quon-activity-group': QuonActivityGroup;
  }
}
