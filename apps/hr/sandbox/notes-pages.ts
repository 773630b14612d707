import { refuse } from '@vandrel/sandbox/area';

/** Moments by the clock of whoever prints them. */
export function momentFormatter(timeZone: string, language: string): (moment: Date) => string {
  try {
    const format = new Intl.DateTimeFormat(language, { dateStyle: 'long', timeStyle: 'short', timeZone });
    return (moment) => format.format(moment);
  } catch {
    return refuse(400, [], `${timeZone} is no time zone.`);
  }
}
