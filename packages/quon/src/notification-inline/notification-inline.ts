import { elementStyles } from '@vandrel/zarnet/element-styles';
import { glyph } from '@vandrel/zarnet/glyphs';
import { ElementTexts } from '@vandrel/zarnet/locale-utils';
import '@vandrel/zarnet/notification';
import { css, html, LitElement, nothing } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import {
  IconAffirmative,
  IconDanger,
  IconWarning,
  InfoGlyph,
  TimeoutGlyph,
} from '../glyphs/glyphs';

const texts = {
  en: {
    info: 'information',
    warning: 'warning',
    error: 'error',
    success: 'checkmark',
    timeout: 'clock',
  },
  es: {
    info: 'información',
    warning: 'aviso',
    error: 'error',
    success: 'marca de verificación',
    timeout: 'reloj',
  },
};

const variants = new Map<string | undefined, [drawing: string, label: keyof typeof texts.en]>([
  ['info', [InfoGlyph, 'info']],
  ['warning', [IconWarning, 'warning']],
  ['danger', [IconDanger, 'error']],
  // Some pages use the severity "error" instead of the variant "danger".
  ['error', [IconDanger, 'error']],
  ['success', [IconAffirmative, 'success']],
  ['timeout', [TimeoutGlyph, 'timeout']],
]);

/**
 * A notice beside what it is about. With the role "alert" a screen reader reads it at once.
 *
 * @slot caption - what it is about
 * @slot - the message
 * @csspart notification - the frame
 * @csspart svg - the glyph
 */
@customElement('quon-notification-inline')
export class QuonNotificationInline extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: block;
      }

      [part='svg'] {
        width: 16px;
        height: 16px;
        margin-block: calc((1.25rem - 16px) / 2);
      }
    `,
  ];

  @property({ attribute: 'data-variant' }) variant?:
    | 'info'
    | 'warning'
    | 'danger'
    | 'success'
    | 'timeout'
    | (string & {});

  private readonly texts = new ElementTexts(this, texts);

  protected override render() {
    const known = variants.get(this.variant);
    return html`
      <zrt-notification part="notification" data-variant=${this.variant ?? nothing}>
        ${known ? glyph(known[0], { slot: 'top-start', 'aria-label': this.texts.current[known[1]] }) : nothing}
        <slot name="caption" slot="caption"></slot>
        <slot slot="description"></slot>
      </zrt-notification>
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'quon-notification-inline': QuonNotificationInline;
  }
}
