/**
 * The pattern for tax numbers in an input, with or without separators. Numbers that begin with 000
 * or repeat a single digit are placeholders. If one were saved, the portal would never ask for the
 * real number.
 */
export const taxIdPattern = '(?!\\D*0\\D*0\\D*0|\\D*(\\d)(\\D*\\1){8}\\D*$)(\\D*\\d){9}\\D*';
