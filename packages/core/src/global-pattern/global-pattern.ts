/** A pattern for `replaceAll`, which refuses an expression that stops at its first match. */
export const globalPattern = (pattern: string | RegExp): string | RegExp =>
  typeof pattern === 'string' || pattern.global
    ? pattern
    : new RegExp(pattern, `${pattern.flags}g`);
