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
 * Combines the states of the fields to the state of the form. It sets the state as classes: `busy`,
 * or else `dirty` or `pristine`. A dirty form is also `valid` or `invalid`.
 *
 * @fires zrtEventFormStatusChange - detail: busy, dirty and invalid. Each is true if it is true for any field
 * @slot - the form, or the content of the form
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
      const before = this.fields.get(detail.field) ?? defaultFormStatus();
      this.fields.set(detail.field, { ...before, ...detail });
      this.combineStates();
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
    const showsDirty = !busy && dirty;
    const classes = {
      busy,
      dirty: showsDirty,
      pristine: !busy && !dirty,
      invalid: showsDirty && invalid,
      valid: showsDirty && !invalid,
    };
    for (const [name, isOn] of Object.entries(classes)) this.classList.toggle(name, isOn);
  }

  protected override render() {
    return html`<slot></slot>`;
  }

  private readonly reset = (event: Event) => {
    if (!related(event.target as Node, this)) return;
    runInNextFrame(() => {
      if (event.defaultPrevented) return;
      this.fields.clear();
      this.combineStates();
    });
  };

  private combineStates() {
    const fields = [...this.fields.values()];
    const isAny = (flag: keyof FormState) => fields.some((field) => field[flag]);
    const state = Object.freeze({
      busy: isAny('busy'),
      dirty: isAny('dirty'),
      invalid: isAny('invalid'),
    });
    if (isEqual(state, this.lastState)) return;
    this.lastState = state;
    emit(this, 'zrtEventFormStatusChange', state, { cancelable: false });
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
