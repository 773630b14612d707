import { css, html, nothing, type PropertyValues } from 'lit';
import { customElement, property, state } from 'lit/decorators.js';
import { BehaviorElement } from '../behavior/behavior';
import { elementById } from '../component-utils/tree';
import { ArrowDown, glyph } from '../glyphs/glyphs';
import { ElementTexts } from '../locale-utils/locale-utils';
import { emit } from '../runtime/runtime';

const texts = {
  en: { aria: { details: 'Details' } },
  es: { aria: { details: 'Detalles' } },
};

/**
 * Makes the button it stands in open and close a region: the one that the button names by
 * `aria-controls`, else the one that this element names by `data-collapse-id`.
 *
 * @attr data-collapse-id - id of the region, when the button controls none
 * @fires zrtEventExpandCollapseChange - detail: whether the region is open now; prevented, it stays as it was
 * @slot expand - the offer to open, shown while the region is closed
 * @slot collapse - the offer to close, shown while it is open
 * @csspart svg - the arrow that shows without either
 */
@customElement('zrt-expand-collapse-behavior')
export class ZrtExpandCollapseBehavior extends BehaviorElement {
  static override styles = [
    BehaviorElement.styles,
    css`
      :host {
        display: inline-flex;
      }

      svg {
        transition: rotate var(--zrt-duration);
      }

      :host(:not([open])) svg {
        rotate: -90deg;
      }

      :host(:not([open]):dir(rtl)) svg {
        rotate: 90deg;
      }
    `,
  ];

  @property({ type: Boolean, reflect: true }) open = false;

  /** True if the button has no text of its own. */
  @state() private nameless = false;
  private readonly texts = new ElementTexts(this, texts);
  private trigger?: HTMLElement;

  protected override bind(trigger: HTMLElement, _target: HTMLElement, signal: AbortSignal): void {
    this.trigger = trigger;
    this.nameless = !trigger.textContent?.trim();
    trigger.addEventListener('click', this.toggle, { signal });
    this.follow();
  }

  protected override updated(changed: PropertyValues<this>): void {
    if (changed.has('open')) this.follow();
  }

  protected override render() {
    const { details } = this.texts.current.aria;
    return html`
      <slot name=${this.open ? 'collapse' : 'expand'}>
        ${glyph(ArrowDown)}${this.nameless ? html`<span class="sr-only">${details}</span>` : nothing}
      </slot>
    `;
  }

  private readonly toggle = () => {
    if (emit(this, 'zrtEventExpandCollapseChange', !this.open)) this.open = !this.open;
  };

  private follow() {
    if (!this.trigger) return;
    this.trigger.setAttribute('aria-expanded', String(this.open));
    // Looks for the region each time, because the page may have rendered it again.
    const ids = [this.trigger.getAttribute('aria-controls'), this.dataset['collapseId']];
    const region = ids.map((id) => id && elementById(this, id)).find(Boolean);
    if (region) region.hidden = !this.open;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-expand-collapse-behavior': ZrtExpandCollapseBehavior;
  }
  interface HTMLElementEventMap {
    zrtEventExpandCollapseChange: CustomEvent<boolean>;
  }
}
