import { refuse } from '@vandrel/sandbox/area';

/** Returns a function that formats a time in the time zone of the user who prints. */
export function momentFormatter(timeZone: string, language: string): (moment: Date) => string {
  try {
    const format = new Intl.DateTimeFormat(language, {
      dateStyle: 'long',
      timeStyle: 'short',
      timeZone,
    });
    return (moment) => format.format(moment);
  } catch {
    return refuse(400, { reason: `${timeZone} is no time zone.` });
  }
}
