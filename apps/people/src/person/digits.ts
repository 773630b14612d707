/** However they are written: patterns of inputs. */
export const nineDigits = '(\\D*\\d){9}\\D*';
export const tenDigits = '(\\D*1)?(\\D*\\d){10}\\D*';

export const digitsOfPhone = (typed: string): string => typed.replace(/\D/g, '').replace(/^1(?=\d{10}$)/, '');
