import { type Day, dayOf } from '@vandrel/core/day';

/** A to-do is due on a day, which travels as 17:00 UTC of it: read anywhere else it may be another. */
export const dueDay = (dueDate: string | undefined): Day => dayOf(dueDate, 'UTC');
export const dueMoment = (day: Day): string => `${day}T17:00:00.000Z`;
