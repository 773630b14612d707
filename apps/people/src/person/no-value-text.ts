/** In the place of what nobody has entered. */
export const noValueText = '—';
