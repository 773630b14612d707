/**
 * The widths at which pages change their layout, as media queries: for `useMedia(phone)`, and for styles, which write `@media (--phone)`.
 * In rem, since larger text needs more room.
 */
export const phoneQuery = '(max-width: 47.5rem)';
/** Two columns have no room beside the navigation. */
export const narrowQuery = '(max-width: 60rem)';
