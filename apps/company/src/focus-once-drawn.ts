/** As `ref` of a field that takes the place of a button that was pressed. The element around it draws itself before the next frame. */
export const focusOnceDrawn = (field: HTMLElement | null): void => void (field && requestAnimationFrame(() => field.focus()));
