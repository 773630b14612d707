import { html, LitElement, nothing, type PropertyValues } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { clickOnActivation, swallow } from '../activation/activation';
import { mirrorDisabled, setDefaultAttribute } from '../component-utils/attributes';
import { disabled } from '../component-utils/visibility';
import { elementStyles } from '../element-styles/element-styles';
import { ArrowDown, ArrowRight, glyph } from '../glyphs/glyphs';
import { menuitemStyles } from './menuitem.styles';

/**
 * A command of a menu. In the `trigger` slot of a popup inside the menu, it opens a submenu.
 *
 * @attr role - menuitem (default)
 * @attr data-destructive - the command deletes or removes something
 * @attr data-close - a click on it also closes the popup
 * @attr aria-disabled - looks disabled and does nothing
 * @fires click - one for each choice by mouse, touch or key
 * @slot start - before the label
 * @slot - the label
 * @slot end - after the label, such as a check mark or a busy indicator
 * @csspart svg - the arrow of a submenu. It also has the part `directional`
 */
@customElement('zrt-menuitem')
export class ZrtMenuitem extends LitElement {
  static override styles = [elementStyles, menuitemStyles];

  @property({ type: Boolean, reflect: true }) disabled = false;

  constructor() {
    super();
    // Uses the capture phase, so that clicks on a disabled item reach no other listener.
    const stopIfDisabled = (event: Event) => {
      if (disabled(this)) swallow(event);
    };
    this.addEventListener('click', stopIfDisabled, { capture: true });
    this.addEventListener('keydown', clickOnActivation);
  }

  override connectedCallback(): void {
    super.connectedCallback();
    if (this.disabled) setDefaultAttribute(this, 'aria-disabled', 'true');
    setDefaultAttribute(this, 'role', 'menuitem');
    setDefaultAttribute(this, 'tabindex', this.disabled ? '-1' : '0');
  }

  protected override updated(changed: PropertyValues<this>): void {
    mirrorDisabled(this, changed);
  }

  protected override render() {
    const arrow = this.isInMenubar ? ArrowDown : ArrowRight;
    return html`
      <slot name="start"></slot><span><slot></slot></span><slot name="end"></slot>
      ${this.hasNestedMenu ? html`<i>${glyph(arrow, { part: 'directional svg' })}</i>` : nothing}
    `;
  }

  private get isInMenubar() {
    return this.closest('zrt-menu')?.getAttribute('role') === 'menubar';
  }

  private get hasNestedMenu() {
    return this.slot === 'trigger' && this.parentElement?.localName === 'zrt-popup';
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-menuitem': ZrtMenuitem;
  }
}
