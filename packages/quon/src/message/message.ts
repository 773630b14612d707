import { elementStyles } from '@vandrel/zarnet/element-styles';
import { glyph } from '@vandrel/zarnet/glyphs';
import '@vandrel/zarnet/notification';
import { css, html, LitElement } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { ErrorIcon, InformationIcon, WarningIcon } from '../glyphs/glyphs';
import { actionStyles } from '../shared-styles/shared-styles';

const glyphs = new Map([
  ['error', ErrorIcon],
  ['danger', ErrorIcon],
  ['warning', WarningIcon],
]);

/**
 * A message about something that has happened or that the user has to do. Screen readers read an
 * error immediately, and other messages when the user pauses.
 *
 * @slot caption - the heading
 * @slot description - the text
 * @slot top-end - a button that closes it or leads to the cause
 * @csspart svg - the glyph
 */
@customElement('quon-message')
export class QuonMessage extends LitElement {
  static override styles = [
    elementStyles,
    actionStyles,
    css`
      :host {
        display: block;
      }
    `,
  ];

  /** Other values look like "info". */
  @property({ attribute: 'data-variant' }) variant?: 'error' | 'warning' | 'info' | (string & {});

  protected override render() {
    const variant = this.variant?.toLowerCase() ?? '';
    const drawing = glyphs.get(variant);
    return html`
      <zrt-notification data-variant=${drawing ? variant : 'info'} role=${drawing === ErrorIcon ? 'alert' : 'status'}>
        ${glyph(drawing ?? InformationIcon, { slot: 'top-start' })}
        <slot name="caption" slot="caption"></slot>
        <slot name="description" slot="description"></slot>
        <slot name="top-end" slot="top-end"></slot>
      </zrt-notification>
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'quon-message': QuonMessage;
  }
}
