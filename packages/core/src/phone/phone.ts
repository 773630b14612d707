/**
 * The `pattern` of an input for phone numbers: ten digits in any format, with or without the
 * country code 1.
 */
export const phonePattern = '(\\D*1)?(\\D*\\d){10}\\D*';
/** Returns the ten digits of a phone number, without the country code. */
export const phoneDigits = (typed: string): string =>
  typed.replace(/\D/g, '').replace(/^1(?=\d{10}$)/, '');
