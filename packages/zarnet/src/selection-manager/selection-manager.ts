import { html, LitElement } from 'lit';
import { customElement } from 'lit/decorators.js';
import { disabled } from '../component-utils/visibility';
import { boxlessStyles } from '../element-styles/element-styles';
import {
  setChildChecked,
  updateCheckStates,
  updateOwnershipSoon,
  updateSelectableAncestor,
} from './recalculate';

/**
 * Keeps the check boxes in it consistent. A box that names another one's id in `data-parent` is
 * owned by it: an owner passes its state on when it is pressed, and shows whether all, none or some
 * of what it owns is ticked. The boxes that are set this way raise no `change`; the page hears of
 * the one that was pressed.
 *
 * Around a ticked input, the nearest element of the class `selectable` is marked as selected, by
 * the style property `--zrt-selected`.
 *
 * @slot - check boxes and radio buttons, with whatever is around them
 */
@customElement('zrt-selection-manager')
export class ZrtSelectionManager extends LitElement {
  static override styles = boxlessStyles;

  private readonly content = new MutationObserver(updateOwnershipSoon);

  constructor() {
    super();
    this.addEventListener('change', this.onCheckedChanged);
    this.addEventListener('click', this.preventClickWhenDisabled, { capture: true });
  }

  override connectedCallback(): void {
    super.connectedCallback();
    this.content.observe(this, {
      subtree: true,
      childList: true,
      attributeFilter: ['data-parent'],
    });
    updateOwnershipSoon();
  }

  override disconnectedCallback(): void {
    super.disconnectedCallback();
    this.content.disconnect();
    updateOwnershipSoon();
  }

  protected override render() {
    return html`<slot></slot>`;
  }

  private onCheckedChanged(event: Event) {
    const input = event.target as HTMLInputElement;
    if ('checked' in input && !event.defaultPrevented) {
      if (event.isTrusted) setChildChecked(input);
      updateCheckStates();
    }
    updateSelectableAncestor(input);
  }

  private preventClickWhenDisabled(event: MouseEvent) {
    const target = event.target as Element;
    if (!disabled(target)) return;
    event.preventDefault();
    // Stops the event, because the input is already checked during a click. React would treat this
    // as a change.
    if (target.matches('[type="checkbox"], [type="radio"]')) event.stopPropagation();
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-selection-manager': ZrtSelectionManager;
  }
}
