/** Removes the spaces and dashes with which account numbers are printed. */
export const digitsIn = (typed: string): string => typed.replace(/\D/g, '');

export const routingNumberPattern = String.raw`([\s\-]*\d){9}\s*`;
/**
 * The account number must not be the same as the routing number. Both are printed next to each
 * other on a check, so users confuse them.
 */
export function accountNumberPattern(routingNumber: string): string {
  const separators = String.raw`[\s\-]*`;
  const routingDigits = [...digitsIn(routingNumber)].join(separators);
  return String.raw`(?!${separators}${routingDigits}\s*$)(${separators}\d){4,17}\s*`;
}
