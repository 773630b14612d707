const isChosenBranch = (key: string) => /cr\(\S+\)/.test(key);
const isRepeatedBranch = (key: string) => /mr\(\S+\)/.test(key);

/**
 * Looks for an answer anywhere in the nested answers; the first that is not empty counts. Of branches that stand for
 * alternatives it enters only the chosen one, and of repeated ones those whose dotted path the selection holds.
 * Null when there is none; the empty text when the topmost one is empty.
 */
export function findValueDFS(
  node: unknown,
  answerKey: string,
  repeats: readonly string[] | string = [],
  chosenKey?: string,
  path: readonly string[] = [],
): any {
  if (typeof node !== 'object' || node === null) return null;
  const answers = node as Record<string, unknown>;
  if (Object.hasOwn(answers, answerKey)) return answers[answerKey] || '';
  for (const [key, below] of Object.entries(answers)) {
    const here = [...path, key];
    if (isChosenBranch(key) && key !== chosenKey) continue;
    if (isRepeatedBranch(key) && !repeats.includes(here.join('.'))) continue;
    const found = findValueDFS(below, answerKey, repeats, chosenKey, here);
    if (found) return found;
  }
  return null;
}
