import { html, LitElement } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import {
  defaultValueOf,
  isResetChange,
  valueOf as valueOfControl,
} from '../component-utils/form-values';
import { closest } from '../component-utils/tree';
import { elementStyles } from '../element-styles/element-styles';
import type { Control } from '../input-container/controls';
import { ElementTexts } from '../locale-utils/locale-utils';
import { emit } from '../runtime/runtime';
import { labelStyles, labelTexts, requiredMarkStyle } from './field-label';
import { formFieldStyles } from './form-field.styles';

/**
 * A field of a form with its label, its controls and its messages. It reports its state to the
 * form, and requests a validation when the user has changed a value.
 *
 * @attr data-invalid - set if the field has errors
 * @attr aria-labelledby - the id of the header, for a group of controls
 * @fires zrtEventFormFieldStatusChange - detail: field (the name of the control), dirty, busy, invalid
 * @fires zrtEventFormFieldValidate - detail: field, and reset, which is true after a form reset
 * @slot header - the label of a group of controls
 * @slot label - the label of a single control. The class `required` adds a star
 * @slot info - an explanation of the label, such as a tooltip
 * @slot - input containers or controls
 * @slot end - content after the controls, such as a character count
 * @slot error - form errors
 */
@customElement('zrt-form-field')
export class ZrtFormField extends LitElement {
  static override styles = [elementStyles, labelStyles, formFieldStyles];

  /** The name of the field, for controls without a name. */
  @property() name = '';

  private readonly internals = this.attachInternals();
  private readonly texts = new ElementTexts(this, labelTexts);
  /**
   * The original value of each control. `defaultValue` can't be used, because React changes it
   * together with the value.
   */
  private readonly originalValues = new WeakMap<Control, string | null>();
  private readonly stateObserver = new MutationObserver(() => {
    for (const name of new Set(this.controls.map(this.nameOf))) this.reportStatus(name);
  });

  constructor() {
    super();
    // Stores the original values when the user first enters the field. Until then, the page may
    // still set them.
    for (const name of ['focusin', 'pointerdown'])
      this.addEventListener(name, this.storeOriginalValues);
    this.addEventListener('input', this.onChange);
    this.addEventListener('change', this.onChange);
  }

  override connectedCallback(): void {
    super.connectedCallback();
    // Screen readers only read the name of elements that have a role.
    this.internals.role = this.matches('[aria-labelledby], [aria-label]') ? 'group' : null;
    this.stateObserver.observe(this, {
      subtree: true,
      attributeFilter: ['data-invalid', 'aria-invalid', 'aria-busy', 'busy'],
    });
  }

  override disconnectedCallback(): void {
    super.disconnectedCallback();
    this.stateObserver.disconnect();
  }

  protected override render() {
    return html`
      <div class="head" style=${requiredMarkStyle(this.texts.current, this.controls)}>
        <slot name="header"></slot><slot name="label"></slot><slot name="info"></slot>
      </div>
      <div class="content">
        <div class="controls"><slot></slot></div>
        <slot name="end"></slot>
      </div>
      <slot name="error"></slot>
    `;
  }

  private get controls(): Control[] {
    return [...this.querySelectorAll<Control>('input, select, textarea')].filter(this.owns);
  }

  /** Returns whether a control belongs to this field and not to a field inside it. */
  private readonly owns = (element: Element) => closest(element, this.localName) === this;
  private readonly nameOf = (control: Control) => control.name || this.name;

  private storeOriginalValues() {
    for (const control of this.controls) {
      if (control instanceof HTMLSelectElement && !this.originalValues.has(control))
        this.originalValues.set(control, untouchedValueOf(control));
    }
  }

  private onChange(event: Event) {
    const control = event.target as Control;
    if (!this.owns(control)) return;
    const reset = isResetChange(event);
    if (reset) this.originalValues.delete(control);
    else if (!this.originalValues.has(control))
      this.originalValues.set(control, defaultValueOf(control));
    const field = this.nameOf(control);
    this.reportStatus(field);
    if (event.type === 'change') emit(this, 'zrtEventFormFieldValidate', { field, reset });
  }

  private reportStatus(field: string) {
    const contains = (selector: string) =>
      this.matches(selector) || this.querySelector(selector) !== null;
    const controls = this.controls.filter((control) => this.nameOf(control) === field);
    emit(this, 'zrtEventFormFieldStatusChange', {
      field,
      dirty: controls.some((control) => this.isDirty(control)),
      busy: contains('[aria-busy="true"], zrt-busy-indicator[busy]'),
      invalid: contains('[data-invalid], [aria-invalid="true"]'),
    });
  }

  private isDirty(control: Control) {
    const originalValue = this.originalValues.get(control) ?? untouchedValueOf(control);
    return valueOfControl(control) !== originalValue;
  }
}

/**
 * Returns the original value of a control. If React controls a select, no option is marked as
 * default, so its current value is used.
 */
function untouchedValueOf(control: Control) {
  if (!(control instanceof HTMLSelectElement)) return defaultValueOf(control);
  const hasDefault = [...control.options].some((option) => option.defaultSelected);
  return hasDefault ? defaultValueOf(control) : valueOfControl(control);
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-form-field': ZrtFormField;
  }
  interface HTMLElementEventMap {
    zrtEventFormFieldValidate: CustomEvent<{ field: string; reset: boolean }>;
  }
}
