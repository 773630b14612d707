import { type Day, dayOf } from '@vandrel/core/day';

/**
 * Returns the due day of a to-do. The service sends it as 17:00 UTC, so in other time zones it
 * could become another day.
 */
export const dueDay = (dueDate: string | undefined): Day => dayOf(dueDate, 'UTC');
export const dueMoment = (day: Day): string => `${day}T17:00:00.000Z`;
