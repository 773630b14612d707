import { elementStyles } from '@vandrel/zarnet/element-styles';
import { glyph } from '@vandrel/zarnet/glyphs';
import '@vandrel/zarnet/status';
import { css, html, LitElement } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { IconAffirmative, IconDanger, IconDot, IconWarning } from '../glyphs/glyphs';

export type Status = 'affirmative' | 'warning' | 'danger' | 'informational' | 'neutral';

const glyphs: Partial<Record<Status, string>> = {
  danger: IconDanger,
  warning: IconWarning,
  affirmative: IconAffirmative,
};

/**
 * A state in one or two words, with a glyph. The first letter is shown as a capital.
 *
 * @slot - the word
 * @csspart status - the label
 * @csspart svg - the glyph
 */
@customElement('quon-status')
export class QuonStatus extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: contents;
      }

      [part='svg'] {
        width: 14px;
        height: 14px;
      }

      .text {
        display: inline-block;
      }

      .text::first-letter {
        text-transform: uppercase;
      }
    `,
  ];

  @property({ attribute: 'data-variant' }) variant: Status = 'informational';

  protected override render() {
    return html`
      <zrt-status part="status" data-variant=${this.variant}>
        ${glyph(glyphs[this.variant] ?? IconDot, { slot: 'start' })}<span class="text"><slot></slot></span>
      </zrt-status>
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'quon-status': QuonStatus;
  }
}
