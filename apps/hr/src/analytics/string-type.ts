/** What somebody has searched for, without telling it. */
export function stringType(text: string): string | null {
  const [hasLetters, hasDigits] = [/[a-z]/i.test(text), /\d/.test(text)];
  if (hasLetters) return hasDigits ? 'Alphanumeric' : 'Alpha';
  return hasDigits ? 'Numeric' : null;
}
