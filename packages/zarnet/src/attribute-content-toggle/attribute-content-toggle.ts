import { css, html, type PropertyValues } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { BehaviorElement } from '../behavior/behavior';
import { toggleAttribute } from '../component-utils/attributes';

/**
 * Shows the child that matches the value of an attribute of its control, and hides the others. Each
 * child has its value in `data-attribute-value`. The child with `data-attribute-fallback` is shown
 * for all other values.
 *
 * @slot - the children to choose from
 */
@customElement('zrt-attribute-content-toggle')
export class ZrtAttributeContentToggle extends BehaviorElement {
  static override styles = [
    BehaviorElement.styles,
    css`
      ::slotted([hidden]) {
        display: none !important;
      }
    `,
  ];

  /** The name of the attribute that decides which child is shown. */
  @property() attribute = '';

  private trigger?: HTMLElement;
  private readonly observer = new MutationObserver(() => this.choose());

  protected override bind(trigger: HTMLElement): void {
    this.trigger = trigger;
    this.observe();
  }

  protected override unbind(): void {
    super.unbind();
    this.observer.disconnect();
  }

  protected override updated(changed: PropertyValues<this>): void {
    if (changed.has('attribute')) this.observe();
  }

  protected override render() {
    return html`<slot @slotchange=${this.choose}></slot>`;
  }

  private observe() {
    this.observer.disconnect();
    if (this.trigger && this.attribute)
      this.observer.observe(this.trigger, { attributeFilter: [this.attribute] });
    this.choose();
  }

  private choose() {
    const value = this.trigger?.getAttribute(this.attribute);
    const marked = [
      ...this.querySelectorAll<HTMLElement>('[data-attribute-value], [data-attribute-fallback]'),
    ];
    // Ignores the children of a nested toggle.
    const choices = marked.filter((child) => child.parentElement?.closest(this.localName) === this);
    const matching = choices.filter((child) => value && child.dataset['attributeValue'] === value);
    const fallbacks = choices.filter((child) => 'attributeFallback' in child.dataset);
    const shown = matching.length > 0 ? matching : fallbacks;
    for (const child of choices) toggleAttribute(child, 'hidden', !shown.includes(child));
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-attribute-content-toggle': ZrtAttributeContentToggle;
  }
}
