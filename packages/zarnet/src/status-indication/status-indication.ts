import { css, html, LitElement, nothing, type PropertyValues } from 'lit';
import { customElement, property, query } from 'lit/decorators.js';
import '../attribute-content-toggle/attribute-content-toggle';
import { closest } from '../component-utils/tree';
import { elementStyles } from '../element-styles/element-styles';
import {
  CheckedGlyph,
  DotGlyph,
  ErrorIcon,
  glyph,
  IconInprogress,
  InformationIcon,
  WarningIcon,
} from '../glyphs/glyphs';

const glyphs = {
  success: CheckedGlyph,
  warning: WarningIcon,
  issue: ErrorIcon,
  info: InformationIcon,
  inprogress: IconInprogress,
};

type Variant = keyof typeof glyphs;
const variants = Object.keys(glyphs) as Variant[];

/**
 * An icon for a status. Without a variant, it uses the `data-status` of the closest element around
 * it.
 *
 * @slot success - replaces the icon for success
 * @slot warning - replaces the icon for a warning
 * @slot issue - replaces the icon for an issue
 * @slot info - replaces the icon for information
 * @slot inprogress - replaces the icon for something in progress
 * @slot - replaces the dot for all other values
 * @csspart svg - the glyph
 */
@customElement('zrt-status-indication')
export class ZrtStatusIndication extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: inline-flex;
        vertical-align: middle;
      }

      #toggle {
        /* Only the property of the current variant is set, to an empty value. The other values are
           invalid. */
        --success: var(--zrt-indication-success) var(--zrt-affirmative);
        --warning: var(--zrt-indication-warning) var(--zrt-attention);
        --issue: var(--zrt-indication-issue) var(--zrt-critical);
        --info: var(--zrt-indication-info) var(--zrt-informative);

        color: var(--success, var(--warning, var(--issue, var(--info, var(--zrt-ink-3)))));
      }
    `,
  ];

  @property() variant?: Variant;
  @query('#toggle') private readonly toggle!: HTMLElement;

  override connectedCallback(): void {
    super.connectedCallback();
    if (this.variant) return;
    const selector = variants.map((variant) => `[data-status="${variant}"]`).join();
    const elementWithStatus = closest(this, selector);
    if (elementWithStatus) this.variant = elementWithStatus.dataset['status'] as Variant;
  }

  protected override updated(changed: PropertyValues<this>): void {
    if (!changed.has('variant')) return;
    this.toggle.style.removeProperty(`--zrt-indication-${changed.get('variant')}`);
    if (this.variant)
      this.toggle.style.setProperty(`--zrt-indication-${this.variant}`, 'var(--_keep, /* true */)');
  }

  protected override render() {
    return html`
      <zrt-attribute-content-toggle id="toggle" for="toggle" attribute="data-variant" data-variant=${this.variant ?? nothing}>
        ${variants.map((variant) => html`<slot name=${variant} data-attribute-value=${variant}>${glyph(glyphs[variant])}</slot>`)}
        <slot data-attribute-fallback>${glyph(DotGlyph)}</slot>
      </zrt-attribute-content-toggle>
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-status-indication': ZrtStatusIndication;
  }
}
