type Control = HTMLElement & Partial<Pick<HTMLInputElement, 'type' | 'value' | 'checked' | 'defaultValue' | 'defaultChecked'>>;

const isTickable = (control: Control) => control instanceof HTMLInputElement && /^(radio|checkbox)$/.test(control.type);
const joined = (options: HTMLOptionElement[]) => options.map((option) => option.value).join();

// biome-ignore lint/suspicious/noShadowRestrictedNames: the counterpart of defaultValueOf, and never called bare on objects.
export function valueOf(control: Control | null | undefined): string | null {
  if (!control) return null;
  if (control instanceof HTMLSelectElement) return joined([...control.selectedOptions]);
  return isTickable(control) && !control.checked ? '' : String(control.value ?? '');
}

/** The same for the state to which a form reset returns the control. */
export function defaultValueOf(control: Control | null | undefined): string | null {
  if (!control) return null;
  if (control instanceof HTMLSelectElement) return joined(defaultOptionsOf(control));
  if (isTickable(control)) return control.defaultChecked ? String(control.value ?? '') : '';
  return String(control.defaultValue ?? '');
}

function defaultOptionsOf({ options, multiple, size }: HTMLSelectElement) {
  const marked = [...options].filter((option) => option.defaultSelected);
  if (multiple) return marked;
  // A drop-down always shows something: the last option that is marked, else the first that can be chosen.
  const shown = marked.at(-1) ?? (size > 1 ? undefined : [...options].find((option) => !option.matches(':disabled')));
  return shown ? [shown] : [];
}

/** Raises `change`. One that follows a form reset carries a mark, which `isResetChange` reads. */
export function fireChange(control: Element, { reset = false } = {}): void {
  control.dispatchEvent(reset ? new CustomEvent('change', { bubbles: true, detail: { reset } }) : new Event('change', { bubbles: true }));
}
export const isResetChange = (event: Event) => event instanceof CustomEvent && event.detail?.reset === true;

/** Sets the value as a person would: past accessors that a view library put on this one control, which then notices. */
export function setValueAndFireChange(control: Control, value: string): void {
  const setter = getPropertyDescriptor(Object.getPrototypeOf(control), 'value')?.set;
  if (setter) setter.call(control, value);
  else control.value = value;
  control.dispatchEvent(new Event('input', { bubbles: true }));
  fireChange(control);
}

export function getPropertyDescriptor(object: object, property: PropertyKey): PropertyDescriptor | undefined {
  for (let at = object; at && at !== Object.prototype; at = Object.getPrototypeOf(at)) {
    const descriptor = Object.getOwnPropertyDescriptor(at, property);
    if (descriptor) return descriptor;
  }
}

/** Calls back whenever code gives the property of this one control another value. */
export function spyOnProperty<E extends Element>(control: E, property: keyof E, changed: (control: E) => void): void {
  const descriptor = getPropertyDescriptor(control, property);
  if (!descriptor?.get || !descriptor.set) throw new TypeError(`${String(property)} has no accessors that could be watched.`);
  const { get, set } = descriptor;
  Object.defineProperty(control, property, {
    ...descriptor,
    set(value) {
      if (value === get.call(control)) return;
      set.call(control, value);
      changed(control);
    },
  });
}

const told = new WeakSet<Element>();

/** What tells that a control may hold another value. `value-set` is ours: see `tellOfValue`. */
export const VALUE_EVENTS = ['input', 'change', 'value-set'];

/** Pages also set the value of a control by themselves, of which no event tells: from now on `value-set` does. */
export function fireValueSetEvents(control: Control): void {
  if (told.has(control)) return;
  told.add(control);
  spyOnProperty(control, 'value', () => control.dispatchEvent(new Event('value-set', { bubbles: true })));
}

/** Calls back whenever the control may hold another value, whoever gave it that. */
export function followValue(control: Control, follow: () => void, signal: AbortSignal): void {
  fireValueSetEvents(control);
  for (const name of VALUE_EVENTS) control.addEventListener(name, follow, { signal });
}

export const fireChangeOnPropertyChange = <E extends Element>(control: E, property: keyof E) =>
  spyOnProperty(control, property, () => fireChange(control));

/** Returns the control to its defaults, with one `change` when that changed anything. */
export function resetValue(control: Control): void {
  const before = [valueOf(control), control.checked].join();
  if (control instanceof HTMLSelectElement) {
    for (const option of control.options) if (option.selected !== option.defaultSelected) option.selected = option.defaultSelected;
  } else {
    if (control.checked !== control.defaultChecked) control.checked = control.defaultChecked;
    if (control.value !== control.defaultValue && !isTickable(control)) control.value = control.defaultValue;
  }
  if (before !== [valueOf(control), control.checked].join()) fireChange(control);
}
