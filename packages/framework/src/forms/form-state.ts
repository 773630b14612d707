import { isResetChange, setValueAndFireChange, valueOf as textOf } from '@vandrel/zarnet/component-utils';
import { computedStruct, observable } from 'mobx';
import { observed } from '../observed/observed';
import { afterPress } from './after-press';

/** One field of a form, by its name. */
export interface FormControl {
  value: any;
  readonly dirty: boolean;
  /** Somebody has been in it: from then on its errors may show. */
  readonly touched: boolean;
  readonly valid: boolean;
  /** By key: those of the browser ("valueMissing") and those set here. */
  readonly errors: Readonly<Record<string, boolean>>;
  setValidity(key: string, valid: boolean): void;
}

export interface FormController {
  readonly dirty: boolean;
  readonly valid: boolean;
  readonly controls: Readonly<Record<string, FormControl>>;
}

type Field = HTMLElement & { name: string; value: any; form?: HTMLFormElement | null; validity?: ValidityState };

/** Not "name" and "type": React writes these anew at each drawing, so a view that follows the form would be drawn for ever. */
const constraints = ['disabled', 'max', 'maxlength', 'min', 'minlength', 'pattern', 'required', 'step', 'value'] as const;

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

/** Browsers take a blank for an answer. */
const isBlank = (field: Field): boolean => field.matches(':is(input, textarea):required') && /^\s+$/.test(field.value);

/** Whoever types "1/4/27" means no day of the first century, as browsers do. */
const isHalfDay = (field: Field): boolean => field.matches('input[type="date"]:enabled') && `${field.value}`.startsWith('0');

/** What is wrong with a field by itself. How something is written that is stored already, nobody has to put right to change the rest. */
function faultsOf(field: Field, isAsStored: (name: string) => boolean): string[] {
  const found: string[] = browserErrors.filter((key) => field.validity?.[key]);
  if (isBlank(field)) found.push('valueMissing');
  if (isHalfDay(field)) found.push('badInput');
  if (found.length === 0 || !isAsStored(field.name)) return found;
  // Some services write such a day where they know none.
  return isHalfDay(field) ? [] : found.filter((key) => !/^(pattern|type)Mismatch$/.test(key));
}

/** Whoever scrolls the page with the mouse over the number that they have just typed would change it. */
function keepNumber({ target }: Event) {
  if (target instanceof HTMLInputElement && target.type === 'number') target.blur();
}

/** What a form on the page knows of itself. Whoever reads it in a view or a reaction follows it. */
export class FormState implements FormController {
  isEditing = false;
  private isMarkedDirty = false;
  private readonly changed = observable.set<string>();
  private readonly left = observable.set<string>();
  private readonly errors = observable.map<string, Readonly<Record<string, boolean>>>([], { deep: false });
  /** What the service has against fields, until they are changed or the form is sent again. */
  readonly refusals = observable.map<string, string>();
  /** Those that stay while their field is changed. */
  private readonly lasting = new Set<string>();
  /** The page holds the fields, so whatever may have changed them counts up. */
  private revision = 0;
  /** How often something was entered. */
  private entries = 0;

  constructor(
    readonly id: string,
    readonly element: HTMLFormElement,
    private readonly edited: () => void,
    /** Whether what was entered differs from how it began. Without it, whatever was changed counts. */
    private readonly differs: () => boolean = () => true,
    /** Whether a field holds what is stored. */
    private readonly isAsStored: (name: string) => boolean = () => false,
  ) {
    observed(this, { wrong: computedStruct });
  }

  get dirty() {
    return this.isMarkedDirty || (this.changed.size > 0 && this.differs());
  }
  get valid() {
    void this.revision;
    const isRight = (field: Element) => field.matches('fieldset') || faultsOf(field as Field, this.isAsStored).length === 0;
    return !this.fields.some(({ name }) => this.errors.has(name)) && [...this.element.elements].every(isRight);
  }
  get controls() {
    void this.revision;
    return Object.fromEntries(this.fields.map((field) => [field.name, this.controlOf(field)]));
  }

  /** The fields that say what is wrong with them: somebody has been in them, or has tried to send the form. */
  get wrong(): readonly string[] {
    return Object.entries(this.controls).flatMap(([name, { touched, valid }]) => (touched && !valid ? [name] : []));
  }

  /** Listens to the form for as long as it is on the page. */
  connect() {
    const listening = new AbortController();
    // At the document, where a view has heard of it first. Drawn anew before that, a field would take back what was just typed.
    const hear = (event: Event) => this.element.contains(event.target as Node) && this.hear(event);
    for (const name of ['input', 'change']) document.addEventListener(name, hear, { signal: listening.signal });
    this.element.addEventListener('focusout', ({ target }) => this.leave(target as Field), { signal: listening.signal });
    this.element.addEventListener('wheel', keepNumber, { signal: listening.signal, passive: true });
    const observer = new MutationObserver(this.refresh);
    observer.observe(this.element, { subtree: true, childList: true, attributeFilter: [...constraints] });
    return () => {
      listening.abort();
      observer.disconnect();
    };
  }

  markDirty() {
    this.entries += 1;
    this.isMarkedDirty = true;
  }
  markChanged() {
    this.note('');
  }
  startSaving() {
    const { entries } = this;
    return () => {
      if (entries === this.entries) this.markPristine();
    };
  }
  markPristine() {
    this.isMarkedDirty = false;
    this.changed.clear();
  }
  markUntouched() {
    this.left.clear();
  }
  edit() {
    this.isEditing = true;
  }
  reset() {
    this.element.reset();
    this.refresh();
    this.errors.clear();
    this.forget();
    this.markPristine();
    this.markUntouched();
  }
  cancel() {
    this.reset();
    this.isEditing = false;
  }

  /** The first field that the service has something against has the focus, once it can be used again. False: there is no such field. */
  refuse(name: string, words: string): boolean {
    const field = this.fields.find((one) => one.name === name);
    if (!field) return false;
    if (this.refusals.size === 0) setTimeout(() => field.focus());
    this.refusals.set(name, words);
    return true;
  }

  noteAt(name: string, words: string): void {
    this.lasting.add(name);
    this.refusals.set(name, words);
  }
  wordsFor(name: string, value: unknown, present: unknown): string | undefined {
    const fields = this.fields.filter((field) => field.name === name);
    const [first] = fields;
    if (first instanceof HTMLSelectElement) return [...first.options].find((option) => option.value === `${value}`)?.text;
    if (first?.matches('[type="radio"]')) {
      const radio = (fields as HTMLInputElement[]).find((one) => one.value === value);
      return radio?.labels?.[0]?.textContent.trim();
    }
    // A field that shows a name for an id would show none for another one; what is hidden from passers-by stays so.
    const isPlain = first?.matches('textarea, input:not([type="checkbox"], [type="password"], [type="hidden"], [data-secret])');
    return isPlain && typeof value === 'string' && first!.value === present ? value : undefined;
  }

  /** Before a form is sent: an invalid one shows all its errors and takes the user to the first. */
  check(): boolean {
    this.forget();
    if (this.valid) return true;
    for (const { name } of this.fields) this.left.add(name);
    // Tells the fields that have words of their own for what is wrong.
    this.element.checkValidity();
    const first = this.fields.find((field) => !this.controlOf(field).valid);
    first?.focus();
    return false;
  }

  private get fields() {
    void this.revision;
    const named = [...this.element.elements].filter((element) => (element as Field).name && !(element instanceof HTMLFieldSetElement));
    return named as Field[];
  }

  private refresh() {
    this.revision += 1;
  }

  private hear(event: Event) {
    const field = event.target as Field;
    // React hears of lists only at `change`: drawn anew before that, they would take back what was chosen.
    if (event.type === 'input' && field instanceof HTMLSelectElement) return;
    this.refresh();
    // Fields that return to their defaults, searches among what can be chosen, and controls that are none of the form's (`form=""`)
    // are no work to lose.
    if (isResetChange(event) || field.matches('[type="search"]') || field.form === null) return;
    this.note(field.name ?? '');
  }

  private note(name: string) {
    this.entries += 1;
    if (!this.lasting.has(name)) this.refusals.delete(name);
    this.changed.add(name);
    this.edited();
  }

  private forget() {
    this.refusals.clear();
    this.lasting.clear();
  }

  private leave({ name }: Field) {
    if (name) afterPress(() => this.left.add(name));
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
        const option = group instanceof RadioNodeList && [...group].find((radio) => radio.value === String(value));
        if (option) option.click();
        else setValueAndFireChange(field, value);
      },
      get dirty() {
        return state.changed.has(name);
      },
      get touched() {
        return state.left.has(name);
      },
      get valid() {
        return Object.keys(this.errors).length === 0;
      },
      get errors() {
        void state.revision;
        return {
          ...Object.fromEntries(faultsOf(field, state.isAsStored).map((key) => [key, true])),
          ...state.errors.get(name),
        };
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
