import { html, LitElement } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { clickOnActivation, swallow } from '../activation/activation';
import { reflectToTarget, setDefaultAttribute } from '../component-utils/attributes';
import { elementStyles } from '../element-styles/element-styles';
import { buttonStyles } from './button.styles';
import './default-button';

/**
 * A button. Behaviour elements inside it use it as their trigger.
 *
 * @attr data-variant - primary, secondary (default), tertiary, inline, compact, compact-nobg or container (a card that works as a button)
 * @attr data-destructive - the action deletes something
 * @attr data-shrink - is only as wide as its content
 * @attr role - link for a button that looks like a link
 * @attr form - id of the form, if the button is outside of it
 * @attr aria-disabled - looks disabled and does nothing, but can have the focus
 * @attr aria-busy - the same, with a rotating ring, while the action runs
 * @fires click - one for each press by mouse, touch, key or script
 * @slot - text, glyphs, a busy indicator, behaviour elements
 */
@customElement('zrt-button')
export class ZrtButton extends LitElement {
  static readonly formAssociated = true;
  static override styles = [elementStyles, buttonStyles];

  @property() type: 'button' | 'submit' | 'reset' = 'button';
  /** The name under which the form submits the value. */
  @property() name = '';
  /**
   * The value that is submitted if this button submits the form. In a dialog form, it becomes the
   * dialog's `returnValue`.
   */
  @property() value = '';
  @property({ type: Boolean, reflect: true }) disabled = false;

  private readonly internals = this.attachInternals();

  constructor() {
    super();
    // Runs in the capture phase and before all other listeners, so that it can stop clicks on a
    // disabled button.
    this.addEventListener('click', this.press, { capture: true });
    this.addEventListener('keydown', clickOnActivation);
  }

  override connectedCallback(): void {
    super.connectedCallback();
    setDefaultAttribute(this, 'role', 'button');
    setDefaultAttribute(this, 'tabindex', '0');
  }

  protected override updated(): void {
    this.internals.ariaDisabled = this.disabled ? 'true' : null;
  }

  protected override render() {
    return html`<slot></slot>`;
  }

  private press(event: MouseEvent) {
    // Checks the attributes too, because old browsers match `:disabled` only for native elements.
    if (this.matches(':disabled, [disabled], [aria-disabled="true"], [aria-busy="true"]'))
      return swallow(event);
    const { form } = this.internals;
    if (!form || !/^(submit|reset)$/.test(this.type)) return;
    // Waits for the page's listeners, which may prevent the event.
    setTimeout(() => {
      if (event.defaultPrevented) return;
      if (this.type === 'reset') form.reset();
      else this.submit(form);
    });
  }

  /** Adds a hidden native button for a moment, because only native buttons can submit a form. */
  private submit(form: HTMLFormElement) {
    const submitter = document.createElement('button');
    submitter.hidden = true;
    reflectToTarget('name', this.name || null, submitter);
    reflectToTarget('value', this.value, submitter);
    form.append(submitter);
    form.requestSubmit(submitter);
    submitter.remove();
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-button': ZrtButton;
  }
}
