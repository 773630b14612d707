/** Returns a pattern for `replaceAll`, which throws for an expression without the flag "g". */
export const globalPattern = (pattern: string | RegExp): string | RegExp =>
  typeof pattern === 'string' || pattern.global
    ? pattern
    : new RegExp(pattern, `${pattern.flags}g`);
