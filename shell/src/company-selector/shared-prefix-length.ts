/** The number of letters of a company name that fit into the header on phones. */
const visibleLetters = 10;

/**
 * Returns the length of the start that a name shares with others, in whole words. The rest
 * distinguishes the companies. Returns 0 if the first letters already do.
 */
export function sharedPrefixLength(name: string, all: readonly string[]): number {
  const otherNames = all.filter((other) => other !== name);
  const sharedStartLength = (other: string) => {
    let end = 0;
    while (end < other.length && other[end] === name[end]) end += 1;
    return end;
  };
  const longestSharedStart = Math.max(0, ...otherNames.map(sharedStartLength));
  const wordAt = (end: number) => name.lastIndexOf(' ', end) + 1;
  let start =
    longestSharedStart < visibleLetters ? 0 : wordAt(Math.min(longestSharedStart, name.length - 1));
  while (start > 0 && otherNames.some((other) => other.endsWith(name.slice(start))))
    start = wordAt(start - 2);
  return start;
}
