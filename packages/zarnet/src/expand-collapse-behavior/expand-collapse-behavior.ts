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
 * Makes the surrounding button open and close a region: the element in the button's
 * `aria-controls`, or else the one in `data-collapse-id`.
 *
 * @attr data-collapse-id - id of the region, if the button has no `aria-controls`
 * @fires zrtEventExpandCollapseChange - detail: whether the region opens. If prevented, it doesn't change
 * @slot expand - the label of the button while the region is closed
 * @slot collapse - the label of the button while the region is open
 * @csspart svg - the default arrow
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
    this.updateRegion();
  }

  protected override updated(changed: PropertyValues<this>): void {
    if (changed.has('open')) this.updateRegion();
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

  private updateRegion() {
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
