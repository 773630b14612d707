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

/** The glyph of a variant, and the key of its text for screen readers. */
interface VariantIcon {
  drawing: string;
  label: keyof typeof texts.en;
}
const variantIcons = new Map<string | undefined, VariantIcon>([
  ['info', { drawing: InfoGlyph, label: 'info' }],
  ['warning', { drawing: IconWarning, label: 'warning' }],
  ['danger', { drawing: IconDanger, label: 'error' }],
  // Some pages use the severity "error" instead of the variant "danger".
  ['error', { drawing: IconDanger, label: 'error' }],
  ['success', { drawing: IconAffirmative, label: 'success' }],
  ['timeout', { drawing: TimeoutGlyph, label: 'timeout' }],
]);

/**
 * A notice next to its subject. With the role "alert", screen readers read it immediately.
 *
 * @slot caption - the heading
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
    const icon = variantIcons.get(this.variant);
    const { current } = this.texts;
    return html`
      <zrt-notification part="notification" data-variant=${this.variant ?? nothing}>
        ${icon ? glyph(icon.drawing, { slot: 'top-start', 'aria-label': current[icon.label] }) : nothing}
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
