import { type RefObject, useEffect, useEffectEvent } from 'react';

/**
 * Calls `onEscape` when the user presses Escape inside the region, unless a control in it has used
 * the key itself. If the region is modal, this also works while nothing has the focus.
 */
export function useEscape(
  region: RefObject<Element | null>,
  onEscape: () => void,
  isModal = false,
): void {
  const press = useEffectEvent((event: KeyboardEvent) => {
    if (
      event.key !== 'Escape' ||
      event.defaultPrevented ||
      event.isComposing ||
      event.repeat ||
      !region.current?.isConnected
    )
      return;
    const path = event.composedPath();
    const isInside =
      path.includes(region.current) && !path.some((node) => node instanceof HTMLDialogElement);
    const isLost =
      event.target === document.body && !document.querySelector('dialog[open], zrt-dialog[open]');
    if (!isInside && !(isModal && isLost)) return;
    // Otherwise the browser would close the dialog that `onEscape` may open.
    event.preventDefault();
    onEscape();
  });
  useEffect(() => {
    window.addEventListener('keydown', press);
    return () => window.removeEventListener('keydown', press);
  }, []);
}
