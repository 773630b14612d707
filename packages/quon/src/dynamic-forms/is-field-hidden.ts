/**
 * Whether an expression leaves its field out: "Y:KEY" while the answer under that key is blank or
 * Y, "!Y:KEY" while it is blank or anything but Y, and any other always.
 */
export function isFieldHidden(expression: string, answerOf: (key: string) => unknown): boolean {
  const [expected = '', key = ''] = expression.split(':');
  if (!expected || !key) return true;
  const answer = String(answerOf(key) ?? '').trim();
  if (answer === '') return true;
  return expected.startsWith('!') ? answer !== expected.slice(1) : answer === expected;
}
