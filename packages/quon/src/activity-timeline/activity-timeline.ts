import { setDefaultAttribute } from '@vandrel/zarnet/component-utils';
import { elementStyles } from '@vandrel/zarnet/element-styles';
import { css, html, LitElement } from 'lit';
import { customElement } from 'lit/decorators.js';

/**
 * A list of past activities in order, connected by a line.
 *
 * @slot - the groups: `quon-activity-group`
 */
@customElement('quon-activity-timeline')
export class QuonActivityTimeline extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: block;
      }
    `,
  ];

  override connectedCallback(): void {
    super.connectedCallback();
    setDefaultAttribute(this, 'role', 'list');
  }

  protected override render() {
    return html`<slot></slot>`;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'quon-activity-timeline': QuonActivityTimeline;
  }
}
