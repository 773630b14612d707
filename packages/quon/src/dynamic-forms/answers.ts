const isChosenBranch = (key: string) => /cr\(\S+\)/.test(key);
const isRepeatedBranch = (key: string) => /mr\(\S+\)/.test(key);

/**
 * Searches nested answers for a key, and returns the first answer that isn't empty. Where branches
 * are alternatives, only the chosen one is searched. Of repeated branches, only those in `repeats`
 * are searched, by their dotted paths. Returns null if there is no answer, and an empty string if
 * the top-level answer is empty.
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
  for (const [key, branch] of Object.entries(answers)) {
    const branchPath = [...path, key];
    if (isChosenBranch(key) && key !== chosenKey) continue;
    if (isRepeatedBranch(key) && !repeats.includes(branchPath.join('.'))) continue;
    const found = findValueDFS(branch, answerKey, repeats, chosenKey, branchPath);
    if (found) return found;
  }
  return null;
}
