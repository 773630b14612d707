/** As it is printed on paper, a number may have blanks and dashes. */
export const digitsIn = (typed: string): string => typed.replace(/\D/g, '');

/** What somebody may type as the number of a bank, and of their account there. */
export const routingNumberPattern = String.raw`([\s\-]*\d){9}\s*`;
/** On a check both stand side by side: the bank's own is easily entered twice. */
export const accountNumberPattern = (routingNumber: string): string =>
  String.raw`(?![\s\-]*${[...digitsIn(routingNumber)].join(String.raw`[\s\-]*`)}\s*$)([\s\-]*\d){4,17}\s*`;
