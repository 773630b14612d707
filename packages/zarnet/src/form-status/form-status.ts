import { isEqual } from 'es-toolkit';
import { html, LitElement } from 'lit';
import { customElement, state } from 'lit/decorators.js';
import { related } from '../component-utils/tree';
import { boxlessStyles } from '../element-styles/element-styles';
import { emit, runInNextFrame } from '../runtime/runtime';

export type FormState = { busy: boolean; dirty: boolean; invalid: boolean };
/** The state of a field. `field` is the name of its control. */
export type FieldState = Partial<FormState> & { field?: string };

export const defaultFormStatus = (): FormState => ({ busy: false, dirty: false, invalid: false });

/**
 * Gathers what the fields in it tell of themselves into the state of the whole form, and carries it
 * as classes: busy alone, else dirty or pristine, and once it is dirty valid or invalid.
 *
 * @fires zrtEventFormStatusChange - detail: busy, dirty and invalid, each true when it is so of any field
 * @slot - the form, or what stands in it
 */
@customElement('zrt-form-status')
export class ZrtFormStatus extends LitElement {
  static override styles = boxlessStyles;

  @state() private lastState: Readonly<FormState> = Object.freeze(defaultFormStatus());
  private readonly fields = new Map<string | undefined, FormState>();
  private connected?: AbortController;

  constructor() {
    super();
    this.addEventListener('zrtEventFormFieldStatusChange', ({ detail }) => {
      this.fields.set(detail.field, {
        ...(this.fields.get(detail.field) ?? defaultFormStatus()),
        ...detail,
      });
      this.gather();
    });
  }

  override connectedCallback(): void {
    super.connectedCallback();
    this.connected = new AbortController();
    // Listens on the root, because the form can be around this element or inside it.
    this.getRootNode().addEventListener('reset', this.reset, { signal: this.connected.signal });
  }

  override disconnectedCallback(): void {
    super.disconnectedCallback();
    this.connected?.abort();
  }

  protected override updated(): void {
    const { busy, dirty, invalid } = this.lastState;
    const classes = {
      busy,
      dirty: !busy && dirty,
      pristine: !busy && !dirty,
      invalid: !busy && dirty && invalid,
    };
    for (const [name, on] of Object.entries({ ...classes, valid: classes.dirty && !invalid }))
      this.classList.toggle(name, on);
  }

  protected override render() {
    return html`<slot></slot>`;
  }

  private readonly reset = (event: Event) => {
    if (!related(event.target as Node, this)) return;
    runInNextFrame(() => {
      if (event.defaultPrevented) return;
      this.fields.clear();
      this.gather();
    });
  };

  private gather() {
    const fields = [...this.fields.values()];
    const any = (flag: keyof FormState) => fields.some((field) => field[flag]);
    const now = Object.freeze({ busy: any('busy'), dirty: any('dirty'), invalid: any('invalid') });
    if (isEqual(now, this.lastState)) return;
    this.lastState = now;
    emit(this, 'zrtEventFormStatusChange', now, { cancelable: false });
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-form-status': ZrtFormStatus;
  }
  interface HTMLElementEventMap {
    zrtEventFormFieldStatusChange: CustomEvent<FieldState>;
    zrtEventFormStatusChange: CustomEvent<Readonly<FormState>>;
  }
}
