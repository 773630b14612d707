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

function addMissing(target: object, members: object): void {
  for (const [name, member] of Object.entries(Object.getOwnPropertyDescriptors(members))) {
    if (!(name in target))
      Object.defineProperty(target, name, { ...member, configurable: true, enumerable: false });
  }
}

/** For each floating element, the functions that restore its ancestors. */
const restorersByElement = new WeakMap<HTMLElement, (() => void)[]>();

/**
 * Moves the ancestors of a floating element to the front. Without the browser's top layer, the
 * element would be behind whatever covers them.
 */
function bringToFront(floating: HTMLElement): void {
  const restorers: (() => void)[] = [];
  const parentOf = (element: Element) =>
    element.assignedSlot ?? element.parentElement ?? (element.getRootNode() as ShadowRoot).host;
  for (
    let ancestor = parentOf(floating);
    ancestor instanceof HTMLElement && ancestor !== document.body;
    ancestor = parentOf(ancestor)
  ) {
    const {
      position,
      transform,
      isolation,
      containerType = 'normal',
      contentVisibility = 'visible',
    } = getComputedStyle(ancestor);
    const isStatic = position === 'static';
    const isLayer =
      !isStatic ||
      transform !== 'none' ||
      isolation !== 'auto' ||
      containerType !== 'normal' ||
      contentVisibility !== 'visible';
    if (!isLayer) continue;
    const { style } = ancestor;
    const ownStyle = {
      position: style.position,
      zIndex: style.zIndex,
      contentVisibility: style.contentVisibility,
    };
    Object.assign(style, {
      zIndex: '100',
      contentVisibility: 'visible',
      ...(isStatic && { position: 'relative' }),
    });
    restorers.push(() => Object.assign(style, ownStyle));
  }
  restorersByElement.set(floating, restorers);
}
function restoreAncestors(floating: HTMLElement): void {
  for (const restore of restorersByElement.get(floating) ?? []) restore();
  restorersByElement.delete(floating);
}

/**
 * Adds missing functions to the oldest supported browsers. They only implement what the portal
 * uses.
 */
export function addPolyfills(): void {
  addMissing(Array.prototype, {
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
  addMissing(URL, {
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
  addMissing(URLSearchParams.prototype, Object.defineProperties({}, { size }));
  addMissing(AbortSignal, {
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
  addMissing(Element.prototype, Object.defineProperties({}, { role: reflected('role'), ...aria }));
  addMissing(Element.prototype, {
    checkVisibility(this: Element) {
      return this.getClientRects().length > 0;
    },
  });
  addMissing(HTMLFormElement.prototype, {
    requestSubmit: (submitter: HTMLElement) => submitter.click(),
  });
  addMissing(HTMLElement.prototype, {
    attachInternals(this: HTMLElement) {
      const form = () => {
        const id = this.getAttribute('form');
        return id ? document.getElementById(id) : this.closest('form');
      };
      return Object.defineProperty({ states }, 'form', { get: form });
    },
    showPopover(this: HTMLElement) {
      restoreAncestors(this);
      bringToFront(this);
    },
    hidePopover(this: HTMLElement) {
      restoreAncestors(this);
    },
    set popover(value: string | null) {
      if (!value) restoreAncestors(this as unknown as HTMLElement);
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
