/** Removes the spaces and dashes with which account numbers are printed. */
export const digitsIn = (typed: string): string => typed.replace(/\D/g, '');

export const routingNumberPattern = String.raw`([\s\-]*\d){9}\s*`;
/**
 * The account number must not be the same as the routing number. Both are printed next to each
 * other on a check, so users confuse them.
 */
export const accountNumberPattern = (routingNumber: string): string =>
  String.raw`(?![\s\-]*${[...digitsIn(routingNumber)].join(String.raw`[\s\-]*`)}\s*$)([\s\-]*\d){4,17}\s*`;
