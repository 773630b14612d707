/**
 * The widths at which the layout changes, as media queries. Use them as `useMedia(phone)`, or in
 * styles as `@media (--phone)`. They are in rem, because larger text needs more space.
 */
export const phoneQuery = '(max-width: 47.5rem)';
/** Below this width, there is no space for two columns next to the navigation. */
export const narrowQuery = '(max-width: 60rem)';
