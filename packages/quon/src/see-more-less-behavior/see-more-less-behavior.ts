import { BehaviorElement } from '@vandrel/zarnet/behavior';
import { ElementTexts } from '@vandrel/zarnet/locale-utils';
import { html, type PropertyValues } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { labelStyles } from '../shared-styles/shared-styles';

const texts = {
  en: { more: 'See more', less: 'See less' },
  es: { more: 'Ver más', less: 'Ver menos' },
};

/**
 * Makes the surrounding button expand and collapse the element in its `aria-controls`. Collapsed,
 * the element shows only its first lines. The button is hidden if no text is cut off.
 *
 * @slot - the label of the button, by default "See more" or "See less"
 */
@customElement('quon-see-more-less-behavior')
export class QuonSeeMoreLessBehavior extends BehaviorElement {
  static override styles = [BehaviorElement.styles, labelStyles];

  @property({ type: Boolean, reflect: true }) open = false;
  /** The number of visible lines while it is closed. */
  @property({ type: Number }) lines = 3;

  private readonly texts = new ElementTexts(this, texts);
  private trigger?: HTMLElement;
  private target?: HTMLElement;

  protected override bind(trigger: HTMLElement, target: HTMLElement, signal: AbortSignal): void {
    if (target === trigger) return;
    Object.assign(this, { trigger, target });
    trigger.addEventListener('click', () => this.toggle(), { signal });
    // Checks again whether text is cut off when the width or the text changes. A new text can have
    // the same height, so the size alone isn't enough.
    const resizes = new ResizeObserver(() => this.hideIfUseless());
    resizes.observe(target);
    const changes = new MutationObserver(() => this.hideIfUseless());
    changes.observe(target, { subtree: true, childList: true, characterData: true });
    signal.addEventListener('abort', () => {
      resizes.disconnect();
      changes.disconnect();
    });
    this.clamp();
  }

  protected override unbind(): void {
    super.unbind();
    for (const name of Object.keys(this.collapsedStyles)) this.target?.style.removeProperty(name);
    Object.assign(this, { trigger: undefined, target: undefined });
  }

  protected override updated(changed: PropertyValues<this>): void {
    if (changed.has('open') || changed.has('lines')) this.clamp();
  }

  protected override render() {
    const { more, less } = this.texts.current;
    return html`<slot>${this.open ? less : more}</slot>`;
  }

  private get collapsedStyles() {
    return {
      display: '-webkit-box',
      '-webkit-box-orient': 'vertical',
      '-webkit-line-clamp': String(this.lines),
      overflow: 'hidden',
    };
  }

  private toggle() {
    this.open = !this.open;
  }

  private clamp() {
    if (!this.target) return;
    for (const [name, value] of Object.entries(this.collapsedStyles))
      this.target.style.setProperty(name, this.open ? '' : value);
    this.trigger?.setAttribute('aria-expanded', String(this.open));
    this.hideIfUseless();
  }

  private hideIfUseless() {
    if (!this.target || !this.trigger || this.open) return;
    this.trigger.hidden = this.target.scrollHeight <= this.target.clientHeight;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'quon-see-more-less-behavior': QuonSeeMoreLessBehavior;
  }
}
