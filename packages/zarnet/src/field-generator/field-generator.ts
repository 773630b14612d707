import { css, html, LitElement, nothing } from 'lit';
import { customElement, property, query } from 'lit/decorators.js';
import { elementStyles } from '../element-styles/element-styles';
import '../input-container/input-container';

export type GeneratedField = {
  name: string;
  label: string;
  type?: string;
  value?: string;
  required?: boolean;
};

/** Renders an input with a label for each record, and adds the values to the surrounding form. */
@customElement('zrt-field-generator')
export class ZrtFieldGenerator extends LitElement {
  static readonly formAssociated = true;
  static override styles = [
    elementStyles,
    css`
      :host {
        display: block;
      }

      form {
        display: grid;
        gap: var(--zrt-space-16);
      }
    `,
  ];

  /**
   * The fields in order. Each has `name` and `label`, and optionally `type`, `value` and
   * `required`.
   */
  @property({ attribute: false }) fields: GeneratedField[] = [];

  @query('form') private readonly form!: HTMLFormElement;
  private readonly internals = this.attachInternals();

  /** Called by the browser when the surrounding form is reset. */
  formResetCallback(): void {
    this.form.reset();
  }

  protected override updated(): void {
    this.updateFormValue();
  }

  protected override render() {
    const fields = this.fields.map(
      ({ name, label, type = 'text', value = '', required = false }) => html`
        <zrt-input-container>
          <label slot="label" for=${name} class=${required ? 'required' : nothing}>${label}</label>
          <input id=${name} name=${name} type=${type} value=${value} ?required=${required} />
        </zrt-input-container>
      `,
    );
    return html`<form @input=${this.updateFormValue} @change=${this.updateFormValue} @submit=${this.submit}>${fields}</form>`;
  }

  private updateFormValue() {
    this.internals.setFormValue(new FormData(this.form));
  }

  private submit(event: Event) {
    event.preventDefault();
    this.internals.form?.requestSubmit();
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-field-generator': ZrtFieldGenerator;
  }
}
