import '@vandrel/zarnet/button';
import { getNextFocusable, setFocus } from '@vandrel/zarnet/component-utils';
import '@vandrel/zarnet/dismiss-behavior';
import { elementStyles } from '@vandrel/zarnet/element-styles';
import { glyph } from '@vandrel/zarnet/glyphs';
import { ElementTexts } from '@vandrel/zarnet/locale-utils';
import '@vandrel/zarnet/notification';
import { css, html, LitElement, nothing } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { HeartGlyph, InformationIcon, MoneyGlyph, NewGlyph } from '../glyphs/glyphs';
import { actionStyles } from '../shared-styles/shared-styles';

const texts = {
  en: { info: 'information', new: 'new', monetary: 'money', benefits: 'benefits' },
  es: { info: 'información', new: 'novedad', monetary: 'dinero', benefits: 'beneficios' },
};

/** The glyph of a variant, and the key of its text for screen readers. */
interface VariantIcon {
  drawing: string;
  label: keyof typeof texts.en;
}
const informationIcon: VariantIcon = { drawing: InformationIcon, label: 'info' };
const variantIcons = new Map<string | undefined, VariantIcon>([
  ['new', { drawing: NewGlyph, label: 'new' }],
  ['monetary', { drawing: MoneyGlyph, label: 'monetary' }],
  ['benefits', { drawing: HeartGlyph, label: 'benefits' }],
]);

/**
 * A banner with an offer or a hint.
 *
 * @attr data-has-default - shows a button that hides the banner
 * @attr data-tone - warning for the colors of a warning in any variant
 * @slot top-start - replaces the glyph of the variant
 * @slot start - the same
 * @slot caption - the heading
 * @slot description - the text
 * @slot top-end - a button that closes it
 * @slot - further content, such as a link
 * @csspart notification - the frame
 * @csspart svg - the glyph
 */
@customElement('quon-notification-banner')
export class QuonNotificationBanner extends LitElement {
  static override styles = [
    elementStyles,
    actionStyles,
    css`
      :host {
        display: block;
      }

      zrt-notification {
        --tone: var(--zrt-brand);
        --tint: var(--zrt-brand-tint);
      }

      :host([data-tone='warning']) zrt-notification {
        --tone: var(--zrt-attention);
        --tint: var(--zrt-attention-tint);
      }

      slot:not([name])::slotted(*) {
        margin-block-start: var(--zrt-space-8);
      }
    `,
  ];

  /** Other values show the information icon. */
  @property({ attribute: 'data-variant' }) variant?:
    | 'new'
    | 'monetary'
    | 'benefits'
    | (string & {});
  @property({ type: Boolean, attribute: 'data-has-default' }) dismissible = false;

  private readonly texts = new ElementTexts(this, texts);

  protected override render() {
    const { drawing, label } = variantIcons.get(this.variant) ?? informationIcon;
    const close = html`
      <zrt-button data-variant="compact-nobg"><zrt-dismiss-behavior @zrtEventDismiss=${this.dismiss}></zrt-dismiss-behavior></zrt-button>
    `;
    return html`
      <zrt-notification part="notification">
        <slot name="top-start" slot="top-start">
          <slot name="start">${glyph(drawing, { 'aria-label': this.texts.current[label] })}</slot>
        </slot>
        <slot name="caption" slot="caption"></slot>
        <slot name="description" slot="description"></slot>
        <slot></slot>
        <slot name="top-end" slot="top-end">${this.dismissible ? close : nothing}</slot>
      </zrt-notification>
    `;
  }

  private dismiss(event: Event) {
    // Without this, the button would close the popup around the banner.
    event.preventDefault();
    const next = getNextFocusable(this, true);
    this.hidden = true;
    setFocus(next);
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'quon-notification-banner': QuonNotificationBanner;
  }
}
