/** Safari takes the focus out of what becomes inert, but leaves the caret there: whoever types on would change what is being saved. */
export function clearInertCarets(): void {
  document.addEventListener('focusout', ({ target, relatedTarget }) => {
    if (!relatedTarget && (target as Element).closest('[inert]')) getSelection()?.removeAllRanges();
  });
}
