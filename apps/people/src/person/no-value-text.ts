/** Shown for values that nobody has entered. */
export const noValueText = '—';
