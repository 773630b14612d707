/** Creates a property that reads and writes an attribute. */
const reflected = (attribute: string): PropertyDescriptor & ThisType<Element> => ({
  get() {
    return this.getAttribute(attribute);
  },
  set(value: string | null | undefined) {
    if (value === null || value === undefined) this.removeAttribute(attribute);
    else this.setAttribute(attribute, value);
  },
});
const ariaNames =
  'Busy Checked Current Description Disabled Expanded HasPopup Invalid Label Live Pressed ReadOnly Selected'.split(
    ' ',
  );

/**
 * Replaces the element's custom states by functions that do nothing. Only styles use them, and
 * these browsers don't support the selector.
 */
const states = { add: () => undefined, delete: () => undefined };

function lend(target: object, members: object): void {
  for (const [name, member] of Object.entries(Object.getOwnPropertyDescriptors(members))) {
    if (!(name in target))
      Object.defineProperty(target, name, { ...member, configurable: true, enumerable: false });
  }
}

/** For each floating element, the functions that restore its ancestors. */
const raised = new WeakMap<HTMLElement, (() => void)[]>();

/**
 * Moves the ancestors of a floating element to the front. Without the browser's top layer, the
 * element would be behind whatever covers them.
 */
function raise(floating: HTMLElement): void {
  const ends: (() => void)[] = [];
  const around = (at: Element) =>
    at.assignedSlot ?? at.parentElement ?? (at.getRootNode() as ShadowRoot).host;
  for (
    let at = around(floating);
    at instanceof HTMLElement && at !== document.body;
    at = around(at)
  ) {
    const {
      position,
      transform,
      isolation,
      containerType = 'normal',
      contentVisibility = 'visible',
    } = getComputedStyle(at);
    const isStatic = position === 'static';
    const isLayer =
      !isStatic ||
      transform !== 'none' ||
      isolation !== 'auto' ||
      containerType !== 'normal' ||
      contentVisibility !== 'visible';
    if (!isLayer) continue;
    const { style } = at;
    const own = {
      position: style.position,
      zIndex: style.zIndex,
      contentVisibility: style.contentVisibility,
    };
    Object.assign(style, {
      zIndex: '100',
      contentVisibility: 'visible',
      ...(isStatic && { position: 'relative' }),
    });
    ends.push(() => Object.assign(style, own));
  }
  raised.set(floating, ends);
}
function lower(floating: HTMLElement): void {
  for (const end of raised.get(floating) ?? []) end();
  raised.delete(floating);
}

/**
 * Adds missing functions to the oldest supported browsers. They only implement what the portal
 * uses.
 */
export function addPolyfills(): void {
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
      else
        for (const signal of signals)
          signal.addEventListener('abort', abort, { signal: controller.signal });
      return controller.signal;
    },
  });

  const aria = Object.fromEntries(
    ariaNames.map((name) => [`aria${name}`, reflected(`aria-${name.toLowerCase()}`)]),
  );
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
    showPopover(this: HTMLElement) {
      lower(this);
      raise(this);
    },
    hidePopover(this: HTMLElement) {
      lower(this);
    },
    set popover(value: string | null) {
      if (!value) lower(this as unknown as HTMLElement);
    },
  });
  if ('ElementInternals' in window)
    Object.defineProperty(ElementInternals.prototype, 'states', {
      value: states,
      configurable: true,
    });
  if (!CSS.supports('selector(:popover-open)')) {
    const { matches } = Element.prototype;
    Object.assign(Element.prototype, {
      matches(this: Element, selector: string) {
        return matches.call(this, selector.replace(':popover-open', ':not(*)'));
      },
    });
  }
}
