/**
 * A tax ID, however it is written: the pattern of an input. None begins with 000 or has one digit alone: that stands for a number that
 * nobody knows yet, who would then never be asked for it.
 */
export const taxIdPattern = '(?!\\D*0\\D*0\\D*0|\\D*(\\d)(\\D*\\1){8}\\D*$)(\\D*\\d){9}\\D*';
