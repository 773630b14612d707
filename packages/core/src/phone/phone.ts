/** Of an input: ten digits, however they are written. */
export const phonePattern = '(\\D*1)?(\\D*\\d){10}\\D*';
/** Of such a number, without that of the country. */
export const phoneDigits = (typed: string): string => typed.replace(/\D/g, '').replace(/^1(?=\d{10}$)/, '');
