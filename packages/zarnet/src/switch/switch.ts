import { html, LitElement, type PropertyValues } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { clickOnActivation } from '../activation/activation';
import { mirrorDisabled, setDefaultAttribute } from '../component-utils/attributes';
import { disabled } from '../component-utils/visibility';
import { elementStyles } from '../element-styles/element-styles';
import { ElementTexts } from '../locale-utils/locale-utils';
import { emit } from '../runtime/runtime';
import { switchStyles } from './switch.styles';

const texts = {
  en: { ui: { on: 'On', off: 'Off' } },
  es: { ui: { on: 'Activado', off: 'Desactivado' } },
};

/**
 * A switch that turns something on or off immediately, without a form.
 *
 * @attr aria-disabled - looks disabled, but can have the focus
 * @fires zrtEventSwitchChange - detail: the new state. If prevented, the switch doesn't change
 * @slot - the label
 * @csspart track - the track of the knob
 * @csspart state - the text for the state
 */
@customElement('zrt-switch')
export class ZrtSwitch extends LitElement {
  /** Makes it a form control, because browsers ignore `disabled` on other elements. */
  static readonly formAssociated = true;
  static override styles = [elementStyles, switchStyles];

  @property({ type: Boolean, reflect: true }) checked = false;
  @property({ type: Boolean, reflect: true }) disabled = false;

  private readonly texts = new ElementTexts(this, texts);

  constructor() {
    super();
    this.addEventListener('click', this.toggle);
    this.addEventListener('keydown', clickOnActivation);
  }

  override connectedCallback(): void {
    super.connectedCallback();
    setDefaultAttribute(this, 'role', 'switch');
    setDefaultAttribute(this, 'tabindex', '0');
  }

  protected override updated(changed: PropertyValues<this>): void {
    mirrorDisabled(this, changed);
    this.ariaChecked = String(this.checked);
  }

  protected override render() {
    const { on, off } = this.texts.current.ui;
    return html`<span part="track"></span><slot></slot><span part="state" aria-hidden="true">${this.checked ? on : off}</span>`;
  }

  private toggle() {
    if (!disabled(this) && emit(this, 'zrtEventSwitchChange', !this.checked))
      this.checked = !this.checked;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-switch': ZrtSwitch;
  }
  interface HTMLElementEventMap {
    zrtEventSwitchChange: CustomEvent<boolean>;
  }
}
