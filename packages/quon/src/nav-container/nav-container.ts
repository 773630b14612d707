import { clickOnActivation } from '@vandrel/zarnet/activation';
import { setDefaultAttribute } from '@vandrel/zarnet/component-utils';
import { elementStyles } from '@vandrel/zarnet/element-styles';
import { glyph, lineDrawing } from '@vandrel/zarnet/glyphs';
import { emit } from '@vandrel/zarnet/runtime';
import { html, LitElement, nothing } from 'lit';
import { customElement } from 'lit/decorators.js';
import { captionStyles, cardStyles } from '../shared-styles/shared-styles';
import { navContainerStyles } from './nav-container.styles';

const Onward = lineDrawing('<path d="m7.5 4.5 5.5 5.5-5.5 5.5"/>');

/**
 * A card that leads somewhere else. Where to is up to whoever listens.
 *
 * @attr role - link (default), or listitem in a list: then the link stands in it
 * @fires quonEventNavContainerAction - it was pressed
 * @slot start - a glyph
 * @slot caption - where it leads
 * @slot description - what is to be found there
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
        ${glyph(Onward)}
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
