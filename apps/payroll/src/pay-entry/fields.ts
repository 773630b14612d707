import { useMedia } from '@vandrel/framework/device';
import { narrowQuery } from '@vandrel/zarnet/widths';
import { type KeyboardEvent, type RefCallback, type RefObject, useCallback, useEffect, useLayoutEffect, useRef } from 'react';

/** On a narrow screen, or with large text, the table becomes a list, whose payees open to their fields. */
export const useListMode = () => useMedia(narrowQuery);

/** Of the sentence that says which keys there are: it describes the payees. */
export const keysId = 'payroll-keys';

const selector = 'input[data-entry]';

export const isField = (element: EventTarget | null): element is HTMLInputElement =>
  element instanceof Element && element.matches(selector);

/** As in a spreadsheet, where the browser would save its page. */
export function interceptSaveKey(event: KeyboardEvent): boolean {
  if (event.key !== 's' || !(event.ctrlKey || event.metaKey)) return false;
  event.preventDefault();
  return true;
}

/** The next field, or with -1 the one before, in the order of the page. */
export function fieldBeside(field: HTMLInputElement, list: Element, step: 1 | -1): HTMLInputElement | undefined {
  const fields = [...list.querySelectorAll<HTMLInputElement>(selector)];
  return fields[fields.indexOf(field) + step];
}

/** Where it goes on for who types from one payee to the next: what they have for the next one isn't to take the place of a bonus. */
export function fieldAfter(field: HTMLInputElement, list: Element): HTMLInputElement | undefined {
  let next = fieldBeside(field, list, 1);
  while (next?.closest('[data-aside]')?.contains(field) === false) next = fieldBeside(next, list, 1);
  return next;
}

/** The same entry in the next line or, with -1, in the one before. A line without it is entered at its nearest field. */
export function fieldInAdjacentLine(field: HTMLInputElement, list: Element, step: 1 | -1): HTMLInputElement | undefined {
  const lineOf = (one: Element) => one.closest('.payroll-line') ?? one;
  let next = fieldBeside(field, list, step);
  while (next && lineOf(next) === lineOf(field)) next = fieldBeside(next, list, step);
  return next && (lineOf(next).querySelector<HTMLInputElement>(`[data-entry="${field.dataset['entry']}"]`) ?? next);
}

export const firstField = (row: Element | null | undefined) => row?.querySelector<HTMLInputElement>(selector);
/** The first faulty field, else the first. */
export const fieldToFill = (row: Element | null | undefined): HTMLInputElement | null | undefined =>
  row?.querySelector<HTMLInputElement>(`${selector}[aria-invalid=true]`) ?? firstField(row);

export const lastField = (row: Element | null | undefined) => [...(row?.querySelectorAll<HTMLInputElement>(selector) ?? [])].at(-1);

/** With its text selected, so that typing replaces it. */
export function focusAndSelect(field: HTMLInputElement | null | undefined): void {
  field?.focus();
  field?.select();
}

/** Enters text as if somebody had typed it. */
export function typeInto(field: HTMLInputElement, text: string): void {
  field.setRangeText(text, 0, field.value.length, 'end');
  field.dispatchEvent(new InputEvent('input', { bubbles: true }));
}

/**
 * For the bar that stays above the list. Fields that come into view stop below it, however high it is; and when it grows over
 * the one that somebody is in, that one moves out from under it.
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

const goInto = (place: RefObject<HTMLElement | null>, id: string) =>
  focusAndSelect(fieldToFill(place.current?.querySelector(`[data-id="${CSS.escape(id)}"]`)));

/** When a check is added, the focus goes to its first field, unless somebody is typing in another. */
export function useFocusOnNewCheck(place: RefObject<HTMLElement | null>, ids: readonly (string | undefined)[]): void {
  const known = useRef(ids.length);
  const newest = ids.length > known.current ? ids.at(-1) : undefined;
  useLayoutEffect(() => {
    known.current = ids.length;
    const { activeElement } = document;
    if (newest !== undefined && !isField(activeElement) && place.current?.contains(activeElement)) goInto(place, newest);
  }, [place, ids.length, newest]);
}

/** Whoever has added a line fills it in. */
export function useFocusOnAddedLine(place: RefObject<HTMLElement | null>, id: string | undefined): void {
  useEffect(() => {
    if (!id) return;
    // The menu that it was chosen from gives the focus back first.
    const frame = requestAnimationFrame(() => goInto(place, id));
    return () => cancelAnimationFrame(frame);
  }, [place, id]);
}
