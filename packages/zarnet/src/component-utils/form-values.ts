type Control = HTMLElement &
  Partial<Pick<HTMLInputElement, 'type' | 'value' | 'checked' | 'defaultValue' | 'defaultChecked'>>;

const isTickable = (control: Control) =>
  control instanceof HTMLInputElement && /^(radio|checkbox)$/.test(control.type);
const joinedValues = (options: HTMLOptionElement[]) => options.map((option) => option.value).join();

// biome-ignore lint/suspicious/noShadowRestrictedNames: the counterpart of defaultValueOf, and never called bare on objects.
export function valueOf(control: Control | null | undefined): string | null {
  if (!control) return null;
  if (control instanceof HTMLSelectElement) return joinedValues([...control.selectedOptions]);
  return isTickable(control) && !control.checked ? '' : String(control.value ?? '');
}

/** Like `valueOf`, but returns the value that the control has after a form reset. */
export function defaultValueOf(control: Control | null | undefined): string | null {
  if (!control) return null;
  if (control instanceof HTMLSelectElement) return joinedValues(defaultOptionsOf(control));
  if (isTickable(control)) return control.defaultChecked ? String(control.value ?? '') : '';
  return String(control.defaultValue ?? '');
}

function defaultOptionsOf({ options, multiple, size }: HTMLSelectElement) {
  const marked = [...options].filter((option) => option.defaultSelected);
  if (multiple) return marked;
  // A drop-down list always has a value: the last option with `selected`, or else the first enabled
  // option.
  const firstEnabled = [...options].find((option) => !option.matches(':disabled'));
  const chosen = marked.at(-1) ?? (size > 1 ? undefined : firstEnabled);
  return chosen ? [chosen] : [];
}

/**
 * Fires a `change` event. After a form reset, the event is marked, so that `isResetChange` can
 * recognize it.
 */
export function fireChange(control: Element, { reset = false } = {}): void {
  control.dispatchEvent(
    reset
      ? new CustomEvent('change', { bubbles: true, detail: { reset } })
      : new Event('change', { bubbles: true }),
  );
}
export const isResetChange = (event: Event) =>
  event instanceof CustomEvent && event.detail?.reset === true;

/**
 * Sets the value like user input. It uses the original setter, because React replaces the setter of
 * the control and would otherwise not notice the change.
 */
export function setValueAndFireChange(control: Control, value: string): void {
  const setter = getPropertyDescriptor(Object.getPrototypeOf(control), 'value')?.set;
  if (setter) setter.call(control, value);
  else control.value = value;
  control.dispatchEvent(new Event('input', { bubbles: true }));
  fireChange(control);
}

export function getPropertyDescriptor(
  object: object,
  property: PropertyKey,
): PropertyDescriptor | undefined {
  for (let at = object; at && at !== Object.prototype; at = Object.getPrototypeOf(at)) {
    const descriptor = Object.getOwnPropertyDescriptor(at, property);
    if (descriptor) return descriptor;
  }
}

/** Calls `onChange` when a script sets this property of the control. */
export function spyOnProperty<E extends Element>(
  control: E,
  property: keyof E,
  onChange: (control: E) => void,
): void {
  const descriptor = getPropertyDescriptor(control, property);
  if (!descriptor?.get || !descriptor.set)
    throw new TypeError(`${String(property)} has no accessors that could be watched.`);
  const { get, set } = descriptor;
  Object.defineProperty(control, property, {
    ...descriptor,
    set(value) {
      if (value === get.call(control)) return;
      set.call(control, value);
      onChange(control);
    },
  });
}

const controlsWithValueEvents = new WeakSet<Element>();

/**
 * The events after which a control may have a new value. `value-set` is our own event, see
 * `fireValueSetEvents`.
 */
export const VALUE_EVENTS = ['input', 'change', 'value-set'];

/**
 * Makes the control fire `value-set` when a script sets its value. Browsers fire no event for this.
 */
export function fireValueSetEvents(control: Control): void {
  if (controlsWithValueEvents.has(control)) return;
  controlsWithValueEvents.add(control);
  spyOnProperty(control, 'value', () =>
    control.dispatchEvent(new Event('value-set', { bubbles: true })),
  );
}

/** Calls `onChange` when the value may have changed, by the user or by a script. */
export function followValue(control: Control, onChange: () => void, signal: AbortSignal): void {
  fireValueSetEvents(control);
  for (const name of VALUE_EVENTS) control.addEventListener(name, onChange, { signal });
}

export const fireChangeOnPropertyChange = <E extends Element>(control: E, property: keyof E) =>
  spyOnProperty(control, property, () => fireChange(control));

/** Resets the control to its default value. Fires one `change` event if the value was different. */
export function resetValue(control: Control): void {
  const currentState = () => [valueOf(control), control.checked].join();
  const stateBefore = currentState();
  if (control instanceof HTMLSelectElement) {
    for (const option of control.options)
      if (option.selected !== option.defaultSelected) option.selected = option.defaultSelected;
  } else {
    if (control.checked !== control.defaultChecked) control.checked = control.defaultChecked;
    if (control.value !== control.defaultValue && !isTickable(control))
      control.value = control.defaultValue;
  }
  if (stateBefore !== currentState()) fireChange(control);
}
