import { useMedia } from '@vandrel/framework/device';
import { type RefObject, useLayoutEffect, useRef } from 'react';

/** Where a table has no room: a list then, of payees who open to their fields. */
export const useListMode = () => useMedia('max-width: 960px');

const selector = 'input[data-entry]';

export const isField = (element: EventTarget | null): element is HTMLInputElement =>
  element instanceof Element && element.matches(selector);

/** In reading order, which is that of the page. */
export function fieldBeside(field: HTMLInputElement, list: Element, step: 1 | -1): HTMLInputElement | undefined {
  const fields = [...list.querySelectorAll<HTMLInputElement>(selector)];
  return fields[fields.indexOf(field) + step];
}

/** Those that stand for checks which are still to come. */
export const awaitedFields = (list: Element): HTMLInputElement[] => [
  ...list.querySelectorAll<HTMLInputElement>('input[data-entry=awaited]'),
];

/** The first that is wrong, else the first. */
export const fieldToFill = (row: Element | null | undefined): HTMLInputElement | null | undefined =>
  row?.querySelector<HTMLInputElement>(`${selector}[aria-invalid=true]`) ?? row?.querySelector<HTMLInputElement>(selector);

/** Whoever types then writes over what was there. */
export function goTo(field: HTMLInputElement | null | undefined): void {
  field?.focus();
  field?.select();
}

/** For somebody who has typed before the field was there. */
export function typeInto(field: HTMLInputElement, text: string): void {
  field.setRangeText(text, 0, field.value.length, 'end');
  field.dispatchEvent(new InputEvent('input', { bubbles: true }));
}

/** What scrolls the list. It may have nothing to scroll yet. */
export function scrollerOf(element: Element | null): Element {
  for (let at = element?.parentElement; at; at = at.parentElement) if (/auto|scroll/.test(getComputedStyle(at).overflowY)) return at;
  return document.documentElement;
}

/** Whoever has added a line or a check goes on in its first field. Somebody who is typing stays where they are. */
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
