import { useMedia } from '@vandrel/framework/device';
import { narrowQuery } from '@vandrel/zarnet/widths';
import {
  type KeyboardEvent,
  type RefCallback,
  type RefObject,
  useCallback,
  useEffect,
  useLayoutEffect,
  useRef,
} from 'react';

/**
 * Returns true on a narrow screen or with large text. The table then becomes a list, in which each
 * payee expands to show the fields.
 */
export const useListMode = () => useMedia(narrowQuery);

/** The id of the sentence that explains the keyboard shortcuts. It describes the payees. */
export const keysId = 'payroll-keys';

const selector = 'input[data-entry]';

export const isField = (element: EventTarget | null): element is HTMLInputElement =>
  element instanceof Element && element.matches(selector);

/** Handles Ctrl+S, as in a spreadsheet. Otherwise the browser would save the page. */
export function interceptSaveKey(event: KeyboardEvent): boolean {
  if (event.key !== 's' || !(event.ctrlKey || event.metaKey)) return false;
  event.preventDefault();
  return true;
}

/** Returns the next field on the page, or with -1 the previous one. */
export function fieldBeside(
  field: HTMLInputElement,
  list: Element,
  step: 1 | -1,
): HTMLInputElement | undefined {
  const fields = [...list.querySelectorAll<HTMLInputElement>(selector)];
  return fields[fields.indexOf(field) + step];
}

/**
 * Returns the next field for a user who types from payee to payee. It skips extras such as a bonus,
 * so that the next payee's hours don't replace them.
 */
export function fieldAfter(field: HTMLInputElement, list: Element): HTMLInputElement | undefined {
  let next = fieldBeside(field, list, 1);
  while (next?.closest('[data-aside]')?.contains(field) === false)
    next = fieldBeside(next, list, 1);
  return next;
}

/**
 * Returns the same field in the next line, or with -1 in the previous one. If the line doesn't have
 * it, returns the nearest field.
 */
export function fieldInAdjacentLine(
  field: HTMLInputElement,
  list: Element,
  step: 1 | -1,
): HTMLInputElement | undefined {
  const lineOf = (one: Element) => one.closest('.payroll-line') ?? one;
  let next = fieldBeside(field, list, step);
  while (next && lineOf(next) === lineOf(field)) next = fieldBeside(next, list, step);
  return (
    next &&
    (lineOf(next).querySelector<HTMLInputElement>(`[data-entry="${field.dataset['entry']}"]`) ??
      next)
  );
}

export const firstField = (row: Element | null | undefined) =>
  row?.querySelector<HTMLInputElement>(selector);
/** Returns the first field with an error, or else the first field. */
export const fieldToFill = (row: Element | null | undefined): HTMLInputElement | null | undefined =>
  row?.querySelector<HTMLInputElement>(`${selector}[aria-invalid=true]`) ?? firstField(row);

export const lastField = (row: Element | null | undefined) =>
  [...(row?.querySelectorAll<HTMLInputElement>(selector) ?? [])].at(-1);

/** Focuses a field and selects its text, so that typing replaces it. */
export function focusAndSelect(field: HTMLInputElement | null | undefined): void {
  field?.focus();
  field?.select();
}

/** Enters a text as if the user had typed it. */
export function typeInto(field: HTMLInputElement, text: string): void {
  field.setRangeText(text, 0, field.value.length, 'end');
  field.dispatchEvent(new InputEvent('input', { bubbles: true }));
}

/**
 * Returns a ref for the bar that stays above the list. It keeps fields from being hidden below the
 * bar: when they are scrolled into view, and when the bar grows.
 */
export function useStickyBarRef(): RefCallback<HTMLElement> {
  return useCallback((bar) => {
    const list = bar!.parentElement!;
    let height = 0;
    const observer = new ResizeObserver(() => {
      const growth = bar!.offsetHeight - height;
      height += growth;
      list.style.setProperty('--payroll-bar-height', `${height}px`);
      const field = document.activeElement;
      if (!isField(field) || !list.contains(field)) return;
      const { top, bottom } = field.getBoundingClientRect();
      const wasInView = bottom > 0 && top - growth < window.innerHeight;
      if (wasInView) field.scrollIntoView({ block: 'nearest' });
    });
    observer.observe(bar!);
    return () => observer.disconnect();
  }, []);
}

const focusFieldIn = (place: RefObject<HTMLElement | null>, id: string) =>
  focusAndSelect(fieldToFill(place.current?.querySelector(`[data-id="${CSS.escape(id)}"]`)));

/** Focuses the first field of an added check, unless the user is typing in another field. */
export function useFocusOnNewCheck(
  place: RefObject<HTMLElement | null>,
  ids: readonly (string | undefined)[],
): void {
  const knownCount = useRef(ids.length);
  const newest = ids.length > knownCount.current ? ids.at(-1) : undefined;
  useLayoutEffect(() => {
    knownCount.current = ids.length;
    const { activeElement } = document;
    if (newest !== undefined && !isField(activeElement) && place.current?.contains(activeElement))
      focusFieldIn(place, newest);
  }, [place, ids.length, newest]);
}

export function useFocusOnAddedLine(
  place: RefObject<HTMLElement | null>,
  id: string | undefined,
): void {
  useEffect(() => {
    if (!id) return;
    // The menu returns the focus first, so this waits for one frame.
    const frame = requestAnimationFrame(() => focusFieldIn(place, id));
    return () => cancelAnimationFrame(frame);
  }, [place, id]);
}
