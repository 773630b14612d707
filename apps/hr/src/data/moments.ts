import type { Day } from '@vandrel/core/day';

/** The start of a day in the browser's time zone. */
export const startInstantOf = (day: Day): string =>
  new Date(`${day}T00:00:00`).toISOString().replace('.000Z', 'Z');
