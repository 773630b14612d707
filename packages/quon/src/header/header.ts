import { elementStyles } from '@vandrel/zarnet/element-styles';
import { glyph } from '@vandrel/zarnet/glyphs';
import { html, LitElement, nothing } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { CheckedGlyph, ErrorIcon, InformationIcon, WarningIcon } from '../glyphs/glyphs';
import { LightDomObserver } from '../light-dom-observer/light-dom-observer';
import { headerStyles } from './header.styles';

const glyphs = new Map<string | undefined, string>([
  ['error', ErrorIcon],
  ['warning', WarningIcon],
  ['info', InformationIcon],
  ['success', CheckedGlyph],
]);

/**
 * The header of a page, card, drawer or dialog.
 *
 * @attr class - universal-header for the header of a page
 * @slot top - a breadcrumb or a button to go back
 * @slot start - an avatar, a glyph or the button that opens the card
 * @slot caption - the heading
 * @slot description - secondary text
 * @slot end - actions, with the close button last
 * @slot bottom - such as a progress indicator
 * @slot - further content, below the heading
 * @csspart svg - the glyph of its variant
 */
@customElement('quon-header')
export class QuonHeader extends LitElement {
  static override styles = [elementStyles, headerStyles];

  /** Shows the icon of this variant before the heading. */
  @property({ attribute: 'data-variant', reflect: true }) variant?:
    | 'error'
    | 'warning'
    | 'info'
    | 'success';

  private readonly content = new LightDomObserver(this);

  protected override render() {
    const drawing = glyphs.get(this.variant);
    const row = (name: string) =>
      html`<div class=${name} ?hidden=${!this.content.has(name)}><slot name=${name}></slot></div>`;
    return html`
      ${row('top')}
      <div class="main">
        <div class="heading">
          <slot name="start">${drawing ? glyph(drawing) : nothing}</slot>
          <div class="text"><slot name="caption"></slot><slot name="description"></slot></div>
        </div>
        ${row('end')}
      </div>
      <slot></slot>
      ${row('bottom')}
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'quon-header': QuonHeader;
  }
}
