/** An attribute under the name of a property. */
const reflected = (attribute: string): PropertyDescriptor & ThisType<Element> => ({
  get() {
    return this.getAttribute(attribute);
  },
  set(value: string | null | undefined) {
    if (value === null || value === undefined) this.removeAttribute(attribute);
    else this.setAttribute(attribute, value);
  },
});
const ariaNames = 'Busy Checked Current Description Disabled Expanded HasPopup Invalid Label Live Pressed ReadOnly Selected'.split(' ');

/** Only styles ask for the states of an element, and these browsers know none by the names that they have here. */
const states = { add: () => undefined, delete: () => undefined };

function lend(target: object, members: object): void {
  for (const [name, member] of Object.entries(Object.getOwnPropertyDescriptors(members))) {
    if (!(name in target)) Object.defineProperty(target, name, { ...member, configurable: true, enumerable: false });
  }
}

/** Gives the oldest browsers that may open the portal what they lack of what it uses, in the least form that serves it. */
export function lendMissing(): void {
  lend(Array.prototype, {
    toReversed(this: unknown[]) {
      return [...this].reverse();
    },
    toSorted(this: unknown[], compare?: (one: unknown, other: unknown) => number) {
      return [...this].sort(compare);
    },
    toSpliced(this: unknown[], ...change: [number, number, ...unknown[]]) {
      const copy = [...this];
      copy.splice(...change);
      return copy;
    },
    with(this: unknown[], index: number, value: unknown) {
      const copy = [...this];
      copy.splice(index, 1, value);
      return copy;
    },
  });
  lend(URL, {
    canParse(address: string, base?: string) {
      try {
        return Boolean(new URL(address, base));
      } catch {
        return false;
      }
    },
  });
  const size: PropertyDescriptor & ThisType<URLSearchParams> = {
    get() {
      return [...this].length;
    },
  };
  lend(URLSearchParams.prototype, Object.defineProperties({}, { size }));
  lend(AbortSignal, {
    timeout(ms: number) {
      const controller = new AbortController();
      setTimeout(() => controller.abort(new DOMException('Timed out.', 'TimeoutError')), ms);
      return controller.signal;
    },
    any(signals: AbortSignal[]) {
      const controller = new AbortController();
      const abort = () => controller.abort(signals.find(({ aborted }) => aborted)?.reason);
      if (signals.some(({ aborted }) => aborted)) abort();
      else for (const signal of signals) signal.addEventListener('abort', abort, { signal: controller.signal });
      return controller.signal;
    },
  });

  const aria = Object.fromEntries(ariaNames.map((name) => [`aria${name}`, reflected(`aria-${name.toLowerCase()}`)]));
  lend(Element.prototype, Object.defineProperties({}, { role: reflected('role'), ...aria }));
  lend(Element.prototype, {
    checkVisibility(this: Element) {
      return this.getClientRects().length > 0;
    },
  });
  lend(HTMLFormElement.prototype, { requestSubmit: (submitter: HTMLElement) => submitter.click() });
  lend(HTMLElement.prototype, {
    attachInternals(this: HTMLElement) {
      const form = () => {
        const id = this.getAttribute('form');
        return id ? document.getElementById(id) : this.closest('form');
      };
      return Object.defineProperty({ states }, 'form', { get: form });
    },
    // Without a top layer, what floats stands where it has been placed.
    showPopover: () => undefined,
    hidePopover: () => undefined,
  });
  if ('ElementInternals' in window) Object.defineProperty(ElementInternals.prototype, 'states', { value: states, configurable: true });
  if (!CSS.supports('selector(:popover-open)')) {
    const { matches } = Element.prototype;
    Object.assign(Element.prototype, {
      matches(this: Element, selector: string) {
        return matches.call(this, selector.replace(':popover-open', ':not(*)'));
      },
    });
  }
}
