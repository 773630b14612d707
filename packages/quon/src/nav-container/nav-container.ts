import { clickOnActivation } from '@vandrel/zarnet/activation';
import { setDefaultAttribute } from '@vandrel/zarnet/component-utils';
import { elementStyles } from '@vandrel/zarnet/element-styles';
import { glyph, lineDrawing } from '@vandrel/zarnet/glyphs';
import { emit } from '@vandrel/zarnet/runtime';
import { html, LitElement, nothing } from 'lit';
import { customElement } from 'lit/decorators.js';
import { captionStyles, cardStyles } from '../shared-styles/shared-styles';
import { navContainerStyles } from './nav-container.styles';

const ArrowGlyph = lineDrawing('<path d="m7.5 4.5 5.5 5.5-5.5 5.5"/>');

/**
 * A card that works as a link. The page handles its event and opens the destination.
 *
 * @attr role - link (default), or listitem in a list. The link is then inside the element
 * @fires quonEventNavContainerAction - the user has pressed the card
 * @slot start - a glyph
 * @slot caption - the name of the destination
 * @slot description - a description of the destination
 * @csspart svg - the arrow
 */
@customElement('quon-nav-container')
export class QuonNavContainer extends LitElement {
  static override styles = [elementStyles, cardStyles, captionStyles, navContainerStyles];

  constructor() {
    super();
    this.addEventListener('click', () => emit(this, 'quonEventNavContainerAction'));
    this.addEventListener('keydown', clickOnActivation);
  }

  override connectedCallback(): void {
    super.connectedCallback();
    setDefaultAttribute(this, 'role', 'link');
    // In a list, only the link inside can have the focus. With a `tabindex` here, keyboard users
    // would stop twice.
    if (this.isListed) this.removeAttribute('tabindex');
    else setDefaultAttribute(this, 'tabindex', '0');
  }

  protected override render() {
    const role = this.isListed ? 'link' : nothing;
    return html`
      <div class="card" role=${role} tabindex=${this.isListed ? '0' : nothing} @keydown=${clickOnActivation}>
        <slot name="start"></slot>
        <div class="text"><slot name="caption"></slot><slot name="description"></slot></div>
        ${glyph(ArrowGlyph)}
      </div>
    `;
  }

  private get isListed() {
    return this.getAttribute('role') === 'listitem';
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'quon-nav-container': QuonNavContainer;
  }
  interface HTMLElementEventMap {
    quonEventNavContainerAction: CustomEvent<undefined>;
  }
}
