/** A tax ID, however it is written: the pattern of an input. */
export const nineDigits = '(\\D*\\d){9}\\D*';
