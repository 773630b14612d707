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
 * Connects check boxes with a parent check box, such as "Select all". Each child has the id of its
 * parent in `data-parent`. A click on the parent checks or unchecks all its children. The parent
 * shows whether all, some or none of them are checked. Only the clicked check box fires a `change`
 * event.
 *
 * The closest element with the class `selectable` around a checked input gets the style property
 * `--zrt-selected`.
 *
 * @slot - check boxes and radio buttons, and any other content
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
