/**
 * Removes the cursor from inert fields. Safari removes the focus from them but keeps the cursor, so
 * users could change values that are being saved.
 */
export function clearInertCarets(): void {
  document.addEventListener('focusout', ({ target, relatedTarget }) => {
    const isInert = (target as Element).closest('[inert]') !== null;
    if (!relatedTarget && isInert) getSelection()?.removeAllRanges();
  });
}
