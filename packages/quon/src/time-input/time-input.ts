/** Matches "am" and "pm", also with periods and spaces, as in the Spanish "p. m." */
const dayHalfPattern = /([ap])\.?\s?(?:m\.?)?$/;

/**
 * Converts a time that the user typed, such as "930", "5:30 PM" or "9p", to the form "17:30".
 * Returns undefined if it isn't a time.
 */
export function parseTimeInput(typed: string): string | undefined {
  const text = typed.trim().toLowerCase();
  const dayHalf = dayHalfPattern.exec(text)?.[1];
  const digits = dayHalf ? text.replace(dayHalfPattern, '').trim() : text;
  const time = digits.includes(':')
    ? /^(\d+)[^:]*:\s*(\d+)/.exec(digits)
    : /^(\d{1,2}?)(\d{2})?$/.exec(digits);
  if (!time) return undefined;

  const minutes = Number.parseInt(time[2] ?? '0', 10);
  let hours = Number.parseInt(time[1]!, 10);
  if (dayHalf === 'p' && hours !== 12) hours += 12;
  if (dayHalf === 'a' && hours === 12) hours = 0;
  if (minutes > 59 || hours > 23) return undefined;
  return [hours, minutes].map((part) => String(part).padStart(2, '0')).join(':');
}

/** Converts "17:30" to "5:30 PM". `parseTimeInput` can read that again. */
export function displayTime(time: string | undefined): string {
  const [, hours, minutes] = /^(\d{1,2}):(\d{2})/.exec(time ?? '') ?? [];
  if (!minutes) return '';
  return `${Number(hours) % 12 || 12}:${minutes} ${Number(hours) < 12 ? 'AM' : 'PM'}`;
}
