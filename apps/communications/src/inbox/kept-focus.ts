import { useLayoutEffect, useRef } from 'react';

/**
 * Keeps the keyboard focus in the list when a button deletes its own row. The focus moves to the
 * next row, but not to a button, because a key that is still held down would press it. Attach the
 * ref to the element around the rows.
 */
export function useKeptFocus<E extends HTMLElement>(rows: unknown) {
  const ref = useRef<E>(null);
  const pressed = useRef<{ control: Element | null; row: number }>(undefined);
  const listItems = () => [...ref.current!.querySelectorAll('li')];
  useLayoutEffect(() => {
    if (!pressed.current || pressed.current.control?.isConnected) return;
    const { row } = pressed.current;
    pressed.current = undefined;
    if (document.activeElement !== document.body) return;
    const nextItem = row >= 0 ? (listItems()[row] ?? listItems().at(-1)) : undefined;
    const next = nextItem ?? ref.current!;
    next.tabIndex = -1;
    next.focus({ preventScroll: true });
  }, [rows]);
  const onClickCapture = () => {
    const control = document.activeElement;
    pressed.current = { control, row: listItems().findIndex((one) => one.contains(control)) };
  };
  return { ref, tabIndex: -1, onClickCapture };
}
