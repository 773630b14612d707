import '@vandrel/zarnet/button';
import { expect, test, vi } from 'vitest';
import { addPolyfills } from './older-browsers';

/** Deletes members of an object. Returns a function that restores them. */
function without(target: object, ...names: string[]): () => void {
  const deletedMembers = names.map(
    (name) => [name, Object.getOwnPropertyDescriptor(target, name)!] as const,
  );
  for (const [name] of deletedMembers) Reflect.deleteProperty(target, name);
  return () => {
    for (const [name, member] of deletedMembers) Object.defineProperty(target, name, member);
  };
}

/**
 * Opens a menu over some rows. Returns whether it is in front of them while it is open, and after
 * it has closed.
 */
function openMenu() {
  const rows = ['', ''].map(() => document.createElement('div'));
  for (const row of rows)
    row.style.cssText = 'transform: translateY(0); height: 20px; background: white';
  const menu = document.createElement('div');
  menu.style.cssText =
    'position: fixed; inset: 0 auto auto 0; margin: 0; width: 90px; height: 90px';
  document.body.prepend(...rows);
  rows[0]!.append(menu);
  const { left, top } = rows[1]!.getBoundingClientRect();
  const isMenuInFront = () => document.elementFromPoint(left + 5, top + 5) === menu;
  menu.popover = 'manual';
  menu.showPopover();
  const whileOpen = isMenuInFront();
  menu.popover = null;
  return { whileOpen, afterwards: isMenuInFront() };
}

/** Uses all added functions as the portal does. Returns their results. */
async function useAll() {
  document.body.replaceChildren();
  const form = document.body.appendChild(
    Object.assign(document.createElement('form'), { id: 'letter' }),
  );
  const submitted = vi.fn((event: Event) => event.preventDefault());
  form.addEventListener('submit', submitted);
  const button = Object.assign(document.createElement('zrt-button'), {
    type: 'submit',
    textContent: 'Send',
    ariaHasPopup: 'true',
  });
  form.append(button);
  const outside = Object.assign(document.createElement('zrt-button'), { type: 'submit' });
  outside.setAttribute('form', form.id);
  document.body.append(outside);
  await button.updateComplete;
  button.click();
  outside.click();
  await expect.poll(() => submitted).toHaveBeenCalledTimes(2);
  const list = [3, 1, 2];
  const signal = AbortSignal.any([new AbortController().signal, AbortSignal.timeout(1)]);
  await expect.poll(() => signal.aborted).toBe(true);
  return {
    lists: [list.toReversed(), list.toSorted(), list.toSpliced(1, 1, 7, 8), list.with(-1, 9), list],
    addresses: [URL.canParse('/here'), URL.canParse('/here', 'https://portal.example')],
    parameters: new URLSearchParams('a=1&a=2').size,
    button: {
      hasPopup: button.getAttribute('aria-haspopup'),
      role: button.role,
      isVisible: button.checkVisibility(),
      isOpenPopover: button.matches(':popover-open'),
    },
    signal: { reason: signal.reason.name, isPassedOn: AbortSignal.any([signal]).aborted },
    menu: openMenu(),
  };
}

test('Replacements for missing browser features behave like the built-in ones', async () => {
  const builtInResults = await useAll();
  const aria = Object.getOwnPropertyNames(Element.prototype).filter((name) =>
    /^(aria|role$)/.test(name),
  );
  const { supports } = CSS;
  const { matches } = Element.prototype;
  const restore = [
    without(Array.prototype, 'toReversed', 'toSorted', 'toSpliced', 'with'),
    without(URL, 'canParse'),
    without(URLSearchParams.prototype, 'size'),
    without(AbortSignal, 'timeout', 'any'),
    without(HTMLFormElement.prototype, 'requestSubmit'),
    without(Element.prototype, 'checkVisibility', ...aria),
    without(HTMLElement.prototype, 'showPopover', 'hidePopover', 'popover', 'attachInternals'),
    without(ElementInternals.prototype, 'states'),
  ];
  CSS.supports = () => false;
  try {
    addPolyfills();
    expect(await useAll()).toEqual(builtInResults);
  } finally {
    CSS.supports = supports;
    Element.prototype.matches = matches;
    for (const restoreMembers of restore) restoreMembers();
  }
});
