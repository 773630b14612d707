import type { PhoneLoginKey } from './texts/en';

export interface PhoneLoginRefusal {
  text: PhoneLoginKey;
  /** The user may only have mistyped something. */
  keepsUsername?: boolean;
  /** The phone says it in a dialog of its own. */
  showsNativeDialog?: boolean;
}

const refusals: readonly [codes: readonly string[], refusal: PhoneLoginRefusal][] = [
  [['1301'], { text: 'login.phone.resetInProgress' }],
  [['2000', '2001', '2011', '4003'], { text: 'login.phone.badUserPass', keepsUsername: true }],
  [['2002', '2004', '2005', '2006', '2017', '2018', '2021'], { text: 'login.phone.locked' }],
  [['2003'], { text: 'login.phone.passwordReset' }],
  [['2007', '2013'], { text: 'login.phone.resetFirst', showsNativeDialog: true }],
  [['2014', '2023'], { text: 'login.phone.selfHealing' }],
  [['4004'], { text: 'login.phone.reissued' }],
];

/** Of every code that nobody knows, and of services that cannot be reached. */
export const unknownRefusal: PhoneLoginRefusal = { text: 'login.phone.trouble', keepsUsername: true };
/** For a failure without a code. */
export const noCode = '9999';

export const refusalOf = (code: string): PhoneLoginRefusal => refusals.find(([codes]) => codes.includes(code))?.[1] ?? unknownRefusal;
/** The account has to be reset in a browser first. */
export const resetRequiredRefusal = refusalOf('2013');
