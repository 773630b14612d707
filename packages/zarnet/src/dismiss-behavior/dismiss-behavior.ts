import { css, html } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { BehaviorElement } from '../behavior/behavior';
import { activeElement, getNextFocusable, setFocus } from '../component-utils/focus';
import { within } from '../component-utils/tree';
import { CrossGlyph, glyph } from '../glyphs/glyphs';
import { ElementTexts } from '../locale-utils/locale-utils';
import { emit } from '../runtime/runtime';

const texts = {
  en: { aria: { dismiss: 'Dismiss' } },
  es: { aria: { dismiss: 'Descartar' } },
};

/**
 * Makes the surrounding button close the element in its `aria-controls`: dialogs and popups are
 * closed, other elements are hidden. A button without `aria-controls` closes the popup around it.
 *
 * @fires zrtEventDismiss - the button was pressed. Prevent the event if the page itself removes the element
 * @csspart svg - the cross
 */
@customElement('zrt-dismiss-behavior')
export class ZrtDismissBehavior extends BehaviorElement {
  static override styles = [
    BehaviorElement.styles,
    // Without a size, tests would treat the button as hidden when they look for it by its name.
    css`
      :host {
        display: inline-flex;
      }
    `,
  ];

  /** The label of the close button. It replaces "Dismiss". */
  @property({ attribute: 'aria-label' }) override ariaLabel: string | null = null;

  private readonly texts = new ElementTexts(this, texts);

  protected override bind(trigger: HTMLElement, target: HTMLElement, signal: AbortSignal): void {
    const press = () => {
      if (emit(this, 'zrtEventDismiss')) dismiss(target, trigger);
    };
    trigger.addEventListener('click', press, { signal });
  }

  protected override render() {
    return html`${glyph(CrossGlyph)}<span class="sr-only">${this.ariaLabel || this.texts.current.aria.dismiss}</span>`;
  }
}

function dismiss(target: HTMLElement & { close?(): void }, trigger: HTMLElement) {
  if (target === trigger) {
    trigger.dispatchEvent(new Event('dismiss', { bubbles: true, composed: true }));
    return;
  }
  if (target.close) {
    target.close();
    return;
  }
  const active = activeElement();
  const next = active && within(active, target) && getNextFocusable(target, true);
  // Only hides the element, because the view that rendered it may still update it.
  target.hidden = true;
  if (next) setFocus(next);
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-dismiss-behavior': ZrtDismissBehavior;
  }
  interface HTMLElementEventMap {
    zrtEventDismiss: CustomEvent<undefined>;
  }
}
