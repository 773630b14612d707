import { elementStyles } from '@vandrel/zarnet/element-styles';
import { glyph } from '@vandrel/zarnet/glyphs';
import { clamp } from 'es-toolkit';
import { html, LitElement, nothing } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { CheckedGlyph } from '../glyphs/glyphs';
import { progressIndicatorStyles } from './progress-indicator.styles';

/**
 * Shows the progress of something as a bar or a ring.
 *
 * @attr role - progressbar, together with an `aria-label`, if the page provides the label
 * @slot label - replaces the percentage
 * @slot complete - replaces the check mark that is shown at 100 %
 * @csspart svg - the check mark
 */
@customElement('quon-progress-indicator')
export class QuonProgressIndicator extends LitElement {
  static override styles = [elementStyles, progressIndicatorStyles];

  /** The progress in per cent. */
  @property({ type: Number }) value = 0;
  @property({ attribute: 'data-variant' }) variant: 'normal' | 'circular' = 'normal';
  /** Places the label above the bar instead of beside it. */
  @property({ type: Boolean, reflect: true }) stacked = false;

  private readonly internals = this.attachInternals();

  private get percent() {
    return String(clamp(Number(this.value) || 0, 0, 100));
  }

  protected override updated(): void {
    this.classList.toggle('complete', this.value >= 100);
    this.internals.ariaValueNow = this.percent;
  }

  protected override render() {
    const { percent } = this;
    const label = html`<slot name="label">${percent}%</slot>`;
    if (this.variant === 'circular') {
      return html`
        <div class="circular">
          <svg viewBox="0 0 260 260" aria-hidden="true" style="--progress: ${percent}">
            <circle cx="130" cy="130" r="115" /><circle class="done" cx="130" cy="130" r="115" pathLength="100" />
          </svg>
          <span>${label}</span>
        </div>
      `;
    }
    // If the element itself is the progress bar, the inner one gets no role. Otherwise a screen
    // reader would read both.
    const isNamed = this.getAttribute('role') === 'progressbar';
    return html`
      <div class="label" id="label">
        ${label}
        <slot name="complete" ?hidden=${this.value < 100}>${glyph(CheckedGlyph)}</slot>
      </div>
      <div
        class="bar"
        role=${isNamed ? nothing : 'progressbar'}
        aria-labelledby=${isNamed ? nothing : 'label'}
        aria-valuenow=${isNamed ? nothing : percent}
      >
        <svg width="100%" height="10" aria-hidden="true">
          <rect width="100%" height="10" rx="5" /><rect class="done" width="${percent}%" height="10" rx="5" />
        </svg>
      </div>
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'quon-progress-indicator': QuonProgressIndicator;
  }
}
