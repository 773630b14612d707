import {
  isResetChange,
  setValueAndFireChange,
  valueOf as textOf,
} from '@vandrel/zarnet/component-utils';
import { computedStruct, observable } from 'mobx';
import { observed } from '../observed/observed';
import { afterPress } from './after-press';

export interface FormControl {
  value: any;
  readonly dirty: boolean;
  /** True after the user has been in the field and left it. Its errors are only shown then. */
  readonly touched: boolean;
  readonly valid: boolean;
  /**
   * The errors by key. They include those of the browser, such as "valueMissing", and those set
   * with `setValidity`.
   */
  readonly errors: Readonly<Record<string, boolean>>;
  setValidity(key: string, valid: boolean): void;
}

export interface FormController {
  readonly dirty: boolean;
  readonly valid: boolean;
  readonly controls: Readonly<Record<string, FormControl>>;
}

/** What only the view of a form can tell. */
export interface FormChecks {
  /** Returns whether the input differs from the initial values. Without it, every change counts. */
  isDirty?: (() => boolean) | undefined;
  /** Returns whether a field contains the stored value. */
  isAsStored?: ((name: string) => boolean) | undefined;
}

type Field = HTMLElement & {
  name: string;
  value: any;
  form?: HTMLFormElement | null;
  validity?: ValidityState;
};

/**
 * The attributes that affect whether a field is valid. "name" and "type" are left out: React writes
 * them each time it draws, so a view that observes the form would be drawn without end.
 */
const constraints = [
  'disabled',
  'max',
  'maxlength',
  'min',
  'minlength',
  'pattern',
  'required',
  'step',
  'value',
] as const;

const browserErrors = [
  'badInput',
  'customError',
  'patternMismatch',
  'rangeOverflow',
  'rangeUnderflow',
  'stepMismatch',
  'tooLong',
  'tooShort',
  'typeMismatch',
  'valueMissing',
] as const;

/** Returns whether a required field contains only spaces. Browsers accept that. */
const isBlank = (field: Field): boolean =>
  field.matches(':is(input, textarea):required') && /^\s+$/.test(field.value);

/**
 * Returns whether a date has a year below 1000. If the user types "1/4/27", browsers read it as the
 * year 27.
 */
const isHalfDay = (field: Field): boolean =>
  field.matches('input[type="date"]:enabled') && `${field.value}`.startsWith('0');

/**
 * Returns the errors of a field. A stored value in a wrong format isn't an error: the user doesn't
 * have to correct it to change another field.
 */
function faultsOf(field: Field, isAsStored: (name: string) => boolean): string[] {
  const found: string[] = browserErrors.filter((key) => field.validity?.[key]);
  if (isBlank(field)) found.push('valueMissing');
  if (isHalfDay(field)) found.push('badInput');
  if (found.length === 0 || !isAsStored(field.name)) return found;
  // Some services send such a date if they don't know the real one.
  return isHalfDay(field) ? [] : found.filter((key) => !/^(pattern|type)Mismatch$/.test(key));
}

/**
 * Removes the focus from a number field when the user scrolls. Otherwise scrolling with the mouse
 * over the field would change the number.
 */
function keepNumber({ target }: Event) {
  if (target instanceof HTMLInputElement && target.type === 'number') target.blur();
}

/**
 * The state of a form on the page. It is observable: views and reactions that read it are updated
 * when it changes.
 */
export class FormState implements FormController {
  isEditing = false;
  private isMarkedDirty = false;
  private readonly changedNames = observable.set<string>();
  private readonly touchedNames = observable.set<string>();
  private readonly errors = observable.map<string, Readonly<Record<string, boolean>>>([], {
    deep: false,
  });
  /**
   * The service's messages about fields. A message is removed when its field is changed, or when
   * the form is sent again.
   */
  readonly refusals = observable.map<string, string>();
  /** The fields whose message stays while the field is changed. */
  private readonly namesWithLastingNote = new Set<string>();
  /**
   * Increased by everything that may have changed the fields. Their values are in the DOM, which
   * isn't observable.
   */
  private revision = 0;
  /** How often the user has entered something. */
  private inputCount = 0;
  private readonly differs: () => boolean;
  private readonly isAsStored: (name: string) => boolean;

  constructor(
    readonly id: string,
    readonly element: HTMLFormElement,
    private readonly onEdit: () => void,
    { isDirty = () => true, isAsStored = () => false }: FormChecks,
  ) {
    this.differs = isDirty;
    this.isAsStored = isAsStored;
    observed(this, { wrong: computedStruct });
  }

  get dirty() {
    return this.isMarkedDirty || (this.changedNames.size > 0 && this.differs());
  }
  get valid() {
    void this.revision;
    const isRight = (field: Element) =>
      field.matches('fieldset') || faultsOf(field as Field, this.isAsStored).length === 0;
    return (
      !this.fields.some(({ name }) => this.errors.has(name)) &&
      [...this.element.elements].every(isRight)
    );
  }
  get controls() {
    void this.revision;
    return Object.fromEntries(this.fields.map((field) => [field.name, this.controlOf(field)]));
  }

  /**
   * The names of the fields that show an error. A field does so after the user has left it, or has
   * tried to send the form.
   */
  get wrong(): readonly string[] {
    return Object.entries(this.controls).flatMap(([name, { touched, valid }]) =>
      touched && !valid ? [name] : [],
    );
  }

  /** Listens to events of the form. Returns a function that ends this. */
  connect() {
    const listening = new AbortController();
    // Listens on the document, so that React handles the event first. If the view were drawn again
    // before that, React would undo what the user has just typed.
    const handleInput = (event: Event) =>
      this.element.contains(event.target as Node) && this.hear(event);
    for (const name of ['input', 'change'])
      document.addEventListener(name, handleInput, { signal: listening.signal });
    this.element.addEventListener('focusout', ({ target }) => this.markTouched(target as Field), {
      signal: listening.signal,
    });
    this.element.addEventListener('wheel', keepNumber, { signal: listening.signal, passive: true });
    const observer = new MutationObserver(this.refresh);
    observer.observe(this.element, {
      subtree: true,
      childList: true,
      attributeFilter: [...constraints],
    });
    return () => {
      listening.abort();
      observer.disconnect();
    };
  }

  markDirty() {
    this.inputCount += 1;
    this.isMarkedDirty = true;
  }
  markChanged() {
    this.note('');
  }
  startSaving() {
    const { inputCount } = this;
    return () => {
      if (inputCount === this.inputCount) this.markPristine();
    };
  }
  markPristine() {
    this.isMarkedDirty = false;
    this.changedNames.clear();
  }
  markUntouched() {
    this.touchedNames.clear();
  }
  edit() {
    this.isEditing = true;
  }
  reset() {
    this.element.reset();
    this.refresh();
    this.errors.clear();
    this.forgetMessages();
    this.markPristine();
    this.markUntouched();
  }
  cancel() {
    this.reset();
    this.isEditing = false;
  }

  /**
   * Shows a message of the service next to its field. The first of these fields gets the focus,
   * once it is enabled again. Returns false if there is no such field.
   */
  refuse(name: string, words: string): boolean {
    const field = this.fields.find((one) => one.name === name);
    if (!field) return false;
    if (this.refusals.size === 0) setTimeout(() => field.focus());
    this.refusals.set(name, words);
    return true;
  }

  showNote(name: string, words: string): void {
    this.namesWithLastingNote.add(name);
    this.refusals.set(name, words);
  }
  displayTextFor(name: string, value: unknown, present: unknown): string | undefined {
    const fields = this.fields.filter((field) => field.name === name);
    const [first] = fields;
    if (first instanceof HTMLSelectElement)
      return [...first.options].find((option) => option.value === `${value}`)?.text;
    if (first?.matches('[type="radio"]')) {
      const radio = (fields as HTMLInputElement[]).find((one) => one.value === value);
      return radio?.labels?.[0]?.textContent.trim();
    }
    // Returns nothing for fields that show a name in place of an id, because the name for another
    // id isn't known here. Hidden values, such as passwords, aren't returned either.
    const isPlain = first?.matches(
      'textarea, input:not([type="checkbox"], [type="password"], [type="hidden"], [data-secret])',
    );
    return isPlain && typeof value === 'string' && first!.value === present ? value : undefined;
  }

  /**
   * Checks the form before it is sent. If it is invalid, all errors are shown, and the first
   * invalid field gets the focus.
   */
  check(): boolean {
    this.forgetMessages();
    if (this.valid) return true;
    for (const { name } of this.fields) this.touchedNames.add(name);
    // Fires the event "invalid", in which some fields set their own error texts.
    this.element.checkValidity();
    const first = this.fields.find((field) => !this.controlOf(field).valid);
    first?.focus();
    return false;
  }

  private get fields() {
    void this.revision;
    const named = [...this.element.elements].filter(
      (element) => (element as Field).name && !(element instanceof HTMLFieldSetElement),
    );
    return named as Field[];
  }

  private refresh() {
    this.revision += 1;
  }

  private hear(event: Event) {
    const field = event.target as Field;
    // React handles a list only at the event "change". If the view were drawn again before that,
    // React would undo the choice.
    if (event.type === 'input' && field instanceof HTMLSelectElement) return;
    this.refresh();
    // These don't count as unsaved changes: fields that return to their defaults, search fields,
    // and controls that don't belong to the form (`form=""`).
    if (isResetChange(event) || field.matches('[type="search"]') || field.form === null) return;
    this.note(field.name ?? '');
  }

  private note(name: string) {
    this.inputCount += 1;
    if (!this.namesWithLastingNote.has(name)) this.refusals.delete(name);
    this.changedNames.add(name);
    this.onEdit();
  }

  private forgetMessages() {
    this.refusals.clear();
    this.namesWithLastingNote.clear();
  }

  private markTouched({ name }: Field) {
    if (name) afterPress(() => this.touchedNames.add(name));
  }

  private controlOf(field: Field): FormControl {
    const state = this;
    const { name } = field;
    return {
      get value(): any {
        const group = state.element.elements.namedItem(name);
        return group instanceof RadioNodeList ? group.value : textOf(field);
      },
      set value(value) {
        const group = state.element.elements.namedItem(name);
        const option =
          group instanceof RadioNodeList &&
          [...group].find((radio) => radio.value === String(value));
        if (option) option.click();
        else setValueAndFireChange(field, value);
      },
      get dirty() {
        return state.changedNames.has(name);
      },
      get touched() {
        return state.touchedNames.has(name);
      },
      get valid() {
        return Object.keys(this.errors).length === 0;
      },
      get errors() {
        void state.revision;
        const faults = faultsOf(field, state.isAsStored).map((key) => [key, true]);
        return { ...Object.fromEntries(faults), ...state.errors.get(name) };
      },
      setValidity: (key, valid) => state.setValidity(name, key, valid),
    };
  }

  private setValidity(name: string, key: string, valid: boolean) {
    const { [key]: _former, ...others } = this.errors.get(name) ?? {};
    const now = valid ? others : { ...others, [key]: true };
    if (Object.keys(now).length > 0) this.errors.set(name, now);
    else this.errors.delete(name);
  }
}
