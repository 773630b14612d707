/** About as many letters of a company's name as a phone's header shows. */
const shown = 10;

/** How much of a name, in whole words, others begin with, too: what is left tells it from them. Nothing, where the first letters do. */
export function sharedPrefixLength(name: string, all: readonly string[]): number {
  const others = all.filter((other) => other !== name);
  const inCommon = (other: string) => {
    let end = 0;
    while (end < other.length && other[end] === name[end]) end += 1;
    return end;
  };
  const most = Math.max(0, ...others.map(inCommon));
  const wordAt = (end: number) => name.lastIndexOf(' ', end) + 1;
  let start = most < shown ? 0 : wordAt(Math.min(most, name.length - 1));
  while (start > 0 && others.some((other) => other.endsWith(name.slice(start)))) start = wordAt(start - 2);
  return start;
}
