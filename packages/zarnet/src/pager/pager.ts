import { clamp } from 'es-toolkit';
import { html, LitElement } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import '../button/button';
import { elementStyles } from '../element-styles/element-styles';
import { glyph, lineDrawing } from '../glyphs/glyphs';
import { ElementTexts } from '../locale-utils/locale-utils';
import { emit } from '../runtime/runtime';
import { pagerStyles } from './pager.styles';

const texts = {
  en: {
    ui: { page: 'Page', of: 'of' },
    aria: {
      first: 'first page',
      previous: 'previous page',
      current: 'current page',
      next: 'next page',
      last: 'last page',
    },
  },
  es: {
    ui: { page: 'Página', of: 'de' },
    aria: {
      first: 'primera página',
      previous: 'página anterior',
      current: 'página actual',
      next: 'página siguiente',
      last: 'última página',
    },
  },
};

const glyphs = {
  first: lineDrawing('<path d="M5 4.5v11M14.5 4.5 9 10l5.5 5.5"/>'),
  previous: lineDrawing('<path d="M12.5 4.5 7 10l5.5 5.5"/>'),
  next: lineDrawing('<path d="m7.5 4.5 5.5 5.5-5.5 5.5"/>'),
  last: lineDrawing('<path d="m5.5 4.5 5.5 5.5-5.5 5.5M15 4.5v11"/>'),
};

/**
 * Buttons to turn the pages of a list, or to show several messages one at a time.
 *
 * @attr data-variant - minimal, the same as the property `variant`
 * @fires zrtEventPagerPageChange - detail: the index of the requested page, or of the last one if the current page no longer exists. Prevent it to set `index` yourself
 * @csspart directional - the arrows, which are mirrored in right-to-left languages
 */
@customElement('zrt-pager')
export class ZrtPager extends LitElement {
  static override styles = [elementStyles, pagerStyles];

  @property({ type: Number }) index = 0;
  @property({ type: Number }) pages = 0;
  /**
   * The variant "minimal" has no buttons for the first and last page, and no input for the page
   * number.
   */
  @property({ reflect: true }) variant?: 'minimal';

  private readonly texts = new ElementTexts(this, texts);

  /** The visible page. It is always valid, even if `index` is too high. */
  private get currentIndex() {
    return this.clamp(this.index);
  }

  private get lastIndex() {
    return Math.max(this.pages, 1) - 1;
  }

  private clamp(index: number) {
    return clamp(index, 0, this.lastIndex);
  }

  private goTo(index: number) {
    const next = this.clamp(index);
    if (next !== this.index && emit(this, 'zrtEventPagerPageChange', next)) this.index = next;
  }

  protected override willUpdate(): void {
    // Doesn't correct the index while the number of pages is unknown.
    if (this.pages > 0) this.goTo(this.index);
  }

  protected override render() {
    const { ui, aria } = this.texts.current;
    const { currentIndex, lastIndex } = this;
    const button = (name: keyof typeof glyphs, index: number) => html`
      <zrt-button
        class=${name}
        data-variant="compact-nobg"
        aria-label=${aria[name]}
        aria-disabled=${this.clamp(index) === currentIndex}
        @click=${() => this.goTo(index)}
      >${glyph(glyphs[name], { part: 'svg directional' })}</zrt-button>
    `;
    return html`
      ${button('first', 0)} ${button('previous', currentIndex - 1)}
      <span class="place">
        <span class="word" aria-hidden="true">${ui.page}</span>
        <input
          inputmode="numeric"
          autocomplete="off"
          aria-label=${aria.current}
          style="width: ${String(lastIndex + 1).length + 3}ch"
          .value=${String(currentIndex + 1)}
          @input=${(event: Event) => event.stopPropagation()}
          @change=${this.goToTypedPage}
          @click=${(event: Event) => (event.target as HTMLInputElement).select()}
        />
        <span dir="auto" aria-hidden="true"><span class="number">${currentIndex + 1}</span> ${ui.of} ${lastIndex + 1}</span>
      </span>
      <span class="sr-only" role="status">${ui.page} ${currentIndex + 1} ${ui.of} ${lastIndex + 1}</span>
      ${button('next', currentIndex + 1)} ${button('last', lastIndex)}
    `;
  }

  private goToTypedPage(event: Event) {
    const input = event.target as HTMLInputElement;
    const page = Number.parseInt(input.value, 10);
    if (page) this.goTo(page - 1);
    input.value = String(this.currentIndex + 1);
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-pager': ZrtPager;
  }
  interface HTMLElementEventMap {
    zrtEventPagerPageChange: CustomEvent<number>;
  }
}
