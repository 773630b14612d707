/**
 * Whether an expression hides its field. "Y:KEY" hides it if the answer with this key is blank or
 * "Y", and "!Y:KEY" if it is blank or not "Y". Any other expression always hides it.
 */
export function isFieldHidden(expression: string, answerOf: (key: string) => unknown): boolean {
  const [expected = '', key = ''] = expression.split(':');
  if (!expected || !key) return true;
  const answer = String(answerOf(key) ?? '').trim();
  if (answer === '') return true;
  return expected.startsWith('!') ? answer !== expected.slice(1) : answer === expected;
}
