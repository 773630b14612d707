import { type RefObject, useEffect, useEffectEvent } from 'react';

/**
 * Calls back for Escape in a region of the page, once everything in it that has its own use for the key has passed it on.
 * While the region is modal, a focus that has been lost counts as inside.
 */
export function useEscape(region: RefObject<Element | null>, onEscape: () => void, isModal = false): void {
  const press = useEffectEvent((event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing || event.repeat || !region.current?.isConnected) return;
    const path = event.composedPath();
    const isInside = path.includes(region.current) && !path.some((node) => node instanceof HTMLDialogElement);
    const isLost = event.target === document.body && !document.querySelector('dialog[open], zrt-dialog[open]');
    if (!isInside && !(isModal && isLost)) return;
    // Else the browser would close the question that this may raise.
    event.preventDefault();
    onEscape();
  });
  useEffect(() => {
    window.addEventListener('keydown', press);
    return () => window.removeEventListener('keydown', press);
  }, []);
}
