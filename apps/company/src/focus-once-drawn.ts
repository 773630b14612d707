/**
 * For the `ref` of a field that replaces a pressed button. It waits for the next frame, because the
 * surrounding element is still drawing.
 */
export const focusOnceDrawn = (field: HTMLElement | null): void =>
  void (field && requestAnimationFrame(() => field.focus()));
