import type { Day } from '@vandrel/core/day';

/** A day begins where the browser stands. */
export const startInstantOf = (day: Day): string => new Date(`${day}T00:00:00`).toISOString().replace('.000Z', 'Z');
