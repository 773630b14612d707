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
 * Makes the button it stands in show more or less of what the button controls by `aria-controls`:
 * its first lines, or all. As long as nothing is cut off there is no button.
 *
 * @slot - the label of the button; "See more" or "See less" where there is none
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
    const resizes = new ResizeObserver(() => this.fit());
    resizes.observe(target);
    const changes = new MutationObserver(() => this.fit());
    changes.observe(target, { subtree: true, childList: true, characterData: true });
    signal.addEventListener('abort', () => {
      resizes.disconnect();
      changes.disconnect();
    });
    this.clamp();
  }

  protected override unbind(): void {
    super.unbind();
    if (this.target) for (const name of clamped) this.target.style.removeProperty(name);
    Object.assign(this, { trigger: undefined, target: undefined });
  }

  protected override updated(changed: PropertyValues<this>): void {
    if (changed.has('open') || changed.has('lines')) this.clamp();
  }

  protected override render() {
    const { more, less } = this.texts.current;
    return html`<slot>${this.open ? less : more}</slot>`;
  }

  private toggle() {
    this.open = !this.open;
  }

  private clamp() {
    if (!this.target) return;
    const values = this.open ? [] : ['-webkit-box', 'vertical', String(this.lines), 'hidden'];
    for (const [index, name] of clamped.entries())
      this.target.style.setProperty(name, values[index] ?? '');
    this.trigger?.setAttribute('aria-expanded', String(this.open));
    this.fit();
  }

  private fit() {
    if (!this.target || !this.trigger || this.open) return;
    this.trigger.hidden = this.target.scrollHeight <= this.target.clientHeight;
  }
}

const clamped = ['display', '-webkit-box-orient', '-webkit-line-clamp', 'overflow'];

declare global {
  interface HTMLElementTagNameMap {
    'quon-see-more-less-behavior': QuonSeeMoreLessBehavior;
  }
}
