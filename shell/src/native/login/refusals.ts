import type { PhoneLoginKey } from './texts/en';

export interface PhoneLoginRefusal {
  text: PhoneLoginKey;
  /**
   * True if the user name stays in the form, because the user may only have mistyped the password.
   */
  keepsUsername?: boolean;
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

/** Used for unknown error codes, and if the service can't be reached. */
export const unknownRefusal: PhoneLoginRefusal = {
  text: 'login.phone.trouble',
  keepsUsername: true,
};
/** The code for errors that have none. */
export const noCode = '9999';

export const refusalOf = (code: string): PhoneLoginRefusal =>
  refusals.find(([codes]) => codes.includes(code))?.[1] ?? unknownRefusal;
/** The account must be reset in a browser before the user can sign in. */
export const resetRequiredRefusal = refusalOf('2013');
