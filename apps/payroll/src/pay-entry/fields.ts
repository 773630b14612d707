import { useMedia } from '@vandrel/framework/device';
import { type RefObject, useLayoutEffect, useRef } from 'react';

/** On a narrow screen the table becomes a list, whose payees open to their fields. */
export const useListMode = () => useMedia('max-width: 960px');

const selector = 'input[data-entry]';

export const isField = (element: EventTarget | null): element is HTMLInputElement =>
  element instanceof Element && element.matches(selector);

/** The next field, or with -1 the one before, in the order of the page. */
export function fieldBeside(field: HTMLInputElement, list: Element, step: 1 | -1): HTMLInputElement | undefined {
  const fields = [...list.querySelectorAll<HTMLInputElement>(selector)];
  return fields[fields.indexOf(field) + step];
}

/** The fields that stand in for checks which are still being loaded. */
export const awaitedFields = (list: Element): HTMLInputElement[] => [
  ...list.querySelectorAll<HTMLInputElement>('input[data-entry=awaited]'),
];

/** The first faulty field, else the first. */
export const fieldToFill = (row: Element | null | undefined): HTMLInputElement | null | undefined =>
  row?.querySelector<HTMLInputElement>(`${selector}[aria-invalid=true]`) ?? row?.querySelector<HTMLInputElement>(selector);

/** With its text selected, so that typing replaces it. */
export function goTo(field: HTMLInputElement | null | undefined): void {
  field?.focus();
  field?.select();
}

/** Enters text as if somebody had typed it. */
export function typeInto(field: HTMLInputElement, text: string): void {
  field.setRangeText(text, 0, field.value.length, 'end');
  field.dispatchEvent(new InputEvent('input', { bubbles: true }));
}

/** The element that scrolls another one, even if there is nothing to scroll yet. */
export function scrollerOf(element: Element | null): Element {
  for (let at = element?.parentElement; at; at = at.parentElement) if (/auto|scroll/.test(getComputedStyle(at).overflowY)) return at;
  return document.documentElement;
}

/** When a line or a check is added, the focus goes to its first field, unless somebody is typing in another. */
export function useNewest(place: RefObject<HTMLElement | null>, ids: readonly (string | undefined)[]): void {
  const known = useRef(ids.length);
  const newest = ids.length > known.current ? ids.at(-1) : undefined;
  useLayoutEffect(() => {
    known.current = ids.length;
    const { activeElement } = document;
    if (newest === undefined || isField(activeElement) || !place.current?.contains(activeElement)) return;
    goTo(fieldToFill(place.current.querySelector(`[data-id="${CSS.escape(newest)}"]`)));
  }, [place, ids.length, newest]);
}
