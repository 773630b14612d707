import { css, html, LitElement } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { setDefaultAttribute } from '../component-utils/attributes';
import { elementStyles } from '../element-styles/element-styles';
import { runInNextFrame } from '../runtime/runtime';

/**
 * The steps of a task in order. In a narrow space, only the name of the current step is visible.
 *
 * @slot - the steps
 */
@customElement('zrt-stepper')
export class ZrtStepper extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: flex;
        gap: var(--zrt-space-8);
        width: 100%;
        /* Otherwise long steps would make the page wider. */
        contain: inline-size;
        counter-reset: zrt-step;
      }

      :host([data-narrow]) {
        gap: var(--zrt-space-4);
      }

      :host(:is([manual]:not([data-narrow]), [data-wrapped])) {
        flex-wrap: wrap;
      }

      ::slotted(:not([data-narrow])) {
        white-space: nowrap;
      }

      ::slotted([data-narrow]:not(:last-of-type)) {
        flex: 1 1 auto;
      }
    `,
  ];

  /** The width below which the narrow layout is used, in pixels. */
  @property({ type: Number }) breakpoint = 450;
  /**
   * Uses the narrow layout only below the breakpoint. Steps that don't fit wrap to the next line.
   */
  @property({ type: Boolean, reflect: true }) manual = false;

  private readonly sizes = new ResizeObserver(() => runInNextFrame(() => this.updateLayout()));

  override connectedCallback(): void {
    super.connectedCallback();
    setDefaultAttribute(this, 'role', 'list');
    this.sizes.observe(this);
  }

  override disconnectedCallback(): void {
    super.disconnectedCallback();
    this.sizes.disconnect();
  }

  protected override updated(): void {
    this.updateLayout();
  }

  protected override render() {
    return html`<slot @slotchange=${this.watch}></slot>`;
  }

  /** Watches the size of the steps, because their captions or the font size can change. */
  private watch() {
    for (const step of this.children) this.sizes.observe(step);
  }

  private updateLayout() {
    const setNarrow = (isNarrow: boolean) => {
      for (const element of [this, ...this.children])
        element.toggleAttribute('data-narrow', isNarrow);
    };
    const overflows = () => this.scrollWidth > this.clientWidth;
    this.removeAttribute('data-wrapped');
    // Measures the wide layout first.
    setNarrow(false);
    setNarrow(this.clientWidth < this.breakpoint || (!this.manual && overflows()));
    // Even the narrow layout can be too wide, with many steps and large text.
    this.toggleAttribute('data-wrapped', overflows());
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-stepper': ZrtStepper;
  }
}
